/*
 * Lets copies of a coin and a diamond picture fly to their counters while the numbers there count
 * up. ShowFlyWindow decides whether a window is needed at all, and CheckStartFly then sets up a
 * flight for each currency and a timer that ends the window. A flight passes from StartFlight to
 * Send for each picture, and from there to OnArrived, which raises the counter. The player's
 * totals already hold the reward, so the counters are first set back and then catch up.
 */
#include "level/windows/UICtrlGameCompleteFly.h"

#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "level/windows/GameCompleteManager.h"
#include "player/User.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

using engine::Vec3;

constexpr int kFlying = 10;  // pictures, however many they stand for
constexpr int kArriveAudio = 123;
constexpr float kBetween = 0.06f, kBurst = 0.25f, kFlight = 0.55f;  // seconds
constexpr float kBurstWidth = 130;

void ShowCount(const engine::Ref<engine::Node>& counter, int count) {
  auto* label = counter ? counter->GetInChildren<ui::SimpleTextMeshPro>(true) : nullptr;
  if (label) label->SetString(std::to_string(count));
}

}  // namespace

// The answer of CheckFlyWindow is taken before OnFlightsShown is called, and that call is made
// even if nothing will fly. Without a window the continuation runs at once, otherwise it is handed
// to OpenUI, so the caller gets on either way.
void UICtrlGameCompleteFly::ShowFlyWindow(Counters counters, std::function<void()> then) {
  GameCompleteManager& reward = GameCompleteManager::Instance();
  const bool isShown = reward.CheckFlyWindow();
  reward.OnFlightsShown();
  if (!isShown) return then();
  auto* panel = ui::GUIManager::Instance().OpenUI<UICtrlGameCompleteFly>({}, then);
  if (!panel) return then();
  panel->CheckStartFly(counters);
}

void UICtrlGameCompleteFly::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlGameCompleteFly::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->SkipBtn, ui::On<&UICtrlGameCompleteFly::Destroy>(this));
}

void UICtrlGameCompleteFly::CheckStartFly(Counters counters) {
  const GameCompleteManager& reward = GameCompleteManager::Instance();
  const player::User& user = player::User::Instance();
  StartFlight({.counter = counters.coins,
               .picture = uiview->Coin,
               .start = uiview->CoinOriPos_trans,
               .count = reward.TotalRewardCoinCount(),
               .total = user.Gems});
  StartFlight({.counter = counters.diamonds,
               .picture = uiview->Diamond,
               .start = uiview->DiamondOriPos_trans,
               .count = reward.TotalDiamondCount(),
               .total = user.MiniBuildCurrencyCount,
               .delay = DIAMOND_FLY_DELAY});
  ShowCoinAdd(reward.TotalRewardCoinCount(), reward.IsCoinBuffAppliedThisLevel());
  // The longest flight decides when the window ends. Coins alone give 0.25 + 0.55 + 10 * 0.06 +
  // 0.2 = 1.6 seconds, and diamonds, which start 1.2 later, give 2.8. The last coin lands at about
  // 1.34, so some time is left to see the final number. With no flight the timer is set to 0.
  float end = 0;
  for (const Flight& flight : m_flights) {
    end = std::max(end, flight.delay + kBurst + kFlight + kFlying * kBetween + 0.2f);
  }
  RegisterTimer(end, [this] { Destroy(); });
}

void UICtrlGameCompleteFly::ShowCoinAdd(int coins, bool isBuffed) {
  if (coins < 1 || !uiview->CoinAddContent) return;
  uiview->CoinAddContent.SetActive(true);
  uiview->CoinAddContent->SetContent("+" + std::to_string(coins), isBuffed ? 2 : 1);
}

void UICtrlGameCompleteFly::StartFlight(Flight flight) {
  if (!flight.counter || !flight.picture || flight.count < 1) return;
  // Set back at once, before any delay: with a total of 100 and 25 won, the counter starts at 75.
  ShowCount(flight.counter, flight.total - flight.count);
  // The callbacks keep an index and not a reference, because a later push_back may move the
  // elements.
  const size_t index = m_flights.size();
  m_flights.push_back(flight);
  RegisterTimer(flight.delay, [this, index] {
    for (int i = 0; i < kFlying; ++i) Send(index, i);
  });
}

// They burst apart, wait for their turn and go on a curve.
void UICtrlGameCompleteFly::Send(size_t flight, int index) {
  const Flight& from = m_flights[flight];
  engine::Node* picture = engine::CopyNode(*from.picture, &uiview->GetNode());
  picture->SetActive(true);
  const Vec3 start = from.start->LocalPosition();
  // The counter belongs to another window, so its position is brought into this view's space,
  // where the copies move.
  const Vec3 end = uiview->GetNode().ToLocal(from.counter->Position());
  const float turn = float(index) * 2.4f;  // radians: no two lie side by side
  // The distance grows with the index, from 65 for the first picture to about 135 for the tenth,
  // which makes the burst a spiral and not a ring.
  const Vec3 apart =
      start + Vec3{std::cos(turn), std::sin(turn), 0} * (kBurstWidth * (0.5f + 0.06f * float(index)));
  // The bend has done 85% of the way across but only 45% of the way up or down. From (0, 0) to
  // (100, 200) it lies at (85, 90), so the path runs sideways first and then turns towards the
  // counter.
  const Vec3 bend{end.x + (apart.x - end.x) * 0.15f, apart.y + (end.y - apart.y) * 0.45f, 0};
  picture->SetLocalPosition(start);
  picture->SetLocalScale(0);
  engine::TweenScale(picture, 1, kBurst).SetEase(engine::Ease::OutBack);
  engine::TweenMove(picture, apart, kBurst).SetEase(engine::Ease::OutCubic).OnComplete([=, this] {
    // The delay counts from the end of the burst, so pictures that burst together leave 0.06
    // seconds apart.
    engine::TweenPath(picture, {bend, end}, kFlight)
        .SetDelay(float(index) * kBetween)
        .SetEase(engine::Ease::InQuad)
        .OnComplete([=, this] {
          picture->Destroy();
          OnArrived(flight);
        });
  });
}

void UICtrlGameCompleteFly::OnArrived(size_t index) {
  Flight& flight = m_flights[index];
  // The counter may have gone while the picture was in the air.
  if (!flight.counter) return;
  ++flight.arrived;
  // Multiplied before dividing, so the whole-number result is exact at the end. With 25 of 100 the
  // third arrival shows 75 + 75 / 10 = 82 and the tenth shows 100. With fewer than ten to count,
  // some arrivals leave the number as it is.
  ShowCount(flight.counter, flight.total - flight.count + flight.count * flight.arrived / kFlying);
  ui::UIServices::Current().PlaySound(kArriveAudio);
  // Arrivals come faster than the 0.14 seconds of shrinking, so each one starts the pulse again
  // from its full size.
  flight.counter->SetLocalScale(1.18f);
  engine::TweenScale(flight.counter.Get(), 1, 0.14f);
}

// Whatever ended it, the counters say what the player has.
void UICtrlGameCompleteFly::DestroyImmediately() {
  // The list is emptied as it is read, so a second call finds no flights and changes no counter.
  for (const Flight& flight : std::exchange(m_flights, {})) ShowCount(flight.counter, flight.total);
  UICtrlBase::DestroyImmediately();
}

}  // namespace level

#include "level/windows/UICtrlGameCompleteFly.h"

#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "level/windows/GameCompleteManager.h"
#include "player/User.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

using engine::Vec3;

constexpr int kFlying = 10;  // pictures, however many coins they stand for
constexpr int kArriveAudio = 123;
constexpr float kBetween = 0.06f, kBurst = 0.25f, kFlight = 0.55f;  // seconds
constexpr float kBurstWidth = 130;

}  // namespace

void UICtrlGameCompleteFly::ShowFlyWindow(engine::Node& counter, std::function<void()> then) {
  GameCompleteManager& reward = GameCompleteManager::Instance();
  const bool isShown = reward.CheckFlyWindow() && reward.TotalRewardCoinCount() > 0;
  reward.OnFlightsShown();
  if (!isShown) return then();
  auto* panel = ui::GUIManager::Instance().OpenUI<UICtrlGameCompleteFly>({}, then);
  if (!panel) return then();
  panel->CheckStartFly(counter);
}

void UICtrlGameCompleteFly::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlGameCompleteFly::CheckStartFly(engine::Node& counter) {
  m_counter = &counter;
  m_coins = GameCompleteManager::Instance().TotalRewardCoinCount();
  m_total = player::User::Instance().Gems;
  ShowCount(m_total - m_coins);
  for (int i = 0; i < kFlying; ++i) SendCoin(i);
  RegisterTimer(kBurst + kFlight + kFlying * kBetween + 0.2f, [this] { Destroy(); });
}

// They burst apart, wait for their turn and go on a curve.
void UICtrlGameCompleteFly::SendCoin(int index) {
  engine::Node* coin = engine::CopyNode(*uiview->Coin.Get(), &uiview->GetNode());
  coin->SetActive(true);
  const Vec3 start = uiview->CoinOriPos_trans->LocalPosition();
  const Vec3 end = uiview->GetNode().ToLocal(m_counter->Position());
  const float turn = float(index) * 2.4f;  // radians: no two lie side by side
  const Vec3 apart =
      start + Vec3{std::cos(turn), std::sin(turn), 0} * (kBurstWidth * (0.5f + 0.06f * float(index)));
  const Vec3 bend{end.x + (apart.x - end.x) * 0.15f, apart.y + (end.y - apart.y) * 0.45f, 0};
  coin->SetLocalPosition(start);
  coin->SetLocalScale(0);
  engine::TweenScale(coin, 1, kBurst).SetEase(engine::Ease::OutBack);
  engine::TweenMove(coin, apart, kBurst).SetEase(engine::Ease::OutCubic).OnComplete([=, this] {
    engine::TweenPath(coin, {bend, end}, kFlight)
        .SetDelay(float(index) * kBetween)
        .SetEase(engine::Ease::InQuad)
        .OnComplete([=, this] {
          coin->Destroy();
          OnCoinArrived(index);
        });
  });
}

void UICtrlGameCompleteFly::OnCoinArrived(int index) {
  if (!m_counter) return;
  ShowCount(m_total - m_coins + m_coins * (index + 1) / kFlying);
  ui::UIServices::Current().PlaySound(kArriveAudio);
  m_counter->SetLocalScale(1.18f);
  engine::TweenScale(m_counter.Get(), 1, 0.14f);
}

void UICtrlGameCompleteFly::ShowCount(int count) {
  auto* label = m_counter ? m_counter->GetInChildren<ui::SimpleTextMeshPro>(true) : nullptr;
  if (label) label->SetString(std::to_string(count));
}

// Whatever ended it, the counter says what the player has.
void UICtrlGameCompleteFly::DestroyImmediately() {
  if (m_counter) ShowCount(player::User::Instance().Gems);
  m_counter = nullptr;
  UICtrlBase::DestroyImmediately();
}

}  // namespace level

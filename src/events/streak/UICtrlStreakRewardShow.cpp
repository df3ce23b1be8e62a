/*
 * Plays the box that hands out the streak's pieces as a level begins. The event OnStreakRewardShow
 * starts PlayAnim, which opens the box, starts one Fly task for each piece that has a cell, closes
 * the box during the last flight and then sends OnStreakRewardDone. Each Fly moves a copy of the
 * piece along an Arc and gives the reward to BoostUseManager on landing. The flights run on their
 * own, so the times below must fit together for the end to come after them.
 */
#include "events/streak/UICtrlStreakRewardShow.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "engine/content/Template.h"
#include "engine/loop/Time.h"
#include "engine/motion/Curve.h"
#include "events/streak/StreakActivityManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/BoardPlaces.h"

namespace events {

using assets::ResourceUIPool;
using engine::Curve;
using engine::Seconds;
using engine::Vec3;

namespace {

constexpr float kBoxSpeed = 1.2f, kMoveSpeed = 1.2f;
// In seconds about 0.067 for the pop, 0.417 for the flight and 0.25 between two pieces.
constexpr float kPop = 0.08f / kMoveSpeed, kFlight = 0.5f / kMoveSpeed, kBetween = 0.3f / kMoveSpeed;
// About 0.125 seconds.
constexpr float kBoxCloses = 0.3f * kFlight;  // of the last flight
constexpr int kBoxSound = 293;
constexpr const char* kTrails[] = {"Eff_Add5_tuowei-1", "Eff_Add5_tuowei-2"};

// A little way up, and then in an arc onto its cell; in the window's space, where a unit is 100.
struct Arc {
  Curve x, y, scale;
  // During the first tenth x stands still and y rises by 130. The keys are added in the order of
  // their times.
  Arc(Vec3 from, Vec3 to, float fromScale, float toScale) {
    const float leap = 0.1f * kFlight;
    x = {{0, from.x}, {leap, from.x}, {kFlight, to.x}};
    y = {{0, from.y}, {leap, from.y + 130}};
    // For a lower cell the top of the arc is 230 above the start, early on. Otherwise it is 100
    // above the cell, late in the flight: from 0 to 300, y goes over 130 and 400 to 300.
    if (to.y < from.y) {
      y.AddKey(0.25f * kFlight, from.y + 230);
    } else {
      y.AddKey(0.75f * kFlight, to.y + 100);
    }
    y.AddKey(kFlight, to.y);
    scale = {{0, fromScale}, {0.4f * kFlight, fromScale * 1.25f}, {kFlight, toScale}};
  }
};

}  // namespace

void UICtrlStreakRewardShow::RegisterEvent() {
  AddEvent(level::event::OnStreakRewardShow, ui::On<&UICtrlStreakRewardShow::OnStreakRewardShow>(this));
}

void UICtrlStreakRewardShow::ShowBox(bool isShown) {
  uiview->Shade.SetActive(isShown);
  uiview->GlassBox.SetActive(isShown);
}

void UICtrlStreakRewardShow::OnStreakRewardShow(bool* isShown) {
  // Leaves isShown untouched, so the sender has to set it to false beforehand; no
  // OnStreakRewardDone follows in this case.
  if (boosters::BoostUseManager::StreakRewards().empty()) return;
  *isShown = true;
  PlayAnim(Alive()).Start();
}

engine::Task<> UICtrlStreakRewardShow::PlayAnim(engine::CancelToken) {
  const std::vector<Reward> rewards = boosters::BoostUseManager::StreakRewards();
  const int rank = StreakActivityManager::Instance().StreakRank();
  ShowBox(true);
  uiview->Shade->Play("streak_shade_in");
  const std::vector<engine::Node*> items = uiview->GlassBox->ShowPieces(rank);
  app::AudiosManager::Instance().PlayOneShot(kBoxSound);
  // Play returns how long the animation takes, and no piece leaves before that.
  co_await Seconds(uiview->GlassBox->Play("streakitem_show", kBoxSpeed));

  // One that found no cell stays in the box.
  const auto& types = StreakActivityManager::RewardOfRank(rank);
  bool isFirst = true;
  // The piece at index i belongs to the type at index i, so RewardOfRank must keep the order in
  // which the box shows them.
  for (size_t i = 0; i < std::min(items.size(), types.size()); ++i) {
    const auto reward = std::ranges::find(rewards, types[i], &Reward::type);
    if (reward == rewards.end()) continue;
    // The pause lies only between two flights: the first starts at once, and a piece without a
    // cell costs no time.
    if (!std::exchange(isFirst, false)) co_await Seconds(kBetween);
    // Not awaited, so flights overlap: the next one starts after 0.25 seconds, while one takes
    // about 0.48.
    Fly(items[i], *reward, Alive()).Start();
  }
  co_await Seconds(kPop + kBoxCloses);
  uiview->Shade->Play("streak_shade_out");
  const float close = uiview->GlassBox->Play("streakitem_close", kBoxSpeed);
  // Waits for the longer of the two: the closing box, or the 0.29 seconds or so that remain of the
  // last flight.
  co_await Seconds(std::max(close, kFlight - kBoxCloses));
  ShowBox(false);
  core::EventDispatcher::Notify(level::event::OnStreakRewardDone);
}

// The reward is passed by value, so the flight doesn't lean on the list in PlayAnim.
engine::Task<> UICtrlStreakRewardShow::Fly(engine::Ref<engine::Node> item, Reward reward,
                                           engine::CancelToken) {
  if (auto* pop = item->Get<engine::Animation>()) pop->Play("ui_anim_sevenwins_pos_scale");
  // The copy is made after the pop and takes over the size that the piece has then.
  co_await Seconds(kPop);
  const engine::Ref<engine::Node> flying = LetOut(*item);
  for (const char* trail : kTrails) {
    if (auto* effect = ResourceUIPool::Instance().Pop(trail, flying.Get())) effect->SetActive(true);
  }
  const engine::Rect cell = level::PlaceOf(*reward.tiled, *uiview);
  // The cell's place is a corner with a size, and the piece flies to its middle.
  const Vec3 to{cell.x + cell.width / 2, cell.y + cell.height / 2, 0};
  const float size = engine::RectTransform::Ensure(*flying).Size().x;
  // The end scale makes the piece as wide as the cell: 90 for the cell and 120 for the copy give
  // 0.75.
  const Arc arc(flying->LocalPosition(), to, flying->LocalScale().x, cell.width / size);
  for (float time = 0; time < kFlight; time += engine::Time::Delta()) {
    flying->SetLocalPosition({arc.x.Evaluate(time), arc.y.Evaluate(time), 0});
    flying->SetLocalScale(arc.scale.Evaluate(time));
    co_await engine::NextFrame();
  }
  flying->Destroy();
  // The reward is handed over only now, when the flying copy is gone.
  boosters::BoostUseManager::SendStreakReward(reward);
}

// A copy flies, before all else; the box is whole again the next time.
engine::Node* UICtrlStreakRewardShow::LetOut(engine::Node& item) {
  engine::Node* flying = engine::CopyNode(item, uiview->Flying.Get());
  flying->SetPosition(item.Position());
  // Dividing by the parent's scale keeps the size on screen: a world scale of 0.5 under a parent
  // of 0.25 needs a local scale of 2.
  flying->SetLocalScale(item.WorldScale().x / uiview->Flying->WorldScale().x);
  item.SetActive(false);
  return flying;
}

}  // namespace events

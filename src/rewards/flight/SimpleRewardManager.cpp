/*
 * Pops up a group of rewards one by one and lands them together at its end. PlayRewardEff lists
 * the group and starts Play, which shows the items and after a last wait calls End; StopRewardEff
 * calls End early. The group is shared between the list and Play, and hasEnded tells Play to show
 * no more and a second End to do nothing.
 */
#include "rewards/flight/SimpleRewardManager.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"

namespace rewards {
namespace {

constexpr float kIntervals[] = {0, 0.18f, 0.13f, 0.1f};  // between one, two, three and more items
constexpr float kShownTime = 1.7f;                       // of the last one
constexpr int kPopAudio = 222;

}  // namespace

void SimpleRewardManager::PlayRewardEff(SimpleRewardGroup group) {
  const auto playing = std::make_shared<Playing>();
  static_cast<SimpleRewardGroup&>(*playing) = std::move(group);
  m_groups.push_back(playing);
  // Play needs at least one item, as it looks up the interval at count - 1.
  if (playing->items.empty()) return End(playing);
  if (playing->playAudio) app::AudiosManager::Instance().PlayOneShot(kPopAudio);
  Play(playing).Start();
}

engine::Task<> SimpleRewardManager::Play(std::shared_ptr<Playing> group) {
  const size_t count = group->items.size();
  // Two items give index 1 and 0.18 s, four or more give index 3 and 0.1 s.
  const float interval = kIntervals[std::min(count, std::size(kIntervals)) - 1] + group->appendInterval;
  for (size_t i = 0; i < count && !group->hasEnded; ++i) {
    if (i > 0) co_await engine::Seconds(interval);
    if (!group->hasEnded) ShowItem(*group, group->items[i]);
  }
  co_await engine::Seconds(kShownTime);
  Instance().End(group);
}

void SimpleRewardManager::ShowItem(Playing& group, const SimpleReward& item) {
  auto* widget = GUIItemNum::Create(RewardMoveManager::MoveCanvas(), item.reward);
  if (!widget) return;
  group.widgets.push_back(widget);
  widget->GetNode().SetPosition(item.position);
  widget->GetNode().SetLocalScale(item.scale);
  if (widget->IconRoot_trans) widget->IconRoot_trans->Play("ui_anim_everlastingtreasureItem");
}

// Lands all items, shown or not. The caller passes a pointer of its own, not one inside m_groups,
// as the erase would change that one.
void SimpleRewardManager::End(const std::shared_ptr<Playing>& group) {
  if (std::exchange(group->hasEnded, true)) return;
  std::erase(m_groups, group);
  for (const auto& widget : group->widgets) {
    if (widget) widget->Recycle();
  }
  for (const SimpleReward& item : group->items) DelayRewardManager::Instance().Land({item.reward});
  if (group->ended) group->ended();
}

void SimpleRewardManager::StopRewardEff() {
  for (const auto& group : std::vector(m_groups)) End(group);
}

}  // namespace rewards

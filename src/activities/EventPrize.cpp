#include "activities/EventPrize.h"

#include "activities/GivePrize.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"

namespace activities {

using rewards::RewardManager;

rewards::UICommonRewardData Give(const EventPrize& prize) {
  RewardManager& manager = RewardManager::Instance();
  const rewards::SendOptions once{.delay = true, .mark = prize.onGiven};
  const rewards::RewardList given = prize.rewards.empty()
                                        ? manager.SendReward(prize.rewardId, prize.fromWay, once)
                                        : manager.SendReward(prize.rewards, prize.fromWay, once);
  return {.RewardDataList = given, .BoxLevel = prize.chestLevel, .BoxTaps = prize.clickCount};
}

bool Offer(EventPrize prize, std::function<std::optional<EventPrize>()> dueNow) {
  if (prize.rewards.empty() && RewardManager::Instance().GetRewardBundle(prize.rewardId).empty()) {
    core::DebugView::Assert(
        engine::Format("[{}] ClaimReward false: reward is null, rewardId={}", prize.fromWay, prize.rewardId));
    return false;
  }
  ui::AutoPopConfig pop = prize.window(prize.popId, {});
  pop.MayWait = false;  // it is his already
  pop.CompleteCallback = prize.onTaken;
  if (!dueNow) dueNow = [prize] { return prize; };
  pop.Condition = [dueNow] { return dueNow().has_value(); };
  pop.SkippedCallback = prize.onTaken;
  pop.CreateUI = [dueNow, place = prize.popId] {
    const EventPrize due = *dueNow();
    return due.window(place, Give(due)).CreateUI();
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
  return true;
}

}  // namespace activities

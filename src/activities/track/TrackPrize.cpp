/*
 * Checks that a track's prize has a bundle, and gives it once its pop-up opens. OfferPrize calls
 * CanGive before queueing and Give from CreateUI, so nothing is sent or marked while it waits.
 */
#include "activities/track/TrackPrize.h"

#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"

namespace activities {

using rewards::RewardManager;

bool CanGive(const TrackPrize& prize) {
  if (!RewardManager::Instance().GetRewardBundle(prize.rewardId).empty()) return true;
  core::DebugView::Assert(
      engine::Format("[{}] ClaimReward false: reward is null, rewardId={}", prize.fromWay, prize.rewardId));
  return false;
}

rewards::UICommonRewardData Give(const TrackPrize& prize) {
  const auto given = RewardManager::Instance().SendReward(prize.rewardId, prize.fromWay, {.delay = true});
  // Follows SendReward and comes before the window opens, so the claim doesn't depend on how that
  // window is closed.
  prize.onGiven();
  return {.RewardDataList = given,
          .RewardId = prize.rewardId,
          .IgnoreReplaceReward = true,  // that has happened
          .DelayRenderFromWayStr = prize.fromWay,
          .BoxLevel = prize.chestLevel,
          .BoxTaps = prize.clickCount};
}

}  // namespace activities

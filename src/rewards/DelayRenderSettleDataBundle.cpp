/*
 * Reports a landed reward to DelayRewardManager, by bundle when SubRewardID is 1 or more, else by
 * source.
 */
#include "rewards/DelayRenderSettleDataBundle.h"

#include "rewards/DelayRewardManager.h"

namespace rewards {

void DelayRenderSettleDataBundle::OnEndDeal() const {
  if (!NeedAsyncReward) return;
  DelayRewardManager& parked = DelayRewardManager::Instance();
  if (SubRewardID >= 1) {
    parked.OnAsyncRealRewardBySubRewardID(BoostId, Count, SubRewardID, GainFrom);
    if (SuccessDouble) parked.OnAsyncRealRewardBySubRewardID(BoostId, Count, SubRewardID, GainFrom::AD);
    return;
  }
  if (FromWayStr.empty()) return;
  const bool isDoubled = SuccessDouble && !DoubleWayStr.empty();
  // Doubled, Count 6 with TimesCount 3 splits into 2 plain and 4 added. With TimesCount -1 Count
  // is the plain amount alone, so 6 and another 6 are reported.
  const int plain = isDoubled && TimesCount > 1 ? Count / TimesCount : Count;
  const int added = TimesCount > 0 ? Count - plain : Count;
  parked.OnAsyncRealRewardByFromWay(BoostId, plain, FromWayStr, GainFrom);
  if (isDoubled && added > 0) {
    parked.OnAsyncRealRewardByFromWay(BoostId, added, DoubleWayStr, player::GainFrom::AD);
  }
}

}  // namespace rewards

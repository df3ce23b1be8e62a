#pragma once
// Travels with a reward that is shown: once it has landed, the player gets what was parked for it.
#include <string>

#include "rewards/RewardData.h"

namespace rewards {

struct DelayRenderSettleDataBundle {
  bool NeedAsyncReward = false;  // something is parked
  int BoostId = 0;               // of the catalogue
  int Count = 0;
  int SubRewardID = -1;        // of the bundle that it came with; else its source tells what it was parked as
  std::string FromWayStr;      // the source
  std::string DoubleWayStr;    // and that of what an advert added
  bool SuccessDouble = false;  // an advert was watched
  int TimesCount = -1;         // Count has what it added: so many times the reward without
  player::GainFrom GainFrom = player::GainFrom::Reward;

  void OnEndDeal() const;  // it has landed
  // The same for this one of the rewards that were parked together.
  DelayRenderSettleDataBundle For(const RewardData& reward) const {
    DelayRenderSettleDataBundle one = *this;
    one.BoostId = reward.rewardId, one.Count = reward.rewardNum;
    return one;
  }
};

}  // namespace rewards

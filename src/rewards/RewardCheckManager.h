#pragma once
// Before rewards are given, or shown that never were: items of an event that is off are replaced, or left out where nothing
// takes their place; a look that the player has already may be replaced, too. What is the same then becomes one entry.
#include "rewards/RewardData.h"

namespace rewards {

// Items that must go although their event is on.
struct RemovedRewards {
  bool collectPacks = false;  // cards of all kinds
  bool dragonNestCoins = false;
};

namespace RewardCheckManager {

RewardList CheckReward(const RewardList& rewards, RemovedRewards removed = {});
RewardData CheckSingleRewardReplace(const RewardData& reward, bool isForced = false);

}  // namespace RewardCheckManager
}  // namespace rewards

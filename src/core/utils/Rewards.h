#pragma once
// Rewards of one item, added up.
#include <vector>

namespace core::Utils {

template <class RewardData>
std::vector<RewardData> MergeRewardData(const std::vector<RewardData>& rewardData) {
  std::vector<RewardData> merged;
  for (const RewardData& reward : rewardData) {
    auto same = merged.begin();
    while (same != merged.end() && same->rewardId != reward.rewardId) ++same;
    if (same != merged.end()) {
      same->rewardNum += reward.rewardNum;
    } else {
      merged.push_back(reward);
    }
  }
  return merged;
}

}  // namespace core::Utils

#pragma once
// Rewards of one item, added up.
#include <vector>

namespace core::Utils {

// A booster that can be used without limit for a while is counted in minutes, under the item of its kind.
// Other rewards are left as they are, with their id and number. Sets both and returns true for such a
// booster.
bool ConvertUnlimitedBooster(int& rewardId, int& rewardNum);

template <class RewardData>
std::vector<RewardData> MergeRewardData(const std::vector<RewardData>& rewardData) {
  std::vector<RewardData> merged;
  for (const RewardData& reward : rewardData) {
    int id = reward.rewardId, count = reward.rewardNum;
    bool converted = ConvertUnlimitedBooster(id, count);
    auto same = merged.begin();
    while (same != merged.end() && same->rewardId != id) ++same;
    if (same != merged.end()) {
      same->rewardNum += count;
    } else {
      merged.push_back(converted ? RewardData(id, count) : reward);
    }
  }
  return merged;
}

}  // namespace core::Utils

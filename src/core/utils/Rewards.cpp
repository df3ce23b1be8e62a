#include "core/utils/Rewards.h"

#include <iterator>

#include "core/GameServices.h"

namespace core::Utils {

bool ConvertUnlimitedBooster(int& rewardId, int& rewardNum) {
  // The items that count minutes, by the booster's kind (ItemType); 0: none does.
  constexpr int items[] = {96, 97, 98, 0, 99, 100, 101, 95, 102};
  auto booster = GameServices::Current().FindUnlimitedBooster(rewardId);
  if (!booster || booster->itemType < 0 || booster->itemType >= int(std::size(items))) return false;
  if (items[booster->itemType] == 0) return false;
  rewardId = items[booster->itemType];
  rewardNum *= booster->minutes;
  return true;
}

}  // namespace core::Utils

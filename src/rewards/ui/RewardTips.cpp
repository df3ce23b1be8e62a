#include "rewards/ui/RewardTips.h"

#include "rewards/RewardManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void ShowBundleTips(int bundleId, engine::Node& beside, ui::EArrowDirection arrow) {
  ShowBundleTips(std::vector{bundleId}, beside, arrow);
}

void ShowBundleTips(const std::vector<int>& bundleIds, engine::Node& beside, ui::EArrowDirection arrow) {
  std::vector<ui::SaveDialogReward> items;
  for (int bundleId : bundleIds) {
    for (const auto& item : RewardManager::Instance().GetRewardBundle(bundleId))
      items.push_back({item.rewardId, item.rewardNum});
  }
  if (items.empty()) return;
  ui::UICtrlCommonTips::ShowRewardTips(std::move(items), &engine::RectTransform::Ensure(beside), arrow);
}

}  // namespace rewards

#include "rewards/ui/RewardTips.h"

#include "rewards/RewardManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void ShowBundleTips(int bundleId, engine::Node& beside, ui::EArrowDirection arrow) {
  ShowBundleTips(std::vector{bundleId}, beside, arrow);
}

void ShowBundleTips(const std::vector<int>& bundleIds, engine::Node& beside, ui::EArrowDirection arrow,
                    std::string text) {
  std::vector<ui::SaveDialogReward> items;
  for (int bundleId : bundleIds) {
    if (bundleId < 1) continue;  // there is no prize
    for (const auto& item : RewardManager::Instance().GetRewardBundle(bundleId))
      items.push_back({item.rewardId, item.rewardNum});
  }
  if (items.empty()) return;
  ui::UICtrlCommonTipsData tips;
  tips.AttachRect = &engine::RectTransform::Ensure(beside);
  tips.ArrowDirection = arrow;
  tips.InPutText = std::move(text);
  tips.rewardDatas = std::move(items);
  ui::UICtrlCommonTips::Open(std::move(tips));
}

}  // namespace rewards

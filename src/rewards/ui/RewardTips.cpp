#include "rewards/ui/RewardTips.h"

#include "rewards/RewardManager.h"
#include "rewards/ui/SeasonPrizes.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void ShowBundleTips(int bundleId, engine::Node& beside, ui::EArrowDirection arrow) {
  ShowBundleTips(std::vector{bundleId}, beside, arrow);
}

void ShowBundleTips(const std::vector<int>& bundleIds, engine::Node& beside, ui::EArrowDirection arrow,
                    std::string text) {
  RewardList all;
  for (int bundleId : bundleIds) {
    if (bundleId < 1) continue;  // there is no prize
    const RewardList bundle = RewardManager::Instance().GetRewardBundle(bundleId);
    all.insert(all.end(), bundle.begin(), bundle.end());
  }
  ShowRewardTips(std::move(all), beside, arrow, std::move(text));
}

void ShowRewardTips(RewardList rewards, engine::Node& beside, ui::EArrowDirection arrow, std::string text) {
  if (rewards.empty()) return;
  SortRewards(rewards);
  ui::UICtrlCommonTipsData tips;
  tips.AttachRect = &engine::RectTransform::Ensure(beside);
  tips.ArrowDirection = arrow;
  tips.InPutText = std::move(text);
  for (const RewardData& item : rewards) tips.rewardDatas.push_back({item.rewardId, item.rewardNum});
  const SeasonPrizes::Opening prizes(SeasonPrizes::AreAround(beside));
  ui::UICtrlCommonTips::Open(std::move(tips));
}

}  // namespace rewards

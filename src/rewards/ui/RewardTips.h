#pragma once
// A bubble beside a button, with what a bundle of the reward table holds. One that is empty shows nothing.
//
//   AddUIClickEvent(uiview->GiftBtn, [this] { rewards::ShowBundleTips(giftId, uiview->GiftBtn->GetNode()); });
#include "rewards/RewardData.h"
#include "ui/popups/UITipsBase.h"

namespace rewards {

void ShowBundleTips(int bundleId, engine::Node& beside, ui::EArrowDirection arrow = ui::EArrowDirection::Up);
void ShowBundleTips(const std::vector<int>& bundleIds, engine::Node& beside, ui::EArrowDirection arrow,
                    std::string text = {});  // above them
void ShowRewardTips(RewardList rewards, engine::Node& beside,
                    ui::EArrowDirection arrow = ui::EArrowDirection::Up,
                    std::string text = {});  // in the order of the page that gives them

}  // namespace rewards

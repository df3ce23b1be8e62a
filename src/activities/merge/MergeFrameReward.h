#pragma once
// The last prize of a merging event: what is in its box, then the frame on the player's own head, or his name in its
// new style.
#include <array>

#include "activities/merge/MergeGame.h"
#include "home/profile/LookReward.h"

namespace activities {

class UICtrlMergeFrameReward : public home::LookRewardOf<UICtrlMergeFrameReward> {};

// All of it is the player's already. The title is that of the first look, the colors are those of each.
void ShowFrameAndPrize(const MergeGame& game, rewards::RewardList prize, int title,
                       const std::array<engine::Color, MergeLook::kLooks>& colors,
                       std::function<void()> then);

}  // namespace activities

#pragma once
// The last prize of a merging event: what is in its box, then the frame on the player's own head, or his name in its
// new style.
#include "home/profile/LookReward.h"
#include "rewards/RewardCheckManager.h"

namespace activities {

class UICtrlMergeFrameReward : public home::LookRewardOf<UICtrlMergeFrameReward> {};

// All of it is the player's already.
void ShowFrameAndPrize(rewards::RewardList prize, int title, engine::Color color, std::function<void()> then);

}  // namespace activities

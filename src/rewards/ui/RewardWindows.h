#pragma once
// The windows with rewards. What they have in common stands in RewardWindow.h, how each looks in its
// template.
#include "rewards/ui/RewardWindow.h"

namespace rewards {

// A card for whatever is given, wherever the player is.
class UICtrlCommonReward : public RewardWindowOf<UICtrlCommonReward> {};

// What is left over when an event ends, or was changed into something else.
class UICtrlCommonRewardNew : public RewardWindowOf<UICtrlCommonRewardNew> {};

// The last prize of an event, in a large box on a page of its own colour.
class UICtrlCommonBoxReward : public RewardWindowOf<UICtrlCommonBoxReward> {};

// A small box jumps from where it was tapped and throws its items out.
class UICtrlCommonGiftBoxReward : public RewardWindowOf<UICtrlCommonGiftBoxReward> {};

// What was bought. Nobody has to claim it: it flies by itself.
class UICtrlCommonHarvestNew : public RewardWindowOf<UICtrlCommonHarvestNew> {};

// A thousand more levels are won.
class UICtrlRewardThousand : public RewardWindowOf<UICtrlRewardThousand> {};

}  // namespace rewards

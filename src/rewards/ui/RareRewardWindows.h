#pragma once
// Windows with rewards that few players see, and seldom. Lines like those of RewardWindows.h.
#include "rewards/ui/RewardWindow.h"

namespace rewards {

// What an update brings, and a gift with it.
class UICtrlUpgradeNotice : public RewardWindowOf<UICtrlUpgradeNotice> {};

// A gift for those who have updated.
class UICtrlUpgradeCommonReward : public RewardWindowOf<UICtrlUpgradeCommonReward> {};

// A word of apology, and what makes up for it.
class UICtrlCompensationReward : public RewardWindowOf<UICtrlCompensationReward> {};

// An event ends with this one prize.
class UICtrlSingleFinalReward : public RewardWindowOf<UICtrlSingleFinalReward> {};

}  // namespace rewards

#pragma once
// Under which ids the pop-ups of team events wait in home's queue.
#include "ui/popups/UIPopDefinitionEnum.h"

namespace activities::TeamPops {

using ui::UIPopDefinitionEnum;
inline constexpr UIPopDefinitionEnum GoalStart{1901}, GoalSettle{1902}, GoalPage{1904};
inline constexpr UIPopDefinitionEnum JackpotStartPanel{5901}, JackpotSettleMainPanel{5902},
    JackpotMainPanel{5903}, JackpotBuffRewardPanel{5904};

}  // namespace activities::TeamPops

#pragma once
// A prize for a page that shows it itself, at once: the player has it, and it is marked.
//
//   const rewards::UICommonRewardData given = Give(prize);
#include "activities/EventPrize.h"

namespace activities {

rewards::UICommonRewardData Give(const EventPrize& prize);

}  // namespace activities

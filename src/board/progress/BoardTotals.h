#pragma once
// What it takes, board by board, to reach the targets of a level that hasn't begun: without it nobody could say
// which share of the whole level is done.
#include "config/level/LevelScriptableData.h"

namespace board {

// Sets the TotalTargetCount of all boards. They are built, unseen: no level may run meanwhile.
void RecalculateBoardTotals(config::LevelScriptableData& root);

}  // namespace board

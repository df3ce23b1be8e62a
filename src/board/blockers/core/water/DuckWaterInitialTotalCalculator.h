#pragma once
// What it takes, board by board, to bring the water to all ducks of a level that hasn't begun. A level knows
// the sum of its targets; on boards with ducks this takes its place, for the share of the level that is done.
#include "config/level/LevelScriptableData.h"

namespace board::DuckWaterInitialTotalCalculator {

// Sets the TotalTargetCount of those that have a duck target. The boards are built, unseen: no level may run
// meanwhile.
void RecalculateAllBoards(config::LevelScriptableData& root);

}  // namespace board::DuckWaterInitialTotalCalculator

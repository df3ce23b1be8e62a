#pragma once
// What a level asks for, as its cards tell it.
#include <vector>

#include "config/level/LevelScriptable.h"

namespace level {

// Before the first move. Ducks are one target over all boards.
int CountWanted(const config::LevelScriptableData& level, const config::LevelTargetData& target);

// What the board in play has left, or the last one that was played. Where a wall lies below it, that alone: another board
// follows.
std::vector<config::TargetData> TargetsOfBoard();

}  // namespace level

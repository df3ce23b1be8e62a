#pragma once
// What a level asks for, as its cards tell it.
#include <vector>

#include "config/level/LevelScriptable.h"

namespace level {

// Before the first move. Ducks are one target over all boards.
int CountWanted(const config::LevelScriptableData& level, const config::LevelTargetData& target);

// Of all boards together, each kind once: who reads only one board's takes the level for easier than it is.
std::vector<config::LevelTargetData> TargetsOfLevel(const config::LevelScriptable& level);

// What the board in play has left, or the last one that was played. Where a wall lies below it, that alone: another board
// follows.
std::vector<config::TargetData> TargetsOfBoard();

}  // namespace level

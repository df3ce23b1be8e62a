#pragma once
// Belts as people draw them: an arrow for each cell, as it carries things on.
//
//   > > > v        a ring; what leaves its last cell is at its first
//   ^ - - v
//   ^ < < <
//
//   . > > >        a line: what leaves on the right comes in again on the left, through a door
#include <string_view>

#include "config/level/LevelScriptableData.h"

namespace config {

// 1 to 4, as board::Direction counts them; 0 for a cell without a belt, -1 for anything else.
int FindBeltWay(std::string_view word);

// Once every cell of a belt has its flowDirection: finds the belts, their beginnings and their ends.
void LinkBelts(LevelScriptableData& level);

}  // namespace config

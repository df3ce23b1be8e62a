#pragma once
// Ways other than straight down, as people draw them: a letter for each pair of portals, small where pieces go in and
// a capital where they come out; and an arrow on each cell out of which they fall another way.
//
//   portals         falls
//     . . . A         . . . .
//     a . . .         . > > .
#include "config/level/CellPaths.h"

namespace config {

// Both throw std::runtime_error.
void SetPortals(LevelScriptableData& level, const CellWords& words);
void SetFalls(LevelScriptableData& level, const CellWords& words);

bool HasFallingWays(const LevelScriptableData& level);

// Once all are set: who feeds whom. Throws where pieces would fall in a circle.
void LinkFallingWays(LevelScriptableData& level);

}  // namespace config

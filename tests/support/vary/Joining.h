#pragma once
// Two drawn levels on one board: what lies on the other is laid between what lies there already.
#include <optional>

#include "support/vary/LevelDrawing.h"

namespace tests {

// The other's middle column comes onto this one's, its top row so many rows further down. Nothing where they collide,
// ask for the same goal or for more than three, or where the other needs more than its cells.
std::optional<LevelDrawing> Join(const LevelDrawing& level, const LevelDrawing& other, int rowsDown);

// Something large and what lies beside it close a whole row: below it the board runs dry.
bool HasWall(const BoardDrawing& board);

}  // namespace tests

#pragma once
// What it still takes to clear an obstacle, in the units of the level's targets: a hit, a collected piece, or
// a share of one. Nothing here changes the board. KindWork.h counts by it how far a level is, and the ducks'
// chase how far the water has to go.
#include <optional>
#include <utility>

#include "board/blockers/core/water/DuckWaterChasePlanner.h"

namespace board {

class Blocker;
class Tiled;

// `isLevelStart`: some obstacles hold more work than is seen at first.
float GetCompletionWeight(int blockId, int remainingHp, bool isLevelStart);
float GetEntityCost(const Blocker& whole);  // of an obstacle, however many cells it covers
// What belongs to a group of the level that breaks together, and what all of it costs.
std::optional<std::pair<DuckWaterChaseSharedCostKey, float>> GetGroupCost(Blocker& blocker);

// Of what lies on a cell and keeps the water out: the cell's own share, and what it has in common with other
// cells. Of an obstacle in a line a cell pays only for the part that must go before it is free.
void AddCompletionCosts(const Tiled& tiled, bool isLevelStart, DuckWaterChaseCell& cell);

// Whether water stops at it, as long as it is there. A duck lets it in.
bool IsWaterBlockingBlocker(const Blocker& blocker);

}  // namespace board

#pragma once
// The duck chase on the running board: what it still takes to bring the water to all ducks, and where a plane
// would help. Made anew for each question, as the board changes.
#include <set>

#include "board/blockers/core/water/DuckWaterChasePlanner.h"

namespace board {

class Tiled;
class TiledMap;

// Of the board as it stands. The upper rows may count as water: a next board keeps them from the one before.
DuckWaterChasePlan BuildRuntimePlan(const TiledMap& map, DuckWaterChasePlanningMode mode,
                                    bool isLevelStart = false, int retainedRows = 0);

class DuckWaterChaseBoardContext {
 public:
  explicit DuckWaterChaseBoardContext(const TiledMap& map);
  int GetPointAdditionalScore(const Tiled& tiled) const;  // 0 on boards without ducks or water

 private:
  std::set<int> m_pointMiddleTiledIds;         // between a duck and its water, and a hit there helps
  std::set<int> m_pointDirectCollectTiledIds;  // and there is nothing else between them
};

}  // namespace board

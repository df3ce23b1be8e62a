/*
 * Counts ducks in two ways: in the configured data, along the chain of boards from its root, and
 * on a live map, where blockers that are gone no longer count.
 */
#include "board/multiboard/DuckMultiBoardProgressController.h"

#include <algorithm>

#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"

namespace board {

using Utility = MultiBoardLevelDataUtility;
using Controller = DuckMultiBoardProgressController;

int Controller::ComputeConfiguredDuckCount(const config::LevelScriptableData& root) {
  int count = 0;
  for (int i = 0; const auto* board = Utility::GetBoardData(root, i); ++i) {
    // A later board's top rows repeat the end of the one before, so their ducks are skipped here.
    // Cells lie row by row: with 2 retained rows of 9 columns the count begins at index 18.
    const size_t first = i == 0 ? 0 : size_t(Utility::GetTopRetainedRows(*board) * board->maxCols);
    for (size_t guid = first; guid < board->tiledData.size(); ++guid) {
      const auto& blocks = board->tiledData[guid].blockDataList;
      count += int(std::count_if(blocks.begin(), blocks.end(), [](const auto& b) { return IsDuck(b.id); }));
    }
  }
  return count;
}

bool Controller::IsConfigured(const config::LevelScriptableData& root) {
  return Utility::HasNextBoard(root, 0) && ComputeConfiguredDuckCount(root) > 0;
}

int Controller::CountRuntimeDucks(const TiledMap& map) {
  const std::vector<Blocker*> all = map.AllBlockers();
  return int(std::count_if(all.begin(), all.end(),
                           [](const Blocker* b) { return IsDuck(b->Id()) && !b->IsGone(); }));
}

}  // namespace board

/*
 * Takes the lowest rows of the old board, records what lies in them and renumbers it as the top
 * rows of the next. MovableCarryPlan gets the row count even when it is 0.
 */
#include "board/multiboard/BoardHandover.h"

#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "config/level/TiledGuids.h"

namespace board {

BoardHandover::BoardHandover(TiledMap& from, const config::LevelScriptableData& next) {
  const int rows = std::min(MultiBoardLevelDataUtility::GetTopRetainedRows(next),
                            from.BoardBottomRow() - from.BoardTopRow() + 1);
  Pieces = MovableCarryPlan(from, rows);
  if (rows == 0) return;
  // With the bottom row 8 and 3 rows kept, rows 6 to 8 become 0 to 2.
  const int first = from.BoardBottomRow() - rows + 1;
  const auto cells = RecordBoard(from).TiledDataList;
  const auto begin = cells.begin() + first * TiledMap::MAX_COL;
  RetainedTileds.assign(begin, begin + rows * TiledMap::MAX_COL);
  const config::GuidMap moved = config::MoveRows(first, rows, 0, TiledMap::MAX_COL);
  for (RecordTiledData& cell : RetainedTileds) {
    for (config::LevelBlockData& block : cell.RecordBlockerDataList) RemapTiledGuids(block, moved);
  }
}

}  // namespace board

/*
 * Notes the movable pieces of a board from the lowest up and creates them again in another, in the
 * lowest open cells of the same column. Both passes go from the bottom, which keeps the order
 * within a column.
 */
#include "board/multiboard/MovableCarryPlan.h"

namespace board {
namespace {

// From the top down to the first cell that is closed.
std::vector<int> CollectTopFillRows(const TiledMap& map, int col) {
  std::vector<int> rows;
  for (int row = 0; row < map.MaxRow(); ++row) {
    const Tiled& tiled = *map.GetTiled(row, col);
    if (!tiled.IsValidTiled()) continue;
    // A hole is passed over, but a closed cell ends the search: nothing below it is offered to the
    // pieces.
    if (!tiled.IsCanSwitchNoMatchBlocker()) break;
    rows.push_back(row);
  }
  return rows;
}

}  // namespace

MovableCarryPlan::MovableCarryPlan(const TiledMap& from, int retainedRows) {
  for (int col = 0; col < TiledMap::MAX_COL; ++col) {
    // With bottom row 8 and 2 retained rows it starts at row 6.
    for (int row = from.BoardBottomRow() - retainedRows; row >= from.BoardTopRow(); --row) {
      Blocker* piece = from.GetTiled(row, col)->CanMoveBlocker;
      if (piece && !piece->IsGone() && !piece->IsMovableMultiTiledBlk())
        m_columns[size_t(col)].push_back({piece->GetRecordBlockerData(), row});
    }
  }
}

void MovableCarryPlan::ApplyTo(TiledMap& to) {
  for (int col = 0; col < TiledMap::MAX_COL; ++col) {
    std::vector<int> free = CollectTopFillRows(to, col);
    for (Piece& piece : m_columns[size_t(col)]) {
      // The row is used up even if no piece can be created there; the next piece tries the one
      // above.
      const int row = free.empty() ? -1 : free.back();
      if (!free.empty()) free.pop_back();
      if (row >= 0 && to.GetTiled(row, col)->ForceGenerateCanMoveBlocker(piece.data)) {
        piece.row = row;
      } else {
        to.EnqueuePreSpawn(col, piece.data);
      }
    }
  }
}

}  // namespace board

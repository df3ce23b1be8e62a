/*
 * Walks the linked boards of a level and measures them by the rows that hold cells, from which the
 * overlap and the scroll distance follow.
 */
#include "board/multiboard/MultiBoardLevelDataUtility.h"

#include <algorithm>

namespace board {

using Utility = MultiBoardLevelDataUtility;

const Utility::Board* Utility::GetBoardData(const Board& root, int boardIndex) {
  if (boardIndex < 0 || boardIndex >= MaxBoardCount) return nullptr;
  const Board* board = &root;
  for (int i = 0; i < boardIndex && board; ++i) {
    board = board->AllowSerializeNextLevel ? board->NextLevelData.get() : nullptr;
  }
  return board;
}

int Utility::GetBoardCount(const Board& root) {
  int count = 1;
  while (HasNextBoard(root, count - 1)) ++count;
  return count;
}

int Utility::GetEffectiveRowCount(const Board& board) {
  const int cols = std::min(board.maxCols, board.realCols);
  if (cols < 1) return 0;
  // Bounded by the rows that the data really fills: 50 cells at 9 columns make 5. The check on
  // cols above also keeps maxCols from being zero here.
  int rows = std::min({board.maxRows, board.realRows, int(board.tiledData.size()) / board.maxCols});
  auto holdsCell = [&](int row) {
    const auto first = board.tiledData.begin() + std::ptrdiff_t(row) * board.maxCols;
    return std::any_of(first, first + cols, [](const auto& cell) { return cell.IsValidTiled(); });
  };
  while (rows > 0 && !holdsCell(rows - 1)) --rows;
  return std::max(rows, 0);
}

int Utility::GetTopRetainedRows(const Board& board) {
  // A board of 10 rows that asks for 12 retains 9 and scrolls by 1; an empty one retains 0.
  return std::clamp(board.TopRetainedRows, 0, std::max(GetEffectiveRowCount(board) - 1, 0));
}

int Utility::GetScrollDistanceRows(const Board& nextBoard) {
  return GetEffectiveRowCount(nextBoard) - GetTopRetainedRows(nextBoard);
}

}  // namespace board

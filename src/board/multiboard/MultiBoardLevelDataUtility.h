#pragma once
// The chain of boards that one level holds: the first is the level's own data, each hangs on the one before.
//
//   const auto* next = MultiBoardLevelDataUtility::GetBoardData(root, index + 1);   // null: it was the last
#include "config/level/LevelScriptableData.h"

namespace board {

class MultiBoardLevelDataUtility {
 public:
  using Board = config::LevelScriptableData;
  static constexpr int MaxBoardCount = Board::MAX_BOARDS;

  static int GetBoardCount(const Board& root);
  static const Board* GetBoardData(const Board& root, int boardIndex);
  static bool HasNextBoard(const Board& root, int boardIndex) { return GetBoardData(root, boardIndex + 1); }

  static int GetEffectiveRowCount(const Board& board);  // down to the last row that holds a cell
  // Rows at its top that repeat the lowest ones of the board before; at least one row is new.
  static int GetTopRetainedRows(const Board& board);
  static int GetScrollDistanceRows(const Board& nextBoard);  // by which the view moves on to it
};

}  // namespace board

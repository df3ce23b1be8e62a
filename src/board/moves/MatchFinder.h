#pragma once
// The game doesn't use this yet: MatchHelper.h finds its matches.
// What stands in a match on a plain copy of the board, where a move can be tried without touching the real
// one.
//
// Values: a colour from 1 to 10000; above that a colour + OFFSET, which matches but can't be swapped; -1
// nothing that could be swapped; 0 and below match nothing.
#include <optional>
#include <vector>

#include "board/moves/ComposeMode.h"

namespace board {

struct BoardPosition {
  int row = 0, col = 0;
  bool operator==(const BoardPosition&) const = default;
};
struct MatchInfo {
  ComposeMode Mode = ComposeMode::none;
  std::vector<BoardPosition> Matches;  // the target first
};

class MatchFinder {
 public:
  static constexpr int OFFSET = 10000;
  using Board = std::vector<std::vector<int>>;  // by row and column
  static std::optional<MatchInfo> FindMatchAt(const Board& board, BoardPosition target);
  static bool SwitchBoard(Board& board, BoardPosition pos, int targetGuid);  // whether it swapped the two
};

}  // namespace board

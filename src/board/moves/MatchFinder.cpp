/*
 * Works out which match a piece on one cell forms, on a plain grid of numbers, and can swap two
 * values there to try a move. FindMatchAt measures the runs through the target and one square
 * beside it, then takes the first pattern that fits, from five in a line down to three. Nothing is
 * kept between calls; the caller's grid is the only state.
 */
#include "board/moves/MatchFinder.h"

#include <algorithm>

#include "board/map/TiledMap.h"

namespace board {
namespace {

using Positions = std::vector<BoardPosition>;

struct Search {
  const MatchFinder::Board& board;
  BoardPosition target;

  bool Matches(int row, int col) const {
    if (row < 0 || col < 0 || row >= int(board.size()) || col >= int(board[size_t(row)].size())) return false;
    const int color = board[size_t(target.row)][size_t(target.col)];
    int value = board[size_t(row)][size_t(col)];
    // A neighbour above OFFSET still counts by its colour: OFFSET + 3 matches a target of 3.
    if (value > MatchFinder::OFFSET) value -= MatchFinder::OFFSET;
    return color > 0 && value == color;
  }

  // Those that match without a gap, two at most each way.
  Positions Line(int rowStep, int colStep) const {
    // The target itself is left out. With matches in columns 2, 3 and 5 around a target in column
    // 4, this holds three cells, a run of four.
    Positions line;
    for (int sign : {-1, 1}) {
      for (int i = 1; i <= 2; ++i) {
        BoardPosition at{target.row + sign * i * rowStep, target.col + sign * i * colStep};
        if (!Matches(at.row, at.col)) break;
        line.push_back(at);
      }
    }
    return line;
  }

  Positions Square() const {
    const auto [row, col] = target;
    const int side = Matches(row, col - 1) ? col - 1 : Matches(row, col + 1) ? col + 1 : -1;
    if (side < 0) return {};
    for (int other : {row - 1, row + 1}) {
      if (Matches(other, col) && Matches(other, side)) return {{row, side}, {other, col}, {other, side}};
    }
    return {};
  }
};

// Skips cells already present, since a square and a line can share some.
void Add(Positions& to, const Positions& more) {
  for (BoardPosition at : more) {
    if (std::find(to.begin(), to.end(), at) == to.end()) to.push_back(at);
  }
}

}  // namespace

std::optional<MatchInfo> MatchFinder::FindMatchAt(const Board& board, BoardPosition target) {
  const Search search{board, target};
  const Positions row = search.Line(0, 1), column = search.Line(1, 0), square = search.Square();
  const size_t rowRun = row.size() + 1, columnRun = column.size() + 1;
  MatchInfo info{ComposeMode::none, {target}};
  auto found = [&](ComposeMode mode, const Positions& first, const Positions& second) {
    info.Mode = mode;
    Add(info.Matches, first);
    Add(info.Matches, second);
    Add(info.Matches, square);
    return info;
  };
  if (rowRun == 5) return found(ComposeMode::Comp_SameColor, row, columnRun >= 3 ? column : Positions());
  if (columnRun == 5) return found(ComposeMode::Comp_SameColor, column, rowRun >= 3 ? row : Positions());
  // Tested before the run of four, so a four crossed by a three becomes Comp_Area, not Comp_Line.
  if (rowRun >= 3 && columnRun >= 3) return found(ComposeMode::Comp_Area, column, row);
  if (rowRun == 4 || columnRun == 4) return found(ComposeMode::Comp_Line, rowRun == 4 ? row : column, {});
  const Positions line = rowRun == 3 ? row : columnRun == 3 ? column : Positions();
  if (!square.empty()) {
    // Puts the square's cells ahead of the line's; the later Add in found then skips them.
    Add(info.Matches, square);
    return found(ComposeMode::Comp_Square, line, {});
  }
  if (line.empty()) return {};
  return found(ComposeMode::NormalThreeMatch, line, {});
}

bool MatchFinder::SwitchBoard(Board& board, BoardPosition pos, int targetGuid) {
  const int row = targetGuid / TiledMap::MAX_COL, col = targetGuid % TiledMap::MAX_COL;
  // Checked before the references below are formed; pos has no such check and must lie on the
  // board. A refused swap leaves the grid unchanged.
  if (targetGuid < 0 || row >= int(board.size()) || col >= int(board[size_t(row)].size())) return false;
  int& from = board[size_t(pos.row)][size_t(pos.col)];
  int& to = board[size_t(row)][size_t(col)];
  if (to == -1 || to > OFFSET || to == from) return false;
  std::swap(from, to);
  return true;
}

}  // namespace board

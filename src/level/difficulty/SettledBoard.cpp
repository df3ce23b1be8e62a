/*
 * Works out the board at rest and searches it for places where a few drops prepare a special
 * piece. The constructor does the simulating once: it reduces the map to one number per cell, lets
 * pieces fall, removes matches and lists the empty cells that new pieces can reach in m_empty,
 * lowest first. The searches are const and read that result; they stop at the first place that
 * fits and return its drops, or an empty map if there is none.
 */
#include "level/difficulty/SettledBoard.h"

#include <algorithm>

#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace level {
namespace {

using namespace board;

int AnyColor() { return Level().Colors.RandomID(0, -1); }

// Gives -3 for a covered cell, 0 for an empty one, the colour where there is one, and one id for
// each kind of special piece, so both line pieces read as vertical. 1 stands for whatever else
// takes up the room. A piece that is being crushed or destroyed already counts as empty.
int ValueOf(const Tiled& tiled) {
  if (tiled.TopTopBlocker() || tiled.TopBlocker() || tiled.MiddleBlocker()) return -3;
  const Blocker* piece = tiled.CanMoveBlocker;
  if (!piece || piece->CrushState || piece->IsDestroy()) return 0;
  if (piece->Color() > 0) return piece->Color();
  const int id = piece->Id();
  return IsSameColor(id)       ? BlockerID::multicolor
         : IsLineBlocker(id)   ? BlockerID::vertical
         : IsSquareBlocker(id) ? BlockerID::squareid
         : IsAreaBlocker(id)   ? BlockerID::package
                               : 1;
}

}  // namespace

SettledBoard::SettledBoard(TiledMap& map) : m_rows(map.MaxRow()), m_cells(size_t(map.TiledCount()), Outside) {
  for (const auto& tiled : map.TiledArray()) {
    if (tiled->IsValidTiled()) m_cells[size_t(tiled->Guid())] = ValueOf(*tiled);
  }
  Fall();
  for (int round = 0; round < MostRounds && RemoveMatches(); ++round) Fall();
  for (int row = m_rows - 1; row >= 0; --row) {
    for (int col = 0; col < TiledMap::MAX_COL; ++col) {
      Tiled* tiled = map.GetTiled(row, col);
      if (At({row, col}) == Empty && tiled->IsValidTiled() &&
          (tiled->IsConnectedToEnterPoint() || tiled->IsEnterPoint()))
        m_empty.push_back({row, col});
    }
  }
}

// Places beyond the edges read as Outside, so the searches may step off the board without checks
// of their own.
int SettledBoard::At(Cell cell) const {
  const bool isInside = cell.row >= 0 && cell.row < m_rows && cell.col >= 0 && cell.col < TiledMap::MAX_COL;
  return isInside ? m_cells[size_t(cell.row * TiledMap::MAX_COL + cell.col)] : int(Outside);
}

// lowest is the deepest free cell under the current row. With rows 5 and 4 free and pieces in 3
// and 2, the first goes to 5, lowest becomes 4 and the second goes there. A blocked cell resets
// it, since nothing falls past.
void SettledBoard::Fall() {
  for (int col = 0; col < TiledMap::MAX_COL; ++col) {
    int lowest = -1;  // free cell
    for (int row = m_rows - 1; row >= 0; --row) {
      int& value = m_cells[size_t(row * TiledMap::MAX_COL + col)];
      if (value < 0) {
        lowest = -1;
      } else if (value == Empty) {
        lowest = std::max(lowest, row);
      } else if (lowest >= 0) {
        std::swap(m_cells[size_t(lowest-- * TiledMap::MAX_COL + col)], value);
      }
    }
  }
}

// Looks at three cells to the right and three downwards, so a line of five is found as overlapping
// threes. Cells are emptied only after the scan, or a row would take away the piece that a
// crossing column needs. Unlike the Simulation in NearDefeatWindow.cpp, it ignores squares and
// makes no special pieces.
bool SettledBoard::RemoveMatches() {
  std::vector<size_t> matched;
  for (int i = 0; i < int(m_cells.size()); ++i) {
    const Cell cell{i / TiledMap::MAX_COL, i % TiledMap::MAX_COL};
    if (!IsBaseBlock(At(cell))) continue;
    for (Cell step : {Cell{0, 1}, Cell{1, 0}}) {
      const Cell second = cell + step, third = second + step;
      if (At(second) != At(cell) || At(third) != At(cell)) continue;
      for (Cell each : {cell, second, third})
        matched.push_back(size_t(each.row * TiledMap::MAX_COL + each.col));
    }
  }
  for (size_t i : matched) m_cells[i] = Empty;
  return !matched.empty();
}

int SettledBoard::CountColorBombs() const {
  int count = 0;
  for (int i = 0; i < int(m_cells.size()); ++i) {
    const Cell cell{i / TiledMap::MAX_COL, i % TiledMap::MAX_COL};
    const int color = At(cell);
    if (color == BlockerID::multicolor) ++count;
    if (!IsBaseBlock(color)) continue;
    // True for four of a colour around a middle place with a fifth beside it, which one swap turns
    // into a line of five. The line is counted from its first cell, and a cell that starts both a
    // row and a column adds only one.
    const auto isNearlyMade = [&](Cell step) {
      const Cell next = cell + step, middle = next + step, fourth = middle + step, last = fourth + step;
      const Cell aside{step.col, step.row}, back{-step.col, -step.row};
      return At(next) == color && At(fourth) == color && At(last) == color &&
             (At(middle + aside) == color || At(middle + back) == color);
    };
    count += isNearlyMade({0, 1}) || isNearlyMade({1, 0});
  }
  return count;
}

DropMap SettledBoard::Fill(const std::vector<Cell>& cells, int color) {
  DropMap drops;
  for (Cell cell : cells) drops.push_back({cell.row * TiledMap::MAX_COL + cell.col, color});
  return drops;
}

int SettledBoard::LowestEmpty() const {
  // The constructor fills m_empty from the bottom row up and from left to right, so the front is
  // the lowest.
  return m_empty.empty() ? -1 : m_empty.front().row * TiledMap::MAX_COL + m_empty.front().col;
}

// --- in a row or column: a swap brings the last piece in ---

// The piece that the swap brings stands beside the line.
bool SettledBoard::AddSource(Cell swapped, Cell side, int& color, std::vector<Cell>& fill) const {
  // color and fill change only when the answer is true, so TryLine can go on to the other side
  // after a failure.
  const Cell source = swapped + side;
  const int value = At(source);
  if (value < 0 || (value != Empty && color != 0 && value != color)) return false;
  if (color == 0) color = IsBaseBlock(value) ? value : AnyColor();
  if (value == Empty) fill.push_back(source);
  return true;
}

// The cells of the line must share one colour or be empty, but the piece at the swapped place may
// have another colour, as the swap takes it out. In A A x A . with an A above the x, fill gets the
// last cell. If nothing is missing the map is empty, which callers take for no fit.
DropMap SettledBoard::TryLine(Cell first, Cell step, int length, int swapped) const {
  std::vector<Cell> fill;
  Cell middle{}, cell = first;
  int color = 0;
  for (int i = 0; i < length; ++i, cell = cell + step) {
    const int value = At(cell);
    if (value != Empty && !IsBaseBlock(value)) return {};
    if (i == swapped) {
      middle = cell;
    } else if (value == Empty) {
      fill.push_back(cell);
    } else if (color != 0 && value != color) {
      return {};
    } else {
      color = value;
    }
  }
  const Cell before{first.row - step.row, first.col - step.col};
  // cell now stands one past the line's end. A piece of the colour at either end would make it
  // more than four.
  if (length == 4 && color != 0 && (At(before) == color || At(cell) == color)) return {};  // a longer one
  const Cell aside{-step.col, -step.row}, other{step.col, step.row};
  if (!AddSource(middle, aside, color, fill) && !AddSource(middle, other, color, fill)) return {};
  return Fill(fill, color);
}

// The empty cell is one of the line's, or that beside it from which the swap comes.
DropMap SettledBoard::ForLine(int length) const {
  // Steps from the empty cell to the line's first cell, for a row; columns exchange the two
  // numbers. {0, -3} makes the empty cell the fourth in line, and {1, -2} puts the line a row
  // lower with the empty cell above its third place. {0, -2} is left out of the fives because that
  // place is the swapped one.
  constexpr Cell kFives[] = {{0, -4}, {0, -3}, {0, -1}, {0, 0}, {1, -2}, {-1, -2}};
  constexpr Cell kFours[] = {{0, -3}, {0, -2}, {0, -1}, {0, 0}, {-1, -2}, {-1, -1}, {1, -2}, {1, -1}};
  const std::vector<Cell> starts = length == 5 ? std::vector<Cell>(std::begin(kFives), std::end(kFives))
                                               : std::vector<Cell>(std::begin(kFours), std::end(kFours));
  const std::vector<int> swaps = length == 5 ? std::vector<int>{2} : std::vector<int>{1, 2};
  for (Cell empty : m_empty) {
    for (bool isColumn : {false, true}) {
      for (Cell start : starts) {
        const Cell first = empty + (isColumn ? Cell{start.col, start.row} : start);
        for (int swapped : swaps) {
          DropMap drops = TryLine(first, isColumn ? Cell{1, 0} : Cell{0, 1}, length, swapped);
          if (!drops.empty()) return drops;
        }
      }
    }
  }
  return {};
}

// --- shapes: 1 is of the colour, 2 where the swap comes in ---

DropMap SettledBoard::ForSquare() const {
  // In "10/21/11" the piece at the top moves down onto the 2 and completes the square in the lower
  // two rows.
  return ForPattern(
      {"10/21/11", "01/12/11", "11/12/01", "11/21/10", "011/121", "121/011", "121/110", "110/121"});
}

DropMap SettledBoard::ForArea() const {
  return ForPattern({"010/121/010/010", "0010/1121/0010", "0100/1211/0100", "010/010/121/010",
                     "0100/0100/1211", "100/211/100/100", "1121/0010/0010", "001/001/112/001",
                     "100/100/211/100", "1211/0100/0100", "001/112/001/001", "0010/0010/1121"});
}

DropMap SettledBoard::ForPattern(const std::vector<const char*>& patterns) const {
  // No pattern is smaller than two by two, so the last row and the last column can't hold a
  // corner.
  for (int row = m_rows - 2; row >= 0; --row) {
    for (int col = 0; col < TiledMap::MAX_COL - 1; ++col) {
      for (const char* pattern : patterns) {
        DropMap drops = TryPattern({row, col}, pattern);
        if (!drops.empty()) return drops;
      }
    }
  }
  return {};
}

// Counts the filled cells as if they had landed, both ways from cell, which itself makes 1.
int SettledBoard::RunLength(Cell cell, Cell step, int color, const std::vector<Cell>& filled) const {
  const auto isSame = [&](Cell at) {
    return At(at) == color || std::any_of(filled.begin(), filled.end(), [&](Cell each) {
             return each.row == at.row && each.col == at.col;
           });
  };
  int length = 1;
  for (Cell way : {step, Cell{-step.row, -step.col}}) {
    for (Cell at = cell + way; isSame(at); at = at + way) ++length;
  }
  return length;
}

DropMap SettledBoard::TryPattern(Cell corner, const char* pattern) const {
  std::vector<Cell> fill;
  int color = 0;
  Cell cell = corner;
  for (const char* mark = pattern; *mark; ++mark) {
    if (*mark == '/') {
      cell = {cell.row + 1, corner.col};
      continue;
    }
    const int value = At(cell);
    if (value == Outside && cell.col >= TiledMap::MAX_COL) return {};
    // Only a 0 may lie on a blocked cell. A 2 may be empty or hold a piece, and is never filled.
    if (*mark != '0' && value < 0) return {};
    if (*mark == '1' && value == Empty) fill.push_back(cell);
    if (*mark == '1' && value != Empty) {
      if (!IsBaseBlock(value) || (color != 0 && color != value)) return {};
      color = value;
    }
    cell = cell + Cell{0, 1};
  }
  // A shape that is complete already needs no drops and counts as no fit.
  if (fill.empty()) return {};
  if (color == 0) return Fill(fill, AnyColor());
  for (Cell each : fill) {  // it mustn't match as soon as it has landed
    if (RunLength(each, {0, 1}, color, fill) > 2 || RunLength(each, {1, 0}, color, fill) > 2) return {};
  }
  return Fill(fill, color);
}

// Three in a row and three in a column that meet in the empty cell.
DropMap SettledBoard::ReadyArea() const {
  constexpr Cell kShapes[][4] = {{{0, -1}, {0, 1}, {-1, 0}, {-2, 0}},  {{0, -1}, {0, 1}, {1, 0}, {2, 0}},
                                 {{0, -1}, {0, -2}, {-1, 0}, {-2, 0}}, {{0, -1}, {0, -2}, {1, 0}, {2, 0}},
                                 {{0, 1}, {0, 2}, {-1, 0}, {-2, 0}},   {{0, 1}, {0, 2}, {1, 0}, {2, 0}},
                                 {{0, -1}, {0, -2}, {1, 0}, {-1, 0}},  {{0, 1}, {0, 2}, {1, 0}, {-1, 0}}};
  for (Cell empty : m_empty) {
    for (const auto& shape : kShapes) {
      // The cell where the lines meet is filled in every case, so a fit never gives an empty map.
      // No swap is needed, unlike in ForArea: the shape is complete once the pieces have landed.
      std::vector<Cell> fill{empty};
      int color = 0;
      const bool fits = std::all_of(std::begin(shape), std::end(shape), [&](Cell step) {
        const int value = At(empty + step);
        if (value == Empty) return fill.push_back(empty + step), true;
        if (!IsBaseBlock(value) || (color != 0 && color != value)) return false;
        return color = value, true;
      });
      if (fits) return Fill(fill, color ? color : AnyColor());
    }
  }
  return {};
}

}  // namespace level

/*
 * Paints each board of a level into a square grid of numbers, one per cell, and judges and
 * compares levels by these grids. The constructor paints first and then prepares four turned
 * copies of each grid, which Lean and From read later. The numbers come from one table shared by
 * all looks, so they can be compared within a run but mean nothing beyond it.
 */
#include "support/vary/Likeness.h"

#include <algorithm>
#include <map>
#include <set>

#include "support/vary/Roles.h"

namespace tests {
namespace {

constexpr int16_t kOutside = 0, kPiece = 1;

// The first name gets 2, the next new one 3 and so on, as the size is read before the name goes
// in. A known name keeps its number, and no name at all means a mere piece.
int16_t NumberOf(const std::string& name) {
  static std::map<std::string, int16_t> numbers;
  return name.empty() ? kPiece
                      : numbers.try_emplace(name, int16_t(numbers.size()) + kPiece + 1).first->second;
}

// Strings together the names of all blocks but the plain ones, so a cell with two things in it is
// a kind of its own. Stages don't count: ".{221}" and ".{222}" both get the number of ice.
int16_t LookOf(const std::string& cell) {
  if (cell == "-") return kOutside;
  std::string names;
  for (const std::string& block : BlocksOf(cell)) {
    if (std::string_view(".rgbyp_+").find(block) == std::string_view::npos) names += NameOf(block);
  }
  return NumberOf(names);
}

}  // namespace

// Around its middle, so that a board with a row more is still like one without.
Look::Board Look::Paint(const BoardDrawing& board) {
  Board painted(kSide * kSide, kOutside);
  // 9 rows and 10 rows both start at 1, as halves are cut off. Neither side may be longer than
  // kSide, or the index would leave the grid.
  const int top = (kSide - board.Rows()) / 2, left = (kSide - board.Cols()) / 2;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int col = 0; col < board.Cols(); ++col)
      painted[size_t((top + row) * kSide + left + col)] = LookOf(board.cells[size_t(row)][size_t(col)]);
  }
  // After the cells, so that a large obstacle covers what they drew, over its whole area. One
  // without a block is a mere line of data and leaves the cells as they are.
  for (const LargeObstacle& large : board.obstacles) {
    if (large.block.empty()) continue;
    for (int row = large.row; row < large.row + large.rows; ++row) {
      for (int col = large.col; col < large.col + large.cols; ++col)
        painted[size_t((top + row) * kSide + left + col)] = NumberOf(NameOf(large.block));
    }
  }
  return painted;
}

Look::Look(const LevelDrawing& level) {
  for (const BoardDrawing& board : level.boards) m_boards.push_back(Paint(board));
  // Bit 1 mirrors, bit 2 turns over: 1 is mirrored, 2 upside down, 3 both. Lean relies on 1.
  for (size_t turn = 0; turn < m_turned.size(); ++turn) {
    for (const Board& board : m_boards) m_turned[turn].push_back(Turned(board, turn & 1, turn & 2));
  }
}

// Turned around the middle of what is painted, which needn't be that of the field.
Look::Board Look::Turned(const Board& board, bool isMirrored, bool isTurnedOver) {
  // Starts inside out, so a grid with nothing in it skips the loops below and comes back empty.
  int top = kSide, left = kSide, bottom = 0, right = 0;
  for (int i = 0; i < kSide * kSide; ++i) {
    if (board[size_t(i)] == kOutside) continue;
    top = std::min(top, i / kSide), bottom = std::max(bottom, i / kSide);
    left = std::min(left, i % kSide), right = std::max(right, i % kSide);
  }
  Board turned(board.size(), kOutside);
  for (int row = top; row <= bottom; ++row) {
    for (int col = left; col <= right; ++col) {
      // With left 2 and right 9, column 2 is taken from 9 and column 3 from 8.
      const int from = isTurnedOver ? top + bottom - row : row,
                fromCol = isMirrored ? left + right - col : col;
      turned[size_t(row * kSide + col)] = board[size_t(from * kSide + fromCol)];
    }
  }
  return turned;
}

bool Look::IsMirrored() const {
  return std::all_of(m_boards.begin(), m_boards.end(),
                     [](const Board& board) { return board == Turned(board, true, false); });
}
bool Look::IsTurnedOver() const {
  return std::all_of(m_boards.begin(), m_boards.end(),
                     [](const Board& board) { return board == Turned(board, false, true); });
}

double Look::CountFilled() const {
  double filled = 0;
  for (const Board& board : m_boards)
    filled += double(std::count_if(board.begin(), board.end(), [](int kind) { return kind > kPiece; }));
  return filled;
}

double Look::FilledShare() const {
  double cells = 0;
  for (const Board& board : m_boards)
    cells += double(board.size() - size_t(std::count(board.begin(), board.end(), kOutside)));
  return CountFilled() / cells;
}

double Look::Lean() const {
  double more = 0;  // on the left
  for (size_t i = 0; i < m_boards.size(); ++i) {
    const Board& board = m_boards[i];
    const Board& mirrored = m_turned[1][i];
    for (size_t cell = 0; cell < board.size(); ++cell) {
      // Compares each cell of the left half with its mirror image; a middle column is its own
      // image and adds nothing. With 14 filled cells on the left and 6 on the right, the result is
      // 8 / 20 = 0.4, which is lopsided.
      if (int(cell) % kSide < kSide / 2) more += (board[cell] > kPiece) - (mirrored[cell] > kPiece);
    }
  }
  return std::abs(more) / std::max(1.0, CountFilled());
}

size_t Look::KindCount() const {
  size_t most = 0;
  for (const Board& board : m_boards) {
    std::set<int> kinds(board.begin(), board.end());
    kinds.erase(kOutside), kinds.erase(kPiece);
    most = std::max(most, kinds.size());
  }
  return most;
}

// The first reason found is the one told. Of 81 cells, 9 filled ones are still bare, 10 are
// enough, and 47 are crowded.
std::string_view Look::WhatIsWrong() const {
  if (FilledShare() < 0.12) return "bare";
  if (FilledShare() > 0.58 || KindCount() > 4) return "crowded";
  if (Lean() > 0.25) return "lopsided";
  return {};
}

Look::Difference Look::From(const Look& other) const {
  Difference least;
  // Levels with different numbers of boards count as wholly unlike, 1 and 1.
  if (m_boards.size() != other.m_boards.size()) return least;
  for (const std::vector<Board>& turned : m_turned) {
    int cells = 0, what = 0, where = 0;
    for (size_t i = 0; i < m_boards.size(); ++i) {
      for (size_t cell = 0; cell < turned[i].size(); ++cell) {
        const int mine = turned[i][cell], its = other.m_boards[i][cell];
        // Cells outside in both are left out, so small boards don't seem alike for their empty
        // margins.
        cells += mine != kOutside || its != kOutside;
        what += mine != its;
        where += std::min(mine, kPiece + 1) != std::min(its, kPiece + 1);
      }
    }
    // Each share takes its own minimum, so the two may come from different turns. Ice in place of
    // grass adds to what, but not to where, which tells apart just outside, piece and more.
    least.what = std::min(least.what, double(what) / cells);
    least.where = std::min(least.where, double(where) / cells);
  }
  return least;
}

// Unlike From, this takes the boards as they stand: a mirrored outline is another one.
bool Look::HasOutlineOf(const Look& other) const {
  return std::equal(m_boards.begin(), m_boards.end(), other.m_boards.begin(), other.m_boards.end(),
                    [](const Board& mine, const Board& its) {
                      return std::equal(mine.begin(), mine.end(), its.begin(),
                                        [](int a, int b) { return (a == kOutside) == (b == kOutside); });
                    });
}

}  // namespace tests

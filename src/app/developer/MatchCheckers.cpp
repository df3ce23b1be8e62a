/*
 * Finds matches around single cells of a number board and plays a swipe on it. HandleSwipe swaps
 * two neighbours, asks each checker about both cells, then either clears what matched or swaps
 * back. In all of this 0 stands for an empty cell.
 */
#include "app/developer/MatchCheckers.h"

#include <cstdlib>
#include <utility>

namespace app {
namespace {

int At(const NumberBoard& board, int x, int y) {
  // Outside the board reads as empty, so neighbours can be asked for without checking the edges;
  // columns may differ in length.
  const bool isInside = x >= 0 && x < int(board.size()) && y >= 0 && y < int(board[size_t(x)].size());
  return isInside ? board[size_t(x)][size_t(y)] : 0;
}

// The cells of the same number around this one, along one direction.
struct Run {
  int before = 0, after = 0;
  Run(const NumberBoard& board, int x, int y, int dx, int dy) {
    // Must not be 0: outside cells read 0 as well, and the loops below would never end.
    // CheckForMatches returns earlier for empty cells.
    const int number = At(board, x, y);
    while (At(board, x - (before + 1) * dx, y - (before + 1) * dy) == number) ++before;
    while (At(board, x + (after + 1) * dx, y + (after + 1) * dy) == number) ++after;
  }
  int Length() const { return before + 1 + after; }
};

}  // namespace

void AdjacentMatchChecker::CheckForMatches(const NumberBoard& board, int x, int y,
                                           NumberMatches& matches) const {
  if (At(board, x, y) == 0) return;
  const Run first(board, x, y, 1, 0), second(board, x, y, 0, 1);
  constexpr int kLine = 3, kArm = 2;
  for (int i = -first.before; first.Length() >= kLine && i <= first.after; ++i)
    matches.emplace(x + i, y, "horizontal");
  for (int i = -second.before; second.Length() >= kLine && i <= second.after; ++i)
    matches.emplace(x, y + i, "vertical");
  const auto [shorter, longer] = std::minmax({first.Length(), second.Length()});
  // A line of 3 crossed by a run of 2 is enough, as both lengths include this cell.
  if (longer >= kLine && shorter >= kArm) matches.emplace(x, y, "T");
}

void TwoByTwoMatchChecker::CheckForMatches(const NumberBoard& board, int x, int y,
                                           NumberMatches& matches) const {
  // This cell is the corner with the lowest x and y.
  const int number = At(board, x, y);
  if (number == 0 || At(board, x + 1, y) != number || At(board, x, y + 1) != number ||
      At(board, x + 1, y + 1) != number)
    return;
  for (const auto& [dx, dy] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}})
    matches.emplace(x + dx, y + dy, "2x2");
}

bool HandleSwipe(NumberBoard& board, int startX, int startY, int endX, int endY,
                 const std::vector<std::unique_ptr<IMatchChecker>>& checkers) {
  // Only direct neighbours pass: a diagonal step adds up to 2, the same cell to 0.
  if (std::abs(startX - endX) + std::abs(startY - endY) != 1) return false;
  int &start = board.at(size_t(startX)).at(size_t(startY)), &end = board.at(size_t(endX)).at(size_t(endY));
  std::swap(start, end);
  NumberMatches matches;
  for (const auto& checker : checkers) {
    checker->CheckForMatches(board, startX, startY, matches);
    checker->CheckForMatches(board, endX, endY, matches);
  }
  if (matches.empty()) std::swap(start, end);
  // Cleared after all checkers have looked, so none misses numbers that another has matched.
  for (const auto& [x, y, kind] : matches) board[size_t(x)][size_t(y)] = 0;
  return !matches.empty();
}

}  // namespace app

#pragma once
// The game doesn't use this yet: board/moves/MatchHelper.h finds its matches.
// Finding matches on a plain board of numbers, to try a rule without a game around it. 0 is an empty cell.
#include <memory>
#include <set>
#include <string>
#include <tuple>
#include <vector>

namespace app {

using NumberBoard = std::vector<std::vector<int>>;
using NumberMatches = std::set<std::tuple<int, int, std::string>>;  // cell, and in what kind of match it lies

class IMatchChecker {
 public:
  virtual ~IMatchChecker() = default;
  virtual void CheckForMatches(const NumberBoard& board, int x, int y, NumberMatches& matches) const = 0;
};

class AdjacentMatchChecker : public IMatchChecker {  // three or more in a line, and T
 public:
  void CheckForMatches(const NumberBoard& board, int x, int y, NumberMatches& matches) const override;
};

class TwoByTwoMatchChecker : public IMatchChecker {  // from its first corner
 public:
  void CheckForMatches(const NumberBoard& board, int x, int y, NumberMatches& matches) const override;
};

// Clears what the move matches; without a match nothing changes.
bool HandleSwipe(NumberBoard& board, int startX, int startY, int endX, int endY,
                 const std::vector<std::unique_ptr<IMatchChecker>>& checkers);

}  // namespace app

#pragma once
// How many levels a buff asks for: whoever passes more of them in a day has to pass more.
//
//   LevelsForPace({20, 25}, {5, 10, 15});  // up to 20 levels a day: 5; up to 25: 10; above that: 15
#include <vector>

namespace activities {

inline const std::vector<int> kPaceBounds{20, 25, 30, 35, 40}, kPaceLevels{5, 10, 15, 20, 25, 30};

// Levels passed a day, of those days of the last week on which there were any; rounded up. 0: there were none.
int GetLast7DayPassedLevelAverage();
int LevelsForPace(const std::vector<int>& bounds, const std::vector<int>& levels);

// The rules of one run of an event; the usual ones where it has none.
struct LevelPace {
  std::vector<int> bounds = kPaceBounds, levels = kPaceLevels;
  LevelPace(const std::vector<int>& ownBounds, const std::vector<int>& ownLevels) {
    if (!ownBounds.empty() && !ownLevels.empty()) bounds = ownBounds, levels = ownLevels;
  }
  int Levels() const { return LevelsForPace(bounds, levels); }
  int Bracket() const;  // which of the levels that is: from 1 on
};

}  // namespace activities

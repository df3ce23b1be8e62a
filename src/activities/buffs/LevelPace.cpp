/*
 * Turns the player's recent daily pace into a number of levels by comparing it with ascending
 * bounds.
 */
#include "activities/buffs/LevelPace.h"

#include <algorithm>
#include <cmath>

#include "core/time/TimeUtils.h"
#include "level/statistics/LevelPassedData.h"
#include "player/User.h"

namespace activities {

int GetLast7DayPassedLevelAverage() {
  using namespace core::TimeUtils;
  const int today = int(GetTotalSecondsSince1970(player::User::Instance().AppTime) / Day2Second);
  const float average = level::LevelPassedData::Instance().GetAvg7PassedLevelWithAnchorDay(today);
  // Rounding up matters at a bound: an average of 20.1 becomes 21 and no longer falls under 20.
  return std::max(int(std::ceil(average)), 0);
}

int LevelsForPace(const std::vector<int>& bounds, const std::vector<int>& levels) {
  if (levels.empty()) return 0;
  const int average = GetLast7DayPassedLevelAverage();
  for (size_t i = 0; i < std::min(bounds.size(), levels.size()); ++i) {
    if (average <= bounds[i]) return levels[i];
  }
  // Reached above the last bound: with the usual lists a pace of 41 gives 30.
  return levels.back();
}

// With the usual lists a pace of 28 gives 15 levels, at index 2, so bracket 3.
int LevelPace::Bracket() const { return 1 + int(std::ranges::find(levels, Levels()) - levels.begin()); }

}  // namespace activities

#include "level/statistics/LevelPassedData.h"

#include <algorithm>
#include <cmath>

#include "core/time/TimeUtils.h"

namespace level {
namespace {

constexpr int kDays = 7;  // that are kept

template <class T>
void AddToLast(storage::StorageList<T>& list, T value, int most) {
  list.Add(value);
  while (list.Count() > most) list.RemoveAt(0);
}

}  // namespace

void LevelPassedData::OnLevelPassed() {
  constexpr int kSecondsOfDay = 24 * 60 * 60, kShortest = 30, kLongest = 600, kLevels = 50;
  const int64_t now = core::TimeUtils::GetTotalSecondsFromAppTime();
  const int today = int(now / kSecondsOfDay);
  const int* passed = last7dayPassedLevel.Find(today);
  if (!passed) {
    for (const auto& [day, count] : std::vector(last7dayPassedLevel.Dict())) {
      if (day < today - kDays || day > today + 1) last7dayPassedLevel.Remove(day);
    }
  }
  last7dayPassedLevel.Set(today, passed ? *passed + 1 : 1);
  if (levelPassedTimestamp > 0) {
    const int64_t seconds = std::clamp<int64_t>(now - levelPassedTimestamp, kShortest, kLongest);
    AddToLast(last50LevelTimesUse, int(seconds), kLevels);
  }
  levelPassedTimestamp = now;
}

float LevelPassedData::GetAvg7PassedLevelWithAnchorDay(int anchorDay) const {
  int days = 0, levels = 0;
  for (const auto& [day, count] : last7dayPassedLevel.Dict()) {
    if (day < anchorDay - kDays || day >= anchorDay) continue;
    ++days;
    levels += count;
  }
  return days > 0 ? std::round(float(levels) / float(days) * 100) / 100 : -1;
}

void LevelPassedData::OnMovesOffered(int completionRate, int addMovesTimes, bool isTaken) {
  constexpr int kNearWin = 85, kOffers = 20;
  if (completionRate >= kNearWin && addMovesTimes <= 1) AddToLast(last20CostWill, isTaken, kOffers);
}

}  // namespace level

/*
 * Turns wins and offers of more moves into short stored histories, from which averages are drawn.
 * OnLevelEntered has to open each try, as it clears the two scores that grow during play and that
 * OnLevelPassed then files as ratios.
 */
#include "level/statistics/LevelPassedData.h"

#include <algorithm>
#include <cmath>

#include "core/time/TimeUtils.h"
#include "level/LevelManager.h"

namespace level {
namespace {

constexpr int kDays = 7;  // that are kept

// Drops from the front, so the oldest go first; a stored list that is longer than the limit
// shrinks to it as well.
template <class T>
void AddToLast(storage::StorageList<T>& list, T value, int most) {
  list.Add(value);
  while (list.Count() > most) list.RemoveAt(0);
}

}  // namespace

// Against what a usual win brings; moves that are left count as well.
static float ScoreOf(int score, int expected) {
  // A score of 20 with 3 moves left is 20 + 3 * 5 = 35; where 28 is expected, that gives 1.25. A
  // level without an expected score counts as exactly usual, which also avoids dividing by zero.
  const int all = score + LevelManager::Instance().CurrentLevelLimit() * LevelPassedData::SCORE_OF_MOVE;
  return expected > 0 ? float(all) / float(expected) : 1;
}

int LevelPassedData::Today() {
  return core::TimeUtils::GetTotalSecondsFromAppTime() / core::TimeUtils::Day2Second;
}

void LevelPassedData::OnLevelEntered() {
  curLevelSquareScore = curLevelSameColorScore = 0;
  m_isLevelRecordCostWill = false;
}

void LevelPassedData::OnLevelPassed() {
  constexpr int kShortest = 30, kLongest = 600, kLevels = 50;
  const int64_t now = core::TimeUtils::GetTotalSecondsFromAppTime();
  AddToToday(&LevelPassedData::last7dayPassedLevel, 1);
  // The first win has no earlier one to measure from. Later gaps are clamped, so a night's break
  // counts as 600 seconds and a gap of 12 as 30.
  if (levelPassedTimestamp > 0) {
    const int64_t seconds = std::clamp<int64_t>(now - levelPassedTimestamp, kShortest, kLongest);
    AddToLast(last50LevelTimesUse, int(seconds), kLevels);
  }
  levelPassedTimestamp = now;
  constexpr int kScores = 49;
  const config::LevelScriptableData& level = LevelManager::Instance().CurrentLevelScriptable().data;
  AddToLast(last50LevelSquareScore, ScoreOf(curLevelSquareScore, level.CurLevelSquareScore), kScores);
  AddToLast(last50LevelSamecolorScore, ScoreOf(curLevelSameColorScore, level.CurLevelSameColorScore),
            kScores);
}

float LevelPassedData::GetAvg7PassedLevelWithAnchorDay(int anchorDay) const {
  int days = 0, levels = 0;
  for (const auto& [day, count] : last7dayPassedLevel.Dict()) {
    // Keeps anchorDay - 7 up to anchorDay - 1. Wins of 4, 7 and 5 on three of these days give 16 /
    // 3, rounded to 5.33.
    if (day < anchorDay - kDays || day >= anchorDay) continue;
    ++days;
    levels += count;
  }
  return days > 0 ? std::round(float(levels) / float(days) * 100) / 100 : -1;
}

void LevelPassedData::OnMovesOffered(int completionRate, int addMovesTimes, bool isTaken) {
  constexpr int kNearWin = 85, kOffers = 20;
  // Marked before the rate is looked at: a first offer far from the win uses up the try, and a
  // later one near it isn't recorded.
  if (std::exchange(m_isLevelRecordCostWill, true)) return;
  if (completionRate >= kNearWin && addMovesTimes <= 1) AddToLast(last20CostWill, isTaken, kOffers);
}

}  // namespace level

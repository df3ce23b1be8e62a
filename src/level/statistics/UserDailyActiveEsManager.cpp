/*
 * Works out figures on the player's habits at each call from the histories in LevelPassedData.
 * Daily figures go through Week and those over lists through Mean, then most are rounded for
 * reports. RecordLikePlayTime is the way in: it adds the hours that GetLikePlay later turns into a
 * share.
 */
#include "level/statistics/UserDailyActiveEsManager.h"

#include <algorithm>
#include <cmath>

#include "core/time/TimeUtils.h"
#include "level/statistics/LevelPassedData.h"
#include "player/User.h"

namespace level {

using player::User;

namespace {

constexpr float kUnavailable = -1, kNoServerTime = -2;

const LevelPassedData& Passed() { return LevelPassedData::Instance(); }

// Exact halves go to the even neighbour in the default rounding mode: 0.125 to two places is 0.12.
float Rounded(double value, int places) {
  const double unit = std::pow(10, places);
  return float(std::nearbyint(value * unit) / unit);
}

// Of the seven days before today.
struct Week {
  double sum = 0;
  int days = 0;  // on which there was something

  template <class Days>
  explicit Week(const Days& all) {
    for (const auto& [day, value] : all.Dict()) {
      // Today is left out because it isn't over, and a part of a day would pull the average down.
      // The stored days can reach further back than seven, so the lower bound is needed too.
      if (day >= LevelPassedData::Today() || day < LevelPassedData::Today() - 7) continue;
      sum += value;
      ++days;
    }
  }
  // A new player has fewer.
  int AllDays() const {
    // On Day_n 10 this is 7, on 4 it is 3. On the first day it falls back to the days with
    // entries. Callers divide by it only after checking that the week holds something, so it isn't
    // 0 there.
    const int day = User::Instance().Day_n;
    return day > 6 ? 7 : day > 1 ? day - 1 : days;
  }
};

// True counts as 1, so over a list of bools this is the share of true ones: 4 of 10 give 0.4. An
// empty list gives 0, as the divisor is at least 1.
template <class T>
double Mean(const storage::StorageList<T>& list) {
  double sum = 0;
  for (const auto& each : list) sum += each;
  return sum / std::max(list.Count(), 1);
}

}  // namespace

float UserDailyActiveEsManager::GetAvg7DailyLevels() {
  if (!User::Instance().AppTimeIsValid) return kNoServerTime;
  const Week week(Passed().last7dayPassedLevel);
  // Days without a win count here: 21 wins on 3 days at Day_n 10 give 21 / 7 = 3, where
  // GetAvg7ActivityDailyLevels gives 7.
  return week.days > 0 ? Rounded(week.sum / week.AllDays(), 2) : kUnavailable;
}

float UserDailyActiveEsManager::GetAvg7ActivityDailyLevels() {
  return User::Instance().AppTimeIsValid ? GetAvgDailyLevelsLocally() : kNoServerTime;
}

float UserDailyActiveEsManager::GetAvgDailyLevelsLocally() {
  return Passed().GetAvg7PassedLevelWithAnchorDay(LevelPassedData::Today());
}

float UserDailyActiveEsManager::GetLikePlay() {
  User& user = User::Instance();
  // While the clock is unconfirmed, the days can't be told apart reliably, so the last share that
  // was worked out stands in.
  if (!user.AppTimeIsValid)
    return user.LastValidLikePlayValue > 0 ? user.LastValidLikePlayValue : kNoServerTime;
  const Week week(Passed().last7dailyPlayTime);
  if (week.sum <= 0) return kUnavailable;
  // The sum is in hours, hence the 24: 8.4 hours over 7 days are 8.4 / 168 = 0.05.
  const float share = Rounded(week.sum / (week.AllDays() * 24), 3);
  if (user.LastValidLikePlayValue != share) user.LastValidLikePlayValue = share;
  return share;
}

float UserDailyActiveEsManager::GetCostWill() {
  constexpr int kEnough = 10;
  const auto& offers = Passed().last20CostWill;
  return offers.Count() < kEnough ? kUnavailable : Rounded(Mean(offers), 2);
}

int UserDailyActiveEsManager::GetAvgTimesUseLast50Levels() {
  constexpr int kEnough = 20;
  const auto& times = Passed().last50LevelTimesUse;
  return times.Count() < kEnough ? -1 : int(Mean(times));
}

int UserDailyActiveEsManager::GetSecondsSinceLastLevelPassed() {
  const int64_t last = Passed().levelPassedTimestamp, now = core::TimeUtils::GetTotalSecondsFromAppTime();
  // A last win that lies in the future means that the clock was set back, and no gap can be told.
  return last < 1 || now < last ? -1 : int(std::clamp<int64_t>(now - last, 30, 600));
}

float UserDailyActiveEsManager::ES50LevelSquareAVScore() {
  return Rounded(Mean(Passed().last50LevelSquareScore), 2);
}
float UserDailyActiveEsManager::ES50LevelSameColorAVScore() {
  return Rounded(Mean(Passed().last50LevelSamecolorScore), 2);
}

void UserDailyActiveEsManager::RecordLikePlayTime(double seconds) {
  // Stored in hours, so 1800 seconds add 0.5; the time of leaving below is kept in minutes.
  LevelPassedData::Instance().AddToToday(&LevelPassedData::last7dailyPlayTime, float(seconds / 3600));
  User::Instance().LastLeaveAppTime = core::TimeUtils::GetTotalSecondsFromAppTime() / 60;
}

}  // namespace level

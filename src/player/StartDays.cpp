/*
 * Keeps up to three different start days as day numbers in one preference, which each call reads
 * afresh. Add puts a new day at the end, and LastThree turns the numbers into dates.
 */
#include "player/StartDays.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "db/ActivityDB.h"
#include "player/UserPrefs.h"

namespace player {

using core::DateTime;

namespace {

constexpr char kKey[] = "s_StartDays";  // since 1970, the last one last
constexpr size_t kCount = 3;

std::vector<int> Days() { return db::ActivityDB::SplitIds(player::UserPrefs::GetString(kKey)); }

}  // namespace

void StartDays::Add(const DateTime& now) {
  const int day = int((now - DateTime::UnixEpoch()).TotalDays());
  std::vector<int> days = Days();
  if (std::ranges::count(days, day) > 0) return;
  days.push_back(day);
  // The one added first goes, which needn't be the earliest date if the clock was turned back.
  if (days.size() > kCount) days.erase(days.begin());
  player::UserPrefs::SetString(kKey, db::ActivityDB::JoinIds(days));
}

void StartDays::Forget() {
  if (!Days().empty()) player::UserPrefs::SetString(kKey, "");
}

std::vector<DateTime> StartDays::LastThree() {
  std::vector<DateTime> dates;
  for (int day : Days()) dates.push_back(DateTime::UnixEpoch().AddDays(day));
  if (dates.size() < kCount) return {};
  // The list is in the order of adding: 20, 18, 19 becomes 18, 19, 20.
  std::ranges::sort(dates);
  return dates;
}

}  // namespace player

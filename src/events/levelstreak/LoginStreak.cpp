/*
 * Counts the days in a row on which a level was won and gives a gift when seven are full. A win is
 * refused if today already had one; otherwise the day is counted, a full week's gift is sent, and
 * today is stored as the last win. What is kept lives in StreakData, while this object holds only
 * what a page has yet to show. A stored day that lies ahead means the clock went back, and it is
 * put right only once today is certain.
 */
#include "events/levelstreak/LoginStreak.h"

#include <algorithm>

#include "core/names/CommonSourceAlias.h"
#include "events/levelstreak/StreakNumData.h"
#include "home/HomePosters.h"
#include "net/GameServer.h"
#include "player/DailyGift.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace events {
namespace {

using core::DateTime;
using home::Poster_GameFeedback;

// Written like this, days sort as they follow each other.
std::string Day(int daysFromNow) { return player::Today().AddDays(daysFromNow).ToString("yyyy-MM-dd"); }
// An empty day sorts before every written one, so it is never in the future.
bool IsFuture(const std::string& day) { return day > Day(0); }
bool IsTodayCertain() { return player::User::Instance().AppTimeIsValid || !net::GameServer::IsThere(); }

// What is left of the count once the days that lie ahead are taken from it.
int GetEffectiveCount() {
  // A count of 5 whose last day lies two days ahead leaves 3. A last day of today or earlier takes
  // nothing off, and a day that can't be read leaves 0.
  DateTime last;
  if (!DateTime::TryParse(StreakData().login_streak_last_date.Get(), last)) return 0;
  const int daysAhead = int((last - player::Today()).TotalDays());
  return std::max(StreakData().login_streak_count - std::max(daysAhead, 0), 0);
}

void GiveReward(bool delay) {
  // The mark is cleared even if there is no reward id, so the gift is then dropped and not tried
  // again.
  StreakData().login_streak_reward_pending = 0;
  if (const int id = Poster_GameFeedback::GetLoginStreakRewardId(); id > 0)
    rewards::RewardManager::Instance().SendReward(id, core::CommonSourceAlias::LoginStreak, {.delay = delay});
}

}  // namespace

// Also if the clock was set back behind the day of the last gift, or may still turn out to be behind.
bool LoginStreak::HasFirstWinToday() {
  const std::string& last = StreakData().last_first_win_date;
  return IsFuture(StreakData().login_streak_max_effective_date) || last == Day(0) ||
         (IsFuture(last) && !IsTodayCertain());
}

bool LoginStreak::CorrectFutureDateRollback() {
  StreakNumData& data = StreakData();
  if (!IsFuture(data.login_streak_last_date) || !IsTodayCertain()) return false;
  // A full week leaves a count of 0. If its gift was given, the dates stay and go on blocking a
  // new first win; if it is still pending, the gift is withdrawn and the week is forgotten.
  if (data.login_streak_count == 0) {
    if (data.login_streak_reward_pending == 0) return false;
    data.login_streak_reward_pending = 0;
    data.login_streak_max_effective_date = "";
  }
  const int count = GetEffectiveCount();
  data.login_streak_count = count;
  // With days left, today counts as already won. With none, both dates are emptied and the next
  // win starts at day 1.
  data.login_streak_last_date = data.last_first_win_date = count > 0 ? Day(0) : std::string();
  if (count > 0) m_dayToShow = count;
  return true;
}

bool LoginStreak::TakeFirstWin() {
  if (!Poster_GameFeedback::GetFirstWinFeedbackSwitch() || HasFirstWinToday()) return false;
  CountDay();
  TrySendRewardEarly();
  StreakData().last_first_win_date = Day(0);
  return true;
}

void LoginStreak::CountDay() {
  StreakNumData& data = StreakData();
  if (!Poster_GameFeedback::GetLoginStreakSwitch() || data.login_streak_last_date.Get() == Day(0)) return;
  // Only yesterday continues the streak; a longer gap or an empty date starts again at 1.
  const bool goesOn = data.login_streak_last_date.Get() == Day(-1);
  m_dayToShow = goesOn ? data.login_streak_count + 1 : 1;
  data.login_streak_last_date = Day(0);
  // Day 7 is shown as 7 but stored as 0, so a win on the following day makes 0 + 1 = 1.
  data.login_streak_count = m_dayToShow % kDays;
  if (m_dayToShow < kDays) return;
  data.login_streak_reward_pending = 1;
  data.login_streak_max_effective_date = Day(0);
}

void LoginStreak::TrySendRewardEarly() {
  if (StreakData().login_streak_reward_pending == 0) return;
  GiveReward(false);
  m_isRewardReadyToShow = true;
}

bool LoginStreak::TrySilentClaimPendingReward() {
  if (StreakData().login_streak_reward_pending == 0) return false;
  GiveReward(true);
  return true;
}

}  // namespace events

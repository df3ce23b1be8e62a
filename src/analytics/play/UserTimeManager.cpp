/*
 * Adds up the time played in fixed steps and derives the day's total, engagement reports,
 * milestones and login streaks from it. Nothing is counted until Init has taken over the day's
 * total from User. Each step then feeds three counters with their own resets: the day, the current
 * ten minutes, and what is still to be recorded. New days and finished levels arrive as events,
 * and bits kept in User stop a milestone from being told twice.
 */
#include "analytics/play/UserTimeManager.h"

#include "analytics/AppsflyerEvent.h"
#include "analytics/FBController.h"
#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Screen.h"
#include "engine/base/Format.h"
#include "level/statistics/UserDailyActiveEsManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"

namespace analytics {

using core::DateTime;
using core::EventDispatcher;
using engine::On;
using player::User;

namespace {

constexpr float ENGAGEMENT_TIME = 600, kRecord = 60;  // seconds

// Of a day, in seconds. Who begins a day beyond one reaches it on another.
constexpr std::pair<int, User::HighQualityUserSwitchEnum> kMilestones[] = {
    {900, User::currentDay_15_complete},    {1800, User::currentDay_30_complete},
    {2700, User::currentDay_45_complete},   {3600, User::currentDay_60_complete},
    {4800, User::currentDay_80_complete},   {12000, User::currentDay_200_complete},
    {18000, User::currentDay_300_complete},
};

void TellAll(std::string_view event) {
  AppsflyerEvent::LogEvent(event);
  FBController::Instance().LogEvent(event);
}

}  // namespace

UserTimeManager::UserTimeManager() {
  EventDispatcher::AddListener(player::event::OnNewDay, On<&UserTimeManager::OnNewDay>(this));
  EventDispatcher::AddListener(level::event::GameComplete, On<&UserTimeManager::OnGameComplete>(this));
}

void UserTimeManager::Init() {
  User& user = User::Instance();
  m_curDayPlayTime2Sec = float(user.UserCurrentDayPlayTime);
  m_engagement = m_counted = m_unrecorded = 0;
  m_isCounting = true;
  // Only a player without a stored login date begins a series here. For others the date must stay,
  // since OnNewDay compares against it.
  if (!user.LastLoginTimeStr->empty()) return;
  user.LastLoginTimeStr = DateTime::Now().ToString("M/d/yyyy");
  user.UserSeriesLoginCount = 1;
}

void UserTimeManager::OnFixedUpdate() {
  if (!m_isCounting) return;
  const float seconds = core::Utils::GetFixedUnscaledDeltaTime();
  CheckEngagementTimer(seconds);
  m_curDayPlayTime2Sec += seconds;
  CheckMilestones();
  m_unrecorded += seconds;
  if (m_unrecorded >= kRecord) SetLocalizationTime();
}

void UserTimeManager::SetLocalizationTime() {
  if (!m_isCounting) return;
  // Whole seconds are stored, while the running total keeps its fraction.
  User::Instance().UserCurrentDayPlayTime = int(m_curDayPlayTime2Sec);
  // The exchange empties the counter as it is read, so no second is recorded twice, whether the
  // call comes from the timer or from outside.
  level::UserDailyActiveEsManager::RecordLikePlayTime(std::exchange(m_unrecorded, 0.0f));
}

void UserTimeManager::CheckEngagementTimer(float seconds) {
  m_engagement += seconds;
  if (m_engagement < ENGAGEMENT_TIME) return;
  Report("user_engagement", {{"app_engagement_time_msec", "600"}});
  // Credits only what OnAppForeground hasn't yet: if 250 seconds were counted there, 350 are added
  // here, 600 in all.
  User::Instance().TodayPlayerActiveTime += int(ENGAGEMENT_TIME - m_counted);
  m_engagement = m_counted = 0;
}

// What was played before counts now, and only now.
void UserTimeManager::OnAppForeground() {
  // With 250.5 seconds played, 250 are credited and the half second waits for the next time.
  const int played = int(m_engagement - m_counted);
  if (!m_isCounting || played <= 0) return;
  AppsflyerEvent::LogEvent("user_engagement");
  User::Instance().TodayPlayerActiveTime += played;
  m_counted += float(played);
}

void UserTimeManager::CheckMilestones() {
  auto& reached = User::Instance().HighQualityUserEventSwitchs;
  for (size_t i = 0; i < std::size(kMilestones); ++i) {
    const auto& [seconds, event] = kMilestones[i];
    // The table must stay in ascending order, because the first milestone out of reach ends the
    // search.
    if (m_curDayPlayTime2Sec < float(seconds)) break;
    if (reached.get(event)) continue;
    // At 1000 seconds the bit for 900 is set. At 2000 with that bit still open, it stays open,
    // since 1800 has been reached as well.
    const bool isPast =
        i + 1 < std::size(kMilestones) && m_curDayPlayTime2Sec >= float(kMilestones[i + 1].first);
    if (!isPast) reached.Set(true, event);
    break;
  }
  const bool isHour = m_curDayPlayTime2Sec >= 3600 && m_curDayPlayTime2Sec < 4800;
  if (!isHour || reached.get(User::firstDay_60min_complete)) return;
  // Counts only on the day of registration; on later days the bit stays unset and nothing is told.
  if (!User::Instance().RegisterTime.Get().IsSameDay(DateTime::Now())) return;
  TellAll("firstday_60min_complete");
  reached.Set(true, User::firstDay_60min_complete);
}

void UserTimeManager::OnNewDay() {
  User& user = User::Instance();
  m_curDayPlayTime2Sec = 0;
  user.UserCurrentDayPlayTime = 0;
  // Compares with the old date, so it must come before LastLoginTimeStr is renewed below.
  // Yesterday continues the series, the same day leaves it alone, and anything else starts again
  // at 1.
  if (core::TimeUtils::IsPreDayAboutNow(user.LastLoginTimeStr.Get())) {
    const int days = ++user.UserSeriesLoginCount;
    // The last column decides whether the event is sent; for 10, 15 and 30 days only the bit is
    // set.
    for (const auto& [row, event, isTold] : {std::tuple(5, User::login_5days, true),
                                             {7, User::login_7days, true},
                                             {10, User::login_10days, false},
                                             {15, User::login_15days, false},
                                             {30, User::login_30days, false}}) {
      if (days != row || user.HighQualityUserEventSwitchs.get(event)) continue;
      if (isTold) TellAll(engine::Format("login_{}days", row));
      user.HighQualityUserEventSwitchs.Set(true, event);
    }
  } else if (!core::TimeUtils::IsSameDayAboutNow(user.LastLoginTimeStr.Get())) {
    user.UserSeriesLoginCount = 1;
  }
  user.LastLoginTimeStr = DateTime::Now().ToString("M/d/yyyy");
  user.ResetPraiseUIDate();
}

void UserTimeManager::OnGameComplete() {
  User& user = User::Instance();
  const double hours = (DateTime::Now() - user.RegisterTime.Get()).TotalHours();
  int bit = 0;
  for (const auto& [within, level, event] : {std::tuple(6, 20, "20level_in_6h"),
                                             {24, 25, "25level_in_24h"},
                                             {48, 30, "30level_in_48h"},
                                             {72, 35, "35level_in_72h"}}) {
    // The row's position is its bit, taken before the row can be skipped. New rows belong at the
    // end, or stored bits would stand for other goals.
    const int told = bit++;
    // A player at level 26 after 20 hours misses the first row by time, gets the second, and lacks
    // the level for the other two.
    if (hours > within || user.MaxLevel < level || user.UserReachLevelLimitTimeSwitch.get(told)) continue;
    user.UserReachLevelLimitTimeSwitch.Set(true, told);
    AppsflyerEvent::LogEvent(event);
  }
}

}  // namespace analytics

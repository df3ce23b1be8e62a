/*
 * Derives what a level buff shows and reports from its stored record and the player's clock.
 * OnOpen numbers the run, OnReady takes the present count as seen and opens a page that is due,
 * and OnClose empties the record for the next run.
 */
#include "activities/buffs/LevelBuffManager.h"

#include <algorithm>

#include "activities/buffs/LevelPace.h"
#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "player/User.h"

namespace activities {

// With a target of 10 and 5 more needed, 12 levels passed give 2, 8 give 0 and 20 give 5. The
// inner max keeps the upper bound from falling below 0, since std::clamp requires ordered bounds.
int LevelBuffManager::GetProgress() const {
  return std::clamp(Run().dailyPassedLevel - GetTargetLevelNum(), 0, std::max(GetActivationLevelNum(), 0));
}

// On the way to the buff, and then how long it runs.
EventProgress LevelBuffManager::Progress() const {
  // A running buff is shown as complete whatever the level count says.
  const int needed = GetActivationLevelNum();
  const double buffTime = GetBuffRemainTime();
  return {.cur = IsBuffActive() ? needed : GetProgress(),
          .total = needed,
          .seen = LastShowProgress,
          .remainTime = buffTime > 0 ? buffTime : std::max(RemainTime(), 0.0)};
}

double LevelBuffManager::GetBuffRemainTime() const { return std::max(double(Run().finishTime) - Now(), 0.0); }

bool LevelBuffManager::IsOver() const {
  // A finishTime of 0 also leaves no time, but means that no buff has begun, so it must not count
  // as over. kIsOver needs no look at the clock.
  return Run().finishTime == LevelBuffData::kIsOver || (Run().finishTime >= 1 && GetBuffRemainTime() <= 0);
}
bool LevelBuffManager::IsOverForGood() const { return IsOver() && player::User::Instance().AppTimeIsValid; }

double LevelBuffManager::Now() {
  return core::TimeUtils::GetTotalSecondsSince1970(player::User::Instance().AppTime);
}

int LevelBuffManager::LoopNum() const {
  return Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
}

void LevelBuffManager::OnOpen() {
  // This grows by one with each opening, while eventLoop follows the calendar and can jump over
  // runs that the player missed.
  ++Run().personalEventLoop;
  Run().eventLoop = LoopNum();
}

// The page that announced it may have been put off to a visit that never came.
void LevelBuffManager::OnReady() {
  // This count isn't part of the stored record, so levels passed before this point aren't counted
  // again before the player's eyes.
  LastShowProgress = GetProgress();
  if (IsPageDue()) OpenPage();
}

// The next run begins anew.
void LevelBuffManager::OnClose() {
  // The two loop numbers stay, because OnOpen goes on from them. isBuffActivated is left to the
  // derived class to clear.
  Run().dailyPassedLevel = 0;
  Run().dailyPassedLevelWithBuff = 0;
  Run().finishTime = 0;
  Run().isNeedSendReward = false;
  Run().isPageSeen = false;
  LastShowProgress = 0;
}

void LevelBuffManager::Report(const char* event, const std::vector<const char*>& parameters) const {
  analytics::Parameters values;
  for (const char* parameter : parameters) values.emplace_back(parameter, ReportValue(parameter));
  analytics::Report(event, values);
}

std::string LevelBuffManager::ReportValue(std::string_view parameter) const {
  if (parameter == "event_loop") return std::to_string(LoopNum());
  if (parameter == "personal_event_loop") return std::to_string(Run().personalEventLoop);
  if (parameter == "event_level") return std::to_string(GetEventLevel());
  if (parameter == "event_number") return std::to_string(GetLast7DayPassedLevelAverage());
  if (parameter == "level_number") return std::to_string(Run().dailyPassedLevel);
  if (parameter == "user_level_number") return std::to_string(Run().dailyPassedLevelWithBuff);
  // A name that isn't known here gives an empty value rather than an error.
  return parameter == "event_state" ? GetEventState() : "";
}

}  // namespace activities

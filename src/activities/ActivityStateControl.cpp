/*
 * Works out from a table row in which zone a moment lies, and from that the state an event goes to
 * next. Info::Create joins the two table rows, GetActivityStateControl picks the control, and its
 * GetControlZone reckons from the anchor or from the last opening. The base CheckNextState
 * compares the zone of now with the zone of the recorded opening, so that an event opens once in a
 * zone; the controls that open without a calendar have rules of their own. The new state is handed
 * back for the caller to store. What must be remembered is read from ActivityRecord, and the clock
 * is the user's AppTime.
 */
#include "activities/ActivityStateControl.h"

#include <algorithm>
#include <cmath>

#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "core/time/TimeUtils.h"
#include "player/User.h"

namespace activities {

using core::DateTime;
using Info = TimeActivityControlInfo;
using Zone = TimeActivityControlZone;

namespace {

DateTime Now() { return player::User::Instance().AppTime; }
double Seconds(const DateTime& from, const DateTime& to) { return (to - from).TotalSeconds(); }

// The second of three members has run 2 + 3 * 4 = 14 after 4 loops; a row without a group has run
// 5. The result must be 1 or more, because -1 marks an invalid zone.
int LoopNumOf(const Info& info, int passedLoops) {
  const auto place = ActivityGroupPlace::Of(info.ControlID);
  const int loop = place ? place->LoopNum(passedLoops) : 0;
  return loop >= 1 ? loop : passedLoops + 1;
}

Zone ZoneFrom(const DateTime& start, const Info& info, int passedLoops) {
  return {start, start.AddSeconds(info.DurationSeconds()), LoopNumOf(info, passedLoops)};
}

// Zones that follow each other in equal steps from the anchor on.
struct LoopControl : BaseActivityStateControl {
  Zone GetControlZone(const DateTime& time, const Info& info) const override {
    const double passed = Seconds(info.AnchorTime, time), loop = GetLoopTime(info);
    // The anchor itself lies in no zone yet, and fmod below needs a loop above zero.
    if (passed <= 0 || loop <= 0) return {};
    const double inLoop = std::fmod(passed, loop);
    // With a Duration of 60 minutes and an Interval of 30 the loop is 5400 seconds. 12000 seconds
    // after the anchor, 1200 of the third loop have passed, so the zone began at 10800 and ends at
    // 14400.
    if (inLoop <= 0 || inLoop >= info.DurationSeconds()) return {};
    const int loops = int(passed / loop);
    return ZoneFrom(info.AnchorTime.AddSeconds(loop * loops), info, loops);
  }
};
struct DayLoopControl : LoopControl {
  // The cast comes first so that the sum is not made in int.
  double GetLoopTime(const Info& info) const override { return (double(info.Duration) + info.Interval) * 60; }
};
struct WeekLoopControl : LoopControl {
  double GetLoopTime(const Info&) const override { return core::TimeUtils::Week2Second; }
};

// Zones that begin on a day of the calendar. In a month or year without that day there is none.
struct CalendarControl : BaseActivityStateControl {
  static Zone ZoneOn(int year, int month, int day, const DateTime& time, const Info& info, int passedLoops) {
    if (day < 1 || day > 31) return {};
    // Counted on from the 1st, so that no impossible date is built: day 30 in February lands in
    // March, and the test of the month turns it down.
    const DateTime date = DateTime(year, month, 1).AddDays(day - 1);
    if (date.Month() != month) return {};
    const DateTime start = date + (info.AnchorTime - info.AnchorTime.Date());
    // Before the anchor the count is negative, and without a group -2 would become run -1, the
    // mark of an invalid zone; abs makes it run 3.
    const Zone zone = ZoneFrom(start, info, std::abs(passedLoops));
    return zone.StartTime < time && time < zone.EndTime ? zone : Zone{};
  }
};
struct MonthControl : CalendarControl {
  Zone GetControlZone(const DateTime& time, const Info& info) const override {
    const DateTime& anchor = info.AnchorTime;
    // From November 2023 to February 2024 that is 12 + 2 - 11 = 3 months, the fourth run.
    const int months = (time.Year() - anchor.Year()) * 12 + time.Month() - anchor.Month();
    return ZoneOn(time.Year(), time.Month(), info.OpenDay, time, info, months);
  }
};
struct YearControl : CalendarControl {
  Zone GetControlZone(const DateTime& time, const Info& info) const override {
    const DateTime& anchor = info.AnchorTime;
    return ZoneOn(time.Year(), anchor.Month(), anchor.Day(), time, info, time.Year() - anchor.Year());
  }
};

// Opens as soon as it may, runs for its time, and pauses.
struct AfterOpenControl : BaseActivityStateControl {
  // The moment asked for plays no part: the one zone is that of the last opening, and it is gone
  // once the clock has reached its end.
  Zone GetControlZone(const DateTime&, const Info& info) const override {
    const DateTime start = ActivityRecord(info.ActivityID).OpenTime();
    const DateTime end = start.AddSeconds(info.DurationSeconds());
    return Now() < end ? Zone{start, end, 1} : Zone{};
  }
  // No zones are compared here, and neither PreEndTime nor PreOpenControlID holds the opening
  // back.
  OutActivityStateInfo CheckNextState(ActivityState state, const Info& info,
                                      const std::function<bool()>& extraOpenCondition) const override {
    if (IsKeptClosed(state, info)) return {ActivityState::OFF};
    const bool runs = Seconds(ActivityRecord(info.ActivityID).OpenTime(), Now()) < info.DurationSeconds();
    switch (state) {
      case ActivityState::None:
        return {extraOpenCondition() ? ActivityState::ON : ActivityState::None};
      case ActivityState::ON:
        return {runs ? ActivityState::ON : StateAfterEnd()};
      case ActivityState::WAIT_SETTLE:
        return {StateAfterEnd()};
      case ActivityState::OFF:
        // Closing early doesn't bring the next run forward past the full Duration: with 60
        // minutes, closed after 10, and a pause of 5 counted from closing, it stays OFF until 60
        // minutes after it opened.
        return {!runs && IsPauseOver(info) && extraOpenCondition() ? ActivityState::ON : ActivityState::OFF};
      case ActivityState::SETTLE:
        return {ActivityState::OFF};
    }
    return {};
  }
  virtual bool IsPauseOver(const Info& info) const = 0;
};
struct PauseAfterOpeningControl : AfterOpenControl {
  bool IsPauseOver(const Info& info) const override {
    // With a Duration of 60 and an Interval of 30 it is over 90 minutes after the opening,
    // whenever the event was closed.
    const double since = Seconds(ActivityRecord(info.ActivityID).OpenTime(), Now());
    return since >= info.DurationSeconds() + info.Interval * 60.0;
  }
  OutActivityStateInfo CheckNextState(ActivityState state, const Info& info,
                                      const std::function<bool()>& extraOpenCondition) const override {
    const bool isOpenedLater = ActivityRecord(info.ActivityID).OpenTime() > Now();  // the clock went back
    // The time since such an opening is negative and would pass for a run still going on. It stays
    // OFF until the clock has passed that opening again.
    if (state != ActivityState::None && isOpenedLater) return {ActivityState::OFF};
    return AfterOpenControl::CheckNextState(state, info, extraOpenCondition);
  }
};
struct PauseAfterClosingControl : AfterOpenControl {
  bool IsPauseOver(const Info& info) const override {
    return Seconds(ActivityRecord(info.ActivityID).LastLeaveTime(), Now()) > info.Interval * 60.0;
  }
};

bool IsInPreEndTime(const Info& info, const Zone& zone) {
  // Zero turns this off. With 30 minutes set and 20 left, 1200 <= 1800 holds and the event no
  // longer opens; one that runs already is not touched.
  return info.PreEndTime >= 1 && Seconds(Now(), zone.EndTime) <= info.PreEndTime * 60.0;
}

}  // namespace

const BaseActivityStateControl* GetActivityStateControl(TimeActivityOpenType type) {
  static const DayLoopControl day;
  static const WeekLoopControl week;
  static const MonthControl month;
  static const YearControl year;
  static const PauseAfterOpeningControl afterOpening;
  static const PauseAfterClosingControl afterClosing;
  // Indexed by the value of TimeActivityOpenType, so the order must follow the enum. A negative
  // number from the table becomes a huge size_t below and gives null like one too large.
  static const BaseActivityStateControl* const controls[] = {nullptr, &day,          &week,        &month,
                                                             &year,   &afterOpening, &afterClosing};
  const size_t index = size_t(type);
  return index < std::size(controls) ? controls[index] : nullptr;
}

std::optional<Info> Info::Create(int activityId, int controlId) {
  using namespace config::GameTable;
  const TimeActivityControllerTableData* row = TimeActivityControllerTableAsset.Lookup(controlId);
  const TimeActivityOpenConfigTableData* time =
      row ? TimeActivityOpenConfigTableAsset.Lookup(row->TimeID) : nullptr;
  DateTime anchor;
  // A missing control row leaves `time` null as well, so this one test covers both lookups.
  if (!time || !DateTime::TryParse(time->Anchor, anchor)) return {};
  return Info{.ActivityID = activityId,
              .ControlID = row->ID,
              .AnchorTime = anchor,
              .OpenType = TimeActivityOpenType(time->OpenType),
              .OpenDay = time->OpenDay,
              .Duration = time->Duration,
              .Interval = time->Interval,
              .MutuallyID = row->MutuallyID,
              .PreOpenControlID = row->PreOpenControlID,
              .PreDelayTime = row->PreDelayTime,
              .OpenLevel = row->OpenLevel,
              .ActiveDay = row->ActiveDay,
              .PreEndTime = row->PreEndTime,
              .InGamePauseTime = row->InGamePauseTime};
}

std::optional<ActivityGroupPlace> ActivityGroupPlace::Of(int controlId) {
  const auto& rows = config::GameTable::TimeActivityGroupTableAsset.Rows();
  const auto own = std::ranges::find_if(rows, [=](const TimeActivityGroupTableData& row) {
    return std::ranges::count(row.ActivityControlIds, controlId) > 0;
  });
  if (own == rows.end()) return {};
  // The row counts as its own leader until a member with priority 1 and at least one control turns
  // up.
  ActivityGroupPlace place{.OpenPriority = own->OpenPriority, .MemberCount = 0, .LeaderControlID = controlId};
  bool hasLeader = false;
  for (const TimeActivityGroupTableData& row : rows) {
    if (row.GroupID != own->GroupID) continue;
    // Counted before the tests for the leader, which skip the rest of the loop.
    ++place.MemberCount;
    if (hasLeader || row.OpenPriority != 1 || row.ActivityControlIds.empty()) continue;
    hasLeader = true;
    place.LeaderControlID = row.ActivityControlIds.front();
  }
  return place;
}

// ---------------------------------------------------------------- the next state

// While another event of its kind runs.
bool BaseActivityStateControl::IsKeptClosed(ActivityState state, const Info& info) {
  // An event that runs or settles is not stopped by another; only its opening is held back.
  const bool isClosed = state == ActivityState::None || state == ActivityState::OFF;
  return isClosed && TimeActivityControllerManager::Instance().CheckMutuallyID(info.MutuallyID);
}

// What was won is shown at home, never in the middle of a level.
ActivityState BaseActivityStateControl::StateAfterEnd() {
  const bool isHome = app::AppStateManager::Instance().IsMainState();
  return isHome ? ActivityState::SETTLE : ActivityState::WAIT_SETTLE;
}

// The zone in which an event opened last, by the times of this row.
Zone BaseActivityStateControl::OpenedZone(int activityId, const Info& info) const {
  const DateTime opened = ActivityRecord(activityId).OpenTime();
  return opened == DateTime() ? Zone{} : GetControlZone(opened, info);
}

OutActivityStateInfo BaseActivityStateControl::CheckNextState(
    ActivityState state, const Info& info, const std::function<bool()>& extraOpenCondition) const {
  if (IsKeptClosed(state, info)) return {ActivityState::OFF};
  const Zone zone = GetControlZone(Now(), info);
  const Zone openedZone = OpenedZone(info.ActivityID, info);
  // Just the times are compared, so two invalid zones are equal as well. That is why isUsed alone
  // doesn't prove that there is a zone now.
  const bool isUsed = zone.IsEqualWith(openedZone);
  // A lambda, so that the conditions are asked in the closed states alone.
  auto mayOpen = [&] {
    return !zone.IsInvalid() && !isUsed && !IsInPreEndTime(info, zone) && CheckPreActivity(info, zone) &&
           extraOpenCondition();
  };
  switch (state) {
    case ActivityState::None:
      // An opening is on record for this very zone, so it must not open a second time.
      if (!zone.IsInvalid() && isUsed) return {ActivityState::OFF, zone.LoopNum};
      return {mayOpen() ? ActivityState::ON : ActivityState::None, zone.LoopNum};
    case ActivityState::ON:  // neither zone is one: it runs by another of its rows
      return {isUsed ? ActivityState::ON : StateAfterEnd(), zone.LoopNum};
    case ActivityState::WAIT_SETTLE:
      // Asked again at each check: it stays WAIT_SETTLE until the main state is reached, becomes
      // SETTLE, and is OFF at the check after that.
      return {StateAfterEnd(), zone.LoopNum};
    case ActivityState::OFF:
      return {mayOpen() ? ActivityState::ON : ActivityState::OFF, zone.LoopNum};
    case ActivityState::SETTLE:
      return {ActivityState::OFF, zone.LoopNum};
  }
  return {ActivityState::None, zone.LoopNum};
}

// The rows that this one waits for have run in the same zone, and have been over for long enough.
bool BaseActivityStateControl::CheckPreActivity(const Info& info, const Zone& zone) const {
  const auto& controller = TimeActivityControllerManager::Instance();
  const Info* asking = &info;
  for (size_t i = 0; asking->PreOpenControlID > 0; ++i) {
    const Info* before = controller.GetTimeActivityControlInfo(asking->PreOpenControlID);
    if (!before) return true;
    // A chain without repeats can't have more links than the table has rows.
    if (i > config::GameTable::TimeActivityControllerTableAsset.Rows().size()) return false;  // in a ring
    // The other event's opening is measured by the times of the row that waits for it. One that
    // has not opened gives an invalid zone, which doesn't match the valid one passed in by
    // mayOpen.
    if (!zone.IsEqualWith(OpenedZone(before->ActivityID, *asking))) return false;
    const ActivityState state = controller.GetActivityStateByID(before->ActivityID);
    if (state != ActivityState::None) {
      const DateTime closed = ActivityRecord(before->ActivityID).LastLeaveTime();
      if (state != ActivityState::OFF) return false;
      // With a PreDelayTime of 30, an end 20 minutes ago is too recent: 1200 < 1800. Without a
      // recorded end there is no delay to count.
      if (closed != DateTime() && Seconds(closed, Now()) < asking->PreDelayTime * 60.0) return false;
    }
    // The row waited for may wait for another in turn, with its own delay.
    asking = before;
  }
  return true;
}

// ---------------------------------------------------------------- times

double BaseActivityStateControl::GetRemainTimeInSeconds(const Info& info) const {
  const Zone zone = GetControlZone(Now(), info);
  return zone.IsInvalid() ? -1 : Seconds(Now(), zone.EndTime);
}
double BaseActivityStateControl::GetTotalTimeInSeconds(const Info& info) const {
  // This and the passed time go by the zone of the last opening, while the remaining time goes by
  // the zone of now. In a loop they still answer during the pause, when the remaining time is -1.
  const Zone zone = OpenedZone(info.ActivityID, info);
  return zone.IsInvalid() ? -1 : Seconds(zone.StartTime, zone.EndTime);
}
double BaseActivityStateControl::GetPassedTimeInSeconds(const Info& info) const {
  const Zone zone = OpenedZone(info.ActivityID, info);
  return zone.IsInvalid() ? -1 : Seconds(zone.StartTime, Now());
}
double BaseActivityStateControl::GetUpcomingRemainSeconds(const Info& info) const {
  const double loop = GetLoopTime(info), passed = Seconds(info.AnchorTime, Now());
  if (loop <= 0) return -1;
  if (passed < 0) return -passed;
  const double inLoop = std::fmod(passed, loop);
  // With a Duration of 60 minutes and a loop of 5400 seconds, 4000 seconds into the loop the next
  // zone is 1400 away.
  return inLoop >= info.DurationSeconds() ? loop - inLoop : -1;
}

}  // namespace activities

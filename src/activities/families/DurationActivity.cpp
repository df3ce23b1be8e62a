/*
 * Derives from two stored moments, the last opening and the end of the rest, whether an activity
 * is open, ending or resting. GetNextState moves a given state on, while CheckState decides about
 * kept progress and may itself change the stored end of the rest. Both moments lie in the player's
 * data under the activity's id, so two infos with the same id share them. Neither method stores a
 * new opening; that takes a call of SetRecordTime.
 */
#include "activities/families/DurationActivity.h"

#include <algorithm>

#include "app/AppStateManager.h"
#include "db/Ticks.h"
#include "player/User.h"

namespace activities {

using core::DateTime;
using player::User;

namespace {

constexpr double kDay = 86400;
constexpr auto kFamily = db::ActivityFamily::Duration;

}  // namespace

DateTime DurationInfo::GetRecordTime() const {
  return db::DateOf(User::Instance().Activity(kFamily, ActivityID).LastOpenTime);
}
void DurationInfo::SetRecordTime(const DateTime& time) const {
  User::Instance().EditActivity(kFamily, ActivityID).LastOpenTime = time.Ticks();
}
DateTime DurationInfo::GetCDEndTime() const {
  return db::DateOf(User::Instance().Activity(kFamily, ActivityID).CoolDownEnd);
}
void DurationInfo::SetCDEndTime(const DateTime& time) const {
  User::Instance().EditActivity(kFamily, ActivityID).CoolDownEnd = time.Ticks();
}

ActivityState DurationInfo::GetNextState(const DateTime& now, ActivityState state) const {
  using enum ActivityState;
  // The first opening needs no stored moment, so this comes before anything is computed from one.
  if (state == None) return ON;
  if (CDType == CDTypeEnum::Unknown) return None;
  const double days = (now - GetRecordTime()).TotalDays();
  const ActivityState atEnd = app::AppStateManager::Instance().IsMainState() ? SETTLE : WAIT_SETTLE;
  // The open days count as rest too, so an activity closed early can't open again within the same
  // run. With Duration 3 and CD 2, IgnoreSettle rests until day 5 after the opening, whenever it
  // was settled.
  const bool rests =
      CDType == CDTypeEnum::AfterSettle ? days < Duration || now <= GetCDEndTime() : days < Duration + CD;
  if (CDType == CDTypeEnum::IgnoreSettle && days < 0) return OFF;  // the clock went back
  switch (state) {
    case ON:
      return days < Duration ? ON : atEnd;
    case WAIT_SETTLE:
      return atEnd;
    case SETTLE:
      // AfterSettle passes through OFF in any case. The other kind goes straight to ON when its
      // rest ran out while it was still being settled.
      return CDType == CDTypeEnum::AfterSettle || rests ? OFF : ON;
    default:
      return rests ? OFF : ON;
  }
}

DurationInfo::OpenState DurationInfo::CheckState(const DateTime& now) const {
  using enum OpenState;
  const DateTime opened = GetRecordTime(), rested = GetCDEndTime();
  if (opened == DateTime()) return ResetThenOpen;
  const double days = (now - opened).TotalDays();
  if (days < 0 || CDType == CDTypeEnum::Unknown) return Close;
  // With Duration 3 and CD 2, progress is kept on day 2, closed on day 4 and reset on day 6.
  if (CDType == CDTypeEnum::IgnoreSettle)
    return days > Duration + CD ? ResetThenOpen : days > Duration ? Close : JustOpenNoReset;
  if (rested != DateTime()) {
    if ((now - rested).TotalDays() <= CD) return Close;
    SetCDEndTime({});
    return ResetThenOpen;
  }
  if (days <= Duration) return JustOpenNoReset;
  SetCDEndTime(DateTime::Now().Date().AddSeconds(CD * kDay));
  return Close;
}

// ---------------------------------------------------------------- times

double DurationInfo::SecondsSinceOpening(const DateTime& now) const {
  // The -1 marks a missing opening; a clock set back before the opening gives a negative number as
  // well.
  return GetRecordTime() == DateTime() ? -1 : (now - GetRecordTime()).TotalSeconds();
}
double DurationInfo::GetTimeFromLastOpenInSeconds(const DateTime& now) const {
  return std::max(SecondsSinceOpening(now), 0.0);
}
double DurationInfo::GetTimeFromLastCloseInSeconds(const DateTime& now) const {
  return std::max(SecondsSinceOpening(now) - Duration * kDay, 0.0);
}
double DurationInfo::GetRemainTimeInSeconds(const DateTime& now) const {
  const double since = SecondsSinceOpening(now);
  // Without this test a missing opening would count as -1 seconds passed and leave more than the
  // full duration. With Duration 3, 200000 seconds after opening leave 259200 - 200000 = 59200.
  return since < 0 ? 0 : std::max(Duration * kDay - since, 0.0);
}
double DurationInfo::GetCDRemainTimeInSeconds(const DateTime& now) const {
  const double since = SecondsSinceOpening(now);
  return since < 0 ? 0 : std::max((Duration + CD) * kDay - since, 0.0);
}

}  // namespace activities

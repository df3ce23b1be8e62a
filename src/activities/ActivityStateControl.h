#pragma once
// How a row of the control table becomes openings. It is asked for the zone of a moment, which is one run of
// the event, and for the state that the event goes to next. There is one control for each open type; none
// keeps anything.
//
//   const BaseActivityStateControl* control = GetActivityStateControl(info.OpenType);
//   TimeActivityControlZone today = control->GetControlZone(user.AppTime, info);
#include <functional>
#include <optional>

#include "activities/ActivityRecord.h"
#include "activities/ActivityTables.h"

namespace activities {

// A row of the control table, with the time that belongs to it.
struct TimeActivityControlInfo {
  int ActivityID = -1;
  int ControlID = 0;
  core::DateTime AnchorTime;
  TimeActivityOpenType OpenType = TimeActivityOpenType::enNone;
  int OpenDay = 0, Duration = 0, Interval = 0;  // the latter two in minutes
  int MutuallyID = 0, PreOpenControlID = 0, PreDelayTime = 0;
  int OpenLevel = 0, ActiveDay = 0, PreEndTime = 0;
  bool InGamePauseTime = false;

  // None when one of the rows is missing, or its anchor names no moment.
  static std::optional<TimeActivityControlInfo> Create(int activityId, int controlId);
  double DurationSeconds() const { return Duration * 60.0; }
};

struct TimeActivityControlZone {
  core::DateTime StartTime, EndTime;
  int LoopNum = -1;  // which run of the event it is, from 1 on
  bool IsInvalid() const { return LoopNum == -1; }
  bool IsEqualWith(const TimeActivityControlZone& other) const {
    return StartTime == other.StartTime && EndTime == other.EndTime;
  }
};

class BaseActivityStateControl {
 public:
  virtual ~BaseActivityStateControl() = default;
  virtual double GetLoopTime(const TimeActivityControlInfo&) const { return -1; }  // seconds; -1: no loop
  // The one that the moment lies in; the invalid one when there is none.
  virtual TimeActivityControlZone GetControlZone(const core::DateTime& time,
                                                 const TimeActivityControlInfo& info) const = 0;
  // `extraOpenCondition` is asked last, and only when nothing else speaks against opening.
  virtual OutActivityStateInfo CheckNextState(ActivityState state, const TimeActivityControlInfo& info,
                                              const std::function<bool()>& extraOpenCondition) const;

  // --- seconds; -1 outside any zone ---
  double GetRemainTimeInSeconds(const TimeActivityControlInfo& info) const;
  double GetTotalTimeInSeconds(const TimeActivityControlInfo& info) const;
  double GetPassedTimeInSeconds(const TimeActivityControlInfo& info) const;
  double GetUpcomingRemainSeconds(const TimeActivityControlInfo& info) const;  // to the next zone; -1 in one

 protected:
  static bool IsKeptClosed(ActivityState state, const TimeActivityControlInfo& info);
  static ActivityState StateAfterEnd();

 private:
  TimeActivityControlZone OpenedZone(int activityId, const TimeActivityControlInfo& info) const;
  bool CheckPreActivity(const TimeActivityControlInfo& info, const TimeActivityControlZone& zone) const;
};

// Null for a type that isn't known.
const BaseActivityStateControl* GetActivityStateControl(TimeActivityOpenType type);

// A member's place in its group, which counts the runs of all members together.
struct ActivityGroupPlace {
  int OpenPriority = 1, MemberCount = 1;
  int LeaderControlID = 0;  // the first row of the member that begins
  static std::optional<ActivityGroupPlace> Of(int controlId);
  int LoopNum(int passedLoops) const { return OpenPriority + MemberCount * passedLoops; }
};

}  // namespace activities

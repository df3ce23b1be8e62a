#pragma once
// When the timed events run. Each has one or more rows in the control table, which it names itself; a row
// says under which conditions the event opens, and refers to the one that says when.
//
//   TimeActivityControllerTable   { "ID": 5801, "ActivityID": 58, "TimeID": 5801, "OpenLevel": 10 }
//   TimeActivityOpenConfigTable   { "ID": 5801, "Anchor": "2024-01-01", "OpenType": 2, "Duration": 2880 }
#include "config/Table.h"

namespace activities {

struct TimeActivityControllerTableData {
  int ID = 0;
  int ActivityID = 0;            // of the event: BaseTimeActivityManager::ActivityID
  int TimeID = 0;                // its row in TimeActivityOpenConfigTable
  int MutuallyID = 0;            // events that share one never run at the same time; 0: none
  int PreOpenControlID = 0;      // a row that must have run, and ended, in the same zone; 0: none
  int PreDelayTime = 0;          // minutes after its end
  int OpenLevel = 0;             // User::MaxLevel must be there
  int ActiveDay = 0;             // and the player must have come on so many days
  int PreEndTime = 0;            // minutes before its end in which it no longer opens
  bool InGamePauseTime = false;  // nothing changes while a level is played
  FIELDS(ID, ActivityID, TimeID, MutuallyID, PreOpenControlID, PreDelayTime, OpenLevel, ActiveDay, PreEndTime,
         InGamePauseTime)
};

enum class TimeActivityOpenType {
  enNone = 0,
  enNormalDay = 1,    // Duration, a pause of Interval, and again
  enNormalWeek = 2,   // once a week
  enNormalMonth = 3,  // on OpenDay of each month, at the anchor's time of day
  enNormalYear = 4,   // on the anchor's day of each year
  // As soon as it may, and again after a pause, which counts from its opening or from its end.
  enAfterOpenSetDuration_IgnoreSettle = 5,
  enAfterOpenSetDuration_AfterSettle = 6,
};

struct TimeActivityOpenConfigTableData {
  int ID = 0;
  std::string Anchor;  // "2024-01-01 10:00": its first start
  int OpenType = 0;    // TimeActivityOpenType
  int OpenDay = 0;     // of the month
  int Duration = 0;    // minutes
  int Interval = 0;    // minutes
  FIELDS(ID, Anchor, OpenType, OpenDay, Duration, Interval)
};

// The events of a group take turns, and their runs are counted together.
struct TimeActivityGroupTableData {
  int ID = 0;
  int GroupID = 0;
  int OpenPriority = 0;  // whose turn it is: 1 begins
  std::vector<int> ActivityControlIds;
  FIELDS(ID, GroupID, OpenPriority, ActivityControlIds)
};

// What an event looks like and gives in each of its runs, from a date on.
struct TimeActivityExtendTableData {
  int ID = 0;
  int ActivityCtrlID = 0;  // the row of the control table
  std::string StartTime;
  std::string ThemeId;   // "3;4;5": one for each run, and again from the first
  std::string RewardId;  // one for each run; there are no more runs than these
  FIELDS(ID, ActivityCtrlID, StartTime, ThemeId, RewardId)
};

using TimeActivityControllerTable = config::Table<TimeActivityControllerTableData>;
using TimeActivityOpenConfigTable = config::Table<TimeActivityOpenConfigTableData>;
using TimeActivityGroupTable = config::Table<TimeActivityGroupTableData>;
using TimeActivityExtendTable = config::Table<TimeActivityExtendTableData>;

// Of the event's first row; -1 when it has none.
int GetUnlockLevel(int activityId);
int GetOpenTimeID(int activityId);

}  // namespace activities

namespace config::GameTable {
inline activities::TimeActivityControllerTable TimeActivityControllerTableAsset;
inline activities::TimeActivityOpenConfigTable TimeActivityOpenConfigTableAsset;
inline activities::TimeActivityGroupTable TimeActivityGroupTableAsset;
inline activities::TimeActivityExtendTable TimeActivityExtendTableAsset;
}  // namespace config::GameTable

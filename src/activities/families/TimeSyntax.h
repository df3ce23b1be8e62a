#pragma once
// Schedules written as a text, of the older timed events. "0-0-0,2-0-0;3-12-0,1-0-0" opens as each loop
// begins, for two days, and on its fourth day at noon for one more: start and duration in days-hours-minutes.
#include <functional>
#include <optional>
#include <string>

#include "activities/ActivityRecord.h"
#include "activities/families/ZoneLoop.h"
#include "config/Table.h"

namespace activities {

struct TimeSyntaxActivityConfigTableData {
  int ID = 0;      // of the event, or of a variant of it: 11, 1101, 1102
  float Loop = 0;  // days; 0: it runs once
  std::string Anchor, TimeSyntax;
  int OpenLevel = 0;
  bool Switch = false;
  int ActiveDay = 0;
  int GroupId = 0;        // for the event itself
  int PreEndTime = -1;    // minutes before a zone's end in which it no longer opens
  int SettleTime = 0;     // minutes after it in which its result is still worth showing in full
  bool EarlyEnd = false;  // closed early, it stays so for the rest of its zone
  FIELDS(ID, Loop, Anchor, TimeSyntax, OpenLevel, Switch, ActiveDay, GroupId, PreEndTime, SettleTime,
         EarlyEnd)
};
using TimeSyntaxActivityConfigTable = config::Table<TimeSyntaxActivityConfigTableData>;

// Whether an event has ended so lately that its result is still worth showing in full.
enum class ActivitySettleState { None, Valuable, Formalistic };

int GetDefaultActivityId(int id);                                // of a variant, the event
std::vector<LoopZone> ParseTimeSyntax(const std::string& text);  // what can't be read is told and left out

struct TimeSyntaxInfo {
  ZoneLoop Times;
  int ActivityID = -1;  // the row's
  int OpenLevel = 0, ActiveDay = 0, GroupId = 0;
  bool Switch = false, EarlyEnd = false;
  double PreEndTime = -1, SettleTime = -1;  // seconds

  static std::optional<TimeSyntaxInfo> Create(int rowId);  // none without a row, or when it is faulty
  bool CheckValid() const;                                 // false before its anchor, too

  // What the event does now. `settleState` is set when it ends.
  ActivityState GetNextState(const ActivityRecord& record, const core::DateTime& now, bool isInGameUpdate,
                             ActivitySettleState& settleState,
                             const std::function<bool()>& extraCondition) const;

  // --- seconds; -1 outside its zones ---
  double GetRemainTimeInSeconds(const core::DateTime& now) const;
  double GetPassedTimeInSeconds(const core::DateTime& now) const;

 private:
  bool IsInPreEndTime(const LoopZone& zone, const core::DateTime& now) const;
  ActivityState Ending(const LoopZone& last, const core::DateTime& now, ActivitySettleState& settle) const;
};

}  // namespace activities

namespace config::GameTable {
inline activities::TimeSyntaxActivityConfigTable TimeSyntaxActivityConfigTableAsset;
}

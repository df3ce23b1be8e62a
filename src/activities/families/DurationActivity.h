#pragma once
// The game doesn't use this yet.
// Activities that stay open for some days from their opening, rest for some days, and open again.
#include "activities/ActivityRecord.h"
#include "config/Table.h"

namespace activities {

enum class CDTypeEnum {
  Unknown = -1,
  IgnoreSettle = 0,  // it rests from the end of its time on, whatever is still shown of it
  AfterSettle = 1    // from when it was found closed
};

struct DurationActivityConfigTableData {
  int ID = 0;
  std::string Name;
  int Duration = 0;  // days
  float CD = 0;      // days
  int OpenLevel = 0;
  bool Switch = false;
  int CDType = int(CDTypeEnum::Unknown);
  int ActiveDay = 0;
  FIELDS(ID, Name, Duration, CD, OpenLevel, Switch, CDType, ActiveDay)
};
using DurationActivityConfigTable = config::Table<DurationActivityConfigTableData>;

struct DurationInfo {
  int ActivityID = -1;
  CDTypeEnum CDType = CDTypeEnum::Unknown;
  double CD = -1;     // days
  int Duration = -1;  // days
  bool CheckValid() const {
    return ActivityID >= 0 && Duration >= 1 && CD >= 0 && CDType != CDTypeEnum::Unknown;
  }

  enum class OpenState { ResetThenOpen, Close, JustOpenNoReset };

  // --- the game doesn't call these yet ---
  // When it has opened last, and until when it rests; kept for each.
  core::DateTime GetRecordTime() const;
  void SetRecordTime(const core::DateTime& time) const;
  core::DateTime GetCDEndTime() const;
  void SetCDEndTime(const core::DateTime& time) const;
  ActivityState GetNextState(const core::DateTime& now, ActivityState state) const;
  OpenState CheckState(const core::DateTime& now) const;  // what becomes of progress that is kept
  double GetRemainTimeInSeconds(const core::DateTime& now) const;
  double GetCDRemainTimeInSeconds(const core::DateTime& now) const;  // until it may open again
  double GetTimeFromLastOpenInSeconds(const core::DateTime& now) const;
  double GetTimeFromLastCloseInSeconds(const core::DateTime& now) const;

 private:
  double SecondsSinceOpening(const core::DateTime& now) const;  // below 0 without one
};

}  // namespace activities

namespace config::GameTable {
inline activities::DurationActivityConfigTable DurationActivityConfigTableAsset;
}

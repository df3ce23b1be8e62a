#pragma once
// Offers that stay open for a while from the moment at which they open: in zones of a loop, or as soon as
// they may, and perhaps only so many times.
#include <optional>

#include "activities/ActivityRecord.h"
#include "activities/families/TimeSyntax.h"
#include "activities/families/ZoneLoop.h"

namespace activities {

struct TimeBundle {
  int Days = 0, Hours = 0, Minutes = 0, Seconds = 0;
  FIELDS(Days, Hours, Minutes, Seconds)
  double TotalSeconds() const { return Days * 86400.0 + Hours * 3600.0 + Minutes * 60.0 + Seconds; }
};

struct StartAtZoneForPeriodActivityTableData {
  static constexpr bool CountedLists = true;
  struct LoopOfDay {  // from one day of the player's to before another
    int Min = 0, Max = 0, Value = 0;
    FIELDS(Min, Max, Value)
  };
  struct Zone {
    int StartDays = 0, StartHours = 0, StartMinutes = 0, Days = 0, Hours = 0, Minutes = 0;
    FIELDS(StartDays, StartHours, StartMinutes, Days, Hours, Minutes)
  };
  int ID = 0;
  std::string Name;
  std::vector<LoopOfDay> LoopDays;
  std::string Anchor;
  std::vector<Zone> ZonesSyntax;
  TimeBundle Duration;  // how long it stays
  int OpenLevel = 0;
  bool Switch = false;
  int ActivityDays = 0;
  int SettleTime = 0;     // minutes after its end in which its result is still worth showing in full
  bool EarlyEnd = false;  // it opens once in each zone
  int ProvideCount = 0;   // how often it opens at all; 0: as often as its times say
  FIELDS(ID, Name, LoopDays, Anchor, ZonesSyntax, Duration, OpenLevel, Switch, ActivityDays, SettleTime,
         EarlyEnd, ProvideCount)
};
using StartAtZoneForPeriodActivityTable = config::Table<StartAtZoneForPeriodActivityTableData>;

struct StartAtZoneForPeriodInfo {
  ZoneLoop Times;  // without zones it opens as soon as it may
  double Duration = 0, SettleTime = 0;
  int OpenLevel = 0, ActiveDay = 0, ProvideCount = 0;
  bool Switch = false, EarlyEnd = false;

  // For a player in this day of his; none without a row or a duration.
  static std::optional<StartAtZoneForPeriodInfo> Create(int rowId, int day);
  ActivityState GetNextState(const ActivityRecord& record, const core::DateTime& now,
                             ActivitySettleState& settleState) const;
  double GetRemainTimeInSeconds(const ActivityRecord& record, const core::DateTime& now) const;

 private:
  bool MayOpen(const ActivityRecord& record, const core::DateTime& now) const;
};

}  // namespace activities

namespace config::GameTable {
inline activities::StartAtZoneForPeriodActivityTable StartAtZoneForPeriodActivityTableAsset;
}

#pragma once
// A report that waits on the phone: what happened, and what was true of the player then.
#include <string>

#include "db/TableInfo.h"

namespace analytics {

struct ESTableData {
  static constexpr db::TableInfo Table{.name = "estable", .key = "EventId"};
  static constexpr auto Day = "LogTime";
  // 1 had the first eight columns, 2 added up to CurrentCurrency, 3 AppTime.
  static constexpr int Version = 4;

  std::string EventId, EventName;
  std::string ParamData;           // "game_current_level,12,mode,hard"; see Join in BuryingPointMgr.cpp
  std::string LogTime, TimeStamp;  // the phone's local day, and moment
  int MaxLevel = 0, Day_N = 0, version = Version;
  int LifeLeft = 0, HoldCoins = 0;
  float Ltv = 0;
  int CurrentCurrency = 0;
  std::string AppTime;
  int SeparateLevel = 0;
  FIELDS(EventId, EventName, ParamData, LogTime, TimeStamp, MaxLevel, Day_N, version, LifeLeft, HoldCoins,
         Ltv, CurrentCurrency, AppTime, SeparateLevel)
};

}  // namespace analytics

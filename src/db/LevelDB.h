/*
 * Holds the player's progress as single preferences, and two sets of counters as rows: fails and
 * coins by how far back a level was passed, and levels passed by day. Preferences are read and set
 * directly, rows through the accessors, which read with the index operator and write with Edit.
 * OnLoaded corrects MaxLevel and fills the rows from older texts; ResetData keeps the marks of
 * that move.
 */
#pragma once
// The player's way through the levels.
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

class LevelDB : public PrefsDB {
 public:
  LevelDB();
  ~LevelDB() override;
  void OnLoaded() override;
  void ResetData() override;

  Pref<int> MaxLevel{this, "MaxLevel", 1};
  Pref<int> LastPlayingLevel{this, "LastPlayingLevel", 1};
  Pref<int> LevelAttemptTime{this, "LevelAttemptTime"};
  Pref<int> IngameBaseStepOffset{this, "IngameBaseStepOffset"};
  Pref<int> NormalLevelWeightPassLevel{this, "NormalLevelWeightPassLevel"};
  Pref<int> HardLevelWeightPassLevel{this, "HardLevelWeightPassLevel"};
  Pref<int> SuperHardLevelWeightPassLevel{this, "SuperHardLevelWeightPassLevel"};
  // The next three are read by no feature any more; players have them.
  Pref<int> NormalLevelContinuousPassLevel{this, "NormalLevelContinuousPassLevel"};
  Pref<int> HardLevelContinuousPassLevel{this, "HardLevelContinuousPassLevel"};
  Pref<int> SuperHardLevelContinuousPassLevel{this, "SuperHardLevelContinuousPassLevel"};
  // It is -1 while nothing is stored, as 0 may be an index.
  Pref<int> ReturnUserProtectStartLevelsIndex{this, "ReturnUserProtectStartLevelsIndex", -1};
  Pref<int> PurchaseUserStartLevel{this, "PurchaseUserStartLevel"};
  Pref<int> PreBoostOtherPlanUseCount{this, "PreBoostOtherPlanUseCount"};
  Pref<bool> LastLevelIsFinish{this, "LastLevelIsFinish", true};
  // The key lacks a t that the name has. It has to stay so, or the stored value is no longer
  // found.
  Pref<int> FirstTryStepAdjustmentState{this, "FirsTryStepAdjustmentState"};
  Pref<int> FirstTryStepAdjustmentIndex{this, "FirstTryStepAdjustmentIndex"};
  Pref<bool> IsFirstTryStepAdjustmentLevelSuccess{this, "IsFirstTryStepAdjustmentLevelSuccess"};
  PrefList<int> LastFirstTryLevelPassState{this, "LastFirstTryLevelPassState"};
  Pref<float> FirstTryLastFailRate{this, "FirstTryLastFailRate", -1};
  PrefList<int> LastRealFirstTryLevelPassState{this, "LastRealFirstTryLevelPassState"};

  // OnLoaded sets it to MaxLevel. It doesn't follow by itself when MaxLevel is raised later.
  int LastMaxLevel = 1;  // before it was raised last; of this run

  // Fails, and coins spent on extra moves, in the levels passed last: 1 is the last one.
  int GetMaxLevelFailAccCount(int key) const { return m_failAccCounts[key].FailAccCount; }
  // Changes one column of the row and leaves the other. The setters don't move rows up when
  // another level is passed: the caller writes each key anew.
  void SetMaxLevelFailAccCount(int key, int value) { m_failAccCounts.Edit(key).FailAccCount = value; }
  int GetMaxLevelAdd5AccCoin(int key) const { return m_failAccCounts[key].Add5AccCoin; }
  void SetMaxLevelAdd5AccCoin(int key, int value) { m_failAccCounts.Edit(key).Add5AccCoin = value; }

  // Levels passed so many days ago: 0 is today.
  int GetDayPassLevel(int day) const { return m_dayPasses[day].DayPassCount; }
  // Days don't move up by themselves either: when a new one begins, the caller gives 1 what 0 had.
  void SetDayPassLevel(int day, int value) { m_dayPasses.Edit(day).DayPassCount = value; }

  // --- read by no feature any more; players have them ---
  PrefBits ServerLevelList{this, "LevelData_Upload_State", 100};
  PrefList<int> NormalLevelWeightLevelIdxLst{this, "NormalLevelWeightLevelIdxLst"};
  PrefList<int> HardLevelWeightLevelIdxLst{this, "HardLevelWeightLevelIdxLst"};
  PrefList<int> SuperHardLevelWeightLevelIdxLst{this, "SuperHardLevelWeightLevelIdxLst"};
  PrefList<int> NormalLevelContinuousLevelIdxLst{this, "NormalLevelContinuousLevelIdxLst"};
  PrefList<int> HardLevelContinuousLevelIdxLst{this, "HardLevelContinuousLevelIdxLst"};
  PrefList<int> SuperHardLevelContinuousLevelIdxLst{this, "SuperHardLevelContinuousLevelIdxLst"};

 private:
  // Not 0 once the old texts are in the rows. Each move has its own mark, so OnLoaded can do one
  // without the other.
  Pref<int> m_isFailAccCountMoved{this, "UpdateLevelAccCountDatasToSql"};
  Pref<int> m_isDayPassMoved{this, "UpdateDayPassDatasToSql"};
  // The function given here clears the fails of a row and leaves its coins as they are.
  Rows<SqlLevelFailAccCountTableData> m_failAccCounts{
      this, {}, [](SqlLevelFailAccCountTableData& row) { row.FailAccCount = 0; }};
  Rows<SqlLevelDayPassTableData> m_dayPasses{this};
};

}  // namespace db

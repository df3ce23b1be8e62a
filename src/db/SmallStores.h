#pragma once
// Stores of a few values each: buffs, novice tasks, content packets of levels, and tries of hotfixes.
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

class BuffDB : public PrefsDB {
 public:
  BuffDB();
  ~BuffDB() override;
  Rows<SqlBuffTableData> Buffs{this};  // by buff id: when it ends
};

class MissionDB : public PrefsDB {
 public:
  MissionDB();
  ~MissionDB() override;

  // --- read by no feature any more; players have them ---
  Pref<int> NoviceBoosterTaskComplete{this, "NoviceBoosterTaskComplete"};
  Pref<int> NoviceGuideTaskComplete{this, "NoviceGuideTaskComplete"};
  Pref<int> NextNoviceBlockTaskID{this, "NextNoviceBlockTaskID", 1};
  Pref<int> CurrentNoviceBlockTaskID{this, "CurrentNoviceBlockTaskID"};
  Pref<int> CurrentNoviceBlockTaskNum{this, "CurrentNoviceBlockTaskNum"};
};

class CMSDB : public PrefsDB {
 public:
  CMSDB();
  ~CMSDB() override;
  Rows<SqlCMSTestTableData> Packets{this};                                       // by level
  int GetPacketIdByLevelId(int level) const { return Packets[level].PacketId; }  // -1 when none was chosen
};

class HotfixDB : public PrefsDB {
 public:
  HotfixDB();
  ~HotfixDB() override;
  Rows<SqlHotfixTableData> Tries{this};  // by group

  // --- the game doesn't call these yet ---
  int GetHotfixTryCount(const std::string& group) const { return Tries[group].TryCount; }
  void SetHotfixTryCount(const std::string& group, int value) { Tries.Edit(group).TryCount = value; }
  void AddHotfixTryCount(const std::string& group) { ++Tries.Edit(group).TryCount; }
};

}  // namespace db

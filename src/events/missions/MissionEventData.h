#pragma once
// What the two events of missions keep: how far each mission is, and the settings under which the loop has begun.
// They differ in what a claim is worth.
#include "activities/ForEvents.h"
#include "activities/missions/MissionConfigTable.h"
#include "storage/StorageModule.h"

namespace events {

struct MissionData : storage::Record {
  storage::StorageField<int> id{this, "id", 1};       // of MissionConfigTable
  storage::StorageField<int> progress, lastProgress;  // so far, and before what came last
  storage::StorageField<int> finishedStages;          // a bit for each that was claimed: bit 1 for stage 1

  const MissionConfigTableData* Row() const;  // null when an update has taken it away
  int Type() const;
  int GetStageTarget(int stage) const;
  bool IsFinish(int stage) const;
  bool IsClaimed(int stage) const { return finishedStages & 1 << stage; }

 protected:
  explicit MissionData(int tag)
      : progress(this, "progress", tag),
        lastProgress(this, "lastProgress", tag + 1),
        finishedStages(this, "finishedStages", tag + 2) {}
};

struct MissionControlMissionData : MissionData {
  MissionControlMissionData() : MissionData(2) {}
};
struct MissionPursuitMissionData : MissionData {
  MissionPursuitMissionData() : MissionData(3) {}
  storage::StorageField<int> index{this, "index", 2};  // its trail: the higher, the more it is worth
};

struct MissionAnalysisData : storage::Record {
  storage::StorageField<int> totalJoinNum{this, "totalJoinNum", 1};          // loops that the player has seen
  storage::StorageField<int> durationLevelNum{this, "durationLevelNum", 2};  // levels won in this one
  // It opened as he came to its level.
  storage::StorageField<bool> isRealFirstLoopJoin{this, "isRealFirstLoopJoin", 3};
};

struct MissionAssignment : storage::Record {  // how many of each class
  storage::StorageField<int> A{this, "A", 1}, B{this, "B", 2}, C{this, "C", 3};
};

struct MissionEventConfig : storage::Record {
  storage::StorageField<int> mission_group{this, "mission_group", 1};
  storage::StorageField<int> mission_number{this, "mission_number", 2};
  storage::StorageField<int> mission_stage{this, "mission_stage", 3};
  storage::StorageField<MissionAssignment> mission_assignment{this, "mission_assignment", 4};
  storage::StorageList<int> mission_gear{this, "mission_gear", 5};  // levels a day from which on each holds
};

// Of both modules, beside their missions.
struct MissionLoopData {
  explicit MissionLoopData(storage::MemberOwner* module) : m_module(module) {}

 private:
  storage::MemberOwner* const m_module;

 public:
  storage::StorageField<int> loopNum{m_module, "loopNum", 1};               // which run of the event it is
  storage::StorageField<bool> isClickedIcon{m_module, "isClickedIcon", 2};  // its page was seen
  storage::StorageField<MissionAnalysisData> analysisData{m_module, "analysisData", 7};
  storage::StorageField<MissionEventConfig> config{m_module, "config", 8};
};

struct MissionControlActivityData : storage::StorageModule<MissionControlActivityData>, MissionLoopData {
  static constexpr auto ModuleKey = "MissionControlActivityData";
  static constexpr auto Cloud = storage::UserDataType::mission_control_activity;
  MissionControlActivityData() : MissionLoopData(this) {}
  storage::Lesson<bool> hasNewGuide{this, "hasNewGuide", 3};  // its rules were pointed at
  storage::StorageField<bool> isAllFinished{this, "isAllFinished", 4};
  storage::StorageField<int> claimedStages{this, "claimedStages", 5};  // whose box was opened, as bits
  storage::StorageDictionary<int, MissionControlMissionData> missions{this, "missions", 6};
};

struct MissionPursuitActivityData : storage::StorageModule<MissionPursuitActivityData>, MissionLoopData {
  static constexpr auto ModuleKey = "MissionPursuitActivityData";
  static constexpr auto Cloud = storage::UserDataType::mission_pursuit;
  MissionPursuitActivityData() : MissionLoopData(this) {}
  storage::Lesson<bool> isNewGuide{this, "isNewGuide", 3};  // its rules were pointed at
  storage::StorageField<int> curScore{this, "curScore", 4};
  storage::StorageField<int> claimedBoxes{this, "claimedBoxes", 5};  // bits, from 0 on
  storage::StorageDictionary<int, MissionPursuitMissionData> missions{this, "missions", 6};
};

}  // namespace events

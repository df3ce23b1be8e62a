#pragma once
// An event of missions: favours that one's own play fulfils. Each asks for more from stage to stage. What was
// reached is claimed on its page, and the next stage can be claimed once all of the one before were. An event says
// what a claim is worth:
//
//   class MissionControlActivityManager
//       : public MissionEventOf<MissionControlActivityManager, MissionControlActivityData> {
//     void OnClaimed(MissionClaim& claim) override;      // pays, and tells the page what to show
//   };
#include "activities/BaseTimeActivityManager.h"
#include "activities/missions/MissionSystem.h"
#include "events/missions/MissionEventData.h"
#include "events/missions/MissionToasts.h"
#include "rewards/RewardCheckManager.h"

namespace events {

enum class MissionState { Locked, Normal, WaitClaim, Claimed };

// What a claim has done. The player has its prizes already.
struct MissionClaim {
  int mission = 0;           // its place in the list
  int stage = 0;             // from 1 on
  int place = 0;             // so many of it were claimed before
  bool isStageDone = false;  // no other of this stage is left
  int scoreBefore = 0, score = 0;
  int box = -1;  // that it opens, from 0 on
  rewards::RewardList given, finalReward;
};

struct MissionEventDef {
  const char* Askers;       // "missions_neighbour_": a picture for each mission
  const char* Number;       // of the event, in reports
  const char* SettingsKey;  // of Poster_MissionSystem
  const char* Settings;     // as long as that has none
  MissionToastWindow ShowToast;
};

class MissionEvent : public BaseTimeActivityManager, public IMissionSystem {
 public:
  bool IsOpen() override { return BaseTimeActivityManager::IsOpen() && IsActivityNeedShow(); }
  int RedPointCount() override;  // what can be claimed

  // --- its missions; stages count from 1 ---
  virtual std::vector<MissionData*> Missions() const = 0;
  int MaxStage() const;
  int CurStage() const;  // the first in which something is left to claim
  int GetStageClaimedMissionCount(int stage) const;
  MissionState StateOf(const MissionData& mission, int stage) const;
  bool IsStageNeedAutoReward(int stage) const;  // all is reached, and not all claimed
  std::optional<MissionClaim> ClaimMissionStage(int mission, int stage);  // nothing when it can't be claimed
  std::string AskerOf(int mission) const { return m_missions.Askers + std::to_string(mission + 1); }
  virtual std::string PrizeIcon(int stage) const = 0;                                   // what a claim brings
  virtual int GetMissionStageScore(int /*mission*/, int /*stage*/) const { return 0; }  // how many; 0: one

  virtual storage::StorageField<bool>& IsExplained() const = 0;
  void ReportShown(bool isTapped) const;
  bool IsPageShown = false;
  void OnPageLeft();

  // --- IMissionSystem ---
  bool IsActive() const override { return IsActivityOpenByTime(); }
  bool IsJustCurLevelOpen() const override;
  double GetRemainTime() const override { return RemainTime(); }

 protected:
  MissionEvent(ActivityDef def, MissionEventDef missions);

  virtual MissionLoopData& Loop() const = 0;
  virtual void SetMissions(const std::vector<MissionConfigTableData>& rows) = 0;
  virtual void ResetLoop() = 0;  // what was won in the last one
  virtual void OnClaimed(MissionClaim& claim) = 0;
  virtual bool IsActivityNeedShow() const;
  void ReportClaim(int stageOrBox) const { ReportGroup("missionsystem_reward_claim", stageOrBox); }

  void OnOpen() override;
  void OnClose() override;
  bool IsPageDue() override { return !Loop().isClickedIcon && Loop().analysisData->isRealFirstLoopJoin; }
  void OnPageShown() override { Loop().isClickedIcon = true; }

 private:
  void OnLevelEnds(LevelEnd end) override;
  void OnMissionValueAdd(int type, int value);
  void OnSettings(int activity);
  void OfferPage();
  bool IsStageAllMissionClaimed(int stage) const;
  void Report(const char* event, std::vector<std::pair<std::string, std::string>> values) const;
  void ReportGroup(const char* event, int stage) const;

  const MissionEventDef m_missions;
  MissionToasts m_toasts;
};

template <class Self, class TData>
class MissionEventOf : public MissionEvent, public core::SingletonBase<Self> {
 public:
  using MissionEvent::MissionEvent;
  storage::IStorageModule* StoredData() const override { return &Data(); }
  std::vector<MissionData*> Missions() const override {
    std::vector<MissionData*> missions;
    for (const auto& [id, mission] : Data().missions) missions.push_back(mission.get());
    return missions;
  }

 protected:
  static TData& Data() { return TData::Instance(); }
  MissionLoopData& Loop() const override { return Data(); }
  void SetMissions(const std::vector<MissionConfigTableData>& rows) override {
    Data().missions.Clear();
    for (const MissionConfigTableData& row : rows) {
      auto& mission = Data().missions.Add(row.ID);
      mission.id = row.ID;
      if constexpr (requires { mission.index; }) mission.index = Data().missions.Count() - 1;
    }
  }
};

}  // namespace events

#pragma once
// Four neighbours ask favours. Each that is done puts a gem on the box of its stage, the fourth springs it open, and
// behind the last stage stands one more box.
#include "events/missions/MissionEvent.h"

namespace events {

class MissionControlActivityManager
    : public MissionEventOf<MissionControlActivityManager, MissionControlActivityData> {
 public:
  MissionControlActivityManager();
  std::string GetEventTimeIds() const override {
    return Poster_MissionSystem::Instance().GetMissionControlEventTimeId();
  }
  EventTokens TokensLeft() const override { return {.count = IsStageNeedAutoReward(CurStage())}; }
  storage::StorageField<bool>& IsExplained() const override { return Data().hasNewGuide; }
  std::string PrizeIcon(int stage) const override;

  bool IsStageRewardClaimed(int stage) const { return Data().claimedStages & 1 << stage; }
  static int GetStageRewardId(int stage);  // a bundle; 0 when there is none
  static int GetFinalRewardId();

 private:
  bool IsActivityNeedShow() const override {
    return MissionEvent::IsActivityNeedShow() && !Data().isAllFinished;
  }
  void ResetLoop() override;
  void OnClaimed(MissionClaim& claim) override;
  void OnClose() override;
};

}  // namespace events

#pragma once
// A raccoon has made off with the cakes, and leaves five trails. What is found on them are clues: the farther up a
// trail, the more. So many clues open a safe, and the third one ends the pursuit.
#include "events/missions/MissionEvent.h"

namespace events {

class MissionPursuitActivityManager
    : public MissionEventOf<MissionPursuitActivityManager, MissionPursuitActivityData> {
 public:
  struct Box {
    int score, rewardId;
  };
  static const std::vector<Box>& BoxConfigs();

  MissionPursuitActivityManager();
  std::string GetEventTimeIds() const override {
    return Poster_MissionSystem::Instance().GetMissionPursuitEventTimeId();
  }
  EventTokens TokensLeft() const override;
  storage::StorageField<bool>& IsExplained() const override { return Data().isNewGuide; }
  std::string PrizeIcon(int /*stage*/) const override { return "ui_missionpursuit_biao"; }
  int GetMissionStageScore(int mission, int stage) const override;

  int GetCurScore() const { return Data().curScore; }
  int GetWaitClaimMissionScores() const;  // of all that could be claimed now
  bool IsBoxRewardClaimed(int box) const { return Data().claimedBoxes & 1 << box; }
  static int GetRewardBoxIndexIfAddScore(int added, int score);  // the first that this reaches; -1: none

 private:
  void ResetLoop() override;
  void OnClaimed(MissionClaim& claim) override;
};

}  // namespace events

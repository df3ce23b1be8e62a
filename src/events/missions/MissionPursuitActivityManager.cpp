/*
 * Keeps the score of the pursuit and hands out the rewards of its three safes. A claimed stage
 * comes in through OnClaimed, which adds its points to the stored score, looks for a safe whose
 * threshold was just passed, and fills the claim with what the page then shows. The score and the
 * bit mask of opened safes live in Data() and are cleared together for a new loop. TokensLeft runs
 * the same threshold check on points that are still unclaimed.
 */
#include "events/missions/MissionPursuitActivityManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "core/names/CommonSourceAlias.h"
#include "events/missions/UICtrlMissionPursuitMain.h"
#include "rewards/RewardManager.h"

namespace events {

using enum ui::UIPopDefinitionEnum;

// These bounds have to agree with mission_number and mission_stage in the settings below, since a
// trail or stage beyond them scores 0.
static constexpr int kTrails = 5, kStages = 5, kLeaveText = 23311;

MissionPursuitActivityManager::MissionPursuitActivityManager()
    : MissionEventOf({.ActivityID = 52,
                      .ActivityName = "mission_pursuit_activity",
                      .IconType = home::enIconType::enMissionPursuit,
                      .HotfixGroups = {"hotfixmissionicon", "hotfixmissionpursuit"},
                      .Page = PageOf<UICtrlMissionPursuitMain>(MISSION_PURSUIT_MAIN),
                      .LastPagePop = MISSION_PURSUIT_SETTLE_MAIN},
                     {.Askers = "missions_trail_",
                      .Number = "2",
                      .SettingsKey = "missionsystem_event_config_1",
                      .Settings = R"({"mission_group": 2, "mission_number": 5, "mission_stage": 5,
                                      "mission_assignment": {"A": 2, "B": 2, "C": 1}})",
                      .ShowToast = &OpenToast<UICtrlMissionPursuitToast>}) {}

const std::vector<MissionPursuitActivityManager::Box>& MissionPursuitActivityManager::BoxConfigs() {
  static const std::vector<Box> boxes{{600, 1615}, {2000, 1616}, {3000, 1617}};
  return boxes;
}

// A bit left set in claimedBoxes would make OnClaimed skip that safe's reward in the next loop.
void MissionPursuitActivityManager::ResetLoop() {
  Data().curScore = 0;
  Data().claimedBoxes = 0;
}

// The five trails in full are worth just what the last safe asks for.
int MissionPursuitActivityManager::GetMissionStageScore(int mission, int stage) const {
  // Missions count from 0 and stages from 1: mission 2 at stage 3 gives (20 + 20) * 3 = 120.
  const bool isThere = mission >= 0 && mission < kTrails && stage >= 1 && stage <= kStages;
  return isThere ? (20 + 10 * mission) * stage : 0;
}

int MissionPursuitActivityManager::GetWaitClaimMissionScores() const {
  const std::vector<MissionData*> missions = Missions();
  int scores = 0;
  for (int i = 0; i < int(missions.size()); ++i) {
    // Stages above the current one are not looked at, even if their state says WaitClaim.
    for (int stage = 1; stage <= CurStage(); ++stage) {
      if (StateOf(*missions[size_t(i)], stage) == MissionState::WaitClaim)
        scores += GetMissionStageScore(i, stage);
    }
  }
  return scores;
}

int MissionPursuitActivityManager::GetRewardBoxIndexIfAddScore(int added, int score) {
  // The old score is excluded and the new one included, so a safe is found just once: from 590,
  // adding 10 reaches 600, and the next claim from 600 no longer finds it.
  const auto isReached = [=](const Box& box) { return score < box.score && box.score <= score + added; };
  const auto box = std::ranges::find_if(BoxConfigs(), isReached);
  return box == BoxConfigs().end() ? -1 : int(box - BoxConfigs().begin());
}

// Asks only about what would open a safe.
EventTokens MissionPursuitActivityManager::TokensLeft() const {
  const int scores = GetWaitClaimMissionScores();
  const bool isPrizeLost = GetRewardBoxIndexIfAddScore(scores, GetCurScore()) >= 0;
  return {.count = scores, .sprite = PrizeIcon(1), .leaveText = isPrizeLost ? kLeaveText : 0};
}

void MissionPursuitActivityManager::OnClaimed(MissionClaim& claim) {
  // The old score must be kept before curScore changes, as both the safe check and the bar on the
  // page start from it.
  claim.scoreBefore = GetCurScore();
  claim.score = GetMissionStageScore(claim.mission, claim.stage);
  Data().curScore = claim.scoreBefore + claim.score;
  claim.box = GetRewardBoxIndexIfAddScore(claim.score, claim.scoreBefore);
  if (claim.box < 0 || IsBoxRewardClaimed(claim.box)) return;
  // The shift binds first: safes 0 and 1 give 1 | 2 = 3.
  Data().claimedBoxes = Data().claimedBoxes | 1 << claim.box;
  ReportClaim(claim.box);
  claim.given = rewards::RewardManager::Instance().SendReward(BoxConfigs()[size_t(claim.box)].rewardId,
                                                              core::CommonSourceAlias::MissionPursuit);
  // The last safe ends the event, after its reward has been sent.
  if (claim.box + 1 == int(BoxConfigs().size())) EndOnPage();
}

}  // namespace events

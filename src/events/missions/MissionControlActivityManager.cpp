/*
 * Sets up the mission control event and gives its prizes. Much of the course of the event lies in
 * the base class; this class adds the rewards. OnClaimed pays for a finished stage and, after the
 * last, the final reward, and OnClose first claims what was finished but not collected.
 */
#include "events/missions/MissionControlActivityManager.h"

#include <array>

#include "activities/EventPrize.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/missions/UICtrlMissionControlMain.h"
#include "rewards/RewardManager.h"

namespace events {

using enum ui::UIPopDefinitionEnum;

// Stage 1 takes the first entry. The last entry is also the final reward, so a stage 5 would bring
// the same bundle.
static constexpr std::array kStageRewardIds{1342, 1343, 1344, 1345, 1346};

MissionControlActivityManager::MissionControlActivityManager()
    : MissionEventOf({.ActivityID = 43,
                      .ActivityName = "mission_control_activity",
                      .IconType = home::enIconType::enMissionControlActivity,
                      .HotfixGroups = {"hotfixmissionicon", "hotfixmissioncontrol"},
                      .Page = PageOf<UICtrlMissionControlMain>(MISSION_CONTROL_MAIN),
                      .LastPagePop = MISSION_CONTROL_SETTLE_MAIN},
                     {.Askers = "missions_neighbour_",
                      .Number = "1",
                      .SettingsKey = "missionsystem_event_config",
                      .Settings = R"({"mission_group": 1, "mission_number": 4, "mission_stage": 4,
                                      "mission_assignment": {"A": 1, "B": 2, "C": 1}})",
                      .ShowToast = &OpenToast<UICtrlMissionControlToast>}) {}

// Both are cleared together, or the stages of a new round would still carry the marks of the old
// one.
void MissionControlActivityManager::ResetLoop() {
  Data().isAllFinished = false;
  Data().claimedStages = 0;
}

std::string MissionControlActivityManager::PrizeIcon(int stage) const {
  return engine::Format("ui_missioncontrol_diamond_{}", stage);
}

int MissionControlActivityManager::GetStageRewardId(int stage) {
  // A stage outside 1 to 5 gives 0, which OnClaimed takes as "no bundle".
  return stage >= 1 && stage <= int(kStageRewardIds.size()) ? kStageRewardIds[size_t(stage - 1)] : 0;
}
int MissionControlActivityManager::GetFinalRewardId() { return kStageRewardIds.back(); }

void MissionControlActivityManager::OnClaimed(MissionClaim& claim) {
  // Nothing is paid for a single mission while its stage is unfinished, nor twice for the same
  // stage.
  if (!claim.isStageDone || IsStageRewardClaimed(claim.stage)) return;
  const auto give = [](int bundle) {
    return rewards::RewardManager::Instance().SendReward(bundle, core::CommonSourceAlias::MissionControl);
  };
  // Each stage has a bit of its own: stage 3 adds 1 << 3, which is 8. The shift comes before the
  // "or", and bit 0 stays unused as stages start at 1.
  Data().claimedStages = Data().claimedStages | 1 << claim.stage;
  ReportClaim(claim.stage);
  // Boxes count from 0, stages from 1.
  claim.box = claim.stage - 1;
  if (const int bundle = GetStageRewardId(claim.stage)) claim.given = give(bundle);
  // The last stage brings two gifts, its own above and the final one below.
  if (claim.stage < MaxStage()) return;
  Data().isAllFinished = true;
  claim.finalReward = give(GetFinalRewardId());
  EndOnPage();
}

// A stage that was done before the time ran out, and never seen, is not lost.
void MissionControlActivityManager::OnClose() {
  while (IsStageNeedAutoReward(CurStage())) {
    // The stage is held fixed while all missions are claimed for it, since a claim may move
    // CurStage on. The loop then looks at the new stage, until none is left to reward.
    const int stage = CurStage();
    for (int i = 0; i < int(Missions().size()); ++i) ClaimMissionStage(i, stage);
  }
  // The base class closes the event only after these claims.
  MissionEvent::OnClose();
}

}  // namespace events

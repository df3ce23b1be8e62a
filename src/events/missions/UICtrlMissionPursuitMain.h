/*
 * Declares the page of the pursuit, its rules window and its icon. The page fills in the steps
 * that MissionPage leaves open: drawing the track, naming where a claim goes, landing it and
 * opening a safe.
 */
#pragma once
// A board with all that the raccoon has left behind, and three safes over a bar of clues.
#include "activities/UICtrlActivityIcon.h"
#include "events/missions/MissionPage.h"
#include "events/missions/MissionPursuitActivityManager.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

struct MissionSafe : ui::PartGroup {
  PARTS(rewards::PrizeBox, Box);
  TEXTS(ScoreText);
  NODES(Next);  // it is lit
};

struct UIViewMissionPursuitMain : UIViewMissionPage {
  // Matched by index with BoxConfigs, so the view needs at least as many safes as there are
  // entries.
  LIST_OF(MissionSafe, Safes);
  PARTS(ui::ProgressBar, ProgressBar);
  TEXTS(ProgressText);
  NODES(ScoreTarget, Fireworks);
};

class UICtrlMissionPursuitMain : public EventWindowOf<UICtrlMissionPursuitMain, MissionPursuitActivityManager,
                                                      UIViewMissionPursuitMain, MissionPage> {
  void ShowTrack() override;
  // All claims go to the same node, because they feed one common score.
  engine::Node& PlaceOf(const MissionClaim&) override { return *uiview->ScoreTarget; }
  void Land(const MissionClaim& claim) override;
  engine::Task<> OpenBox(MissionClaim& claim, engine::CancelToken shown) override;
  void OpenRules() override;
  ui::EnGuideType GuideType() const override { return ui::EnGuideType::enMissionPursuitInfo; }
  void ShowScore(float score);
  void LightNext();
};

class UICtrlMissionPursuitInstruction : public EventRulesOf<UICtrlMissionPursuitInstruction> {};

// Overrides nothing, so the icon behaves as its base class does.
class UICtrlIconMissionPursuit
    : public UICtrlActivityIcon<UICtrlIconMissionPursuit, MissionPursuitActivityManager> {};

}  // namespace events

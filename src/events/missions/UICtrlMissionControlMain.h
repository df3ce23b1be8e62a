#pragma once
// The street of the neighbours: a box for each stage, with a gem for each favour that was done.
#include "activities/UICtrlActivityIcon.h"
#include "events/missions/MissionControlActivityManager.h"
#include "events/missions/MissionPage.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

struct MissionStageBox : ui::PartGroup {
  PARTS(rewards::PrizeBox, Box);
  PARTS(ui::UIList, Gems);
};

struct UIViewMissionControlMain : UIViewMissionPage {
  LIST_OF(MissionStageBox, StageBoxes);
  PARTS(rewards::PrizeBox, FinalBox);
  NODES(Fireworks);
};

class UICtrlMissionControlMain : public EventWindowOf<UICtrlMissionControlMain, MissionControlActivityManager,
                                                      UIViewMissionControlMain, MissionPage> {
  void ShowTrack() override;
  engine::Node& PlaceOf(const MissionClaim& claim) override;
  void Land(const MissionClaim& claim) override;
  engine::Task<> OpenBox(MissionClaim& claim, engine::CancelToken shown) override;
  void OpenRules() override;
  ui::EnGuideType GuideType() const override { return ui::EnGuideType::enMissionControlInfo; }
};

class UICtrlMissionControlInstruction : public EventRulesOf<UICtrlMissionControlInstruction> {};

// The gem that the neighbours are giving now.
class UICtrlIconMissionControl
    : public UICtrlActivityIcon<UICtrlIconMissionControl, MissionControlActivityManager> {
  void Refresh() override;
};

}  // namespace events

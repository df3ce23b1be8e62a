#include "events/milestone/MilestoneWindows.h"

#include "analytics/Report.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

void UICtrlMilestoneMain::InitCtrl() {
  analytics::Report("Milestone_Reward_Page_Show", {{"reward_id", std::to_string(Progress().figure)}});
}

void UICtrlIconMilestone::OnInit() {
  AddEvent(event::OnMilestoneChestLevelChanged, ui::On<&UICtrlIconMilestone::SpanTick>(this));
  analytics::Report("Milestone_Reward_Icon_Show");
}

void UICtrlIconMilestone::SpanTick() {
  const int chestLevel = MilestoneManager::Instance().Progress().figure;
  uiview->SkeletonAnimation_skeletonAni->SetSkin(std::to_string(chestLevel));
}

void UICtrlIconMilestone::OnClickBtn() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlMilestoneMain>(ui::UIPopDefinitionEnum::UNDEFINED);
}

}  // namespace events

/*
 * Opens the milestone page from the home icon, keeps that icon on the figure of the next prize,
 * and reports when page and icon appear.
 */
#include "events/milestone/MilestoneWindows.h"

#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

void UICtrlMilestoneMain::InitCtrl() {
  analytics::Report("Milestone_Reward_Page_Show", {{"reward_id", std::to_string(Progress().figure)}});
}

void UICtrlIconMilestone::OnInit() {
  // A claim moves Progress on to the next figure, so the picture is redrawn on this event as well.
  AddEvent(event::OnMilestoneChestLevelChanged, ui::On<&UICtrlIconMilestone::SpanTick>(this));
  analytics::Report("Milestone_Reward_Icon_Show");
}

void UICtrlIconMilestone::SpanTick() {
  // The figure is read afresh at each call, so the icon keeps no state that could fall behind the
  // claims.
  const int chestLevel = MilestoneManager::Instance().Progress().figure;
  uiview->ExchangeImg->sprite =
      assets::AssetManager::LoadSprite(engine::Format("ui_icon_milestone_{}", chestLevel));
}

void UICtrlIconMilestone::OnClickBtn() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlMilestoneMain>(ui::UIPopDefinitionEnum::UNDEFINED);
}

}  // namespace events

/*
 * Puts an icon at home, reports each time it is initialised, and hands a click to
 * UserProgressRestoreManager, which then asks the player to compare both games.
 */
#pragma once
// Flashes at home while the old game waits.
#include "account/returning/UserProgressRestoreManager.h"
#include "analytics/Report.h"
#include "home/icons/UICtrlIconBase.h"

namespace account {

class UICtrlIconRestoreProgress : public home::UICtrlIconBase<UICtrlIconRestoreProgress> {
  void OnInit() override {
    ShowRedPoint(0);
    analytics::Report("Reinstall_Icon_Show");
  }
  void OnClickBtn() override { UserProgressRestoreManager::Instance().OpenRestorePopupFromEntry(); }
  std::vector<std::string> IdleAnimBox() const override { return {"ui_anim_common_icon_flashlight"}; }
};

}  // namespace account

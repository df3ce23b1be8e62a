#pragma once
// The settings that can be changed while a level is played, and the way out of it.
#include "level/windows/SettingsWindow.h"

namespace level {

struct UIViewSettings : UIViewSettingSwitches {
  CLOSE_BUTTONS(IgnoreArea, CloseBtn_obj);
  BUTTONS(QuitBtn_obj);
  NODES(GameSpeedTips_obj);
  TEXTS(GameSpeedTipsText_txt);
  BUTTONS(ObstacleInfoBtn, PlayedBeforeBtn);
};

// What it was opened for; then it shows the player that switch.
enum class SettingGuideState { None, Vibrate, Speed };

class UICtrlSettings
    : public ui::UICtrlBase<UICtrlSettings, UIViewSettings, ui::Shows<SettingGuideState, SettingsWindow>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  std::string_view OpenClip() const override { return "ui_setting_btn_open"; }
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void Close() override;

 private:
  void OnSwitched(Switch which) override;
  std::string_view OpenedFrom(Switch which) const override;
  void OnClickQuitGameBtn();
  void OnClickObstacleInfoBtn();
  void ShowTips();
  void EndGuide();
  void PlayCloseAni();
  void OnComplete();
  void OnEntryLevel() { uiview->QuitBtn_obj.SetActive(true); }
  void OnLeaveLevel() { uiview->QuitBtn_obj.SetActive(false); }
};

}  // namespace level

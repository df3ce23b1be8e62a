#pragma once
// The settings that can be changed while a level is played, and the way out of it.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewSettings : ui::UIViewBase {
  CLOSE_BUTTONS(IgnoreArea, CloseBtn_obj);
  BUTTONS(SoundGroup_obj, MusicGroup_obj, VibrateGroup_obj);
  NODES(SoundOff_obj, MusicOff_obj, VibrateOff_obj);
  BUTTON(QuitBtn_obj, 40002);
  BUTTONS(GameSpeedBtn_obj);
  LIST_OF(engine::Node, GameSpeedLevelObjList, 3);  // a sign for each speed
  NODES(GameSpeedTips_obj);
  TEXTS(GameSpeedTipsText_txt);
  BUTTONS(ObstacleInfoBtn);
};

// What it was opened for; then it shows the player that switch.
enum class SettingGuideState { None, Vibrate, Speed };

class UICtrlSettings : public ui::UICtrlBase<UICtrlSettings, UIViewSettings, ui::Shows<SettingGuideState>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  std::string_view OpenClip() const override { return "ui_setting_btn_open"; }
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void Close() override;
  bool AndroidBackPressed() override;

 private:
  void SetCurState();
  void OnClickSoundBtn();
  void OnClickMusicBtn();
  void OnClickVibrateBtn();
  void OnClickQuitGameBtn();
  void OnClickGameSpeedBtn();
  void OnClickObstacleInfoBtn();
  void ShowTips();
  void EndGuide();
  void PlayCloseAni();
  void OnComplete();
  void OnEntryLevel() { uiview->QuitBtn_obj.SetActive(true); }
  void OnLeaveLevel() { uiview->QuitBtn_obj.SetActive(false); }
  void Mute();              // at last
  bool m_isMuting = false;  // the sound was switched off, and its own click is still heard
};

}  // namespace level

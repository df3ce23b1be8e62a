#pragma once
// The settings that can be changed while a level is played, and the way out of it.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewSettings : ui::UIViewBase {
  ui::Part<ui::GUIButton> IgnoreArea{this, "IgnoreArea"}, CloseBtn_obj{this, "CloseBtn_obj"};
  ui::Part<ui::GUIButton> SoundGroup_obj{this, "SoundGroup_obj"}, MusicGroup_obj{this, "MusicGroup_obj"};
  ui::Part<ui::GUIButton> VibrateGroup_obj{this, "VibrateGroup_obj"};
  ui::Part<engine::Node> SoundOff_obj{this, "SoundOff_obj"}, MusicOff_obj{this, "MusicOff_obj"};
  ui::Part<engine::Node> VibrateOff_obj{this, "VibrateOff_obj"};
  ui::Part<ui::GUIButton> QuitBtn_obj{this, "QuitBtn_obj", 40002};
  ui::Part<ui::GUIButton> GameSpeedBtn_obj{this, "GameSpeedBtn_obj"};
  ui::Parts<engine::Node> GameSpeedLevelObjList{this, "GameSpeedLevelObjList", 3};  // a sign for each speed
  ui::Part<engine::Node> GameSpeedTips_obj{this, "GameSpeedTips_obj"};
  ui::Part<ui::SimpleTextMeshPro> GameSpeedTipsText_txt{this, "GameSpeedTipsText_txt"};
  ui::Part<ui::GUIButton> ObstacleInfoBtn{this, "ObstacleInfoBtn"};
};

// What it was opened for; then it shows the player that switch.
enum class SettingGuideState { None, Vibrate, Speed };

class UICtrlSettings : public ui::UICtrlBase<UIViewSettings> {
 public:
  static UICtrlSettings* OpenUI(SettingGuideState guideState = SettingGuideState::None);
  static UICtrlSettings* UICtrl();  // null when it isn't there
  static void CloseUI();

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  void Close() override;
  void OnOpenAnimationEnd() override;
  bool AndroidBackPressed() override;

 private:
  void SetCurState();
  void OnClickSoundBtn();
  void OnClickMusicBtn();
  void OnClickVibrateBtn();
  void OnClickQuitGameBtn();
  void OnClickGameSpeedBtn();
  void OnClickObstacleInfoBtn();
  void OnClickCloseBtn();
  void ShowTips();
  void EndGuide();
  void PlayCloseAni();
  void OnComplete();
  void OnEntryLevel() { uiview->QuitBtn_obj.SetActive(true); }
  void OnLeaveLevel() { uiview->QuitBtn_obj.SetActive(false); }
  void Mute();              // at last
  bool m_isMuting = false;  // the sound was switched off, and its own click is still heard
  static inline bool m_isGuide = false;
  static inline SettingGuideState m_guideState = SettingGuideState::None;  // of the last opening
};

}  // namespace level

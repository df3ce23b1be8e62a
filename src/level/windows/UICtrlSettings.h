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
};

class UICtrlSettings : public ui::UICtrlBase<UIViewSettings> {
 public:
  static UICtrlSettings* OpenUI();
  static UICtrlSettings* UICtrl();  // null when it isn't there
  static void CloseUI();

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  bool AndroidBackPressed() override;

 private:
  void SetCurState();
  void OnClickSoundBtn();
  void OnClickMusicBtn();
  void OnClickVibrateBtn();
  void OnClickQuitGameBtn();
  void PlayCloseAni();
  void OnComplete();
};

}  // namespace level

#pragma once
// What the settings of home and those in a level have in common: sound, music, vibration and the game's
// speed.
//
//   struct UIViewSettings : UIViewSettingSwitches { ... };     // its template uses "SettingSwitches"
//   class UICtrlSettings : public ui::UICtrlBase<UICtrlSettings, UIViewSettings, SettingsWindow> {
//     void RegisterEvent() override { AddSwitches(*uiview); }
//     void OnShow() override { ShowSwitches(); }
//   };
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewSettingSwitches : ui::UIViewBase {
  BUTTONS(GameSpeedBtn_obj, VibrateGroup_obj, SoundGroup_obj, MusicGroup_obj);
  NODES(VibrateOff_obj, SoundOff_obj, MusicOff_obj);
  LIST_OF(engine::Node, GameSpeedLevelObjList);  // a sign for each speed
};

class SettingsWindow : public ui::IUICtrlBase {
 public:
  void Close() override;
  void OnEnd() override { Mute(); }

 protected:
  enum class Switch { Sound, Music, Vibrate, Speed };
  virtual void OnSwitched(Switch) {}                      // is about to change
  virtual std::string_view OpenedFrom(Switch) const = 0;  // for analytics
  void AddSwitches(const UIViewSettingSwitches& view);
  void ShowSwitches();

 private:
  void OnClickSoundBtn();
  void OnClickMusicBtn();
  void OnClickVibrateBtn();
  void OnClickGameSpeedBtn();
  void Mute();              // at last
  bool m_isMuting = false;  // the sound was switched off, and its own click is still heard
  const UIViewSettingSwitches* m_switches = nullptr;
};

}  // namespace level

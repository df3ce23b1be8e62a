/*
 * Runs the sound, music, vibration and game speed switches of a settings window. A tap calls
 * OnSwitched, changes the setting and then redraws the switches through ShowSwitches. Turning the
 * sound off waits for a short timer, and until then m_isMuting marks it as off; turning it on
 * again or closing the window settles the wait early.
 */
#include "level/windows/SettingsWindow.h"

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/GameAcceleration.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace level {
namespace {

using app::AudiosManager;
using player::User;

constexpr int MAX_MIXER_VOLUME = 1, MIN_MIXER_VOLUME = -80;  // as they are stored
constexpr float CLICK_AUDIO_LENGTH = 0.2f;                   // seconds: the click is still heard
constexpr int kSpeedText = 23551;
constexpr float kAboveCard = 325;  // the next switch may be tapped at once, and the targets are read

}  // namespace

void SettingsWindow::AddSwitches(const UIViewSettingSwitches& view) {
  // Only the address is kept, so the view must live as long as the switches are used. ShowSwitches
  // reads through it, so this has to run first.
  m_switches = &view;
  AddUIClickEvent(view.SoundGroup_obj, [this] { OnClickSoundBtn(); });
  AddUIClickEvent(view.MusicGroup_obj, [this] { OnClickMusicBtn(); });
  AddUIClickEvent(view.VibrateGroup_obj, [this] { OnClickVibrateBtn(); });
  AddUIClickEvent(view.GameSpeedBtn_obj, [this] { OnClickGameSpeedBtn(); });
}

void SettingsWindow::ShowSwitches() {
  const User& user = User::Instance();
  // While the mute waits for its timer the volume hasn't been lowered yet, so the flag is needed
  // to draw the switch as off at once.
  m_switches->SoundOff_obj.SetActive(user.Sound < 0 || m_isMuting);
  m_switches->MusicOff_obj.SetActive(user.Music < 0);
  m_switches->VibrateGroup_obj.SetActive(app::VibrateManager::IsSupported());
  m_switches->VibrateOff_obj.SetActive(!user.Vibrate);
  for (size_t i = 0; i < m_switches->GameSpeedLevelObjList.size(); ++i) {
    // Levels count from 1 and the list from 0: at level 2 only entry 1 is active, and at a level
    // of 0 none is.
    m_switches->GameSpeedLevelObjList[i]->SetActive(user.GameTimeScaleLevel == int(i) + 1);
  }
}

void SettingsWindow::OnClickSoundBtn() {
  OnSwitched(Switch::Sound);
  // A tap during the wait means on again: m_isMuting is true, so turnOn becomes true and the flag
  // is cleared. A timer that fires while the flag is cleared changes nothing.
  const bool turnOn = m_isMuting || User::Instance().Sound <= 0;
  m_isMuting = !turnOn;
  if (turnOn) {
    AudiosManager::Instance().SetSoundVolume(MAX_MIXER_VOLUME);
  } else {
    RegisterTimer(CLICK_AUDIO_LENGTH, [this] { Mute(); });
  }
  ShowSwitches();
  analytics::Report(turnOn ? "Setting_SoundON_Click" : "Setting_SoundOFF_Click",
                    {{"set_from", std::string(OpenedFrom(Switch::Sound))}});
}

void SettingsWindow::Mute() {
  // The flag is cleared as it is read, so the timer and Close may both come here for one tap and
  // the volume is lowered only once.
  if (std::exchange(m_isMuting, false)) AudiosManager::Instance().SetSoundVolume(MIN_MIXER_VOLUME);
}

void SettingsWindow::OnClickMusicBtn() {
  OnSwitched(Switch::Music);
  const bool turnOn = !AudiosManager::Instance().IsMusicSwitch();
  AudiosManager::Instance().SetMusicVolume(turnOn ? MAX_MIXER_VOLUME : MIN_MIXER_VOLUME);
  ShowSwitches();
  analytics::Report(turnOn ? "Setting_MusicON_Click" : "Setting_MusicOFF_Click",
                    {{"set_from", std::string(OpenedFrom(Switch::Music))}});
}

void SettingsWindow::OnClickVibrateBtn() {
  OnSwitched(Switch::Vibrate);
  User& user = User::Instance();
  user.Vibrate = !user.Vibrate;
  app::VibrateManager::Instance().Vibrate(app::VibrateStrength::Weak);
  ShowSwitches();
  analytics::Report("Setting_Vibrate_Click", {{"set_from", std::string(OpenedFrom(Switch::Vibrate))},
                                              {"vibrate_station", user.Vibrate ? "On" : "Off"}});
}

void SettingsWindow::OnClickGameSpeedBtn() {
  OnSwitched(Switch::Speed);
  // Has to come before the toast, whose text takes the speed level from the player's data.
  Poster_GameAcceleration::Instance().AddGameTimeScaleLevel();
  auto* toast = ui::UICtrlCommonToast::OpenInstead(
      engine::FormatText(config::GameTable::GetStr(kSpeedText), User::Instance().GameTimeScaleLevel.Get()));
  if (toast) toast->View()->GetNode().SetLocalPosition({0, kAboveCard});
  ShowSwitches();
}

void SettingsWindow::Close() {
  // Carries out a mute that still waits: a window closed 0.1 seconds after the tap would otherwise
  // depend on its timer to turn the sound off. With no mute waiting this does nothing.
  Mute();
  IUICtrlBase::Close();
}

}  // namespace level

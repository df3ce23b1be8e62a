/*
 * Runs the switches for sound, music, vibration and speed during a level, and the ways to the
 * obstacle infos and out of the level. SetCurState draws the switches from what User holds.
 * Switching the sound off is the exception: the sign changes at once, while Mute follows from a
 * timer or from Close. The close button, the back button and two events go through PlayCloseAni,
 * whose clip ends in Close. m_data tells whether a guide is on, and EndGuide clears it.
 */
#include "level/windows/UICtrlSettings.h"

#include "app/AppEvents.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "board/BoardEvents.h"
#include "config/GameSettings.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/GameAcceleration.h"
#include "level/LevelManager.h"
#include "level/windows/LevelServices.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/UICtrlGame.h"
#include "level/windows/UICtrlHalfWayQuit.h"
#include "player/User.h"
#include "ui/core/UIServices.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace level {
namespace {

using app::AudiosManager;
using engine::On;
using player::User;

// SetCurState takes a value below 0 as off, so -80 shows the off sign and 1 doesn't.
constexpr int MAX_MIXER_VOLUME = 1, MIN_MIXER_VOLUME = -80;  // as they are stored
constexpr float CLICK_AUDIO_LENGTH = 0.2f;                   // seconds: the click is still heard
constexpr int kSpeedTipText = 23550, kSpeedText = 23551;
constexpr char SETTING_CLOSE_CLIP_NAME[] = "ui_setting_btn_close";

void ReportClick(const char* event) { ui::UIServices::Current().Report(event, {"set_from", "gamepage"}); }

}  // namespace

void UICtrlSettings::RegisterEvent() {
  AddUIClickEvent(uiview->SoundGroup_obj, [this] { OnClickSoundBtn(); });
  AddUIClickEvent(uiview->MusicGroup_obj, [this] { OnClickMusicBtn(); });
  AddUIClickEvent(uiview->VibrateGroup_obj, [this] { OnClickVibrateBtn(); });
  AddUIClickEvent(uiview->GameSpeedBtn_obj, [this] { OnClickGameSpeedBtn(); });
  AddUIClickEvent(uiview->ObstacleInfoBtn, [this] { OnClickObstacleInfoBtn(); });
  AddUIClickEvent(uiview->QuitBtn_obj, [this] { OnClickQuitGameBtn(); });
  AddEvent(app::event::EntryLevel, On<&UICtrlSettings::OnEntryLevel>(this));
  AddEvent(app::event::LeaveLevel, On<&UICtrlSettings::OnLeaveLevel>(this));
  AddEvent(board::event::CompleteWord, On<&UICtrlSettings::OnComplete>(this));
  AddEvent(event::OnCloseGameSetting, On<&UICtrlSettings::PlayCloseAni>(this));
}

void UICtrlSettings::OnShow() {
  SetCurState();
  uiview->GameSpeedTips_obj.SetActive(false);
}

// The speed is pointed out once.
void UICtrlSettings::OnOpenAnimationEnd() {
  auto& told = GameAccelerationData::Instance();
  if (told.inGameTipsGuideFinished) return;
  told.inGameTipsGuideFinished = true;
  ShowTips();
}

void UICtrlSettings::ShowTips() {
  uiview->GameSpeedTips_obj.SetActive(true);
  if (uiview->GameSpeedTipsText_txt) uiview->GameSpeedTipsText_txt->SetString(kSpeedTipText);
}

// Acts once per guide. Without a guide it leaves the tip alone, so the tip from OnOpenAnimationEnd
// outlasts a tap on the sound switch.
void UICtrlSettings::EndGuide() {
  if (std::exchange(m_data, SettingGuideState::None) != SettingGuideState::None)
    uiview->GameSpeedTips_obj.SetActive(false);
}

void UICtrlSettings::SetCurState() {
  const User& user = User::Instance();
  uiview->SoundOff_obj.SetActive(user.Sound < 0);
  uiview->MusicOff_obj.SetActive(user.Music < 0);
  uiview->VibrateGroup_obj.SetActive(user.IsVibrateSupport);
  uiview->VibrateOff_obj.SetActive(!user.Vibrate);
  uiview->QuitBtn_obj.SetActive(UICtrlGame::UICtrl());  // at home there is nothing to leave
  uiview->ObstacleInfoBtn.SetActive(ObstacleInfos::Current().IsThere());
  for (size_t i = 0; i < uiview->GameSpeedLevelObjList.size(); ++i) {
    // Speed levels count from 1 and the signs from 0: level 2 lights the sign at index 1.
    uiview->GameSpeedLevelObjList[i]->SetActive(user.GameTimeScaleLevel == int(i) + 1);
  }
}

// ---------------------------------------------------------------- switches

void UICtrlSettings::OnClickSoundBtn() {
  EndGuide();
  User& user = User::Instance();
  // While a switch-off is pending, the stored volume still says on, so m_isMuting has to be asked
  // as well. First tap at volume 1: turnOn is false and the timer starts. Second tap within 0.2
  // seconds: turnOn is true, m_isMuting is cleared, and that timer's Mute does nothing.
  const bool turnOn = m_isMuting || user.Sound <= 0;
  m_isMuting = !turnOn;
  uiview->SoundOff_obj.SetActive(!turnOn);
  if (turnOn) {
    AudiosManager::Instance().SetSoundVolume(MAX_MIXER_VOLUME);
  } else {
    RegisterTimer(CLICK_AUDIO_LENGTH, [this] { Mute(); });
  }
  ReportClick(turnOn ? "Setting_SoundON_Click" : "Setting_SoundOFF_Click");
}

void UICtrlSettings::Mute() {
  // Clearing the flag here lets the timer and Close both call this, and only the first one to come
  // mutes.
  if (std::exchange(m_isMuting, false)) AudiosManager::Instance().SetSoundVolume(MIN_MIXER_VOLUME);
}

void UICtrlSettings::OnClickMusicBtn() {
  const bool turnOn = !AudiosManager::Instance().IsMusicSwitch();
  AudiosManager::Instance().SetMusicVolume(turnOn ? MAX_MIXER_VOLUME : MIN_MIXER_VOLUME);
  SetCurState();
  ReportClick(turnOn ? "Setting_MusicON_Click" : "Setting_MusicOFF_Click");
}

void UICtrlSettings::OnClickVibrateBtn() {
  User& user = User::Instance();
  user.Vibrate = !user.Vibrate;
  app::VibrateManager::Instance().Vibrate(app::VibrateStrength::Weak);
  SetCurState();
  ui::UIServices::Current().Report("Setting_Vibrate_Click",
                                   {"set_from", m_data == SettingGuideState::Vibrate ? "guide" : "gamepage",
                                    "vibrate_station", user.Vibrate ? "On" : "Off"});
}

void UICtrlSettings::OnClickGameSpeedBtn() {
  auto& told = GameAccelerationData::Instance();
  if (!told.inGameGuideFinished) told.inGameGuideFinished = true;
  uiview->GameSpeedTips_obj.SetActive(false);
  // Raised before the toast and SetCurState, as both read the new level.
  Poster_GameAcceleration::Instance().AddGameTimeScaleLevel();
  ui::UICtrlCommonToast::OpenUI(
      engine::FormatText(config::GameTable::GetStr(kSpeedText), User::Instance().GameTimeScaleLevel.Get()));
  SetCurState();
}

// ---------------------------------------------------------------- ways out

void UICtrlSettings::OnClickObstacleInfoBtn() {
  EndGuide();
  ObstacleInfos::Current().OpenUI("settings_icon");
  Close();
}

void UICtrlSettings::OnClickQuitGameBtn() {
  UICtrlHalfWayQuit::OpenUI();
  Close();
}

void UICtrlSettings::OnClickClose() {
  EndGuide();
  PlayCloseAni();
}

void UICtrlSettings::PlayCloseAni() {
  if (!TakesTaps()) return;
  IsClosing = true;
  uiview->GameSpeedTips_obj.SetActive(false);
  // The window stays until the clip has ended, so whatever has to be settled at the end belongs in
  // Close, which the ways out that skip the clip call too.
  PlayRootAnimation(SETTING_CLOSE_CLIP_NAME, [this] { Close(); });
}

void UICtrlSettings::Close() {
  EndGuide();
  // Closing within the 0.2 seconds must not lose a switch-off that the player has already seen on
  // the sign.
  Mute();
  UICtrlBase::Close();
}

// Where the bonus of a won level can be cut short, nothing may lie over that button.
void UICtrlSettings::OnComplete() {
  // The limit itself counts: with a limit of 30, level 30 closes the settings and level 29 leaves
  // them open.
  if (LevelManager::Instance().OpenLevel >= config::GameSettings::Get().skipCompleteLevel) PlayCloseAni();
}

bool UICtrlSettings::AndroidBackPressed() {
  // During a guide the press is swallowed: the window stays, and the answer is still true.
  if (m_data == SettingGuideState::None) PlayCloseAni();
  return true;
}

}  // namespace level

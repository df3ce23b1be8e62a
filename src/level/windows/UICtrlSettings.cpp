#include "level/windows/UICtrlSettings.h"

#include "board/BoardEvents.h"
#include "config/GameSettings.h"
#include "engine/sound/AudioMixer.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/UICtrlHalfWayQuit.h"
#include "player/User.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

using engine::On;
using player::User;

constexpr int MAX_MIXER_VOLUME = 1, MIN_MIXER_VOLUME = -80;  // as they are stored
constexpr float CLICK_AUDIO_LENGTH = 0.2f;                   // seconds: the click is still heard
constexpr char SETTING_OPEN_CLIP_NAME[] = "ui_setting_btn_open";
constexpr char SETTING_CLOSE_CLIP_NAME[] = "ui_setting_btn_close";

void SetVolume(db::Pref<int>& stored, const char* parameter, bool isOn) {
  stored = isOn ? MAX_MIXER_VOLUME : MIN_MIXER_VOLUME;
  engine::AudioMixer::SetFloat(parameter, isOn ? 0 : float(MIN_MIXER_VOLUME));
}

void ReportClick(const char* event) { ui::UIServices::Current().Report(event, {"set_from", "gamepage"}); }

}  // namespace

UICtrlSettings* UICtrlSettings::OpenUI() { return ui::GUIManager::Instance().OpenUI<UICtrlSettings>(); }
UICtrlSettings* UICtrlSettings::UICtrl() { return ui::GUIManager::Instance().GetUI<UICtrlSettings>(); }
void UICtrlSettings::CloseUI() { ui::GUIManager::Instance().CloseUI<UICtrlSettings>(); }

void UICtrlSettings::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlSettings::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->IgnoreArea, On<&UICtrlSettings::PlayCloseAni>(this));
  AddUIClickEvent(uiview->CloseBtn_obj, On<&UICtrlSettings::PlayCloseAni>(this));
  AddUIClickEvent(uiview->SoundGroup_obj, On<&UICtrlSettings::OnClickSoundBtn>(this));
  AddUIClickEvent(uiview->MusicGroup_obj, On<&UICtrlSettings::OnClickMusicBtn>(this));
  AddUIClickEvent(uiview->VibrateGroup_obj, On<&UICtrlSettings::OnClickVibrateBtn>(this));
  AddUIClickEvent(uiview->QuitBtn_obj, On<&UICtrlSettings::OnClickQuitGameBtn>(this));
  AddEvent(board::event::CompleteWord, On<&UICtrlSettings::OnComplete>(this));
  AddEvent(event::OnCloseGameSetting, On<&UICtrlSettings::PlayCloseAni>(this));
}

void UICtrlSettings::Show() {
  UICtrlBase::Show();
  IsClosing = false;
  SetCurState();
  PlayOpenAnim(SETTING_OPEN_CLIP_NAME);
}

void UICtrlSettings::SetCurState() {
  const User& user = User::Instance();
  uiview->SoundOff_obj.SetActive(user.Sound < 0);
  uiview->MusicOff_obj.SetActive(user.Music < 0);
  uiview->VibrateGroup_obj.SetActive(user.IsVibrateSupport);
  uiview->VibrateOff_obj.SetActive(!user.Vibrate);
}

void UICtrlSettings::OnClickSoundBtn() {
  if (IsOpening() || IsClosing) return;
  User& user = User::Instance();
  const bool turnOn = user.Sound <= 0;
  uiview->SoundOff_obj.SetActive(!turnOn);
  if (turnOn) {
    SetVolume(user.Sound, "SoundVolume", true);
  } else {
    RegisterTimer(CLICK_AUDIO_LENGTH, [] { SetVolume(User::Instance().Sound, "SoundVolume", false); });
  }
  ReportClick(turnOn ? "Setting_SoundON_Click" : "Setting_SoundOFF_Click");
}

void UICtrlSettings::OnClickMusicBtn() {
  if (IsOpening() || IsClosing) return;
  User& user = User::Instance();
  const bool turnOn = user.Music <= 0;
  SetVolume(user.Music, "MusicVolume", turnOn);
  SetCurState();
  ReportClick(turnOn ? "Setting_MusicON_Click" : "Setting_MusicOFF_Click");
}

void UICtrlSettings::OnClickVibrateBtn() {
  if (IsOpening() || IsClosing) return;
  User& user = User::Instance();
  user.Vibrate = !user.Vibrate;
  if (user.Vibrate) ui::UIServices::Current().VibrateForClick();
  SetCurState();
  ui::UIServices::Current().Report("Setting_Vibrate_Click",
                                   {"set_from", "gamepage", "vibrate_station", user.Vibrate ? "On" : "Off"});
}

void UICtrlSettings::OnClickQuitGameBtn() {
  if (IsOpening() || IsClosing) return;
  UICtrlHalfWayQuit::OpenUI();
  Close();
}

void UICtrlSettings::PlayCloseAni() {
  if (!IsActive() || IsOpening() || IsClosing) return;
  IsClosing = true;
  PlayRootAnimation(SETTING_CLOSE_CLIP_NAME, [this] {
    IsClosing = false;
    Close();
  });
}

// Where the bonus of a won level can be cut short, nothing may lie over that button.
void UICtrlSettings::OnComplete() {
  if (LevelManager::Instance().OpenLevel >= config::GameSettings::Get().skipCompleteLevel) PlayCloseAni();
}

bool UICtrlSettings::AndroidBackPressed() {
  PlayCloseAni();
  return true;
}

}  // namespace level

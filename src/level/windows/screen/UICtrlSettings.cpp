/*
 * Wires the settings window to its switches, its ways out and the level's events. The value it was
 * opened with marks a guided opening; EndGuide clears that mark once and hides the tip, and the
 * ways out go through it. Closing by tap or by a completed board first plays a clip and then calls
 * Close, while the other buttons call Close directly.
 */
#include "level/windows/screen/UICtrlSettings.h"

#include "account/SaveProgress.h"
#include "app/AppEvents.h"
#include "board/map/BoardEvents.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "config/GameSettings.h"
#include "level/GameAcceleration.h"
#include "level/LevelManager.h"
#include "level/windows/end/UICtrlHalfWayQuit.h"
#include "level/windows/LevelWindowEvents.h"

namespace level {
namespace {

using engine::On;

constexpr int kSpeedTipText = 23550;
constexpr char SETTING_CLOSE_CLIP_NAME[] = "ui_setting_btn_close";

}  // namespace

void UICtrlSettings::RegisterEvent() {
  AddSwitches(*uiview);
  AddUIClickEvent(uiview->ObstacleInfoBtn, [this] { OnClickObstacleInfoBtn(); });
  AddUIClickEvent(uiview->PlayedBeforeBtn, [this] {
    Close();
    account::SaveProgress::Ask(true).Start();
  });
  AddUIClickEvent(uiview->QuitBtn_obj, [this] { OnClickQuitGameBtn(); });
  AddEvent(app::event::EntryLevel, On<&UICtrlSettings::OnEntryLevel>(this));
  AddEvent(app::event::LeaveLevel, On<&UICtrlSettings::OnLeaveLevel>(this));
  AddEvent(board::event::CompleteWord, On<&UICtrlSettings::OnComplete>(this));
}

void UICtrlSettings::OnShow() {
  ShowSwitches();
  uiview->GameSpeedTips_obj.SetActive(false);
  uiview->PlayedBeforeBtn.SetActive(account::SaveProgress::MayHavePlayedElsewhere());
}

// The speed is pointed out once.
void UICtrlSettings::OnOpenAnimationEnd() {
  auto& told = GameAccelerationData::Instance();
  if (told.inGameTipsGuideFinished) return;
  // Marked as told before the tip appears, so later openings return above.
  told.inGameTipsGuideFinished = true;
  ShowTips();
}

void UICtrlSettings::ShowTips() {
  uiview->GameSpeedTips_obj.SetActive(true);
  if (uiview->GameSpeedTipsText_txt) uiview->GameSpeedTipsText_txt->SetString(kSpeedTipText);
}

void UICtrlSettings::EndGuide() {
  // The exchange lets this work once per guided opening. In a plain opening it does nothing, so a
  // tip shown by OnOpenAnimationEnd stays.
  if (std::exchange(m_data, SettingGuideState::None) != SettingGuideState::None)
    uiview->GameSpeedTips_obj.SetActive(false);
}

void UICtrlSettings::OnSwitched(Switch which) {
  // Sound ends any guided opening, whichever switch it was meant for; the speed switch hides the
  // tip itself, guided or not.
  if (which == Switch::Sound) EndGuide();
  if (which != Switch::Speed) return;
  auto& told = GameAccelerationData::Instance();
  if (!told.inGameGuideFinished) told.inGameGuideFinished = true;
  uiview->GameSpeedTips_obj.SetActive(false);
}

std::string_view UICtrlSettings::OpenedFrom(Switch which) const {
  // Answers "guide" only for the vibration switch, and only until EndGuide has cleared the mark.
  return which == Switch::Vibrate && m_data == SettingGuideState::Vibrate ? "guide" : "gamepage";
}

// ---------------------------------------------------------------- ways out

void UICtrlSettings::OnClickObstacleInfoBtn() {
  EndGuide();
  boosters::OpenObstacleInfo("settings_icon");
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
  // While the window takes no taps the call is dropped, so the closing clip isn't started then.
  // Close itself waits for the end of the clip.
  if (!TakesTaps()) return;
  IsClosing = true;
  uiview->GameSpeedTips_obj.SetActive(false);
  PlayRootAnimation(SETTING_CLOSE_CLIP_NAME, [this] { Close(); });
}

void UICtrlSettings::Close() {
  // After OnClickClose the guide is over already and this does nothing; it matters for the ways
  // that come here directly.
  EndGuide();
  SettingsWindow::Close();
}

// Where the bonus of a won level can be cut short, nothing may lie over that button.
void UICtrlSettings::OnComplete() {
  // Below that level the window stays open when the board is completed.
  if (LevelManager::Instance().OpenLevel >= config::GameSettings::Get().skipCompleteLevel) PlayCloseAni();
}

}  // namespace level

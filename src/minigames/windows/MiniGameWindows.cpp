/*
 * Runs the three windows around a mini-game: the offer to play or skip it, the controls during it,
 * and the result after it. They keep little state of their own; what a button does goes on to
 * MiniGamesManager, as do the reports. The result window shows either the win or a lesson,
 * depending on m_data.
 */
#include "minigames/windows/MiniGameWindows.h"

#include "app/device/AudiosManager.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"
#include "minigames/journey/ConquerLevelsController.h"
#include "minigames/MiniGamesManager.h"
#include "ui/core/SecondTap.h"

namespace minigames {

using app::AudiosManager;
using engine::On;

namespace {

MiniGamesManager& Games() { return MiniGamesManager::Instance(); }

}  // namespace

// ---------------------------------------------------------------- before it

void UICtrlMiniGameMenuPlay::RegisterEvent() {
  AddUIClickEvent(uiview->playMiniGame_Button, [this] {
    Games().Report("Minigame_Start_Play_Click");
    // The inner function captures nothing, so it does not need this window to be there when it
    // runs. That holds for the other answers here too.
    Answer([] { Games().GoOnMiniGames(); });
  });
  AddUIClickEvent(uiview->skipMiniGame_Button, [this] {
    Games().Report("Minigame_Start_Skip_Click");
    Answer([] {
      Games().OnShipMiniGame();
      home::HomepageManager::Instance().ClickLevelBtn();
    });
  });
}

void UICtrlMiniGameMenuPlay::OnShow() {
  Games().Report("Minigame_Start_Show");
  uiview->skipMiniGame_Button.SetActive(Games().IsShowSkipBtn());
  uiview->MiniGamePrizeText->SetString("+" + std::to_string(Games().GetReward()));
  // There may be no data for the current level; the window then keeps its usual picture and text.
  const MiniGamesLevelsTableData* level = Games().CurrentLevelData();
  if (level && Games().GetCurrentMiniGameType() == MiniGameType::enConquerLevels) ShowJourney(level->LevelID);
}

void UICtrlMiniGameMenuPlay::ShowJourney(int level) {
  const int number = ConquerLevelsController::NumberOf(level), text = ConquerLevelsController::AboutOf(number);
  // A text of 0 means there is nothing to tell about this level, so neither picture nor text is
  // changed.
  if (text == 0) return;
  core::Utils::SetSprite(uiview->MiniGameStaticImg, engine::Format("ui_minigame_conquer_play{}", number));
  uiview->ContentText->SetString(text);
}

// ---------------------------------------------------------------- during it

void UICtrlMiniGameControls::RegisterEvent() {
  AddUIClickEvent(uiview->quit_Button, [this] { Quit(); });
  // Either event leads to the same OnOver.
  for (const auto& over : {event::OnMiniGameDecided, event::OnMiniGameComplicated})
    AddEvent(over, On<&UICtrlMiniGameControls::OnOver>(this));
}

void UICtrlMiniGameControls::Quit() {
  // The exchange gives back the old value and sets the flag in one go: the first click goes on,
  // and a second one neither reports nor leaves again.
  if (std::exchange(m_isClicked, true)) return;
  Games().Report("Minigame_Close_Click");
  Games().GoOutMiniGames();
}

// ---------------------------------------------------------------- after it

void UICtrlMiniGameComplete::RegisterEvent() {
  AddUIClickEvent(uiview->playAfterSuccess_Button, [this] { GoHome(); });
  AddUIClickEvent(uiview->closeMiniGame_Button, [this] { GoHome(); });
  AddUIClickEvent(uiview->retry_Button, [this] {
    ui::KeepSecondTap();  // it would pull a pin
    Answer([] {
      Games().OnGameRetry();
      // The controls may not be there, so they are asked for at the moment of the retry and
      // checked.
      if (UICtrlMiniGameControls* controls = UICtrlMiniGameControls::UICtrl()) controls->ResetCick();
    });
  });
}

void UICtrlMiniGameComplete::OnShow() {
  constexpr int m_UIWinAudio = 3;
  uiview->Won.SetActive(m_data.isWin);
  uiview->Lost.SetActive(!m_data.isWin);
  uiview->gold_Count_simple->SetString(std::to_string(Games().GetReward()));
  // A loss ends here: the sound and the report below belong to a win alone.
  if (!m_data.isWin) return ShowLesson();
  AudiosManager::Instance().PlayBGMutexSound(m_UIWinAudio, false);
  Games().Report("Minigame_Success_Show");
}

void UICtrlMiniGameComplete::ShowLesson() {
  // touch holds the names of three sprites in the order touching, touched and what becomes of
  // them. The first decides whether the row is shown; a lesson without one consists of its text
  // only.
  const auto& [text, touch] = m_data.lesson;
  uiview->Says->SetString(text);
  uiview->Touch.SetActive(!touch[0].empty());
  core::Utils::SetSprite(uiview->TouchingImg, touch[0]);
  core::Utils::SetSprite(uiview->TouchedImg, touch[1]);
  core::Utils::SetSprite(uiview->BecomesImg, touch[2]);
}

void UICtrlMiniGameComplete::GoHome() {
  Answer([] { Games().GoOutMiniGames(); });
}

}  // namespace minigames

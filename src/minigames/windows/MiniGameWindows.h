#pragma once
// Around a small game: the card before it, the way out while it is played, and how it ended.
#include "minigames/BaseMiniGamesController.h"
#include "ui/core/UICtrlBase.h"

namespace minigames {

struct UIViewMiniGameMenuPlay : ui::UIViewBase {
  CLOSE_BUTTONS(closeMiniGameMenu_Button, BlackBack_btn);
  BUTTONS(playMiniGame_Button, skipMiniGame_Button);
  IMAGES(MiniGameStaticImg);
  TEXTS(MiniGamePrizeText, ContentText);
};
class UICtrlMiniGameMenuPlay : public ui::UICtrlBase<UICtrlMiniGameMenuPlay, UIViewMiniGameMenuPlay> {
  void RegisterEvent() override;
  void OnShow() override;
  void ShowJourney(int level);
};

struct UIViewMiniGameControls : ui::UIViewBase {
  BUTTONS(quit_Button);
};
class UICtrlMiniGameControls : public ui::UICtrlBase<UICtrlMiniGameControls, UIViewMiniGameControls> {
 public:
  void ResetCick() { m_isClicked = false; }  // the game has begun: it can be left from now on

 private:
  void RegisterEvent() override;
  void OnShow() override { m_isClicked = true; }
  bool AndroidBackPressed() override { return Quit(), true; }
  void Quit();
  void OnOver(bool) { m_isClicked = true; }  // its last window leads on
  bool m_isClicked = true;
};

struct MiniGameResult {
  bool isWin = false;
  MiniGameLesson lesson = {};  // when it isn't
};
struct UIViewMiniGameComplete : ui::UIViewBase {
  NODES(Won, Lost, Touch);
  TEXTS(gold_Count_simple, Says);
  IMAGES(TouchingImg, TouchedImg, BecomesImg);
  BUTTONS(playAfterSuccess_Button);             // won: home
  BUTTONS(retry_Button, closeMiniGame_Button);  // lost: again, or home
};
class UICtrlMiniGameComplete
    : public ui::UICtrlBase<UICtrlMiniGameComplete, UIViewMiniGameComplete, ui::Shows<MiniGameResult>> {
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return GoHome(), true; }
  void GoHome();
  void ShowLesson();
};

}  // namespace minigames

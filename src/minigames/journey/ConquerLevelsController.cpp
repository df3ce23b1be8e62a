/*
 * Passes the calls for a level on to the ConquerGameBase on its root, and chooses music and texts
 * by number. The game is looked up anew for each call and nothing is kept here, so a call without
 * a game does nothing.
 */
#include "minigames/journey/ConquerLevelsController.h"

#include "minigames/journey/ConquerGameBase.h"
#include "minigames/journey/UICtrlJourneyGoals.h"

namespace minigames {

ConquerGameBase* ConquerLevelsController::Game() const {
  return MapGameObject() ? MapGameObject()->Get<ConquerGameBase>() : nullptr;
}

void ConquerLevelsController::PreGame() {
  BaseMiniGamesController::PreGame();
  ConquerGameBase* game = Game();
  if (!game) return;
  game->SetCameraPos();
  UICtrlJourneyGoals::OpenUI({.text = AboutOf(game->Number), .things = game->WantedThings()});
}

void ConquerLevelsController::OnNewScreen() {
  if (ConquerGameBase* game = Game()) game->OnNewScreen();
}

void ConquerLevelsController::StartGame() {
  if (ConquerGameBase* game = Game()) game->OnStartGame();
}

void ConquerLevelsController::OnFixedUpdate() {
  if (ConquerGameBase* game = Game()) game->FixedUpdate();
}

void ConquerLevelsController::PlayByItself(int moves) {
  if (ConquerGameBase* game = Game()) game->PlayByItself(moves);
}

// Without a game touches are refused too, not only while the role moves.
bool ConquerLevelsController::IsCanTouchCick() const { return Game() && !Game()->IsRoleMove(); }

int ConquerLevelsController::GetBGM(int level) const {
  constexpr int kMerry = 490, kCold = 536, kUsual = 485;
  switch (level) {
    case 2001:
    case 2002:
    case 2011:
      return kMerry;
    case 2008:
    case 2010:
    case 2012:
      return kCold;
  }
  return kUsual;
}

int ConquerLevelsController::NumberOf(int level) {
  constexpr int kBeforeFirst = 2000;
  // Level 2001 is journey 1, and 2012 is journey 12.
  return level - kBeforeFirst;
}

int ConquerLevelsController::AboutOf(int number) {
  // The ids do not rise with the journeys: 6 has 21461 but 7 has 21467. They have to be listed,
  // and a new journey needs its entry at its own place.
  constexpr int kTexts[] = {21439, 21440, 21441, 21442, 21443, 21461,
                            21467, 21462, 21463, 21464, 21465, 21466};
  return number < 1 || number > int(std::size(kTexts)) ? 0 : kTexts[number - 1];
}

const char* ConquerLevelsController::GetESParamLevelType() const { return "minigame_challenge"; }

}  // namespace minigames

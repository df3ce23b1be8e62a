#pragma once
// Lets the journeys be played. The template of a level has a ConquerGameBase on its root.
#include "minigames/BaseMiniGamesController.h"

namespace minigames {

class ConquerGameBase;

class ConquerLevelsController : public BaseMiniGamesController {
 public:
  ConquerLevelsController() : BaseMiniGamesController(minigames::MiniGameType::enConquerLevels) {}

  void PreGame() override;
  void StartGame() override;
  void OnNewScreen() override;
  void OnFixedUpdate() override;
  void PlayByItself(int moves) override;
  bool IsCanTouchCick() const override;
  int GetBGM(int level) const override;
  const char* GetESParamLevelType() const override;
  static int NumberOf(int level);  // of the journey: 1 is the first
  static int AboutOf(int number);  // the text that tells what a journey is about; 0: there is none

 private:
  ConquerGameBase* Game() const;  // null while none is there
};

}  // namespace minigames

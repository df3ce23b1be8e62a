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
  static int AboutOf(int level);  // the text that tells what it is about; 0: there is no such journey

 private:
  ConquerGameBase* Game() const;  // null while none is there
};

}  // namespace minigames

/*
 * Binds the stages of a mini game to the pins; its one touch handler lives as long as the
 * controller and is polled in the fixed updates.
 */
#pragma once
// Lets the puzzles of pins be played.
#include "engine/loop/Task.h"
#include "minigames/BaseMiniGamesController.h"
#include "minigames/pins/PullPinsTouchHandler.h"

namespace minigames {

class PullPinsController : public BaseMiniGamesController {
 public:
  PullPinsController() : BaseMiniGamesController(MiniGameType::enPullPins) {}

  void PreGame() override;
  void StartGame() override;
  void OnNewScreen() override;
  void OnFixedUpdate() override { m_touch.Update(); }
  void OnQuit() override;
  void PlayByItself(int moves) override;
  int GetBGM(int) const override { return 436; }
  MiniGameLesson Lesson() const override;
  const char* GetESParamLevelType() const override { return "minigame_pullpins"; }

 private:
  // Waits between pulls without holding up the caller, which has only started it.
  engine::Task<> PullInOrder(int count, engine::CancelToken game);
  PullPinsTouchHandler m_touch;
};

}  // namespace minigames

#pragma once
// A small game is played, in place of a level (minigames/). Home is put away meanwhile.
#include "app/AppStateManager.h"

namespace app {

class MiniGamesState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enMiniGames; }
  void OnEnter(IState* lastState) override;
  void OnRender() override;
  void OnExist() override;
  void OnFixedUpdate() override;
};

}  // namespace app

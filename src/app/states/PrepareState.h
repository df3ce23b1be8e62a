#pragma once
// A level is built. When that fails, the player is brought home.
#include "app/AppStateManager.h"
#include "engine/loop/Task.h"

namespace app {

class PrepareState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enPrepare; }
  void OnEnter(IState* lastState) override;

 private:
  engine::Task<> OnPrepareGameFailed();
};

}  // namespace app

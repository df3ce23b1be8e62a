#pragma once
// The start: reads the tables and texts.
#include "app/AppStateManager.h"
#include "engine/loop/Task.h"

namespace app {

class LoadingState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enLoading; }
  void OnEnter(IState* lastState) override;

 private:
  engine::Task<> Load();
};

}  // namespace app

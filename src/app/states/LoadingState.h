#pragma once
// The start: reads the tables, those of the levels first.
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

// All other tables.
class HotfixState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enHotfix; }
  void OnInit(IState* lastState) override;

 private:
  engine::Task<> Load();
};

}  // namespace app

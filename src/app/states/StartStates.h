#pragma once
// Unusual ways into a level: the very first one, one that was cut off, and a developer's.
#include "app/AppStateManager.h"

namespace app {

// A new player's first level, straight from the start.
class StartState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enStartGame; }
  void OnEnter(IState* lastState) override;
  void OnRender() override;
};

// Goes on with the level that LevelRecord holds.
class RecordDataState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enRecordData; }
  void OnEnter(IState* lastState) override;
};

class TestState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enTest; }
  void OnEnter(IState* lastState) override;
  void OnExist() override;
};

}  // namespace app

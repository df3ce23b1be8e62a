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

// What is known of a level that the end of the program cut off. Whoever reads its record fills this.
struct InterruptedLevel {
  int LevelId = 0;
  int CurrentLevelLimit = 0;  // moves left
  float GameCompletionRate = 0;
};

class RecordDataState : public StateBase {
 public:
  static inline InterruptedLevel Record;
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

#pragma once
// A level is played; and the moment between a level and what lies before and after it.
#include "app/AppStateManager.h"
#include "engine/loop/Task.h"

namespace app {

// Goes on at once, to where the loading manager sends the player from where he came.
class GameLoadingState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enGameLoading; }
  void OnEnter(IState* lastState) override;

 private:
  ENState m_lastState = ENState::enNone;
};

class GameState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enGamePlay; }
  void OnEnter(IState* lastState) override;
  void OnRender() override;
  void OnExist() override;
  void OnFixedUpdate() override;

 private:
  engine::Task<> StartGame();
  engine::Task<> DelayShow();
  engine::CancelSource m_inLevel;
};

}  // namespace app

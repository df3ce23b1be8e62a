#pragma once
// The player is at home: among the pages of home.
#include "app/AppStateManager.h"
#include "engine/loop/Cancel.h"

namespace app {

class MainState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enMain; }
  void OnInit(IState* lastState) override;  // after the start of the program
  void OnEnter(IState* lastState) override;
  void OnRender() override;
  void OnExist() override;
  void OnFixedUpdate() override;

 private:
  void AsyncLoad();
  engine::CancelSource m_atHome;
  bool m_isLogin = false;  // it is entered for the first time
};

}  // namespace app

#pragma once
// The player is signed in: every feature gets ready, in a fixed order, before the first screen.
#include "app/AppStateManager.h"

namespace app {

class LoginState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enLogin; }
  void OnInit(IState* lastState) override;
  void OnEnter(IState* lastState) override;
};

}  // namespace app

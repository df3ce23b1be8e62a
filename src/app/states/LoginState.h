#pragma once
// The player is signed in: every feature gets ready, in a fixed order, and the first screen is chosen. A new
// player begins in the first level, and one whose level was cut off goes on there; everybody else comes home.
#include <string>
#include <utility>
#include <vector>

#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "engine/loop/Task.h"

namespace app {

class LoginState : public StateBase {
 public:
  ENState GetStateType() const override { return ENState::enLogin; }
  void OnInit(IState* lastState) override;
  void OnEnter(IState* lastState) override;

  static inline bool LeadsHome = false;  // everybody; for tools and tests that begin there

 private:
  engine::Task<> SwitchNextState();
  static ENState ChooseNextState();
  // --- told to analytics: LoginState_Reports.cpp ---
  static analytics::Parameters GetHomePageFirstOpenEventParams();
  void BuryingPointMgrLoadingComplete(const char* result, int gameCurrentLevel) const;

  analytics::Parameters m_homePageFirstOpenEventParams;
};

}  // namespace app

/*
 * Checks in which order the app's states are told that they are initialised, entered and left. Two
 * recording states add each call to one string that they share, with the state they come from in
 * brackets. That string is emptied before each switch and compared after it. The manager is a
 * single instance, so it is cleared before and after.
 */
#include "app/AppStateManager.h"

#include <gtest/gtest.h>

namespace {

using namespace app;

std::string s_calls;

struct Recorded : StateBase {
  Recorded(ENState type, char name) : type(type), name(name) {}
  ENState GetStateType() const override { return type; }
  void OnInit(IState* last) override { Note("init", last); }
  void OnEnter(IState* last) override { Note("enter", last); }
  void OnExist() override { Note("exit", nullptr); }
  void Note(const char* what, IState* last) {
    s_calls += std::string(1, name) + "." + what;
    if (last) s_calls += std::string("(") + static_cast<Recorded*>(last)->name + ")";
    s_calls += " ";
  }
  ENState type;
  char name;
};

TEST(AppStateManager, SwitchesFromStateToState) {
  AppStateManager& states = AppStateManager::Instance();
  states.Clear();
  states.SetState(ENState::enMain, std::make_unique<Recorded>(ENState::enMain, 'm'));
  states.SetState(ENState::enGamePlay, std::make_unique<Recorded>(ENState::enGamePlay, 'g'));
  struct Case {
    ENState to;
    const char* calls;
  };
  // Each row starts from the state in which the row before has left the manager: init comes on the
  // first visit, enter on later ones.
  const Case cases[] = {
      {ENState::enMain, "m.init "},
      {ENState::enMain, "m.enter(m) "},
      {ENState::enGamePlay, "m.exit g.init(m) "},
      {ENState::enMain, "g.exit m.enter(g) "},
      {ENState::enEditor, ""},  // there is none: home isn't left for nothing
  };
  EXPECT_EQ(states.CurrentStateType(), ENState::enNone);
  for (const Case& c : cases) {
    s_calls.clear();
    states.SwitchState(c.to);
    EXPECT_EQ(s_calls, c.calls) << int(c.to);
  }
  EXPECT_TRUE(states.IsMainState());
  s_calls.clear();
  states.SwitchPityGameState(ENState::enGamePlay);  // home isn't left
  EXPECT_EQ(s_calls, "g.enter(m) ");
  EXPECT_EQ(states.CurrentStateType(), ENState::enGamePlay);
  states.Clear();
}

}  // namespace

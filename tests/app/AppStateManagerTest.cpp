#include "app/AppStateManager.h"

#include <gtest/gtest.h>

#include "support/ProbeState.h"

namespace {

using app::AppStateManager;
using app::ENState;
using tests::ProbeState;

struct AppStateManagerTest : testing::Test {
  AppStateManagerTest() { states.Clear(); }
  ~AppStateManagerTest() override { states.Clear(); }
  std::string Switch(ENState state) {
    heard.clear();
    states.SwitchState(state);
    return heard;
  }
  std::string heard;
  AppStateManager& states = AppStateManager::Instance();
  ProbeState& home = ProbeState::Put(ENState::enMain, heard);
  ProbeState& prepare = ProbeState::Put(ENState::enPrepare, heard);
  ProbeState& play = ProbeState::Put(ENState::enGamePlay, heard);
};

TEST_F(AppStateManagerTest, LeavesOneStateAndEntersTheNext) {
  EXPECT_EQ(states.CurrentStateType(), ENState::enNone);
  EXPECT_EQ(Switch(ENState::enMain), "init 5 from 0, ");
  EXPECT_EQ(Switch(ENState::enGamePlay), "leave 5, init 9 from 5, ");
  EXPECT_EQ(Switch(ENState::enMain), "leave 9, enter 5 from 9, ");
  EXPECT_EQ(Switch(ENState::enMain), "enter 5 from 5, ");  // entered anew without being left
}

TEST_F(AppStateManagerTest, AStateMaySwitchOnWhileItIsEntered) {
  Switch(ENState::enMain);
  prepare.then = [&] {
    EXPECT_EQ(states.CurrentStateType(), ENState::enPrepare);
    states.SwitchState(ENState::enGamePlay);
  };
  EXPECT_EQ(Switch(ENState::enPrepare), "leave 5, init 8 from 5, leave 8, init 9 from 8, ");
  EXPECT_TRUE(states.IsGamePlayState());
}

TEST_F(AppStateManagerTest, NoStateIsLeftForOneThatDoesNotExist) {
  Switch(ENState::enMain);
  EXPECT_EQ(Switch(ENState::enEditor), "");
  EXPECT_EQ(Switch(ENState::enNone), "");
  EXPECT_TRUE(states.IsMainState());
}

}  // namespace

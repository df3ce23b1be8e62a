// Tasks that wait for a window's answer.
#include <gtest/gtest.h>

#include "account/windows/AccountWindows.h"
#include "account/windows/PlayerQuestions.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "support/Windows.h"

namespace {

using namespace account;

// Gold comes first and the level second: kThere shows up below as level 214 with 3120.
constexpr AccountBasicInfo kHere{900, 12}, kThere{3120, 214};

struct AccountWindowsTest : tests::Windows {
  std::optional<Chosen> chosen;

  template <class Window>
  engine::Task<> Hear(ComparedPlayers players) {
    chosen = co_await Window::Ask(players);
  }
  // Waits on both sides of the start: first for the window of an earlier question to go, then for
  // the new one to open before the test taps in it.
  template <class Window>
  void Ask(ComparedPlayers players = {kHere, kThere}) {
    // Emptied first, so that an answer left from the question before can't pass for this one.
    chosen.reset();
    Wait(0.5f);
    Hear<Window>(players).Start();
    Wait(0.5f);
  }
};

TEST_F(AccountWindowsTest, TheTaskHearsWhoWasChosenAndAlsoThatNobodyWas) {
  Ask<UICtrlSwitchAccount>();
  Click("there_btn");
  Step(2);
  EXPECT_EQ(chosen, Chosen::There);

  Ask<UICtrlSwitchAccount>();
  PressBack();
  Step(2);
  EXPECT_EQ(chosen, Chosen::Neither);

  // Back means Here in this window but Neither in the one above; only a window that is taken away
  // gives Neither here.
  Ask<UICtrlRestoreProgressConfirm>();
  PressBack();
  Step(2);
  EXPECT_EQ(chosen, Chosen::Here) << "who has begun anew goes on with that, and is asked about it";

  Ask<UICtrlRestoreProgressConfirm>();
  ui::GUIManager::Instance().CloseAllUI();
  Step(2);
  EXPECT_EQ(chosen, Chosen::Neither) << "nobody was asked: the game has gone on to another place";
}

// The answer has three states: Back gives false, CloseAllUI an empty optional. Whoever reads it
// has to tell the empty one from a no.
TEST_F(AccountWindowsTest, APageThatWasTakenAwayIsNoAnswer) {
  for (const bool isClosed : {false, true}) {
    auto answer = UICtrlFacebookReconnect::AskHimself();
    Wait(0.5f);
    ASSERT_TRUE(UICtrlFacebookReconnect::UICtrl());
    isClosed ? PressBack() : ui::GUIManager::Instance().CloseAllUI();
    Step(2);
    ASSERT_TRUE(answer.IsDone());
    EXPECT_EQ(answer.await_resume(), isClosed ? std::optional(false) : std::nullopt);
    Wait(0.5f);
  }
}

TEST_F(AccountWindowsTest, OnePlayerAloneIsOfferedWithoutAnother) {
  // The player who is left out loses his button.
  Ask<UICtrlCrossPlatformSelect>({.there = kThere});
  EXPECT_FALSE(IsShown("here_btn"));
  EXPECT_EQ(TextOf("level_txt") + ", " + TextOf("gold_txt"), "Level 214, 3120");
  Click("there_btn");
  Step(2);
  EXPECT_EQ(chosen, Chosen::There);
}

TEST_F(AccountWindowsTest, TheLoadingScreenGoesWithTheLastTaskHoweverThatEnds) {
  engine::CancelSource owner;
  const auto wait = [](float seconds, engine::CancelToken) -> engine::Task<> {
    // Lives in the coroutine's frame. After two seconds the short task is over, but the other
    // still holds its own, so the screen stays until the cancelling ends that task, too.
    const AccountDataLoading loading;
    co_await engine::Seconds(seconds);
  };
  wait(1, {}).Start();
  wait(100, owner.Token()).Start();
  Wait(2);
  EXPECT_TRUE(UICtrlAccountDataLoading::UICtrl());
  owner.Cancel();
  Wait(0.1f);
  EXPECT_FALSE(UICtrlAccountDataLoading::UICtrl());
}

}  // namespace

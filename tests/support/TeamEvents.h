#pragma once
// A player in a team, with the stand-in server and a clock that both go by:
//
//   struct TeamGoalTest : tests::TeamEvents {
//     TeamGoalTest() : TeamEvents({"TeamGVERewardTable"}) { Begin(DateTime(2026, 3, 9, 1)); }
//   };
//   Win(3);                                        // levels, and home again
//   server.Next("10045", "lost");
//   Pass(24);                                      // hours
//   ASSERT_TRUE(Comes([&] { return goal.IsJoined(); }));
//   Kill();                                        // the game ends, wherever it is, and starts again
#include "core/time/DateTime.h"
#include "rewards/DelayRewardManager.h"
#include "support/Server.h"
#include "support/TimedEvents.h"

namespace tests {

struct TeamEvents : TimedEvents {
  explicit TeamEvents(std::initializer_list<const char*> tables = {});
  ~TeamEvents() override;

  void Begin(core::DateTime now);  // signed in, and at home
  void Pass(int hours) { server.SetTime(user().AppTime.Get().AddSeconds(hours * 3600)); }
  void Kill();
  void ChangePhone();
  void Connect();
  // The server and the events go on until it holds; false after some ten seconds of the game.
  static bool Comes(const std::function<bool()>& condition);
  static void Settle();  // all questions are answered
  void JoinTeam(const char* team);
  template <class Event>
  static void Win(Event& event, int levels) {
    GoTo(app::ENState::enGamePlay);
    for (int i = 0; i < levels; ++i) event.SyncRealData(), event.SyncTempData();
    GoTo(app::ENState::enMain);
  }
  // Closes what home shows, until that comes.
  template <class Window>
  static bool LooksThroughHome() {
    for (int i = 0; i < 20; ++i) {
      Wait(1);
      Check();
      if (Window::UICtrl()) return true;
      PressBack();
    }
    return false;
  }
  // Its prizes are there by then. What the next event shows may come first.
  template <class Event>
  static void CloseLastPage(Event& event) {
    ASSERT_TRUE(Comes([&] { return event.Round().IsSettled(); }));
    for (int i = 0; i < 20 && event.IsSettling(); ++i) {
      Wait(1);
      PressBack();
      Wait(3);
      if (IsShown("NormalBtn")) Click("NormalBtn");  // takes a gift
      Check();
    }
    EXPECT_FALSE(event.IsSettling());
    rewards::DelayRewardManager::Instance().CheckSettle();  // he leaves home
  }

  // Levels were won here, and its time is over before it is opened again, on another phone: that one pays, and the first
  // one nothing more.
  template <class Event>
  void EndsOnAnotherPhone(Event& event) {
    const auto& parked = rewards::DelayRewardManager::Instance();
    const auto coins = [&] { return user().Gems + parked.PendingCount(rewards::ItemType::Coin); };
    const int before = coins();
    Pass(4 * 24);
    ChangePhone();
    ASSERT_TRUE(Comes([&] { return event.Round().IsSettled(); }));
    const int paid = coins();
    EXPECT_GT(paid, before);
    ChangePhone();
    for (int i = 0; i < 5; ++i) Settle(), Check();
    EXPECT_EQ(coins(), paid);
    CloseLastPage(event);
  }

  tests::Server server;

 private:
  static void SignIn();
  void OnConnectedAgain();  // as a busy machine's server answers too late now and then
  bool m_isConnected = false;
};

}  // namespace tests

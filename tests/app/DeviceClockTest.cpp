// Home while the device's clock is set, and over midnight.
#include "core/time/DateTime.h"
#include "engine/base/Log.h"
#include "engine/loop/Stall.h"
#include "player/User.h"
#include "support/OverHome.h"
#include "support/Server.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using core::DateTime;
using core::StoppedClock;
using engine::Loop;
using player::User;
using tests::LeaveAllWindows;
using tests::Windows;

struct DeviceClockTest : tests::WholeGame {
  DeviceClockTest() : WholeGame(true, 5) {}

  // The game lies in the background meanwhile.
  static void SetClock(std::unique_ptr<StoppedClock>& clock, const DateTime& now) {
    Loop::PauseChanged().Notify("pause", true);
    engine::PassAsleep(std::max(0.0, (now - DateTime::UtcNow()).TotalSeconds()));
    clock.reset();
    clock = std::make_unique<StoppedClock>(now);
    Loop::PauseChanged().Notify("pause", false);
    Windows::Wait(1);
  }
};

TEST_F(DeviceClockTest, LivesAreNeverLostByIt) {
  const DateTime evening(2026, 3, 10, 22, 0, 0, core::DateTimeKind::Utc);
  std::unique_ptr<StoppedClock> clock;
  SetClock(clock, evening);
  User& user = User::Instance();
  user.Lives = 1;
  int lives = user.Lives;
  for (double hours : {1.0, -48.0, 0.0, 3.0, 1.0, -8000.0}) {
    SCOPED_TRACE(hours);
    SetClock(clock, evening.AddSeconds(hours * 3600));
    Windows::Wait(70);  // a new day is noticed within a minute
    EXPECT_GE(user.Lives, lives);
    EXPECT_LE(user.Lives, 5);
    EXPECT_TRUE(IsAtHome());
    EXPECT_TRUE(Windows::IsShown("gameLevel_Button"));
    lives = user.Lives;
  }
  EXPECT_EQ(lives, 5);
}

TEST_F(DeviceClockTest, ANightPassesAlsoWhenTheServerIsSilent) {
  const tests::SilentServer server;
  User& user = User::Instance();
  user.SetUserInfo("session", "P1");
  user.AppTimeIsValid = true;
  const DateTime evening = user.AppTime;
  std::unique_ptr<StoppedClock> clock;
  const DateTime morning = DateTime::UtcNow().AddSeconds(8 * 3600);
  for (int seconds : {0, 2}) SetClock(clock, morning.AddSeconds(seconds));  // he looks away once more
  EXPECT_TRUE(Comes([&] { return (user.AppTime.Get() - evening).TotalHours() >= 7.9; }));
  EXPECT_FALSE(user.AppTimeIsValid) << "the server still has the last word";
}

// What he begins before the server has answered runs from the true moment on.
TEST_F(DeviceClockTest, ARoundThatBeginsJustAfterComingBackIsntOverAtOnce) {
  const tests::SilentServer server;
  User& user = User::Instance();
  user.SetUserInfo("session", "P1");
  user.FixAppTime(DateTime::UtcNow());
  const DateTime left = user.AppTime;
  std::unique_ptr<StoppedClock> clock;
  for (const double date : {2.0, -50.0}) {  // also where he has turned the phone's clock meanwhile
    user.AppTimeIsValid = true;
    const DateTime before = user.AppTime;
    Loop::PauseChanged().Notify("pause", true);
    engine::PassAsleep(2 * 3600);
    clock.reset();
    clock = std::make_unique<StoppedClock>(left.AddSeconds(date * 3600));
    Loop::PauseChanged().Notify("pause", false);
    EXPECT_NEAR((user.AppTime.Get() - before).TotalHours(), 2, 0.1);
    EXPECT_FALSE(user.AppTimeIsValid);
  }
}

// What was put off comes on the next visit. With a connection the phone's clock doesn't say when that is.
TEST_F(DeviceClockTest, AnotherVisitBeginsOnceTheServerHasToldTheTime) {
  using ui::UICtrlCommonConfirmTip;
  tests::LeaveAllWindows();
  auto& queue = ui::AutoPopUIManager::Instance();
  queue.OpenUI<UICtrlCommonConfirmTip>(ui::UIPopDefinitionEnum::UNDEFINED, {});  // the player's own wish
  Windows::Wait(1);
  tests::LeaveAllWindows();
  queue.OpenUI<UICtrlCommonConfirmTip>(ui::UIPopDefinitionEnum::SHOP_COUPON_MAIN, {});
  const auto isTold = [] {
    Windows::Wait(1);
    return UICtrlCommonConfirmTip::UICtrl() != nullptr;
  };
  EXPECT_FALSE(isTold());
  const tests::SilentServer server;
  Loop::PauseChanged().Notify("pause", true);
  Loop::PauseChanged().Notify("pause", false);
  EXPECT_FALSE(isTold());
  // Home's own windows may take the room of one visit.
  const auto isThere = [] { return UICtrlCommonConfirmTip::UICtrl() != nullptr; };
  for (int visit = 0; visit < 5 && !isThere(); ++visit) {
    Loop::PauseChanged().Notify("pause", true);
    Loop::PauseChanged().Notify("pause", false);
    User::Instance().FixAppTime(User::Instance().AppTime.Get().AddSeconds(8 * 3600));
    for (int i = 0; i < 20 && !isThere(); ++i) {
      Windows::IsShown("Next_Button") ? Windows::Click("Next_Button") : Windows::PressBack();
      Windows::Wait(0.5f);
    }
  }
  EXPECT_TRUE(isThere());
}

}  // namespace

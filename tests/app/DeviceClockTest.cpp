// Home while the device's clock is set, and over midnight.
#include "core/time/DateTime.h"
#include "engine/base/Log.h"
#include "player/User.h"
#include "support/WholeGame.h"
#include "support/Windows.h"

namespace {

using core::DateTime;
using core::StoppedClock;
using engine::Loop;
using player::User;
using tests::Windows;

struct DeviceClockTest : tests::WholeGame {
  DeviceClockTest() : WholeGame(true, 5) {}

  // The game lies in the background meanwhile.
  static void SetClock(std::unique_ptr<StoppedClock>& clock, const DateTime& now) {
    Loop::PauseChanged().Notify("pause", true);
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

}  // namespace

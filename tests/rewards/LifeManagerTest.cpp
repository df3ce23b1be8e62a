/*
 * Checks how lives are spent and refilled, and how unlimited time runs down when the clock jumps,
 * is set back or changes its zone. The tests write the player's fields directly, then let Init
 * make up for the time away or OnFixedUpdate bring the running time up to date. A StoppedClock
 * holds the current time for as long as it is in scope, so its block decides which calls see the
 * shifted time. Item 17 stands for 15 minutes of unlimited lives in the sums below.
 */
#include "rewards/lives/LifeManager.h"

#include <cmath>

#include "engine/loop/Stall.h"
#include "rewards/RewardManager.h"
#include "support/Player.h"
#include "support/TimeZone.h"

namespace {

using core::DateTime;
using rewards::LifeManager;

struct LifeManagerTest : tests::Player {
  static LifeManager& Lives() { return LifeManager::Instance(); }
  // The player left so long ago, with a life to come in `left` seconds, and comes back.
  static void ComeBack(int lives, double secondsAgo, float left) {
    // The three fields have to be set before Init, which works out the refill from them. A
    // negative secondsAgo puts the exit into the future.
    user().Lives = lives;
    user().RestoreLifeTimer = left;
    user().DateOfExitTime = DateTime::Now().AddSeconds(-secondsAgo);
    Lives().Init();
  }
};

TEST_F(LifeManagerTest, TimeAwayBringsLivesBack) {
  // The first case, traced: of 3000 seconds away, 1000 bring the third life and 1800 more the
  // fourth. The last 200 count towards the next, which leaves 1800 - 200 = 1600. At five or more
  // lives nothing is added or taken, and the countdown stands at its full 1800.
  struct {
    int lives;
    double away;
    float left;
    int livesThen;
    float leftThen;
  } cases[] = {
      {2, 3000, 1000, 4, 1600}, {2, 5400, 1800, 5, 1800}, {2, 100, 1800, 2, 1700},
      {5, 100, 1800, 5, 1800},  {8, 9000, 1800, 8, 1800},  // from a cap that was higher
      {2, -7200, 600, 2, 600},                             // the clock was set back
  };
  for (const auto& each : cases) {
    ComeBack(each.lives, each.away, each.left);
    EXPECT_EQ(user().Lives, each.livesThen) << each.lives << " after " << each.away;
    EXPECT_NEAR(Lives().RestoreLifeCountDown(), each.leftThen, 1) << each.lives << " after " << each.away;
  }
}

// The game was killed in between: nothing tells when.
TEST_F(LifeManagerTest, TheSameTimeBringsNoLifeTwice) {
  // 2000 seconds cover the 1800 that were left and 200 of the next life, so 1600 remain. The
  // second Init must not count those 2000 again.
  ComeBack(1, 2000, 1800);
  EXPECT_EQ(user().Lives, 2);
  Lives().Init();
  EXPECT_EQ(user().Lives, 2);
  EXPECT_NEAR(Lives().RestoreLifeCountDown(), 1600, 1);
  // 1700 seconds are more than the 1600 still to go, but too few for a second life.
  core::StoppedClock later{DateTime::UtcNow().AddSeconds(1700)};
  Lives().Init();
  EXPECT_EQ(user().Lives, 3);
}

TEST_F(LifeManagerTest, ATryCostsOneAndAWinGivesItBack) {
  EXPECT_TRUE(Lives().SpendLives(1));
  EXPECT_EQ(user().Lives, 4);
  Lives().AddLiveForGameComplete();
  // 4 + 1 + 3 would be 8, but adding stops at five. The last check is the other side of that cap:
  // who already has more is not pulled down to it.
  Lives().AddLives(3, "gift");
  EXPECT_EQ(user().Lives, 5);
  EXPECT_TRUE(Lives().SpendLives(5));
  EXPECT_FALSE(Lives().SpendLives(1));
  EXPECT_TRUE(Lives().CheckIsNoLife());
  user().Lives = 8;
  Lives().AddLives(1, "gift");
  EXPECT_EQ(user().Lives, 8) << "a gift takes none";
}

TEST_F(LifeManagerTest, AWinGivesBackOnlyWhatItsTryHasCost) {
  constexpr int kQuarterHour = 17;
  user().Lives = 3;
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 1, "gift");
  EXPECT_TRUE(Lives().SpendForTry());
  user().UnlimitedLifeTime = 0;  // in the midst of it
  // The try began in unlimited time and was free, and that is remembered after the time has ended.
  // Asking at the win instead would turn 3 lives into 4.
  EXPECT_FALSE(Lives().HasTryCostLife());
  Lives().AddLiveForGameComplete();
  EXPECT_EQ(user().Lives, 3);
  EXPECT_TRUE(Lives().SpendForTry());
  // The reverse case: this try cost a life, 3 to 2, and unlimited time that comes later doesn't
  // cancel the refund.
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 1, "gift");
  EXPECT_TRUE(Lives().HasTryCostLife());
  Lives().AddLiveForGameComplete();
  EXPECT_EQ(user().Lives, 3);
}

TEST_F(LifeManagerTest, UnlimitedLivesAddUp) {
  constexpr int kQuarterHour = 17;
  user().Lives = 0;
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 2, "gift");
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 1, "gift");
  EXPECT_EQ(Lives().UnlimitedSeconds(), 45 * 60);
  EXPECT_FALSE(Lives().CheckIsNoLife());
  core::StoppedClock later{DateTime::UtcNow().AddSeconds(45 * 60)};
  // The app time has to follow the stopped clock before the update, which then sees the 45 minutes
  // used up and sets the field back to 0.
  user().FixAppTime(DateTime::UtcNow());
  Lives().OnFixedUpdate();
  EXPECT_TRUE(Lives().CheckIsNoLife());
  EXPECT_EQ(user().UnlimitedLifeTime, 0);
}

TEST_F(LifeManagerTest, ADateThatWasAheadOnceTakesNoUnlimitedLives) {
  constexpr int kQuarterHour = 17;
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 4, "gift");
  {
    core::StoppedClock ahead{DateTime::UtcNow().AddDays(7)};
    // While the app time isn't confirmed, a date beyond the deadline must not wipe the hour that
    // was given. Once the clock is back, nearly all 3600 seconds must be there; the 100 below
    // leave room for the time the test takes.
    user().AppTimeIsValid = false;
    Lives().Init();
    Lives().OnFixedUpdate();
  }
  Lives().OnFixedUpdate();
  EXPECT_GT(Lives().UnlimitedSeconds(), 3500);
}

// Without a connection they go on from what was left, also after a new start. Nothing is lost once the clock is right again.
TEST_F(LifeManagerTest, AClockThatIsSetBackBringsNoMoreUnlimitedLives) {
  constexpr int kQuarterHour = 17;
  constexpr double kMinute = 60, kSetBack = -5 * 3600;
  const DateTime start = DateTime::UtcNow();
  // Looks at one manager as if the clock stood at start plus the given seconds: one update, then
  // the minutes left, rounded. The clock is released on return, so it shifts nothing between two
  // calls.
  const auto at = [&](double seconds, LifeManager& lives) {
    const core::StoppedClock clock{start.AddSeconds(seconds)};
    lives.OnFixedUpdate();
    return int(std::lround(lives.UnlimitedSeconds() / kMinute));
  };
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 4, "gift");
  user().AppTimeIsValid = false;
  // Measured by the date alone, five hours back would make 60 + 300 = 360 minutes.
  EXPECT_EQ(at(kSetBack, Lives()), 60);
  engine::PassAsleep(20 * kMinute);
  // The date stands still here, so the 20 minutes can't be read from it; they come from the time
  // that passed asleep. With the clock right again the date gives the same 40, so they aren't
  // taken off twice.
  EXPECT_EQ(at(kSetBack, Lives()), 40);
  EXPECT_EQ(at(20 * kMinute, Lives()), 40);
  user().StoreAll();
  LifeManager& afterNewStart = *new LifeManager;  // it stays, as the first one does
  EXPECT_EQ(at(kSetBack, afterNewStart), 40);
  engine::PassAsleep(50 * kMinute);
  // 50 minutes are more than the 40 left, and the rest ends at 0, not below.
  EXPECT_EQ(at(kSetBack, afterNewStart), 0);
  const core::StoppedClock clock{start.AddSeconds(kSetBack)};
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 4, "gift");
  EXPECT_EQ(at(kSetBack, Lives()), 60);
}

TEST_F(LifeManagerTest, AFlightCostsNothing) {
  constexpr int kQuarterHour = 17;
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 4, "gift");
  user().RestoreLifeTimer = 1800;
  user().StoreAll();
  const DateTime start = user().DateOfExitTime;
  core::StoppedClock landing{DateTime::UtcNow().AddSeconds(2000)};
  int flight = 0;
  // In these POSIX names the sign is reversed: CST-8 is eight hours ahead of UTC and PST8 eight
  // behind. A deadline or exit time read as local time would be off by 28800 seconds, far more
  // than the hour given.
  for (const char* zone : {"CST-8", "PST8", "UTC0"}) {
    const tests::TimeZone there{zone};
    Lives().OnFixedUpdate();
    EXPECT_EQ(Lives().UnlimitedSeconds(), 3600 - 2000) << zone;
    user().Lives = 2;
    // Moves the exit by a second, so that no round repeats the exit time of the one before. About
    // 2000 seconds away bring one life, not two.
    user().DateOfExitTime = start.AddSeconds(++flight);
    Lives().Init();
    EXPECT_EQ(user().Lives, 3) << zone;
  }
  const tests::TimeZone there{"CST-8"};
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 4, "gift");
  EXPECT_EQ(Lives().UnlimitedSeconds(), 2 * 3600 - 2000);
}

}  // namespace

// Simulated players: their progress while the game runs and while it is closed, their ranks and their looks.
#include "config/ContentSource.h"
#include "config/tables/DictionaryTable.h"
#include "core/GameServices.h"
#include "social/bots/BaseRobotManager.h"
#include "social/bots/RobotTables.h"
#include "social/bots/RobotUtils.h"
#include "social/bots/SimpleRobots.h"
#include "support/Content.h"
#include "support/Player.h"

namespace {

using namespace social;

// Lets simulated players run against a clock that stands still until a test moves it. The robots
// get their time from the current game services, here a clock that reads the user's time; Go sets
// that to some seconds after a fixed noon, and ScoreAt moves it, executes the robot once and reads
// the score. Offline progress is called apart, after a jump in time.
struct RobotTest : tests::Player {
  struct Clock : core::WithoutGame {
    core::DateTime AppTime() override { return user().AppTime; }
  } clock;
  RobotTest() {
    core::GameServices::SetCurrent(&clock);
    // The clock has to stand at its start before a robot is made, since the first interval counts
    // from there.
    Go(0);
  }
  ~RobotTest() override { core::GameServices::SetCurrent(nullptr); }
  static void Go(int seconds) { user().AppTime = core::DateTime(2026, 3, 10, 12).AddSeconds(seconds); }
  static int ScoreAt(BaseRobot& robot, int seconds) {
    Go(seconds);
    robot.Execute();
    return robot.Score();
  }
};

TEST_F(RobotTest, GainsOnceInEachIntervalUntilItsTarget) {
  // Equal bounds leave no choice for the target: 25 is reached with steps of 10, 10 and a last one
  // cut to 5.
  SimpleTimeRobot robot(nullptr, 10, 60, RobotConfig{.MinScore = 25, .MaxScore = 25});
  robot.Initialize();
  EXPECT_EQ(ScoreAt(robot, 59), 0);
  EXPECT_EQ(ScoreAt(robot, 60), 10);
  EXPECT_EQ(ScoreAt(robot, 61), 10);
  robot.SetState(RobotState::Paused);
  EXPECT_EQ(ScoreAt(robot, 200), 10);
  robot.SetState(RobotState::Active);
  // One execution brings one gain, even though more than two intervals have passed since the last.
  // Catching up is left to ProcessOfflineProgress.
  EXPECT_EQ(ScoreAt(robot, 200), 20);
  EXPECT_EQ(ScoreAt(robot, 260), 25) << "not beyond it";
  EXPECT_EQ(robot.State(), RobotState::Active);
  // The target was reached one execution earlier, but only the next one notices it and ends the
  // robot.
  ScoreAt(robot, 261);
  EXPECT_EQ(robot.State(), RobotState::Finished);
}

TEST_F(RobotTest, CatchesUpAfterTheGameWasClosed) {
  // Both robots share this record. The first writes its target and its start into it and is gone
  // before the second takes it over.
  auto info = std::make_shared<RobotPlayerInfo>();
  {
    SimpleTimeRobot robot(info, 10, 60, RobotConfig{.MinScore = 1000, .MaxScore = 1000});
    robot.Initialize();
  }
  SimpleTimeRobot robot(info, 10, 60);  // goes on with the stored record
  // Four full intervals fit into 299 seconds and bring 40. The next one counts from here and not
  // from second 240, so the gain comes at 359.
  Go(299);
  robot.ProcessOfflineProgress();
  EXPECT_EQ(robot.Score(), 40);
  EXPECT_EQ(ScoreAt(robot, 358), 40);
  EXPECT_EQ(ScoreAt(robot, 359), 50);

  LinearProgressRobot runner(nullptr, 100, 3600);
  runner.Initialize();
  // Takes over the record without Initialize. The runner began at second 359, so after 1800 of its
  // 3600 seconds half of the 100 is due.
  LinearProgressRobot restored(runner.PlayerInfo, 100, 3600);
  EXPECT_EQ(ScoreAt(restored, 359 + 1800), 50) << "at its pace, not at its target at once";
}

TEST_F(RobotTest, PlaysAndRestsInTurn) {
  SimpleStageRobot robot(3);
  robot.Initialize();
  // A stage's gain joins the score only when the stage is over. The first lasts 300 seconds and
  // brings 10, then the robot rests for 120, and the second runs from 420 to 720.
  EXPECT_EQ(ScoreAt(robot, 150), 0);
  EXPECT_EQ(robot.CurrentStageProgress(), 5);
  EXPECT_EQ(ScoreAt(robot, 300), 10);
  EXPECT_EQ(ScoreAt(robot, 420), 10);
  EXPECT_EQ(robot.CurrentStage(), 2);
  EXPECT_EQ(ScoreAt(robot, 720), 20);
  EXPECT_EQ(robot.State(), RobotState::Finished);

  SimpleStageRobot away(3);
  away.Initialize();
  Go(10'000);
  away.ProcessOfflineProgress();
  EXPECT_EQ(away.CurrentStage(), 1) << "the next stage begins when it is entered";
}

TEST_F(RobotTest, FollowsItsTarget) {
  struct Follower : FollowableRobot {
    Follower() : FollowableRobot(nullptr, RobotConfig{1000, 1000, 100'000}) { Initialize(); }
    int64_t GetUpdateInterval() const override { return 60; }
  } robot;
  robot.ConfigureFollow(0.5f, 12);
  robot.StartFollow();
  // The expected scores fit a robot that closes half the gap to its target at each report, by at
  // least 1: from 0 towards 2 it gains 1, then 1 again, and from 2 towards 12 it gains 5. The
  // limit of 12 cuts the last gain and ends the following.
  const auto after = [&robot](int target) { return robot.OnTargetProgressChanged(target), robot.Score(); };
  EXPECT_EQ(after(2), 1);
  EXPECT_EQ(after(2), 2);
  EXPECT_EQ(robot.CurrentFollowMode(), FollowMode::Following);
  EXPECT_EQ(after(12), 7);
  EXPECT_EQ(after(4), 7) << "never back";
  EXPECT_EQ(after(22), 12);
  EXPECT_EQ(after(100), 12);
  EXPECT_FALSE(robot.IsFollowing());
}

TEST_F(RobotTest, RanksTheFieldWithThePlayer) {
  struct Field : BaseRobotManager {
    int score = 0;
    std::unique_ptr<BaseRobot> CreateRobot(int index) override {
      // One of the three places stays empty, and the field has to go on with two robots.
      if (index == 1) return nullptr;
      return std::make_unique<SimpleTimeRobot>(nullptr, 10 + index, 60, RobotConfig{100, 100});
    }
    std::shared_ptr<IRobotPlayerInfo> CreatePlayerInfo() override {
      return std::make_shared<RobotPlayerInfo>();
    }
    int GetPlayerScore() const override { return score; }
    int64_t GetCurrentTime() const override { return user().LongAppTimeSeconds(); }
  } field;
  field.Initialize(3);
  ASSERT_EQ(field.Robots().size(), 2u);
  field.score = 10;
  field.RefreshRanking();
  EXPECT_EQ(field.PlayerRank(), 1);
  // After one interval the robots have 10 and 12. The player has had 10 all along and stays ahead
  // of the one that draws level.
  Go(60);
  field.Tick();
  EXPECT_EQ(field.PlayerRank(), 2) << "before the one that came to 10 later";
  EXPECT_EQ(field.GetRobotByRank(1)->Score(), 12);
  Go(600);
  // Nine more intervals would bring 100 and 120. Both stop at their target of 100, are finished,
  // and leave the player third.
  field.ProcessOfflineProgress();
  EXPECT_EQ(field.PlayerRank(), 3);
  EXPECT_EQ(field.GetFinishedRobotCount(), 2);
}

TEST_F(RobotTest, NewLooksAreWornMoreAndMore) {
  tests::LoadTables({"HeadIconChooseTable"});
  user().MaxLevel = 401;
  const auto badgeAfter = [](int minutes, bool isA) {
    RobotHeadIconTable looks;
    looks.Add({.ID = 20001,
               .WeightA = 10,
               .StartTime = "2026-03-10 12:00:00",
               .PeakTime = 60,
               .Shape = 2,
               .ShowMinutes = 1440,
               .WeightBuff = 90});
    Go(minutes * 60);
    looks.RefreshList(isA);
    return looks.RandomBadgeIcon();
  };
  EXPECT_EQ(badgeAfter(-1, true), 0);
  EXPECT_EQ(badgeAfter(42, true), 0);
  EXPECT_EQ(badgeAfter(43, false), 20001);
  EXPECT_EQ(badgeAfter(1440, true), 20001);
  // The time of showing is over after 1440 minutes. Only the call with isA still finds the badge.
  EXPECT_EQ(badgeAfter(1440, false), 0);
  user().MaxLevel = 400;
  EXPECT_EQ(badgeAfter(1440, true), -1);
}

TEST_F(RobotTest, HasAFace) {
  tests::LoadTables({"HeadIconChooseTable", "RobotHeadIconTable", "RobotRangeRate"});
  const std::string texts = "texts/en.json";
  config::GameTable::DictionaryTableAsset_Default.Load(
      config::EncodeContent(texts, tests::ReadContent(texts)).bytes);
  std::set<std::string> names;
  int vips = 0;
  for (const auto& robot : RobotUtils::GenerateRandomPlayerInfoList(20, 14)) {
    const player::PlayerBasicInfo& info = robot->BasicInfo();
    names.insert(info.userName);
    vips += info.isSeasonVip;
    EXPECT_GT(info.headFrameId, 10000);
  }
  EXPECT_EQ(names.size(), 20u);
  EXPECT_EQ(vips, 14);
  EXPECT_EQ(RobotUtils::GenerateRandomPlayerInfoList(2000, 0).size(), 2000u) << "more than there are names";

  EXPECT_EQ(RobotUtils::WeightedRandomIndex({0, 0, 5}), 2);
  // Without any weight the last index is taken, and an empty list gives -1, which mustn't be used
  // as an index.
  EXPECT_EQ(RobotUtils::WeightedRandomIndex({0, 0}), 1);
  EXPECT_EQ(RobotUtils::WeightedRandomIndex({}), -1);
  user().MaxLevel = 400;
  EXPECT_EQ(GameTable::RobotRangeRateAsset.GetRobotANum(7), 2) << "a row counts above its level";
  user().MaxLevel = 401;
  EXPECT_EQ(GameTable::RobotRangeRateAsset.GetRobotANum(7), 3);
}

}  // namespace

// The race voyage: levels in a row against rivals that sail by their clocks, over three stages.
#include "events/racevoyage/RaceVoyageManager.h"

#include "core/utils/Random.h"
#include "events/racevoyage/RaceVoyageWindows.h"
#include "home/GameEntryManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "support/MissingPictures.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;
using core::Utils::RandomRange;

// Sails races by reporting won and lost levels to the manager: a win takes the player's ship one
// step on, a loss takes it back to the start, and Goal() wins in a row decide the race. The rivals
// move with the clock instead, so passing time is enough for one of them to arrive. Between two
// races the result has to be taken, or marked as seen by setting its place to 0. The round tests
// at the end do without the fixture and check the drawing of a way, the saved text and the table
// rows on their own.
struct RaceVoyageTest : tests::TimedEvents {
  tests::Phone phone;
  RaceVoyageManager& voyage = RaceVoyageManager::Instance();
  RaceVoyageData& data = RaceVoyageData::Instance();

  RaceVoyageTest()
      : TimedEvents({"HeadIconChooseTable", "RobotHeadIconTable", "TimeSyntaxActivityConfigTable",
                     "RaceVoyageTable"}) {
    home::GameEntryManager::Instance().LastGameType = config::LevelGroupType::enNone;  // as after a start
    user().MaxLevel = 60;
    user().FixAppTime(DateTime(2026, 2, 23, 12));  // a Monday
    Begin();
  }

  // Stays in enGamePlay afterwards, so the windows of a decided race appear only after the caller
  // has gone to enMain.
  void WinLevels(int count) {
    GoTo(ENState::enGamePlay);
    for (int i = 0; i < count; ++i) {
      voyage.OnLevelBegins();
      voyage.SyncRealData();
      voyage.SyncTempData();
    }
  }
  void LoseLevel() {
    GoTo(ENState::enGamePlay);
    voyage.OnLevelBegins();
    voyage.OnLevelEnds(LevelEnd::Failed);
  }
  // The clock moves before the state changes, so that the check on the main page already sees the
  // new time and can open a result.
  static void Pass(int seconds) {
    user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
    GoTo(ENState::enMain);
    Check();
    Wait(2);
  }
  // Adds up just the coins of a bundle; a frame or another item in it counts 0.
  static int CoinsOf(int bundle) {
    int coins = 0;
    for (const rewards::RewardData& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle))
      coins += reward.IsCoin() ? reward.rewardNum : 0;
    return coins;
  }
};

TEST_F(RaceVoyageTest, ThreeStagesEachWithFewerRivalsAndALongerWay) {
  // Four races for three stages: the fourth one repeats the last stage, with 7 levels and 3 racers
  // again.
  const int levels[] = {3, 5, 7, 7}, racers[] = {5, 4, 3, 3};
  const auto isThere = [](const engine::Ref<engine::Node>& boat) { return boat->IsActive(); };
  for (int race = 0; race < 4; ++race) {
    UICtrlRaceVoyageOpen::OpenUI();
    Wait(1);
    // The page lists the rivals without the player, hence the 1: four visible boats make five
    // racers.
    EXPECT_EQ(std::ranges::count_if(UICtrlRaceVoyageOpen::UICtrl()->View()->Rivals, isThere) + 1,
              racers[race]);
    UICtrlRaceVoyageOpen::CloseUI();
    ASSERT_TRUE(voyage.Start([] {}));
    EXPECT_EQ(voyage.Goal(), levels[race]);
    EXPECT_EQ(voyage.Progress().rows.size(), size_t(racers[race]));
    // One win short of the goal must leave the race open, so that the next one alone decides it.
    WinLevels(levels[race] - 1);
    EXPECT_EQ(voyage.Progress().step, RaceStep::Running);
    WinLevels(1);
    EXPECT_EQ(voyage.Progress().step, RaceStep::Decided);
    EXPECT_EQ(voyage.Progress().place, 1);
    EXPECT_EQ(voyage.Progress().stage, std::min(race + 1, 3)) << "the page shows the stage that was won";
    data.raceResult->place = 0;  // seen
  }
}

TEST_F(RaceVoyageTest, ALostLevelTakesTheShipBackToThePier) {
  voyage.Start([] {});
  WinLevels(2);
  // Marks the way to 2 as shown, so the next way starts from there.
  voyage.OnWaysSeen();
  // The default stake stands in for an empty optional, which then fails the comparison instead of
  // being read.
  EXPECT_EQ(voyage.AtStake().value_or(level::LevelStake{}).count, 2);
  LoseLevel();
  EXPECT_FALSE(voyage.AtStake());
  // A way holds where the ship was last seen, where it is now, and whether it fell back in
  // between. Without the flag, the {2, 2} below would look like a ship that had not moved at all.
  EXPECT_EQ(voyage.Ways()[0], (BoatWay{2, 0, true}));
  WinLevels(2);
  EXPECT_EQ(voyage.Ways()[0], (BoatWay{2, 2, true})) << "back, and on again";
  voyage.OnWaysSeen();
  EXPECT_EQ(voyage.Ways()[0], (BoatWay{2, 2, false}));
  EXPECT_EQ(user().RaceVoyageEventDown, 1);
  // The first of these two losses costs two levels and is counted; the second finds the ship at 0
  // and isn't.
  LoseLevel();
  LoseLevel();
  EXPECT_EQ(user().RaceVoyageEventDown, 2) << "at the pier there is nothing to lose";
}

TEST_F(RaceVoyageTest, WhoWinsHisLastLevelIsFirstWhateverTheOthersDidMeanwhile) {
  voyage.Start([] {});
  WinLevels(2);
  // Two days are enough for a rival to arrive, as a later test shows. The state is still
  // enGamePlay here, so the check falls in the middle of the player's row of wins.
  user().FixAppTime(user().AppTime.Get().AddSeconds(2 * 86400));
  Check();
  WinLevels(1);
  EXPECT_EQ(voyage.Progress().step, RaceStep::Decided);
  EXPECT_EQ(voyage.Progress().place, 1);
}

TEST_F(RaceVoyageTest, AWrongDateNeitherBeginsNorDecidesARace) {
  const DateTime now = user().AppTime;
  user().AppTimeIsValid = false;
  EXPECT_FALSE(voyage.Start([] {}));
  user().FixAppTime(now);
  ASSERT_TRUE(voyage.Start([] {}));
  user().AppTimeIsValid = false;
  // The date alone would let a rival arrive, but it isn't confirmed, so the race must go on. One
  // win is short of the goal of 3 and decides nothing either.
  user().AppTime = now.AddSeconds(2 * 86400);
  WinLevels(1);
  EXPECT_EQ(voyage.Progress().step, RaceStep::Running);
}

TEST_F(RaceVoyageTest, ALevelThatIsWonAfterTheEndBringsNothingToTheIcon) {
  voyage.Start([] {});
  WinLevels(1);
  GoTo(ENState::enGamePlay);
  // Without SyncTempData the win isn't booked yet: the icon can already count it while the race
  // doesn't.
  voyage.SyncRealData();
  EXPECT_EQ(voyage.CurrentCollectNum(), 1);
  user().FixAppTime(user().AppTime.Get().AddSeconds(5 * 86400));
  Check();
  voyage.SyncRealData();
  EXPECT_EQ(voyage.CurrentCollectNum(), 0);
}

// A frame, too: he has it by then, and a second one would be coins.
TEST_F(RaceVoyageTest, APrizeLooksTheSameAfterAnotherStart) {
  rewards::RewardList won;
  // The third race is the one that matters: its result isn't marked as seen, so its prize can
  // still be asked for after the new start.
  for (int race = 0; race < 3; ++race) {
    data.raceResult->place = 0;
    voyage.Start([] {});
    WinLevels(voyage.Goal());
  }
  const int prize = data.raceResult->prize;
  won = voyage.RewardsOf(prize);
  // With coins alone the comparison below would hold in any case and prove nothing.
  ASSERT_TRUE(std::ranges::any_of(won, [](const auto& each) { return !each.IsCoin(); }));
  StartAnew();
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_EQ(voyage.RewardsOf(prize), won);
}

TEST_F(RaceVoyageTest, ItsEndIsSeenOnceItsPicturesAreThere) {
  voyage.Start([] {});
  // Taken away after the start, so the race itself can run and just its end has to wait.
  tests::MissingPictures pictures{{"racevoyageactivity"}};  // after an update of the game
  WinLevels(3);
  GoTo(ENState::enMain);
  Wait(2);
  EXPECT_FALSE(UICtrlRaceVoyageStage::UICtrl());
  pictures.canCome = true;
  voyage.IsOpen();  // whoever asks begins the download anew
  Wait(2);
  EXPECT_TRUE(UICtrlRaceVoyageStage::UICtrl());
}

TEST_F(RaceVoyageTest, ARivalThatArrivesEndsTheRaceAndTheStageIsTriedAgain) {
  voyage.Start([] {});
  Pass(2 * 86400);
  ASSERT_EQ(voyage.Progress().step, RaceStep::Decided);
  EXPECT_GT(voyage.Progress().place, 1);
  const auto rows = voyage.Progress().rows;
  // Two days may be long enough for several rivals, but the race ends with the first to arrive, so
  // the others must stand below the goal.
  EXPECT_EQ(std::ranges::count(rows, voyage.Goal(), &RaceStanding::score), 1) << "there is one winner";
  ASSERT_TRUE(UICtrlRaceVoyageStage::UICtrl());
  voyage.TakeResult(false);
  voyage.Start([] {});
  EXPECT_EQ(voyage.Progress().stage, 1);
}

// Not taken in time, with a phone that was offline, and closed again and again.
TEST_F(RaceVoyageTest, WhatWasWonIsPaidOnceWhateverBecomesOfTheEvent) {
  const int coins = user().Gems;
  voyage.Start([] {});
  phone.isOnline = false;
  // One more than the goal of 3, yet offline the race isn't decided by reaching it.
  WinLevels(4);
  EXPECT_EQ(voyage.Progress().step, RaceStep::Running);
  Pass(5 * 86400);
  phone.isOnline = true;
  for (int start = 0; start < 4; ++start) {
    // The starts come after 5 seconds, 5 seconds, 28 days and 5 seconds, so the prize has to
    // survive both quick restarts and the change to another run, and still be paid a single time.
    Pass(start == 2 ? 28 * 86400 : 5);  // another run begins
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  }
  EXPECT_EQ(user().Gems, coins + CoinsOf(2401));
}

TEST_F(RaceVoyageTest, EachOfManyRacesPaysOnceThoughTheGameIsKilled) {
  // The same moment as in the fixture. A new start takes its time from the device, so a real clock
  // would carry the races out of the event.
  const core::StoppedClock device(DateTime(2026, 2, 23, 12, 0, 0, core::DateTimeKind::Utc));
  const auto mayStartAnew = [] {
    if (RandomRange(0, 3) > 0) return;
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  };
  int coins = user().Gems;
  for (int race = 0; race < 40; ++race) {
    ASSERT_TRUE(voyage.Start([] {}));
    // Read before the race is played, because a win leads on to the next stage, whose prizes
    // differ.
    const int prize = voyage.PrizesOfPlaces().front();
    mayStartAnew();
    while (voyage.Progress().step == RaceStep::Running) {
      // A loss undoes the whole row, so a race may take many levels, with a possible new start
      // after each.
      RandomRange(0, 5) == 0 ? LoseLevel() : WinLevels(1);
      mayStartAnew();
    }
    if (voyage.Progress().place == 1) coins += CoinsOf(prize);
    data.raceResult->place = 0;  // seen
    mayStartAnew();
  }
  // Pays what the last race may still have pending before the coins are compared.
  StartAnew();
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_EQ(user().Gems, coins);
}

TEST(RaceVoyageRoundTest, EveryWayLeadsToTheGoalAndNotBefore) {
  for (int i = 0; i < 2000; ++i) {
    const int goal = RandomRange(1, 8), length = RandomRange(1, 30);  // also shorter than the goal
    const std::vector<int> way = DrawVoyage(length, goal, RandomRange(0, 2));
    // A way needs at least one step for each level of the goal: length 3 with goal 7 gives 7
    // steps.
    ASSERT_EQ(int(way.size()), std::max(length, goal));
    for (size_t step = 0; step < way.size(); ++step) {
      // The goal is reached at the last step and at no other. For goal 3 and length 5 a valid way
      // is 1, 0, 1, 2, 3: up by one, or back to 0.
      EXPECT_EQ(way[step] == goal, step + 1 == way.size()) << testing::PrintToString(way);
      const int before = step > 0 ? way[step - 1] : -1;
      EXPECT_TRUE(step == 0 || way[step] == before + 1 || way[step] == 0) << testing::PrintToString(way);
    }
  }
}

TEST(RaceVoyageRoundTest, IsKeptAsAText) {
  RaceVoyageRound round;
  round.Begin({}, {{.Name = "Ada", .IsSeasonVip = true, .HeadIconId = 7, .BadgeId = -1}, {.Name = "Jun"}},
              1'800'000'000);
  // Moves one ship on, so that the text has to keep more than the state of a fresh round.
  round.Robots[1].GoOn();
  const std::string text = round.ToText();
  RaceVoyageRound read;
  read.ReadText(text, 0);
  EXPECT_EQ(read.ToText(), text);
  EXPECT_EQ(read.Robots[1].Face, round.Robots[1].Face);
  EXPECT_EQ(read.Robots[1].NextStepTime(), round.Robots[1].NextStepTime());
  read.ReadText("", 0);
  EXPECT_TRUE(read.Robots.empty()) << "the cloud hears of no ship before the first race";
}

TEST(RaceVoyageRoundTest, TableRowsThatNobodyCouldWinAreFound) {
  using config::GameTable::RaceVoyageTableAsset;
  const auto mistakesOf = [](RaceVoyageConfigData config) {
    RaceVoyageTableAsset = {};
    // The same configuration stands in the row twice, so one mistake is reported as 2.
    RaceVoyageTableAsset.Add({.StageID = 1, .ConfigList = {config, config}});
    return FindRaceVoyageMistakes().size();
  };
  EXPECT_EQ(mistakesOf({}), 0u);
  EXPECT_EQ(mistakesOf({.ConfigLevel = 0}), 2u);
  EXPECT_EQ(mistakesOf({.ConfigLevel = 9, .LevelL = 8}), 2u);
  RaceVoyageTableAsset = {};
  RaceVoyageTableAsset.Add({.StageID = 1, .ConfigList = {{}}});
  EXPECT_EQ(FindRaceVoyageMistakes().size(), 1u) << "the usual configuration is the second one";
  // The table is global; left filled, it would reach the tests that run after this one.
  RaceVoyageTableAsset = {};
}

// How often players of different skill win each stage. Run it with --gtest_also_run_disabled_tests.
TEST_F(RaceVoyageTest, DISABLED_SharesOfFirstPlaces) {
  constexpr int kRaces = 400;
  const struct {
    const char* name;
    int seconds, won, levels;  // of a level, percent at the first try, and levels in a session
  } players[] = {{"slow", 200, 55, 5}, {"ordinary", 130, 70, 6}, {"fast", 90, 85, 10}};
  for (const auto& player : players) {
    for (int stage = 1; stage <= 3; ++stage) {
      const RaceVoyageConfigData config =
          config::GameTable::RaceVoyageTableAsset.Lookup(stage)->ConfigList[1];
      int first = 0;
      for (int i = 0; i < kRaces; ++i) {
        // Twice the present time lies beyond any arrival, so the first rival compared below
        // replaces it.
        int64_t now = 1'800'000'000, arrival = now * 2;
        RaceVoyageRound round;
        round.Begin(config, std::vector<RacerFace>(size_t(RaceVoyageManager::GetNeedRobotCount(stage))), now);
        for (const RaceVoyageRobotInfo& ship : round.Robots) {
          if (ship.RobotId > 0)
            arrival = std::min(arrival, ship.TimeOfStep(int(ship.TheLevelPros.size()) - 1));
        }
        int inRow = 0;
        // Starts somewhere within a session, so the first break comes after a varying number of
        // levels: with 5 per session and a start at 3, two levels are played before the pause at
        // 5. The time is compared before a level, so one begun ahead of the arrival still counts,
        // even if it ends later.
        for (int level = RandomRange(0, player.levels); inRow < config.ConfigLevel && now < arrival;
             ++level) {
          if (level % player.levels == 0) now += RandomRange(2, 6) * 3600;
          // From 60 to 140 percent of the usual time: 120 to 280 seconds for the slow player.
          now += player.seconds * RandomRange(60, 140) / 100;
          inRow = RandomRange(0, 100) < player.won ? inRow + 1 : 0;
        }
        first += inRow == config.ConfigLevel;
      }
      std::cout << player.name << ", stage " << stage << ": " << first * 100 / kRaces << " %\n";
    }
  }
}

}  // namespace

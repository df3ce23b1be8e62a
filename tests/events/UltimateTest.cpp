// The ultimate race, between levels and in them.
#include "events/ultimate/UltimateManager.h"

#include "activities/TimeActivityControllerManager.h"
#include "config/level/LevelSource.h"
#include "config/posters/PosterBase.h"
#include "config/TableFormat.h"
#include "core/utils/Screen.h"
#include "events/ultimate/UltimateInLevel.h"
#include "level/LevelLoader.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"
#include "support/Player.h"

namespace {

using namespace events;
using board::Direction;
using core::DateTime;

// Runs here start on Fridays, and GoTo moves between them. The tables are loaded before it, since
// the controllers read the time against them.
struct UltimateTest : tests::Player {
  UltimateManager& race = UltimateManager::Instance();

  UltimateTest() {
    tests::LoadTables({"PosterUltimateTable", "TimeSyntaxActivityConfigTable"});
    user().MaxLevel = 31;
    GoTo(DateTime(2026, 3, 13, 9));  // a Friday
  }
  void GoTo(DateTime time) {
    user().AppTime = time;
    TimeActivityControllerManager::Instance().Init();
    // Four seconds of fixed updates are run in a loop without waiting, so that the controllers can
    // close an old run and open a new one.
    for (float passed = 0; passed <= 4; passed += core::Utils::GetFixedUnscaledDeltaTime())
      TimeActivityControllerManager::Instance().OnFixedUpdate();
  }
  static void Change(int num, int stage) {
    // The whole table is replaced by this single row, so the race has no other row to take its
    // numbers from.
    PosterUltimateTable table;
    table.Add({.ID = 1, .Num = num, .Stage = stage, .RewardGroups = {{{{2, 1}, {3, 2}, {4, 3}}}}});
    config::GameTable::PosterUltimateTableAsset = std::move(table);
  }
};

// ---------------------------------------------------------------- between levels

TEST_F(UltimateTest, LevelsWonInARowRaiseIt) {
  ASSERT_TRUE(race.IsRunning());
  const auto after = [&](const char* levels) {
    // A 'w' is a won level, any other letter a failed one. The lambda returns the level reached,
    // and an empty string just reads it.
    for (; *levels; ++levels)
      *levels == 'w' ? race.OnLevelEnds(LevelEnd::Won) : race.OnLevelEnds(LevelEnd::Failed);
    return user().CurrentUltimateLevel.Get();
  };
  EXPECT_EQ(after(""), 1);
  EXPECT_EQ(after("w"), 2);
  EXPECT_TRUE(race.IsRankChanged()) << "the banner shows it";
  // Two more wins from level 2 give 3, not 4: that is the top. The row of wins goes on counting.
  EXPECT_EQ(after("ww"), 3);
  EXPECT_EQ(race.GetUltimateCount(3), 7);
  EXPECT_EQ(user().UltimateContinuousLevel, 3);
  EXPECT_EQ(after("l"), 2);
  EXPECT_EQ(user().UltimateContinuousLevel, 0);
  // Two defeats from level 2, but it doesn't fall below 1 with this row of the table.
  EXPECT_EQ(after("ll"), 1);

  Change(8, 99);
  // With the changed row a single defeat takes everything, not one step, and level 0 is possible.
  EXPECT_EQ(after("wwl"), 0) << "some runs are harder";
  EXPECT_EQ(race.GetUltimateCount(0), 0);
  EXPECT_EQ(after("w"), 1);

  GoTo(DateTime(2026, 3, 16, 9));
  EXPECT_EQ(after("ww"), 1) << "it is over";
  GoTo(DateTime(2026, 3, 20, 9));
  // Set high on purpose: the run of the week after must put it back to 1.
  user().CurrentUltimateLevel = 3;
  GoTo(DateTime(2026, 3, 27, 9));
  EXPECT_EQ(after(""), 1) << "each run begins anew";
}

TEST_F(UltimateTest, ANewRowHoldsFromTheNextRunOn) {
  struct : config::RemoteTopics {
    engine::Json topic = engine::Json::Parse(R"({"event_config_id": 2})");
    const engine::Json* GetTopic(std::string_view name) override {
      return name == "poster-8is8thi3g" ? &topic : nullptr;
    }
  } topics;
  PosterUltimateTable table;
  table.Add({.ID = 1, .Num = 8});
  table.Add({.ID = 2, .Num = 12});
  config::GameTable::PosterUltimateTableAsset = std::move(table);
  config::RemoteTopics::SetCurrent(&topics);
  // The settings now name row 2 while a run is on. The run keeps row 1, whose Num is 8, and the
  // new row takes effect after the Monday on which it ends.
  race.PreLoadAfterLoopData();
  EXPECT_EQ(race.PosterCfg()->Num, 8);
  GoTo(DateTime(2026, 3, 16, 9));
  GoTo(DateTime(2026, 3, 20, 9));
  EXPECT_EQ(race.PosterCfg()->Num, 12);
  // The topics live on this test's stack, so the global pointer has to be cleared before they go.
  // The checks above are EXPECTs, which don't leave the test early.
  config::RemoteTopics::SetCurrent(nullptr);
}

TEST_F(UltimateTest, ARowWritesTheLengthOfItsGroupsOnce) {
  PosterUltimateTableData row{.ID = 4, .Num = 8, .RewardGroups = {{{{1, 2}, {3, 4}}}, {{{5, 6}, {7, 8}}}}};
  config::BinaryHelper out;
  row.Save(out);
  // Three single numbers, the count of groups, their common length, and two groups of two pairs: 3
  // + 1 + 1 + 8 = 13 numbers of four bytes. A length for each group would make 14.
  EXPECT_EQ(out.GetBytes().size(), 13 * 4u);
  config::BinaryHelper in(out.GetBytes());
  PosterUltimateTableData read;
  read.Load(in);
  EXPECT_EQ(read.RewardGroups[1].UltimageRewardDataList[0].TargetPriorityCount, 6);
  // Now the groups have 2 and 1 entries. One shared length can't describe both, so saving must
  // refuse.
  row.RewardGroups[1].UltimageRewardDataList.pop_back();
  EXPECT_THROW(row.Save(out), config::DataError);
}

// ---------------------------------------------------------------- energy

TEST(UltimateEnergyTest, WhatIsTooMuchFillsTheNextBar) {
  for (const bool isLimited : {false, true}) {
    UltimateEnergy energy(10, isLimited);
    energy.SetCount(9.5f);
    // Energy is collected first and added to the bar on arrival, two separate steps. Here 9.5 + 1
    // = 10.5 goes over the limit of 10.
    energy.Arrive(energy.Collect(1));
    ASSERT_TRUE(energy.TryFire());
    energy.IsWaiting = true;
    // Firing takes 10 and leaves 0.5; a limited bar drops the rest.
    EXPECT_FLOAT_EQ(energy.Count(), isLimited ? 0 : 0.5f);
    for (int i = 0; i < 10; ++i) energy.Arrive(energy.Collect(1));
    EXPECT_FALSE(energy.TryFire()) << "one after the other";
    energy.IsWaiting = false;
    // The ten pieces collected meanwhile fill the unlimited bar to 10.5, so it fires again. The
    // limited one gained too little while it waited.
    EXPECT_EQ(energy.TryFire(), !isLimited);
  }
}

TEST(UltimateEnergyTest, AColourBombFillsOneBarAtMost) {
  struct {
    float before;
    int made;
    float each;
  } const cases[] = {{6, 8, 0.5f}, {6, 3, 1}, {10, 5, 0}, {12, 5, 0}};
  // From 6 there is room for 4: eight pieces share it at 0.5 each, while three pieces give their
  // usual 1. At 10 or 12 there is no room, and the share is 0, not less.
  for (const auto& [before, made, each] : cases) {
    UltimateEnergy energy(10, false);
    energy.SetCount(before);
    // The pieces must be recorded before the end of the compose, where the room is divided among
    // them.
    for (int i = 0; i < made; ++i) energy.AddRecordTileds(i);
    energy.OnUltimateSameColorComposeEnd();
    for (int i = 0; i < made; ++i) EXPECT_FLOAT_EQ(energy.Collect(i), each) << before << " " << made;
    // Nothing has arrived here, so the bar counts as full by what is on its way as well: 6 + 8 *
    // 0.5 = 10, but 6 + 3 = 9.
    EXPECT_EQ(energy.IsFull(), made > 3);
    EXPECT_EQ(energy.Collect(0), 1) << "each of them once";
  }
}

// ---------------------------------------------------------------- in a level

constexpr const char* kLawn =
    "moves 20\ntarget grass\ncolors red green blue yellow purple\nboard\n"
    "  . . . H . . .\n  . . . . . . .\n  . V . . . B .\n  . . . . . . .\n"
    "  , , , , , , ,\n  , , , , , , ,\n  , , , , , , ,\n";

// The lawns have grass as their single target, so the first entry is the one to read.
int GrassLeft(tests::BoardGame& game) { return game.Level().TargetDataList->front().needCollect; }

TEST_F(UltimateTest, AFullBarStrikesWhatTheLevelWants) {
  Change(1, 0);
  const auto play = [](tests::BoardGame& game) {
    game.Tap(0, 3);
    EXPECT_TRUE(game.Rest());
    EXPECT_EQ(game.Faults(), "");
    return GrassLeft(game);
  };
  int before = 0, struck = 0;
  {
    // The same board, seed and tap are used again below with the race off, so the strike is what
    // makes the difference. The block ends this game before the other begins.
    tests::BoardGame game(kLawn, 4);
    ASSERT_TRUE(UltimateInLevel::Instance().IsOn());
    before = GrassLeft(game);
    struck = play(game);
    EXPECT_EQ(UltimateInLevel::Instance().FiredCount(), 1);
    EXPECT_EQ(UltimateInLevel::Instance().Energy().Count(), 0);
  }
  user().CurrentUltimateLevel = 0;
  tests::BoardGame game(kLawn, 4);
  EXPECT_FALSE(UltimateInLevel::Instance().IsOn());
  EXPECT_LT(struck, play(game));
  EXPECT_LT(struck, before);
}

// The rocket fills the bar and clears the first board, whether that is seen before the bar is full or after it.
TEST_F(UltimateTest, ABoardThatIsClearedLeavesTheStrikesToTheNext) {
  constexpr const char* kTwoLawns =
      "moves 20\ntarget grass\ncolors red green blue yellow purple\nboard\n"
      "  . . . . .\n  . . . . .\n  , , H , ,\n  . . . . .\n\n"
      "next\ntarget grass\nboard\n"
      "  . . . . .\n  . . . . .\n  , , , , ,\n  , , , , ,\n";
  Change(1, 0);
  tests::BoardGame game(kTwoLawns, 4);
  game.Tap(2, 2);
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Level().UnlockMapIndex, 1);
  EXPECT_EQ(UltimateInLevel::Instance().FiredCount(), 1);
  // The second board has two rows of five grass cells. Fewer than 10 left means that the strike
  // landed there and wasn't spent on the cleared board.
  EXPECT_LT(GrassLeft(game), 10);
  EXPECT_TRUE(game.Level().IsReady());
  EXPECT_EQ(game.Faults(), "");
}

TEST_F(UltimateTest, AHousesLevelIsNoneOfIts) {
  level::LevelManager& level = level::LevelManager::Instance();
  for (const auto& [number, isOn] : {std::pair(12, true), {700001, false}}) {
    tests::LoadBoardTables();
    level.SetLevel(level::MakeLevel(config::ParseLevel(kLawn), number));
    ASSERT_TRUE(level.PrepareGame(1));
    EXPECT_EQ(UltimateInLevel::Instance().IsOn(), isOn) << number;
    // Leaves the level before the next one is set, so that the second number starts from a fresh
    // game.
    level.OnQuit(false);
  }
}

TEST_F(UltimateTest, TheSameMovesGiveTheSameGame) {
  Change(2, 0);
  const auto play = [](int stepsEach, bool isCutOff) {
    tests::BoardGame game(kLawn, 11, {.stepsEach = stepsEach});
    std::string played;
    for (int i = 0; i < 8 && game.Level().IsReady(); ++i) {
      // Leaves the game and resumes it before each move, so the energy has to survive being saved.
      if (isCutOff) game.GoOn(game.Leave());
      const board::MatchTipsData move = level::MachinePlayer().Choose(game.Level());
      if (!move.Orign) break;
      level::MachinePlayer::Play(game.Level(), move);
      EXPECT_TRUE(game.Rest());
      // Records board, grass and energy after every move, so that a difference shows even if the
      // last boards happen to agree.
      played += game.Picture() + std::to_string(GrassLeft(game)) + " " +
                std::to_string(UltimateInLevel::Instance().Energy().Count()) + "\n";
    }
    return played;
  };
  const std::string played = play(1, false);
  // Neither the number of steps taken at once nor an interruption may change the outcome.
  EXPECT_EQ(play(3, false), played);
  EXPECT_EQ(play(0, false), played);
  EXPECT_EQ(play(1, true), played);
}

TEST(UltimateFlightsTest, StrikesTakeTheirTimeFromTheWay) {
  // At a tenth of a second for each unit, these ways would take 0.05, 0.2 and 0.9 seconds. The
  // shortest is raised to 0.1 and the longest held at 0.4.
  EXPECT_FLOAT_EQ(UltimateCrushFlyBehaviour::FlyTime(0.5f), 0.1f);
  EXPECT_FLOAT_EQ(UltimateCrushFlyBehaviour::FlyTime(2), 0.2f);
  EXPECT_FLOAT_EQ(UltimateCrushFlyBehaviour::FlyTime(9), 0.4f);
}

}  // namespace

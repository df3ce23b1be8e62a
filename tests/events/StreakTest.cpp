// Levels won in a row: the rank that they bring, the special pieces on the next board, and what is seen of it.
#include "events/streak/StreakActivityManager.h"

#include "activities/TimeActivityControllerManager.h"
#include "core/utils/Screen.h"
#include "events/streak/StreakWindows.h"
#include "home/GameEntryManager.h"
#include "support/BoardGame.h"
#include "support/Player.h"
#include "support/ProbeState.h"
#include "support/Windows.h"

namespace {

using namespace events;
using app::ENState;
using config::LevelGroupType;
using core::DateTime;
using home::GameEntryManager;

// Drives the streak by a clock set by hand and by reported level ends. The probe states are put in
// place before the first switch to the main state, and the tables, level and date are set before
// the controllers are initialised.
struct StreakTest : tests::PlayerData, tests::Windows {
  StreakActivityManager& streak = StreakActivityManager::Instance();
  std::string states;

  StreakTest() {
    tests::LoadTables({"StreakTable", "TimeSyntaxActivityConfigTable"});
    for (ENState state : {ENState::enMain, ENState::enGamePlay}) tests::ProbeState::Put(state, states);
    app::AppStateManager::Instance().SwitchState(ENState::enMain);
    user().MaxLevel = 30;
    GoTo(DateTime(2026, 3, 2, 8));  // a Monday
    TimeActivityControllerManager::Instance().Init();
    Check();
  }
  ~StreakTest() override {
    app::AppStateManager::Instance().Clear();
    GameEntryManager::Instance().LastGameType = LevelGroupType::enNone;
    config::GameTable::StreakTableAsset = {};
    config::GameTable::TimeSyntaxActivityConfigTableAsset = {};
    // Comes after the tables are emptied, so the controllers are set up from nothing and the next
    // test doesn't inherit this timetable.
    TimeActivityControllerManager::Instance().Init();
  }
  void GoTo(DateTime time) { user().AppTime = time; }
  static void Check() {  // a few seconds of the timetable
    // Runs the updates for a little over four seconds of game time without waiting for them. At a
    // step of 0.02 that would be about 200 calls.
    for (float passed = 0; passed <= 4; passed += core::Utils::GetFixedUnscaledDeltaTime())
      TimeActivityControllerManager::Instance().OnFixedUpdate();
  }
  // Replaces the whole table, so the given row is the only group there is.
  void SetGroup(StreakData group) {
    StreakTable table;
    table.Add(group);
    config::GameTable::StreakTableAsset = std::move(table);
  }
};

TEST_F(StreakTest, WinsRaiseTheRankAndALossTakesIt) {
  EXPECT_EQ(streak.StreakRank(), 1) << "the first win is given";
  // The run starts at 1, so two wins reach 3, and the third win stays there because 3 is the top
  // rank.
  for (int rank : {2, 3, 3}) {
    streak.OnLevelEnds(LevelEnd::Won);
    EXPECT_EQ(streak.StreakRank(), rank);
  }
  EXPECT_TRUE(streak.CurrentStageIsMaxStage());
  GameEntryManager::Instance().LastGameType = LevelGroupType::enMiniGames;
  app::AppStateManager::Instance().SwitchState(ENState::enGamePlay);
  // This loss ends a small game, so the rank of 3 has to survive it. The same call further down,
  // with a default level as the last game, takes the rank.
  streak.OnLevelEnds(LevelEnd::Failed);
  app::AppStateManager::Instance().SwitchState(ENState::enMain);
  EXPECT_TRUE(streak.IsOpen()) << "home after a small game shows it";
  GameEntryManager::Instance().LastGameType = LevelGroupType::enDefaultLevel;
  EXPECT_EQ(streak.StreakRank(), 3) << "a level aside doesn't count";

  streak.OnLevelEnds(LevelEnd::Failed);
  // A loss leads to 0 and not back to 1: the win that is given at the start isn't given again
  // within the run.
  EXPECT_EQ(streak.StreakRank(), 0);
  EXPECT_TRUE(streak.IsRankChanged()) << "the banner shows it";
  // A win first, so there is a streak for the closed game to take.
  streak.OnLevelEnds(LevelEnd::Won);
  streak.OnLevelEnds(LevelEnd::GameClosed);
  EXPECT_FALSE(streak.IsRankChanged()) << "a level left with the game is lost silently";
}

TEST_F(StreakTest, EachRunBeginsWithOneUnlessTheStreakGoesOnForever) {
  for (bool isAlways : {false, true}) {
    SetGroup({.ID = 1, .IsAlways = isAlways});
    user().StreakRewardCurState = 3;
    GoTo(user().AppTime.Get().AddDays(5));  // Saturday
    Check();
    EXPECT_FALSE(streak.IsOpen());
    // Reported while the event is closed, so it must not count. The case that goes on forever
    // proves it: the rank is still 3 on Monday, where a counted loss would have left 0.
    streak.OnLevelEnds(LevelEnd::Failed);
    GoTo(user().AppTime.Get().AddDays(2));
    Check();
    ASSERT_TRUE(streak.IsOpen());
    EXPECT_EQ(streak.StreakRank(), isAlways ? 3 : 1);
  }
}

TEST_F(StreakTest, SpecialPiecesStandOnTheNextBoard) {
  for (int rank : {0, 1, 2, 3}) {
    // Is set before the game is built, because the pieces are placed as the board is made.
    user().StreakRewardCurState = rank;
    tests::BoardGame game(tests::PlainLevel("g b r y g\nr r g r b\ny b y b g\n. . . . .\n. . . . .\n"));
    const std::string picture = game.Picture();
    const auto count = [&](const char* letters) {
      // strchr also finds the zero that ends the letters, so a zero character in the picture would
      // be counted without the second condition.
      return std::ranges::count_if(picture, [&](char c) { return std::strchr(letters, c) && c; });
    };
    // The count is compared with a truth value, so it must be exactly one or none. Rank 2 gives
    // one H or V, one S and one B, but no C.
    EXPECT_EQ(count("HV"), rank > 0) << picture;
    EXPECT_EQ(count("S"), rank > 0) << picture;
    EXPECT_EQ(count("B"), rank > 1) << picture;
    EXPECT_EQ(count("C"), rank > 2) << picture;
  }
}

TEST_F(StreakTest, TheBannerGoesOnFromWhatThePlayerHasSeen) {
  engine::Node* place = engine::Node::Create("Place", engine::Scene::Find("UIRoot/CanvasMain"));
  engine::RectTransform::Ensure(*place).SetSize({1000, 300});
  // Raises the rank from 1 to 2 before the banner opens, so the banner has an old value to start
  // from.
  streak.OnLevelEnds(LevelEnd::Won);
  home::UICtrlBuffBannerActivityBase* banner = UICtrlBuffBannerStreak::OpenChildUI(place);
  // Refers to the view's own field, so the second look below reads the text as it is by then.
  const auto& count = static_cast<UIViewBuffBannerStreak*>(banner->View())->StreakProgress_txt;
  EXPECT_EQ(*count->text, "1/3");
  banner->OnParentOpenAnimationEnd();
  // The change counts as seen as soon as the opening ends, while the text takes up to 1.2 seconds
  // more to reach "2/3".
  EXPECT_FALSE(streak.IsRankChanged()) << "he may tap on at once";
  Wait(1.2f);
  EXPECT_EQ(*count->text, "2/3");
}

}  // namespace

// The tennis duel: three courts, the retry, and how strong the opponent becomes.
#include "events/tennisduel/TennisDuelManager.h"

#include "activities/TimeActivityControllerManager.h"
#include "analytics/ReportListener.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "core/utils/Random.h"
#include "events/tennisduel/TennisDuelWindows.h"
#include "level/LevelManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "support/BoardGame.h"
#include "support/Content.h"
#include "support/Phone.h"
#include "support/RacePlayer.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace {

using namespace events;
using core::DateTime;

// A test starts a duel, scores through WinLevel and moves the clock past the end through Pass; the
// result is then read from Progress. The clock is set before Begin, so the run opens on that
// Monday.
struct TennisDuelTest : tests::TimedEvents {
  tests::Phone phone;
  tests::Topics settings{tests::ReadContent("settings/RemoteTopics.json")};
  level::LevelManager& level = level::LevelManager::Instance();
  TennisDuelManager& duel = TennisDuelManager::Instance();
  TennisDuelPosterData& data = TennisDuelPosterData::Instance();

  TennisDuelTest()
      : TimedEvents({"GlobalConfigTable", "HeadIconChooseTable", "RobotHeadIconTable", "RewardTable",
                     "BoostProductTable"}) {
    user().MaxLevel = 40;
    user().FixAppTime(DateTime(2026, 3, 23, 12));  // a Monday
    Begin();
  }

  void WinLevel(int bombed, int movesLeft) {
    // Comes first, since the score and the moves set next belong to the level that begins here.
    // The two syncs then settle the level as won with these values.
    duel.OnLevelBegins();
    user().TennisDuel_CurreltLevelScore = bombed;
    level.SetCurrentLevelLimit(movesLeft);
    duel.SyncRealData();
    duel.SyncTempData();
  }
  void Play(bool isWon) {
    ASSERT_TRUE(duel.Start([] {}));
    // 9000 is far more than the opponent reaches, so the win doesn't depend on chance. Without a
    // won level the player ends second.
    if (isWon) WinLevel(9000, 0);
    // Half an hour and one second, which takes the duel past its end.
    Pass(1801);
    EXPECT_EQ(duel.Progress().place, isWon ? 1 : 2);
    data.raceResult->place = 0;  // seen
  }
  static void WaitForTomorrow() {
    Pass(24 * 3600);
    for (int second = 0; second < 3; ++second) Check();  // it closes, and opens anew
  }
  int OwnScore() {
    // The rows are kept in a variable because the iterator found in them must not outlive them.
    // The player's own row has to be among them, so a duel must have been started.
    const auto rows = duel.Progress().rows;
    return std::ranges::find(rows, true, &RaceStanding::isSelf)->score;
  }
  static void Pass(int seconds) {
    // Moving the clock alone decides nothing; the check after it lets the event notice the new
    // time.
    user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
    Check();
  }
};

TEST_F(TennisDuelTest, LeadsOverThreeCourtsWithOneRetry) {
  Play(true);
  EXPECT_EQ(duel.Progress().stage, 2);
  // The day's first defeat: the court stays 2, and the event stays open for the retry.
  Play(false);
  EXPECT_TRUE(duel.IsOpen()) << "one retry";
  EXPECT_EQ(duel.Progress().stage, 2) << "on the same court";
  Play(true);
  EXPECT_EQ(duel.Progress().stage, 3);
  // The retry has been used, so this defeat closes the event although court 3 was reached. The
  // next day starts again from court 1.
  Play(false);
  EXPECT_FALSE(duel.IsOpen()) << "until tomorrow";
  WaitForTomorrow();
  EXPECT_TRUE(duel.IsOpen());
  EXPECT_EQ(duel.Progress().stage, 1);
}

TEST_F(TennisDuelTest, AGiftDoesntWaitForAnotherVisitAsALostDuelMay) {
  // The defeat comes first and must leave the page closed; the win has to open it under the same
  // conditions.
  for (const bool isWon : {false, true}) {
    SCOPED_TRACE(isWon);
    ASSERT_TRUE(duel.Start([] {}));
    Wait(1);
    ui::GUIManager::Instance().CloseAllUI();  // the gift for joining
    if (isWon) WinLevel(9000, 0);
    ui::AutoPopConfig tapped;  // greetings wait from now on
    tapped.Id = 1 << 29;
    tapped.IsClickPoped = true;
    ui::AutoPopUIManager::Instance().OpenUI(tapped);
    user().FixAppTime(user().AppTime.Get().AddSeconds(1801));
    // The clock was moved without Pass, and the controllers are ticked directly, so the end of the
    // duel is noticed while the tapped window's entry is in force.
    activities::TimeActivityControllerManager::Instance().TickAtOnce();
    Wait(1);
    ASSERT_EQ(duel.HasPrize(), isWon);
    EXPECT_EQ(UICtrlTennisDuelMain::UICtrl() != nullptr, isWon);
    // Clears the result, so that the second round can start a new duel.
    duel.TakeResult(false);
  }
}

TEST_F(TennisDuelTest, FromTheCardOfALevelNothingLiesOverHisPrize) {
  ASSERT_TRUE(duel.Start([] {}));
  Wait(1);
  ui::GUIManager::Instance().CloseAllUI();  // the gift for joining
  config::LevelScriptable next;
  next.OpenLevel = 40;
  level.SetLevel(next);
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  WinLevel(9000, 0);
  Pass(1801);
  ASSERT_TRUE(duel.HasPrize());
  ASSERT_TRUE(activities::OpenFromLevelCard(duel));
  Wait(6);
  ASSERT_TRUE(UICtrlTennisDuelMain::UICtrl()) << "it comes by itself";
  Click("PlayBtn");
  Wait(3);
  // The box has to be on top and the duel's page gone, or something would lie over the prize.
  EXPECT_EQ(ui::GUIManager::Instance().GetTopUIName(), "UICtrlCommonBoxReward");
  EXPECT_FALSE(UICtrlTennisDuelMain::UICtrl());
}

TEST_F(TennisDuelTest, OfflineItSaysWhenTheWinnerIsKnown) {
  ASSERT_TRUE(duel.Start([] {}));
  Wait(1);
  ui::GUIManager::Instance().CloseAllUI();  // the gift for joining
  user().AppTimeIsValid = false;
  // Written straight into the time instead of through Pass, so the clock runs past the end while
  // it still counts as unconfirmed.
  user().AppTime = user().AppTime.Get().AddSeconds(1801);
  Check();
  duel.Open("icon");
  Wait(2);
  ASSERT_TRUE(UICtrlTennisDuelMain::UICtrl());
  // More than half an hour has passed, but without a valid time the duel isn't decided. The page
  // opens nevertheless, with a tip.
  EXPECT_EQ(duel.Progress().step, activities::RaceStep::Running);
  EXPECT_TRUE(ui::UICtrlCommonTips::UICtrl());
}

// As when the game was closed in a level, and settles it with the next start.
TEST_F(TennisDuelTest, WhoWasntAskedForIsKeptAsHeWas) {
  std::string kept = "the opponent";
  // This side was never loaded, so it has nothing to save. If it wrote its empty state, the stored
  // opponent would be lost.
  DuelSide<TennisDuelRobotBaseInfo>().Write(kept);
  EXPECT_EQ(kept, "the opponent");
}

TEST_F(TennisDuelTest, ALevelBeginsAfterTheTwoWereShown) {
  bool hasBegun = false;
  const auto begin = [&] { hasBegun = true; };
  // The answer false means that no page was shown. The callback isn't run either, as hasBegun is
  // still false further down.
  EXPECT_FALSE(UITennisDuelGameFight::ShowBeforePlay(begin)) << "no duel runs";
  ASSERT_TRUE(duel.Start([] {}));
  ASSERT_TRUE(UITennisDuelGameFight::ShowBeforePlay(begin));
  Wait(1);
  // After one second the two are still being shown; two seconds later the level must have begun.
  EXPECT_FALSE(hasBegun);
  Wait(2);
  EXPECT_TRUE(hasBegun);
}

TEST_F(TennisDuelTest, CountsWhatBombsReachAndMovesLeft) {
  ASSERT_TRUE(duel.Start([] {}));
  EXPECT_FALSE(duel.CheckIsShowSaveDialog());
  WinLevel(40, 7);
  // 40 for what was bombed and 35 for the 7 moves left, 5 each.
  EXPECT_EQ(OwnScore(), 75);
  user().TennisDuel_CurreltLevelScore = 12;
  // Now there are 12 points to lose by leaving; before the level there were none, and nothing was
  // asked.
  EXPECT_TRUE(duel.CheckIsShowSaveDialog());
  StartAnew();
  // The order of a new start: the level is ended as cut off, then the login settles it. The 12
  // points must not be added, which would make 87.
  duel.OnLevelEnds(LevelEnd::GameClosed);
  duel.LoginCompensation();
  EXPECT_EQ(OwnScore(), 75) << "both sides are kept, and a level cut off is lost";
}

TEST_F(TennisDuelTest, ALollipopThatIsLeftCountsOnce) {
  ASSERT_TRUE(duel.Start([] {}));
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng {26} r g b\nb y r g b\ny r g b y\n"));
  WinLevel(0, 0);
  // The board has 4 rows of 5 cells, and without the lollipop 19 remain. A lollipop that is left
  // counts a quarter of them, and the whole-number division gives 4.
  EXPECT_EQ(OwnScore(), 19 / 4);
  // The level is won and its lollipop already counted. When it goes off now, its pieces must not
  // score a second time.
  level.State = board::CurLevelState::Win;
  game.Tap(1, 1);
  game.Rest();
  EXPECT_EQ(user().TennisDuel_CurreltLevelScore, 0);
}

TEST_F(TennisDuelTest, BombsScoreInLevelsButNotInAHouse) {
  ASSERT_TRUE(duel.Start([] {}));
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng b r g b\nb y r g b\ny r g b y\n"));
  const auto bomb = [&] {
    core::EventDispatcher::Notify(board::event::LollipopBegins, 0, &game.At(1, 1));
    // One bomb reaches its pieces in two steps, 3 and then 2, which must add up to 5.
    for (const int pieces : {3, 2})
      core::EventDispatcher::Notify(board::event::LollipopReaches, 0, pieces, pieces);
    core::EventDispatcher::Notify(board::event::LollipopEnds);
    return user().TennisDuel_CurreltLevelScore.Get();
  };
  EXPECT_EQ(bomb(), 5);
  level.OpenLevel = 700801;
  // The second bomb goes off in a house's level, so the score stays at 5 instead of rising to 10.
  EXPECT_EQ(bomb(), 5);
}

TEST_F(TennisDuelTest, OfTwoLollipopsAtWorkBothScoreToTheirEnd) {
  using core::EventDispatcher;
  ASSERT_TRUE(duel.Start([] {}));
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng b r g b\nb y r g b\ny r g b y\n"));
  duel.OnLevelBegins();
  // Both begin before either ends, so a plain yes or no for "a lollipop is at work" would not be
  // enough.
  for (const int row : {1, 2}) EventDispatcher::Notify(board::event::LollipopBegins, 0, &game.At(row, 1));
  const auto reach = [] {
    EventDispatcher::Notify(board::event::LollipopReaches, 0, 1, 1);
    EventDispatcher::Notify(board::event::LollipopEnds);
    return user().TennisDuel_CurreltLevelScore.Get();
  };
  EXPECT_EQ(reach(), 1);
  EXPECT_EQ(reach(), 2);
  // Both have ended by now, so a third reach adds nothing. The second one still had to count after
  // the first had ended.
  EXPECT_EQ(reach(), 2);
}

TEST_F(TennisDuelTest, OpponentsFollowThePlayersResults) {
  const auto levels = [] { return user().TennisDuel_StageDifficultyList.Get(); };
  user().TennisDuel_PersonalEventLoop = 1;
  Play(true);
  // Each court has its own difficulty, and the opponents become harder from court to court.
  EXPECT_EQ(levels(), (std::vector{0, 1, 2}));
  for (int stage = 2; stage <= 3; ++stage) Play(true);
  WaitForTomorrow();
  Play(false);
  // All three courts were won the day before, so each difficulty is one higher than {0, 1, 2}.
  EXPECT_EQ(levels(), (std::vector{1, 2, 3})) << "after the last court was won";
  EXPECT_EQ(user().TennisDuel_CurrentLevel, 1);
  Pass(27 * 24 * 3600);
  for (int second = 0; second < 3; ++second) Check();
  Play(false);
  // Since the raise no court was won, so the list falls back by one step.
  EXPECT_EQ(levels(), (std::vector{0, 1, 2})) << "after none was won";
}

TEST_F(TennisDuelTest, AsksAsOftenAsItsSettingsSay) {
  TennisDuelPopupConfig& config = data.popup_config;
  config.daily_popup_limit = 2;
  config.interval_levels = 3;
  std::string asked;
  for (int win = 1; win <= 9; ++win) {
    const int before = data.invitedToday;
    WinLevel(0, 0);
    Check();
    // An invitation left open could keep the next one from coming.
    ui::GUIManager::Instance().CloseAllUI();
    if (data.invitedToday > before) asked += std::to_string(win);
  }
  // The first comes after win 2, the next three wins later after win 5. Win 8 would be due, but
  // the limit of two a day holds it back.
  EXPECT_EQ(asked, "25");
}

// From which place each page was opened, and each duel begun.
struct DuelReports : analytics::ReportListener {
  std::string told;
  void OnReport(std::string_view, const analytics::Parameters& parameters) override {
    for (const auto& [name, value] : parameters) {
      if (name == "page_from" || name == "start_from") told += value + " ";
    }
  }
  // Empties the text as it is read, so the next comparison sees just what was reported since.
  std::string Take() { return std::exchange(told, ""); }
};

TEST_F(TennisDuelTest, ReportsSayHowThePlayerCameThere) {
  TennisDuelPopupConfig& config = data.popup_config;
  // With nine a day and one level between them, the settings don't hold back the invitation at the
  // end of this test.
  config.daily_popup_limit = 9;
  config.interval_levels = 1;
  DuelReports reports;
  const auto closeAll = [] {
    ui::GUIManager::Instance().CloseAllUI();
    Wait(1);
  };
  duel.Open("icon");
  Wait(1);
  EXPECT_EQ(reports.Take(), "IconClick ");
  closeAll();
  ASSERT_TRUE(duel.Start([] {}, "game_start"));
  EXPECT_EQ(reports.Take(), "BannerClick ");
  Wait(1);
  closeAll();  // the gift for joining
  Pass(1801);
  EXPECT_EQ(reports.Take(), "EndPop ");
  duel.TakeResult(false);
  closeAll();
  // Drops what taking the result and closing the windows may have reported, so that the last check
  // sees the invitation alone.
  reports.Take();
  WinLevel(0, 0);
  Check();
  EXPECT_EQ(reports.Take(), "PopUp ");
}

TEST(TennisDuelSettingsTest, WhatMakesNoSenseGivesWayToTheUsual) {
  // Each setting is itself JSON inside a string. Three are unusable in different ways: an empty
  // list, no JSON at all, and one difficulty level where three are needed. The rules are valid but
  // incomplete.
  const tests::Topics topics(R"({"poster-91zj3j8e1": {"reward_config": "{\"reward_table_id\":[]}",
      "popup_config": "no JSON", "rule_config": "{\"daily_match_limit\":3}",
      "difficulty_config": "{\"difficulty_levels\":{\"0\":{\"robot_speed\":[120]}}}"}})");
  const Poster_TennisDuel& poster = Poster_TennisDuel::Instance();
  EXPECT_EQ(poster.Get<TennisDuelRewardConfig>("reward_config")->reward_table_id.List(), std::vector{1213});
  EXPECT_EQ(poster.Get<TennisDuelPopupConfig>("popup_config")->levels_passed_threshold, 2);
  // The incomplete set is replaced as a whole, not filled up: all three usual levels are back.
  EXPECT_EQ(poster.Get<TennisDuelDifficultyConfig>("difficulty_config")->difficulty_levels.Dict().size(), 3u);
  const auto rules = poster.Get<TennisDuelRuleConfig>("rule_config");
  // Valid settings are kept as they came, and a switch that they don't name is off.
  EXPECT_EQ(rules->daily_match_limit, 3);
  EXPECT_FALSE(rules->enable_adjustment) << "absent";
}

// How often players of different skill win each stage. Run it with --gtest_also_run_disabled_tests.
TEST_F(TennisDuelTest, DISABLED_SharesOfWonDuels) {
  constexpr int kDuels = 100, kBombed = 10;
  user().MaxLevel = 200;
  for (const auto& player : tests::kRacePlayers) {
    for (int stage = 0; stage < 3; ++stage) {
      int won = 0;
      for (int i = 0; i < kDuels; ++i) {
        // Every duel starts from the same state. Otherwise the result of the one before would
        // change the court, the retry or the opponent's strength, and the shares would not be
        // comparable.
        user().TennisDuel_ActivityStage = stage;
        user().TennisDuel_DuelState = int(TennisDuelState::Open);
        user().TennisDuel_DailyRetriedTimes = 0;
        user().TennisDuel_CurRoundDifficultyAlreadySet = false;
        user().TennisDuel_PersonalEventLoop = 1;
        duel.Start([] {});
        player.PlayUntilDecided(duel, [&](int factor) {
          // Drawn from 0 to twice the mean, so a player of skill 1 bombs about 10 for a factor of
          // 1.
          user().TennisDuel_CurreltLevelScore =
              factor * core::Utils::RandomRange(0, int(2 * kBombed * player.skill));
          level.SetCurrentLevelLimit(factor * core::Utils::RandomRange(2, 10));
        });
        won += duel.Progress().place == 1;
        data.raceResult->place = 0;
      }
      std::cout << player.name << ", stage " << stage + 1 << ": " << won * 100 / kDuels << " %\n";
    }
  }
}

}  // namespace

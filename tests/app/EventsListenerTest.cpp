// What the beginning and the end of a level mean for the player.
#include "app/EventsListener.h"

#include <gmock/gmock.h>

#include "analytics/ReportListener.h"
#include "app/AppEvents.h"
#include "app/LevelRecord.h"
#include "board/blockers/core/BlockerID.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "config/level/LevelScriptableData.h"
#include "db/DBManager.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "events/levelstreak/StreakNumData.h"
#include "home/GameEntryManager.h"
#include "level/EndOfLevel.h"
#include "level/LevelManager.h"
#include "level/RecordLevelData.h"
#include "level/statistics/CollectBlockHandler.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"
#include "support/Player.h"
#include "support/ReportsOf.h"
#include "support/TemporaryFolder.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using core::EventDispatcher;
using player::User;
using tests::ReportsOf;

struct HeardReports : analytics::ReportListener {
  void OnReportToTests(std::string_view event, double value) override {
    // Of the values for tests just those named vx_ are kept, written as 0 or, for anything else,
    // as 1. What goes to attribution is kept unfiltered in the same text, in the order of telling.
    if (event.starts_with("vx_")) told += std::string(event) + (value == 0 ? " 0, " : " 1, ");
  }
  void OnReportToAttribution(std::string_view event) override { told += std::string(event) + ", "; }
  std::string told;
};

// The managers are single instances that outlive a test, so the constructor begins by resetting
// and the destructor cleans up for the next one. The members, the listener among them, are built
// before the constructor's body, so they hear its EntryLevel.
struct EventsListenerTest : tests::Windows {
  EventsListenerTest() {
    engine::Preferences::Reload();
    User::Reset();
    db::DBManager::Instance().Start().Start();
    engine::Loop::RunUntil([] { return db::DBManager::Instance().IsOpen(); }, 10'000'000);
    // The order counts: the database is open before its connection is handed to the storage, and
    // the user is loaded after that.
    storage::StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
    user().Init().Start();
    engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 10'000'000);
    tests::LoadRewardTables();
    user().MaxLevel = 3;
    level.OpenLevel = 3;
    // Points into the fixture itself, so the destructor takes it back before data is gone.
    level.CurrentLevelScriptableData = &data;
    // The first try of level 3: tests below start with a LevelAttemptTime of 1 and a
    // vx_level_start already told.
    EventDispatcher::Notify(app::event::EntryLevel);
  }
  ~EventsListenerTest() override {
    ui::GUIManager::Instance().CloseAllUI();
    level.CurrentLevelScriptableData = nullptr;
    level.State = board::CurLevelState::None;
    level.IsStuck = false;
    level.OpenLevel = level.CollectCoin = 0;
    // Work still in the pool is finished while the storage and the database are open.
    engine::FinishPool();
    storage::StorageManager::Instance().Dispose();
    db::DBManager::Instance().OnDestroy();
    User::Reset();
    engine::Preferences::Reload();
  }
  static User& user() { return User::Instance(); }
  // The board has decided it.
  void Lose(bool isStuck = false) {
    // Does what the board does on a loss: the state comes first, and then the end of the level is
    // played far enough for its page to open.
    level.State = board::CurLevelState::Lose;
    level.IsStuck = isStuck;
    level::EndOfLevel(inLevel.Token()).Start();
    Step(2);
  }

  tests::TemporaryFolder folder;
  HeardReports services;
  config::LevelScriptableData data;
  level::LevelManager& level = level::LevelManager::Instance();
  app::EventsListener listener;
  engine::CancelSource inLevel;
};

TEST_F(EventsListenerTest, AWinOpensTheNextLevelAndPaysOnce) {
  user().FailedTimes = 2;
  const int coins = user().Gems;
  const auto parked = [] {
    return rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin);
  };
  level.CollectCoin = 7;
  static_cast<board::LevelContext&>(level).OnTargetCompleted();
  level::SettleWin();
  EXPECT_EQ(user().MaxLevel, 4);
  EXPECT_EQ(user().FailedTimes, 0);
  EXPECT_EQ(user().ContinueWinLevel, 1);
  EXPECT_EQ(user().DailySuccessTimes, 1);
  EXPECT_EQ(parked(), level.GetCurrentLevelCoinCount()) << "whatever becomes of the bonus";
  // The bonus raises the coins after the win was settled. The parked sum must then be the new
  // total, not the win's coins with the total on top of them.
  level.CollectCoin += 5;
  level::SettleBonus();
  EXPECT_EQ(parked(), level.GetCurrentLevelCoinCount());
  EXPECT_EQ(user().Gems, coins) << "until they land at home";
}

TEST_F(EventsListenerTest, ALossIsCountedAndItsPageOpens) {
  user().ContinueWinLevel = 5;
  Lose();
  EXPECT_EQ(user().MaxLevel, 3);
  EXPECT_EQ(user().TotalFailCount, 1);
  EXPECT_EQ(user().ContinueWinLevel, 0);
  EXPECT_EQ(home::GameEntryManager::Instance().LastGameState, home::EnLastGameState::Failed);
  EXPECT_TRUE(services.told.ends_with("Level_Failed, "));
  EXPECT_NE(ui::GUIManager::Instance().GetUI("UICtrlGameFailedNormal"), nullptr);
}

// The game was closed while a level was played.
TEST_F(EventsListenerTest, ALevelThatWasBrokenOffIsLostOnce) {
  home::GameEntryManager::Instance().EnterGame(config::LevelGroupType::enDefaultLevel);
  const int failures = user().MaxLevelFailCount();
  user().StreakNumAfterSpecifiedLevel = 4;
  // Settled twice, as if the game were started twice after the break: the second call must find
  // nothing left to count.
  level::SettleClosedGame();
  level::SettleClosedGame();
  EXPECT_EQ(user().MaxLevelFailCount(), failures + 1);
  EXPECT_EQ(user().StreakNumAfterSpecifiedLevel, 0);
  EXPECT_TRUE(boosters::ObstacleInfoGuideData::Instance().lastLevelFailed) << "its obstacles are explained";
}

// They add moves to the offer to go on; those with which a level helps are its own, too.
TEST_F(EventsListenerTest, FailuresAreThoseOfOneLevel) {
  user().CheckLastPlayingLevel();
  user().IngameBaseStepOffset = 5;
  level::SettleLoss(false);
  // The level is still 3, so the failure and the offset remain; with 4 opened below, both go back
  // to 0.
  user().CheckLastPlayingLevel();  // the same one again
  EXPECT_EQ(user().FailedTimes, 1);
  EXPECT_EQ(user().IngameBaseStepOffset, 5);
  level.OpenLevel = 4;
  user().CheckLastPlayingLevel();
  EXPECT_EQ(user().FailedTimes, 0);
  EXPECT_EQ(user().IngameBaseStepOffset, 0);
}

TEST_F(EventsListenerTest, AFailingReportHoldsUpNoEnd) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view, const analytics::Parameters&) override {
      // Thrown in the midst of the telling; the end of the level must go on to its page all the
      // same.
      throw std::runtime_error("offline");
    }
  } offline;
  Lose();
  EXPECT_NE(ui::GUIManager::Instance().GetUI("UICtrlGameFailedNormal"), nullptr);
}

TEST_F(EventsListenerTest, AnalyticsHearsHowTheLevelEnded) {
  struct : analytics::ReportListener {
    std::vector<std::string> told;
    void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
      told.push_back(std::string(event));
      for (const auto& [name, value] : parameters) {
        if (name == "status") told.back() += " " + value;
      }
    }
  } reports;
  // The listener came after the fixture's EntryLevel, so that game_start isn't among them. The
  // stuck board leaves the try open: entering again tells nothing, and a game_start follows only
  // after the loss.
  level::SettleStuckBoard();
  EventDispatcher::Notify(app::event::EntryLevel);  // the same try
  level::SettleLoss(true);
  EventDispatcher::Notify(app::event::EntryLevel);
  level::SettleBonus();
  EXPECT_THAT(reports.told, testing::ElementsAre("Game_Stuck", "game_end exit", "game_quit", "game_start",
                                                 "game_end complete"));
}

// The difficulty of the levels to come is foreseen by them, among others.
TEST_F(EventsListenerTest, TheReportsOfALevelLackNoValue) {
  struct : analytics::ReportListener {
    std::map<std::string, std::string> told;
    void OnReport(std::string_view, const analytics::Parameters& parameters) override {
      // insert keeps the first value of a name, so one that is empty at first counts as empty even
      // if a later report fills it.
      told.insert(parameters.begin(), parameters.end());
    }
  } reports;
  events::StreakNumData::Instance().streak_num = 4;
  // The booster is given before the level and spent within it, which is what booster_use tells.
  rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::Rockets, 1, "test");
  EventDispatcher::Notify(app::event::EntryLevel);
  rewards::BackpackManager::Instance().SpendDBBackpackItem(rewards::BoostProductId::Rockets, 1);
  level::SettleBonus();
  EXPECT_EQ(reports.told["streak_num"], "4");
  EXPECT_EQ(reports.told["booster_use"], "True");
  EXPECT_EQ(reports.told["icon_teamevents_show"], "empty");
  std::set<std::string> empty;
  for (const auto& [name, value] : reports.told) {
    if (value.empty()) empty.insert(name);
  }
  // No event of theirs is open, and a level of a test has no plan.
  EXPECT_THAT(
      empty, testing::ElementsAre("bottom_bar_show", "check_lagging_adjust_step", "check_leading_adjust_step",
                                  "daily_event_show", "drop_map_step", "enrichment_strategy", "expected_step",
                                  "game_start_extramoves_type", "icon_countactivity_show", "ischeck_adjust",
                                  "lagging_adjust_step", "leading_adjust_step", "lv_progress_curve",
                                  "lv_script_strategy", "real_expected_step"));
}

TEST_F(EventsListenerTest, AWonLevelIsToldAsItWasBeforeTheBonus) {
  ReportsOf reports("game_end");
  data.limit = 20;
  level.SetCurrentLevelLimit(8);
  level::SettleWin();
  // Stands for the bonus using up the moves before game_end is told. Counted only then, 0 would be
  // left and 20 used; as of the win it is 8 left and 20 - 8 = 12 used.
  level.SetCurrentLevelLimit(0);
  level::SettleBonus();
  EXPECT_EQ(reports.told.at(0)["game_remain_step"], "8");
  EXPECT_EQ(reports.told[0]["moves_use"], "12");
}

TEST_F(EventsListenerTest, AStartNamesTheBoostersThatWereChosen) {
  ReportsOf reports("game_start");
  level.SetCurrentLevelLimit(level.TotalMoves());
  user().SelectedBoostList = {rewards::BoostProductId::Rockets};
  EventDispatcher::Notify(app::event::EntryLevel);
  EXPECT_EQ(reports.told.at(0)["booster_firecrackerandrocket_use"], "1");
  EXPECT_EQ(reports.told[0]["booster_bomb_use"], "0");
}

TEST_F(EventsListenerTest, TheCoinsOfTenLevelsAreToldInOneSum) {
  ReportsOf reports("Coins_Gain");
  for (int number : {8, 9, 10}) {
    level.OpenLevel = number;
    // Set anew each time so that the three levels are worth the same. Levels 8 and 9 make one sum,
    // told with level 9, and 10 begins the next, which isn't told yet: hence one report with twice
    // a level's coins.
    level.CollectCoin = 7;
    level::SettleWin();
    level.CollectCoin += 5;
    level::SettleBonus();
  }
  ASSERT_EQ(reports.told.size(), 1u);
  EXPECT_EQ(reports.told[0]["game_current_level"], "9");
  EXPECT_EQ(reports.told[0]["coins"], std::to_string(2 * level.GetCurrentLevelCoinCount()));
}

TEST_F(EventsListenerTest, AStuckBoardIsNoNewTry) {
  EXPECT_EQ(user().LevelAttemptTime, 1);
  home::GameEntryManager::Instance().EnterGame(config::LevelGroupType::enDefaultLevel);
  Lose(true);
  EXPECT_FALSE(user().LastLevelIsFinish) << "whoever closes the game now has his life back";
  EXPECT_NE(ui::GUIManager::Instance().GetUI("UICtrlGameRestart"), nullptr);
  // Entering after a stuck board goes on with the same try; only the loss below makes the next
  // entry the second.
  EventDispatcher::Notify(app::event::EntryLevel);
  EXPECT_EQ(user().LevelAttemptTime, 1);
  level::SettleLoss(true);
  EventDispatcher::Notify(app::event::EntryLevel);
  EXPECT_EQ(user().LevelAttemptTime, 2);
}

// Nor is a level that the player goes on with after the program was ended in its midst.
TEST_F(EventsListenerTest, AResumedLevelIsNoNewTryUntilItHasEnded) {
  struct : app::LevelRecord {
    // Stands for a saved level until someone deletes it. Its LevelId is the level that the fixture
    // has opened.
    const level::RecordLevelData* Interrupted() override { return found ? &*found : nullptr; }
    void Delete() override { found.reset(); }
    std::optional<level::RecordLevelData> found = level::RecordLevelData{.LevelId = 3};
  } record;
  app::LevelRecord::SetCurrent(&record);
  user().RecordLevelRestoreTimes = 2;
  EventDispatcher::Notify(app::event::EntryLevel);
  EXPECT_EQ(user().LevelAttemptTime, 1);
  level::SettleLoss(false);
  EXPECT_EQ(user().RecordLevelRestoreTimes, 0);
  EventDispatcher::Notify(app::event::EntryLevel);
  EXPECT_EQ(user().LevelAttemptTime, 2);
  // The record lives on this test's stack and must not stay registered.
  app::LevelRecord::SetCurrent(nullptr);
}

TEST_F(EventsListenerTest, FirstTriesAndCleanWinsAreToldApart) {
  // Reading also empties the text, so each check sees just what was told since the last one.
  EXPECT_EQ(std::exchange(services.told, ""), "vx_level_start 1, ");
  level::SettleBonus();
  EXPECT_EQ(std::exchange(services.told, ""), "vx_level_win 1, vx_level_raw_win 1, ");
  EXPECT_EQ(user().StreakNumAfterSpecifiedLevel, 1);
  EventDispatcher::Notify(app::event::EntryLevel);
  // Awarded moves spoil the clean win: vx_level_raw_win is not told, and the streak falls from 1
  // to 0.
  level.AwardMoves = 5;
  level::SettleBonus();
  // The manager lives on into the next test and the fixture's destructor leaves this field alone,
  // so it is set back here.
  level.AwardMoves = 0;
  EXPECT_EQ(std::exchange(services.told, ""), "vx_level_start 0, vx_level_win 0, ");
  EXPECT_EQ(user().StreakNumAfterSpecifiedLevel, 0);
}

// Three games: what is counted on each gives the average.
TEST_F(EventsListenerTest, TheWayOfPlayingIsAveragedOverAllGames) {
  // The first game ends before any play and adds nothing but itself to the number of games.
  level::SettleLoss(true);  // at once
  level.OnSwitchPlayState(board::LevelPlayState::enPlay);
  auto& pieces = level::CollectBlockHandler::Instance();
  pieces.SetPureRedCount(30);
  for (int i = 0; i < 6; ++i) pieces.CollectBaseBlock(board::BlockerID::baseblueid);
  for (int i = 0; i < 3; ++i) pieces.CollectBaseBlock(board::BlockerID::package);
  user().LevelTimesUse = 40;
  level::SettleBonus();
  user().LevelTimesUse = 5;
  level::SettleLoss(true);
  // The times add up to 40 + 5 = 45. The pieces aren't cleared between the last two games, so both
  // count 30 + 6 = 36 and the average is (0 + 36 + 36) / 3 = 24; for the effects it is (0 + 3 + 3)
  // / 3 = 2.
  EXPECT_EQ(user().PredictGameEndSum, 3);
  EXPECT_FLOAT_EQ(user().PredictTimeSum, 45);
  EXPECT_FLOAT_EQ(user().PredictPerDessertCount, 24);
  EXPECT_FLOAT_EQ(user().PredictPerEffectNum, 2);
}

}  // namespace

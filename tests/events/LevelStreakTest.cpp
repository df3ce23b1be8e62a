// Levels won in a row: what each win celebrates, and the days in a row that had one.
#include "events/levelstreak/LevelStreakManager.h"

#include "events/levelstreak/LevelStreakConfigTable.h"
#include "events/levelstreak/LevelStreakPages.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Player.h"
#include "support/Server.h"
#include "support/Windows.h"

namespace {

using namespace events;
using core::DateTime;
using Page = LevelStreakManager::SettlementPageType;

// Reports won and lost levels to the manager and compares the page it picks, the days it counts
// and the gift it pays. Saved dates are written relative to today by Day, in the form the account
// keeps, so the tests hold on whatever day they run. The manager and its data are shared by all
// tests, which is why the fixture clears the data before it begins.
std::string Day(int daysFromNow) { return DateTime::Now().AddDays(daysFromNow).ToString("yyyy-MM-dd"); }

struct LevelStreakTest : tests::PlayerData, tests::Windows {
  LevelStreakManager& streak = LevelStreakManager::Instance();
  StreakNumData& data = StreakNumData::Instance();

  LevelStreakTest() {
    tests::LoadTables({"LevelStreakConfigTable", "RewardTable", "BoostProductTable"});
    data.Clear();
    Begin();
  }
  // Stands for a start of the game: the first wins are dropped and read again from data. Tests
  // that change the saved days call it afterwards, or the old state would still count.
  void Begin() {
    streak.FirstWins = {};
    streak.Init();
  }
  // Gives only the page of the last win; those of the wins before it are passed over.
  Page Win(int levels = 1) {
    for (int i = 0; i < levels; ++i) streak.OnLevelEnds(LevelEnd::Won);
    return streak.PageType();
  }
};

TEST_F(LevelStreakTest, OnePageTellsWhatAWinIsWorth) {
  EXPECT_EQ(Win(), Page::FirstWin);
  EXPECT_EQ(Win(3), Page::NormalSettlement);
  EXPECT_EQ(Win(), Page::Milestone) << "the fifth; a first streak is no record";
  // The loss starts the count again. The fifth win only equals the old best, the sixth beats it
  // and is told as the record, and the seventh raises the best to 7 without a word.
  streak.OnLevelEnds(LevelEnd::Failed);
  EXPECT_EQ(Win(4), Page::NormalSettlement);
  EXPECT_EQ(Win(), Page::Milestone) << "each streak has its own";
  EXPECT_EQ(Win(), Page::BestRecord);
  EXPECT_EQ(Win(), Page::NormalSettlement) << "told once";
  EXPECT_EQ(streak.HighestStreak(), 7);
}

TEST_F(LevelStreakTest, MilestonesComeAgainAndTiersEndSomewhere) {
  const auto& table = config::GameTable::LevelStreakConfigTableAsset;
  // A number that is itself a milestone counts as reached: 5 gives 5, while 4 has none yet and
  // gives 0.
  for (auto [number, below] : {std::pair{4, 0}, {5, 5}, {99, 50}, {149, 100}, {260, 250}})
    EXPECT_EQ(table.GetMaxMilestoneBelow(number), below) << number;
  for (auto [number, tier] : {std::pair{0, 1}, {4, 1}, {5, 2}, {499, 5}, {100000, 6}})
    EXPECT_EQ(streak.GetStreakTier(number), tier) << number;
}

TEST_F(LevelStreakTest, SevenDaysInARowBringAGift) {
  // Six days up to yesterday, so today's win is the seventh. The saved count goes back to 0 at
  // once, while the page still has 7 to show.
  data.login_streak_count = 6;
  data.login_streak_last_date = data.last_first_win_date = Day(-1);
  Begin();
  const int coins = user().Gems;
  EXPECT_EQ(Win(), Page::FirstWin);
  EXPECT_EQ(streak.FirstWins.DayToShow(), 7);
  EXPECT_TRUE(streak.FirstWins.IsRewardReadyToShow());
  EXPECT_EQ(user().Gems, coins + 500) << "at once, whatever becomes of the page";
  EXPECT_EQ(data.login_streak_count, 0);

  data.login_streak_count = 3;
  // The last win was two days ago, so yesterday is missing, and the 3 days aren't continued.
  data.login_streak_last_date = data.last_first_win_date = Day(-2);
  data.login_streak_max_effective_date = "";
  streak.FirstWins.OnNewDay();
  Win();
  EXPECT_EQ(streak.FirstWins.DayToShow(), 1) << "a day was missed";
}

// Before, a tap tells what it holds.
TEST_F(LevelStreakTest, ATapOnTheGiftOpensItOnceItIsHis) {
  // Today's win adds one: 5 becomes the sixth day, when the gift is still closed, and 6 the
  // seventh, when a tap opens it and the page makes way for the prize.
  for (const int days : {5, 6}) {
    const bool isHis = days == 6;
    data.login_streak_count = days;
    data.login_streak_last_date = data.last_first_win_date = Day(-1);
    Begin();
    Win();
    UICtrlLevelFirstWin::OpenUI();
    Wait(1);
    Click("ChestButton_btn");
    Wait(2);
    EXPECT_EQ(rewards::UICtrlCommonReward::UICtrl() != nullptr, isHis);
    EXPECT_EQ(UICtrlLevelFirstWin::UICtrl() == nullptr, isHis);
    ui::GUIManager::Instance().CloseAllUI();
  }
}

// The clock was set back. With a server it may still turn out to be wrong.
TEST_F(LevelStreakTest, NoDayCountsTwice) {
  data.login_streak_count = 4;
  // The last win lies two days ahead of the clock.
  data.login_streak_last_date = data.last_first_win_date = Day(2);
  {
    const tests::SilentServer server;
    // While the time isn't confirmed, the days are left as they are.
    user().AppTimeIsValid = false;
    Begin();
    Win();
    EXPECT_EQ(data.login_streak_count, 4);
    // Now the time is certain. The 4 days ended the day after tomorrow, so two of them haven't
    // come yet; the 2 that remain end today, and today's win is already among them.
    user().FixAppTime(user().AppTime);
    EXPECT_EQ(data.login_streak_count, 2) << "as on a phone that reads it from the cloud now";
  }
  Begin();
  EXPECT_EQ(Win(), Page::NormalSettlement) << "today's was taken";

  data.login_streak_max_effective_date = Day(1);
  Begin();
  EXPECT_EQ(Win(), Page::NormalSettlement) << "seven days were full already";
}

}  // namespace

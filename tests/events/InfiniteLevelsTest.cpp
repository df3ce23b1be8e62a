// The levels that follow the last one: cups, gifts, and a new round each week.
#include "events/infinite/InfiniteLevelsManager.h"

#include "app/LevelEntry.h"
#include "events/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "support/BoardGame.h"
#include "support/Player.h"

namespace {

using namespace events;

struct InfiniteLevelsTest : tests::Player, InfiniteLevelServer {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  Round round{.number = 1, .secondsLeft = 1000};
  std::vector<InfiniteLevelUserData> others;

  Round CurrentRound() override { return round; }
  std::vector<InfiniteLevelUserData> OthersOfGroup() override { return others; }

  InfiniteLevelsTest() {
    tests::LoadTables({"InfiniteLevelProgressRewardTable", "InfiniteLevelContestRewardTable",
                       "InfiniteLevelDefaultLevelTable", "RewardTable", "BoostProductTable"});
    InfiniteLevelServer::SetCurrent(this);
    user().MaxLevel = app::LevelCount() + 1;
    level::LevelManager::Instance().SetLevel(level::MakeLevel({}, INFINITE_LEVEL_OFFSET + 61));
  }
  ~InfiniteLevelsTest() override { InfiniteLevelServer::SetCurrent(nullptr); }
  void Win(int count) {
    for (int i = 0; i < count; ++i) levels.OnLevelEnds(LevelEnd::Won);
  }
};

TEST_F(InfiniteLevelsTest, CupsBringGiftsAndEachRoundBeginsAnew) {
  user().MaxLevel = app::LevelCount();
  levels.Refresh();
  EXPECT_FALSE(levels.IsOpen()) << "one level is still to be won";
  user().MaxLevel = app::LevelCount() + 1;
  levels.Refresh();
  ASSERT_TRUE(levels.IsOpen());
  Win(5);
  EXPECT_EQ(levels.Self().current_badge, 5);
  EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 2);
  EXPECT_FALSE(levels.TakeProgressRewards().empty());
  EXPECT_TRUE(levels.TakeProgressRewards().empty()) << "once";

  round.number = 2;
  levels.Refresh();
  EXPECT_TRUE(levels.IsOpen());
  EXPECT_EQ(levels.Self().current_badge, 0);
  EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 0);
}

TEST_F(InfiniteLevelsTest, WhoOnlyDrawsLevelDoesNotOvertake) {
  others = {{.user_id = "a", .rank = 1, .current_badge = 2}, {.user_id = "b", .rank = 3, .current_badge = 0}};
  round.number = 3;
  levels.Refresh();
  Win(2);
  EXPECT_EQ(levels.Self().rank, 2);
  Win(1);
  EXPECT_EQ(levels.Self().rank, 1);
  EXPECT_EQ(levels.TakeFormerRank(), 1);
}

}  // namespace

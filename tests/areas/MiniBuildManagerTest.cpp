// Whatever a player builds in whatever order: what was won is what was spent and what is left, each task and
// each gift comes once, and the areas follow each other to the last.
#include "areas/MiniBuildManager.h"

#include "areas/AreaContent.h"
#include "areas/AreaDataUpgrade.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "config/BinaryHelper.h"
#include "core/utils/Random.h"
#include "rewards/RewardManager.h"
#include "support/Player.h"

namespace {

using namespace areas;
using Gift = MiniBuildManager::Gift;

// Total price of each area, at index area - 1. LoadAreas gives each area one price, and the tests
// below write the same numbers out as 100, 330 and 450, so a change here has to reach them too.
constexpr int kTotals[] = {100, 330, 450};

// Area 1 has 5 tasks, area 2 has 9, area 3 has 10; three of them can be built at a time.
void LoadAreas() {
  // Tables are filled locally and moved into the global ones at the end, so each fixture starts
  // from fresh rows even when the test before it put in its own prices.
  MiniBuildTable builds;
  MiniBuildAreasTable areas;
  MiniBuildAreasConsumeTable prices;
  int id = 0;
  for (int area = 1; area <= 3; ++area) {
    areas.Add({.Id = area, .AreasId = area, .RewardId1 = 351, .RewardId2 = 352, .OrderList = {area}});
    prices.Add({.Index = area, .TotalConsumeList = {kTotals[area - 1]}});
    // Area 1 is the exception with 5 tasks; the others get 7 + area, so 9 and 10. Task IDs run on
    // through all areas from 1 to 24, while BuildId starts at 1 again in each.
    for (int build = 1; build <= (area == 1 ? 5 : 7 + area); ++build) {
      builds.Add({.ID = ++id,
                  .AreasId = area,
                  .BuildId = build,
                  .PriceWeight = build,
                  .PriorityNew = 1 + build / 3});
    }
  }
  config::GameTable::MiniBuildTableAsset = std::move(builds);
  config::GameTable::MiniBuildAreasTableAsset = std::move(areas);
  config::GameTable::MiniBuildAreasConsumeTableAsset = std::move(prices);
}

// The tables have to be in place before OnRelaunch, which works out the player's areas from them.
// The level of 100 matters only to tests that put in an UnlockLevel.
struct MiniBuildManagerTest : tests::Player {
  MiniBuildManagerTest() {
    LoadAreas();
    user().OpenMaxLevel = 100;
    build().OnRelaunch();
  }
  static MiniBuildManager& build() { return MiniBuildManager::Instance(); }
};

// Tasks are priced in fives, so the prices can miss a total that isn't a multiple of five. In
// these cases 103 becomes 30 + 35 + 35 = 100 and 91 becomes 30 + 30 + 35 = 95, each less than one
// step away. Weights that already are such shares come back unchanged.
TEST(MiniBuildTablesTest, PricesAreSharesInStepsOfFiveThatMeetTheTotal) {
  const struct {
    int total;
    std::vector<int> weights, prices;
  } cases[] = {{100, {30, 30, 40}, {30, 30, 40}},
               {103, {1, 1, 1}, {30, 35, 35}},
               {91, {1, 1, 1}, {30, 30, 35}},
               {80, {10, 10, 5, 10, 10, 10, 10, 15}, {10, 10, 5, 10, 10, 10, 10, 15}}};
  for (const auto& [total, weights, prices] : cases) {
    MiniBuildTable table;
    for (int i = 0; i < int(weights.size()); ++i)
      table.Add({.ID = i, .AreasId = 1, .BuildId = i + 1, .PriceWeight = weights[size_t(i)]});
    config::GameTable::MiniBuildTableAsset = std::move(table);
    std::vector<int> found;
    for (const auto& task : CreateTaskConfigList(1, total)) found.push_back(task.BuildPrice);
    EXPECT_EQ(found, prices) << total;
  }
}

// A BuildId has to lie between 1 and 32 and be unique within its area. The last row shows that
// another area may use 32 again.
TEST(MiniBuildTablesTest, RefuseTasksThatNoRecordCouldHold) {
  MiniBuildTable table;
  table.Add({.ID = 1, .AreasId = 1, .BuildId = 32});
  EXPECT_THROW(table.Add({.ID = 2, .AreasId = 1, .BuildId = 33}), config::DataError);
  EXPECT_THROW(table.Add({.ID = 2, .AreasId = 1, .BuildId = 0}), config::DataError);
  EXPECT_THROW(table.Add({.ID = 2, .AreasId = 1, .BuildId = 32}), config::DataError);
  table.Add({.ID = 2, .AreasId = 2, .BuildId = 32});
}

// Plays level after level with random choices and then compares the sums. The three areas cost 880
// in all, so at 10 a level at least 88 levels are needed; the limit of 200 only keeps a fault from
// looping for ever.
TEST_F(MiniBuildManagerTest, BuildsAllThereIsInAnyOrder) {
  int won = 0, halfWay = 0, ends = 0, built = 0;
  for (int level = 1; level < 200 && !build().IsFinishAllBuild(); ++level) {
    user().AddMiniBuildCurrency(10);
    won += 10;
    // The count speaks of tasks that can be paid now, but the pick below is made from the whole
    // current list, so it may fall on one that is still too dear.
    while (build().CanBuildCount() > 0) {
      const TaskList tasks = build().GetCurBuildList();
      // A copy taken before paying, so it still shows the state in which the payment was tried.
      const MiniBuildTaskConfigData task = tasks[size_t(core::Utils::RandomRange(0, int(tasks.size())))];
      const std::optional<Gift> gift = build().PayTask(task.Cfg->BuildId);
      // IsFinished, asked of the copy from before the payment, says that the diamonds suffice; it
      // has to agree with whether PayTask took the task.
      ASSERT_EQ(gift.has_value(), task.IsFinished());
      if (!gift) break;  // the dearer one was chosen
      ++built;
      // An optional compares equal to a Gift only if it holds that very one, so a task with a
      // plain result adds nothing to either count.
      halfWay += gift == Gift::HalfWay;
      ends += gift == Gift::End;
      EXPECT_FALSE(build().PayTask(task.Cfg->BuildId)) << "paid twice";
      // Without this the last task of an area would keep CheckIsCanUnlockAreas false, and the loop
      // would never reach area 2.
      build().ResetUserBuildFinishTask();
    }
    if (build().CheckIsCanUnlockAreas()) build().UnlockNextAreas();
  }
  EXPECT_EQ(built, 5 + 9 + 10);
  EXPECT_EQ(halfWay, 2);  // not in the first area
  EXPECT_EQ(ends, 3);
  // An area enters this list when the next one is unlocked. The third has no follower, so it is
  // missing here although all its tasks are built.
  EXPECT_EQ(user().MiniBuildFinishAreas.Get(), "1:2");
  // Holds only if refused and repeated payments cost nothing, and if the task prices of each area
  // add up to exactly its total.
  EXPECT_EQ(won, 100 + 330 + 450 + build().GetCurrencyCount());
}

TEST_F(MiniBuildManagerTest, AFinishedAreaWaitsUntilItsLastBuildingIsSeen) {
  user().AddMiniBuildCurrency(1000);
  for (int id = 1; id <= 5; ++id) ASSERT_TRUE(build().PayTask(id));
  // All five tasks are paid, but the last one still counts as unseen until
  // ResetUserBuildFinishTask.
  EXPECT_FALSE(build().CheckIsCanUnlockAreas());
  build().ResetUserBuildFinishTask();
  EXPECT_TRUE(build().CheckIsCanUnlockAreas());
  build().UnlockNextAreas();
  EXPECT_EQ(user().MiniBuildCurAreasId, 2);
  EXPECT_EQ(build().CurAreasFinishTaskCount(), 0);
  // Area 2 has no finished task yet, so the call must change nothing instead of skipping to area
  // 3.
  build().UnlockNextAreas();  // a second tap
  EXPECT_EQ(user().MiniBuildCurAreasId, 2);
}

TEST_F(MiniBuildManagerTest, RepairsAFinishedListWithoutTakingWhatWasPaid) {
  user().MiniBuildCurAreasId = 2;
  user().SetMiniBuildFinishBuild(3, true);
  // Only the first entry is valid: 2 is the area being built, 77 is in no table, x is no number
  // and the last 1 is a duplicate. The task already paid in area 2 has to survive the repair.
  user().MiniBuildFinishAreas = "1:2:77:x:1";
  build().RefreshAllData();
  EXPECT_EQ(user().MiniBuildFinishAreas.Get(), "1");
  EXPECT_EQ(build().CurAreasFinishTaskCount(), 1);
  EXPECT_EQ(build().GetNextAreasCfg()->AreasId, 3);
}

TEST_F(MiniBuildManagerTest, WhoBeganInAnotherOrderGetsHisDiamondsBack) {
  user().MiniBuildAreasOrder = 1;
  user().MiniBuildOrderTestVersion = 0;
  user().SetMiniBuildFinishBuild(0, true);
  user().SetMiniBuildFinishBuild(1, true);
  // GetCurAreaCost is what is still to be paid in area 1, so the rest of its 100 is what two tasks
  // have cost. It has to be read before OnRelaunch clears them, and the assertion keeps the test
  // from passing with nothing to refund.
  const int spent = 100 - build().GetCurAreaCost();
  ASSERT_GT(spent, 0);
  build().OnRelaunch();
  EXPECT_EQ(build().GetCurrencyCount(), spent);
  EXPECT_EQ(build().CurAreasFinishTaskCount(), 0);
  EXPECT_EQ(user().MiniBuildAreasOrder, 3);
}

TEST_F(MiniBuildManagerTest, BuildsTheRestAtOnceAndGivesTheGiftsThatAreLeft) {
  user().AddMiniBuildCurrency(100 + 330);
  for (int id = 1; id <= 5; ++id) build().PayTask(id);
  build().ResetUserBuildFinishTask();
  build().UnlockNextAreas();
  for (int id = 1; id <= 5; ++id) build().PayTask(id);  // half of nine, rounded up
  // The fifth of nine tasks has already brought the halfway gift, so only the gift for the end of
  // area 2 remains.
  EXPECT_EQ(build().GetCurAreaLeftRewardList(), build().GetAreasEndReward(2));
  EXPECT_TRUE(build().RapidBuildCurArea());
  // Area 1 took 100 and the five tasks a part of the 330; the rapid build takes exactly the rest.
  // Unlike after PayTask, the area can be left without ResetUserBuildFinishTask.
  EXPECT_EQ(build().GetCurrencyCount(), 0);
  EXPECT_TRUE(build().CheckIsCanUnlockAreas());
}

TEST_F(MiniBuildManagerTest, AGatedAreaKeepsItsPlace) {
  MiniBuildAreasConsumeTable prices;
  for (int i = 1; i <= 3; ++i)
    prices.Add({.Index = i, .TotalConsumeList = {100}, .UnlockLevel = i == 2 ? 20 : 0});
  config::GameTable::MiniBuildAreasConsumeTableAsset = std::move(prices);
  user().OpenMaxLevel = 19;
  // Level 19 hides area 2 only, so areas 1 and 3 are shown. Area 3 stays third all the same,
  // because hidden areas count in the order; level 20 itself is enough to open area 2.
  EXPECT_EQ(build().GetAreasDisplayList().size(), 2u);
  EXPECT_EQ(build().GetAreasOrderById(3), 3);
  user().OpenMaxLevel = 20;
  EXPECT_EQ(build().GetAreasDisplayList().size(), 3u);
}

// Earlier: areas for 200, 300 and 400; the second had two tasks of equal weight.
TEST_F(MiniBuildManagerTest, AnEarlierOrderOfTheAreasIsPaidBack) {
  MiniBuildAreaConsumeCompatibleTable prices;
  for (int i = 1; i <= 3; ++i) prices.Add({i, 100 + 100 * i});
  MiniBuildCompatibleTable builds;
  // Only area 9 has tasks in the earlier table. Two equal weights split the 300 of the second
  // place into 150 each.
  for (int i = 1; i <= 2; ++i) builds.Add({.ID = i, .AreasId = 9, .BuildId = i, .PriceWeight = 1});
  config::GameTable::MiniBuildAreaConsumeCompatibleTableAsset = std::move(prices);
  config::GameTable::MiniBuildCompatibleTableAsset = std::move(builds);
  const struct {
    const char* finished;
    int area;
    const char* nowFinished;
    int diamonds;
  } cases[] = {{"", 1, "", 7},
               {"4", 2, "1", 7 + 200 - 100 + 150},
               {"4:8", 3, "1:2", 7 + (500 - 430)},
               {"4:8:6", 3, "1:2", 7 + (900 - 880)}};
  // The number of finished areas counts, not their ids. For "4" the player had paid 200 for one
  // area and 150 for one task; the first area now costs 100, so 7 + 200 - 100 + 150 = 257 remain.
  // Two areas cost 500 against 430 now, three cost 900 against 880.
  for (const auto& [finished, area, nowFinished, diamonds] : cases) {
    SCOPED_TRACE(finished);
    user().MiniBuildFinishAreas = finished;
    // Area 5 has no rows in the earlier task table, so the finished task set below is worth
    // nothing there; in area 9 it is worth 150.
    user().MiniBuildCurAreasId = std::string_view(finished) == "4" ? 9 : 5;
    user().MiniBuildFinishBuild.Reset();
    user().MiniBuildFinishBuild.Set(true, 1);
    user().MiniBuildCurrencyCount = 7;
    AreaDataUpgrade upgrade;
    ASSERT_TRUE(upgrade.PrepareUpgradeData());
    upgrade.ApplyUpgradeResult();
    EXPECT_EQ(user().MiniBuildCurAreasId, area);
    EXPECT_EQ(user().MiniBuildFinishAreas.Get(), nowFinished);
    EXPECT_EQ(build().GetCurrencyCount(), diamonds);
  }
  // Looks at the state that the last case left, so "4:8:6" has to stay at the end of the list.
  EXPECT_TRUE(build().IsFinishAllBuild());  // more areas than there are now
}

// Pictures that come while the game runs.
struct SlowPictures : assets::ContentSupply {
  // Keeps a reference, so a test can change what is on the phone after AssetManager has taken over
  // the supply. The set has to outlive it, which is why these tests remove the supply before they
  // end.
  explicit SlowPictures(std::set<std::string>& here) : m_here(here) {}
  bool IsGroupReady(std::string_view group) override { return m_here.contains(std::string(group)); }
  void DeleteGroup(std::string_view group) override { m_here.erase(std::string(group)); }
  std::set<std::string>& m_here;
};

TEST_F(MiniBuildManagerTest, TheNextPlaceWaitsForItsPictures) {
  std::set<std::string> here;
  assets::AssetManager::SetSupply(std::make_unique<SlowPictures>(here));
  user().AddMiniBuildCurrency(100);
  for (int id = 1; id <= 5; ++id) build().PayTask(id);
  build().ResetUserBuildFinishTask();
  // Area 1 is finished and seen, but the pictures of area 2 aren't here, so the sign for the
  // network shows instead of the way on.
  EXPECT_TRUE(build().IsShowNetWorkTag());
  here = {AreaContent::GroupOf(2)};
  EXPECT_TRUE(build().CheckIsCanUnlockAreas());
  build().UnlockNextAreas();
  EXPECT_TRUE(AreaContent::IsCurrentHere());
  here = {};  // on another phone
  EXPECT_FALSE(AreaContent::IsCurrentHere());
  assets::AssetManager::SetSupply(nullptr);
}

TEST_F(MiniBuildManagerTest, PicturesOfPlacesLongFinishedLeaveThePhone) {
  std::set<std::string> here{AreaContent::GroupOf(1), AreaContent::GroupOf(2), AreaContent::GroupOf(3)};
  assets::AssetManager::SetSupply(std::make_unique<SlowPictures>(here));
  // With area 2 already in the list, finishing area 1 leads straight to 3. The pictures of 2 are
  // deleted, while those of the area just left and of the new one stay.
  user().MiniBuildFinishAreas = "2";  // as an earlier order had it
  user().AddMiniBuildCurrency(1000);
  for (int id = 1; id <= 5; ++id) build().PayTask(id);
  build().ResetUserBuildFinishTask();
  build().UnlockNextAreas();
  EXPECT_EQ(user().MiniBuildCurAreasId, 3);
  EXPECT_EQ(here, (std::set{AreaContent::GroupOf(1), AreaContent::GroupOf(3)}));
  assets::AssetManager::SetSupply(nullptr);
}

TEST_F(MiniBuildManagerTest, MoreLevelsOpenMoreAreas) {
  MiniBuildAreasConsumeTable prices;
  // Areas open at levels 90, 180 and 270, so 100 levels show one area and 500 show all three.
  for (int area = 1; area <= 3; ++area)
    prices.Add({.Index = area, .TotalConsumeList = {100}, .UnlockLevel = 90 * area});
  config::GameTable::MiniBuildAreasConsumeTableAsset = std::move(prices);
  build().OnRelaunch();
  EXPECT_EQ(build().GetAreasDisplayList().size(), 1u);
  user().OnRemoteConfigFileLoaded();  // there are 500 now
  EXPECT_EQ(build().GetAreasDisplayList().size(), 3u);
}

}  // namespace

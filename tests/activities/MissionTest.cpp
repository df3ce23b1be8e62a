// Missions: which are drawn, and what counts for them.
#include <gmock/gmock.h>

#include "activities/missions/MissionPool.h"
#include "activities/missions/MissionSystem.h"
#include "activities/missions/MissionType.h"
#include "areas/MiniBuildTables.h"
#include "level/statistics/LevelPassedData.h"
#include "support/Player.h"

namespace {

using namespace activities;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

// An event whose state the test switches by hand.
struct Event : IMissionSystem {
  bool isActive = true, isNew = false;
  bool IsActive() const override { return isActive; }
  bool IsJustCurLevelOpen() const override { return isNew; }
  double GetRemainTime() const override { return 0; }
};

// The dispatcher and the tables outlive each test, so the destructor undoes both: a listener left
// behind would point to a destroyed fixture.
struct MissionTest : tests::Player {
  std::map<int, int> counted;

  MissionTest() {
    core::EventDispatcher::AddListener(activities::event::OnMissionValueAdd,
                                       engine::On<&MissionTest::OnValue>(this));
  }
  ~MissionTest() override {
    core::EventDispatcher::RemoveListener(activities::event::OnMissionValueAdd,
                                          engine::On<&MissionTest::OnValue>(this));
    config::GameTable::MissionConfigTableAsset = {};
    LeaveToBuild(0);
  }
  // Adds up, so a value announced twice shows as a doubled count.
  void OnValue(int type, int value) { counted[type] += value; }
  static void Fill(std::initializer_list<MissionConfigTableData> rows) {
    MissionConfigTable table;
    for (MissionConfigTableData row : rows) {
      // IDs follow the order of the rows from 1 on, so tests needn't give any.
      row.ID = int(table.Rows().size()) + 1;
      table.Add(row);
    }
    config::GameTable::MissionConfigTableAsset = std::move(table);
  }
  // All tasks belong to the one area, so their number is what is left to build.
  static void LeaveToBuild(int tasks) {
    areas::MiniBuildTable builds;
    for (int i = 1; i <= tasks; ++i) builds.Add({.ID = i, .AreasId = 1, .BuildId = i});
    config::GameTable::MiniBuildTableAsset = std::move(builds);
    areas::MiniBuildAreasTable areas;
    areas.Add({.Id = 1, .AreasId = 1, .OrderList = {1}});
    config::GameTable::MiniBuildAreasTableAsset = std::move(areas);
  }
  static std::vector<int> Draw(MissionGenerateConfig config) {
    std::vector<int> types;
    for (const auto& row : GenerateMissions(config)) types.push_back(row.Type);
    return types;
  }
};

TEST_F(MissionTest, OnlyWhatCanBeDoneIsDrawn) {
  using enum MissionType::Type;
  // Tag A yields GetCoin and FinishBuildArea, as the other three can't be done now. Of B only one
  // UseBooster is left: GetCoin is taken, and ColorBombs belongs to another group. Asking for nine
  // of each just gives fewer.
  Fill({{.Type = GetCoin, .Tag = "A"},
        {.Type = CostCoin, .Tag = "A"},   // from level 401 on
        {.Type = WaterRace, .Tag = "A"},  // that event doesn't run
        {.Type = Block, .Tag = "A"},      // never
        {.Type = FinishBuildArea, .Tag = "A", .Targets = "5|20"},
        {.Type = GetCoin, .Tag = "B"},  // as in A
        {.Type = UseBooster, .Tag = "B"},
        {.Type = UseBooster, .Tag = "B"},  // the same kind once more
        {.Type = ColorBombs, .Tag = "B", .GroupId = 2}});
  LeaveToBuild(20);
  EXPECT_THAT(Draw({.A = 9, .B = 9, .MaxStage = 2}), ElementsAre(GetCoin, FinishBuildArea, UseBooster));
  // With two stages the last target is 20, so 19 tasks are one too few and the mission drops out,
  // while level 401 lets CostCoin in.
  LeaveToBuild(19);
  user().MaxLevel = 401;
  EXPECT_THAT(Draw({.A = 9, .MaxStage = 2}), ElementsAre(GetCoin, CostCoin));
  EXPECT_EQ(Draw({.A = 1}).size(), 1u);
  EXPECT_TRUE(Draw({.Group = 3, .A = 1}).empty());
}

TEST_F(MissionTest, StagesAskForMoreAndMore) {
  const MissionConfigTableData row{.Targets = "10|20|x|40"};
  EXPECT_EQ(row.GetTarget(0), 10);
  EXPECT_EQ(row.GetTarget(3), 40);
  // Past the last stage, the last target goes on counting.
  EXPECT_EQ(row.GetTarget(9), 40);
  // Stages count from 1: 15 is past the 10 but short of the 20, so it is the second. The 3 is the
  // highest that may come out.
  EXPECT_EQ(row.GetStage(15, 3), 2);
  EXPECT_EQ(row.GetStage(40, 3), 3);
}

TEST_F(MissionTest, BusyPlayersGetHarderOnes) {
  Fill({{.GearID = 1, .GroupId = 1}, {.GearID = 3, .GroupId = 1}});
  auto& days = level::LevelPassedData::Instance().last7dayPassedLevel;
  const auto gearOf = [&](int levelsADay) {
    days.Clear();
    // The average is over the days played. Spread over all seven, 25 levels on two days would be
    // about 7 a day, below the 10, and not lead to the third gear.
    for (int day : {2, 5})
      days.Set(level::LevelPassedData::Today() - day, levelsADay);  // those on which they came
    return Poster_MissionSystem::GetMissionGear(1, {5, 10, 20});
  };
  EXPECT_EQ(gearOf(3), 2) << "the usual one";
  // 12 lies between 10 and 20 and asks for gear 2, which has no row in the table, so the first one
  // serves.
  EXPECT_EQ(gearOf(12), 1) << "there is no second gear";
  EXPECT_EQ(gearOf(25), 3);
}

TEST_F(MissionTest, WhatIsMadeInALevelCountsOnceItIsPassed) {
  // Static, as the event stays registered after the test; the registration also runs just once if
  // the test is repeated in the same process.
  static Event event;
  static const bool isRegistered = (MissionSystem::RegisterMissionSystem(event), true);
  ASSERT_TRUE(isRegistered);
  event.isActive = true, event.isNew = false;
  user().LevelAttemptTime = 1;
  // Added before the level starts, so the start discards it: 2 are counted at the end, not 3.
  MissionType::AddValueIfGameCompleted(MissionType::ColorBombs, 1);
  MissionType::OnGameStart();
  MissionType::AddValueIfGameCompleted(MissionType::ColorBombs, 2);
  EXPECT_TRUE(counted.empty());
  MissionType::OnGameCompleted();
  EXPECT_EQ(counted[MissionType::ColorBombs], 2);
  EXPECT_EQ(counted[MissionType::FirstPassLevel], 1);

  counted.clear();
  event.isNew = true;
  MissionType::OnGameCompleted();
  // Even the first pass, which counted above without being added by hand, is left out.
  EXPECT_TRUE(counted.empty()) << "not in the level with which the event has opened";
  // The event remains registered, so it is switched off for the tests that follow.
  event.isActive = false;
}

}  // namespace

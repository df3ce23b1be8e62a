// Who walks on a land, and how she is sent there.
#include <gtest/gtest.h>

#include <thread>

#include "engine/content/Template.h"
#include "engine/loop/Loop.h"
#include "exploration/FogExplorationEvents.h"
#include "exploration/FogExplorationLand.h"
#include "exploration/land/FogExplorationMainRole.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/LandWays.h"
#include "exploration/land/MapCloudMask.h"
#include "exploration/land/RoleManager.h"

namespace exploration {
namespace {

using core::EventDispatcher;
using engine::Node;
using engine::Vec2;

// The land's progress as the tests set it. One flag answers for all the rocks at once, and area 0
// is the one without clouds.
struct Records : LandRecords {
  bool isRockOpen = false;
  bool IsItemUnlock(int) const override { return isRockOpen; }
  bool IsCloudAreaUnlocked(int areaId) const override { return areaId == 0; }
  bool IsTaskDone(int) const override { return false; }
  bool IsShown(int) const override { return true; }
};

// Grass of 20 × 5 units with a wall of rocks across it, open only along its lower edge; the last five units lie under
// clouds.
struct LandRolesTest : testing::Test {
  LandRolesTest() {
    LandPlan plan{.Width = 20, .Height = 5, .Ground = std::string(100, 'g')};
    // The units are counted row by row, 20 to a row, so i % 20 is the column: 0 to 14 are open, 15
    // to 19 lie in area 1.
    for (int i = 0; i < 100; ++i) plan.Areas.push_back(i % 20 < 15 ? 0 : 1);
    LandPlan::Replace(9, plan);
    std::vector<FogExplorationItemData> rocks;
    // Seven rocks at x = 5, from y = 1.2 up to 1.2 + 6 × 0.6 = 4.8. They stand so close that the
    // way round leads below the lowest one.
    for (int i = 0; i < 7; ++i) {
      rocks.push_back({.ItemId = i + 1,
                       .Position = {5, 1.2f + float(i) * 0.6f},
                       .ItemUnlockType = FogExplorationItemUnlockType::CollectEnergyItem});
    }
    FogExplorationLand::Replace(9, FogExplorationLand(rocks));

    // The template below names this component, so it has to be registered before a walker is made
    // from it.
    engine::RegisterComponent<FogExplorationMainRole>("FogExplorationMainRole");
    engine::Content::AddBuiltIn("templates/Walker",
                                R"({"name": "Walker", "components": {"FogExplorationMainRole": {}}})");
    config::GameTable::MapRoleConfigTableAsset = {};
    // Role 2 is the sole row. Init is given 1 and 2 and must pass over the 1, which the table
    // doesn't know.
    config::GameTable::MapRoleConfigTableAsset.Add({2, "Walker", {3, 3}, 0});
    ways->Load(9, records).Start();
    // Load works on another thread; until it is done Find gives no way, and a tap would move
    // nobody.
    WaitUntil([&] { return !ways->Find({3, 3}, {4, 3}).empty(); });
    roles->Init(&land->GetNode(), {1, 2});
    engine::Loop::RunSteps(1);
  }
  // Loop, content and table are global and would otherwise be carried into the next test.
  ~LandRolesTest() override {
    engine::Loop::Reset();
    engine::Content::Reset();
    config::GameTable::MapRoleConfigTableAsset = {};
  }
  // For what another thread does.
  template <class Done>
  static void WaitUntil(Done isDone) {
    // The steps of the loop alone would spin faster than the other thread can finish; the short
    // sleep gives it real time.
    engine::Loop::RunUntil([&] {
      std::this_thread::sleep_for(std::chrono::microseconds(100));
      return isDone();
    });
  }
  Vec2 Feet() const { return roles->CurrentRole()->GetFeetPosition().XY(); }
  static void Tap(Vec2 point) { EventDispatcher::Notify(exploration::event::OnClickMapGround, point); }
  // Until she stands still; how many steps that took.
  int Walk() {
    int steps = 0;
    // `last` begins at a place off the land, so at least one step is run. Somebody who doesn't
    // move at all therefore gives 1, not 0. The limit of 2000 ends a walk that never settles.
    for (Vec2 last{-1, -1}; Feet() != last && steps < 2000; ++steps) {
      last = Feet();
      engine::Loop::RunSteps(1);
    }
    return steps;
  }

  Records records;
  LandWays* ways = Node::Create("Ways")->Add<LandWays>();
  RoleManager* roles = Node::Create("Roles")->Add<RoleManager>();
  // A plain component, there for its node, which is handed to Init.
  engine::Component* land = Node::Create("Land")->Add<engine::Component>();
};

TEST_F(LandRolesTest, WalksRoundTheRocksUntilTheyAreGone) {
  ASSERT_TRUE(roles->CurrentRole()) << "the first one that is known";
  EXPECT_EQ(roles->CurrentRoleId(), 2);
  Tap({7, 3});
  const int round = Walk();
  EXPECT_NEAR((Feet() - Vec2{7, 3}).Length(), 0, 0.05f);

  records.isRockOpen = true;
  // The flag is set first, since the ways are worked out anew on this event and ask the records
  // then. The event names rock 1, but the records now answer for all seven.
  EventDispatcher::Notify(exploration::event::OnUnlockFogExplorationMapItem, 1);
  // A way of one point is a straight one: it leads through where the wall stood.
  WaitUntil([&] { return ways->Find({7, 3}, {3, 3}).size() == 1; });
  Tap({3, 3});
  // The straight way has to save at least eleven steps against the one round the rocks.
  EXPECT_LT(Walk(), round - 10);
  EXPECT_NEAR((Feet() - Vec2{3, 3}).Length(), 0, 0.05f);
}

TEST_F(LandRolesTest, FadesToFarPlacesAndStaysWhereNoWayLeads) {
  Tap({17, 3});
  // One step is what Walk gives for somebody who stays where she is.
  EXPECT_EQ(Walk(), 1) << "under clouds";
  bool isThere = false;
  // Nine units away from where she stands, too far to walk, so she fades out here and in there.
  Tap({12, 3});
  EXPECT_TRUE(roles->CurrentRole()->IsTeleporting());
  Tap({4, 3});
  // She is busy and won't go to this place, but the callback still has to come before Notify
  // returns; a film that waits for her would hang otherwise.
  EventDispatcher::Notify(exploration::event::SetRoleMoveToWithAction, 2, {4, 3}, [&] { isThere = true; });
  EXPECT_TRUE(isThere) << "whoever waits for her goes on";
  engine::Loop::RunSteps(60);
  // Compared exactly, unlike after a walk: fading sets her down on the very point. It also shows
  // that neither request made meanwhile has changed her goal.
  EXPECT_EQ(Feet(), Vec2(12, 3));

  isThere = false;
  EventDispatcher::Notify(exploration::event::SetRoleMoveToWithAction, 7, {4, 3}, [&] { isThere = true; });
  EXPECT_TRUE(isThere) << "for somebody who isn't there";
}

TEST_F(LandRolesTest, StopsWhereTheCloudsLeaveHerHeadInSight) {
  auto* clouds = Node::Create("Clouds")->Add<MapCloudMask>();
  clouds->SetMapCloudPoints({{1, {3, 4}, 8, 1, 0}});
  clouds->UnlockAreaByMapInit({1});
  // Her height as an offset from her feet, because it is the head that must not vanish in the
  // clouds.
  const engine::Vec3 head{0, roles->CurrentRole()->Bounds().height};
  Tap({3, 4.3f});
  Walk();
  // She was sent to y = 4.3 and stops short of it, although the ground goes on.
  EXPECT_LT(Feet().y, 4);
  EXPECT_GE(clouds->SampleDissolveAtWorldPos(roles->CurrentRole()->GetFeetPosition() + head), 0.9f);
}

// A text with fewer than three parts gives the zero vector as a whole, a part that is no number
// becomes 0 by itself, and parts after the third are ignored.
TEST(LandTablesTest, ReadPlacesAsTextsAndForgiveMistakesInThem) {
  const struct {
    const char* text;
    engine::Vec3 place;
  } kCases[] = {
      {"1.5|-2|0", {1.5f, -2, 0}}, {"1.5|-2", {}}, {"a|2|3", {0, 2, 3}}, {"1|2|3|4", {1, 2, 3}}, {"", {}}};
  for (const auto& [text, place] : kCases) EXPECT_EQ(ParseVector3(text), place) << text;

  const FogExplorationMapInitTableData row{
      .ID = 3, .CameraInitPosition = {4.5f, 6, 0}, .RoleInitIds = {3, 103}, .RightTopY = 50};
  // Saving and loading must agree on the order and the kinds of the fields; places, lists and
  // plain numbers are each checked once.
  config::BinaryHelper out;
  row.Save(out);
  config::BinaryHelper in(out.GetBytes());
  FogExplorationMapInitTableData read;
  read.Load(in);
  EXPECT_EQ(read.CameraInitPosition, row.CameraInitPosition);
  EXPECT_EQ(read.RoleInitIds, row.RoleInitIds);
  EXPECT_EQ(read.RightTopY, 50);
}

}  // namespace
}  // namespace exploration

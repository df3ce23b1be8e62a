/*
 * Checks how a land's drawing becomes its plan, things and tasks, and how the ground and lawn
 * pictures are painted from such a plan. One small meadow serves most of the tests: they parse it
 * as it is or with one piece of its text exchanged. Two painting tests build their plans by hand
 * and feed them with even noise, so that the shapes they measure come from the plan. The last test
 * goes through drawings that can't be finished or don't fit together, and compares the reason for
 * which each is refused.
 */
#include "pack/LandSource.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/base/Json.h"
#include "pack/PackGround.h"

namespace exploration {
namespace {

// The clouds cover columns 5 to 7. Trunk 11 in column 4 stands just before them and opens them; 12
// in column 6 lies beneath them. The capital P is scenery standing on the unit's grass.
const std::string kMeadow = R"(
land                       // rows from above
  ~  ~  ~   ~  ~   ~   ~  ~
  ~  s  g   g  p   gP  g  ~
  ~  s  s@  g  p11 p   g12  ~
  ~  s  g   g  p   g   g  ~
  ~  ~  ~   ~  ~   ~   ~  ~
clouds
  0  0  0   0  0   1   1  1
  0  0  0   0  0   1   1  1
  0  0  0   0  0   1   1  1
  0  0  0   0  0   1   1  1
  0  0  0   0  0   1   1  1
lawns
  2A8A5C  1
scenery
  P  palm  0.3
things
  11  trunk  energy 5 8  chop  opens 1
  12  coins 2  teaches wave
music 9
chapter 1  gift 55001
region 1
task 101 trunk "Free the path"  path 11
)";
// The second text isn't used by the meadow itself; one of the mistakes below needs it, so as to
// fail for its task and not for its text.
const TextIds kMeadowTexts{{"Free the path", 7}, {"First the others", 8}};

TEST(LandSourceTest, SaysWhereThingsStandWhatTheyAskForAndWhereSheStandsBesideThem) {
  const LandSource land = ParseLand(3, kMeadow, "land", {}, kMeadowTexts);
  EXPECT_EQ(land.plan.Width, 8);
  EXPECT_EQ(land.plan.GroundAt(4, 2), 'p');
  // Column 99 is answered as column 7, the last one, which belongs to area 1.
  EXPECT_EQ(land.plan.AreaAt(99, 0), 1) << "beyond the edge as at the edge";
  ASSERT_EQ(land.plan.Scenery.size(), 1u);
  EXPECT_EQ(land.plan.Scenery[0].Sprite, "fog_palm");

  const FogExplorationItemData& trunk = land.things[0];
  EXPECT_EQ(trunk.ItemUnlockType, FogExplorationItemUnlockType::MultiProgressItem);
  // Two prices after "energy" make a thing that is opened in two steps, for 5 and then for 8.
  EXPECT_EQ(trunk.IntParams, (std::vector{5, 8}));
  EXPECT_EQ(trunk.TaskId, 101);
  EXPECT_EQ(trunk.RolePlayAniName, "ui_anim_fogexploration_girl_chop");
  // RolePos is counted from the thing, so a negative x is to its left. Column 5 on its right is
  // still under clouds when she chops.
  EXPECT_LT(trunk.RolePos.x, -0.6f) << "on the side from which she comes: the other one is under clouds";
  const FogExplorationItemData& coins = land.things[1];
  // The 2 in the drawing isn't the number of coins: this thing gives 10.
  EXPECT_EQ(coins.CoinCount(), 10);
  EXPECT_EQ(coins.BelongCloudAreaId, 1);
  EXPECT_EQ(coins.AddIdleAniName, "ui_anim_fogexploration_girl_wave");
  EXPECT_EQ(land.music, 9);
  // The count follows from the things after "path", here just 11.
  EXPECT_EQ(land.tasks[0].CollectCount, 1);
  EXPECT_EQ(land.tasks[0].TaskDescId, 7);
}

TEST(LandSourceTest, ASceneIsSeveralThingsAroundItsUnit) {
  std::string source = kMeadow;
  // The 12 is the length of the text that is replaced and has to change with it.
  source.replace(source.find("P  palm  0.3"), 12, "P  blanket lies  tent 0.4 turned at -0.3 0.5");
  const std::vector<LandScenery> scene = ParseLand(1, source, "land", {}, kMeadowTexts).plan.Scenery;
  ASSERT_EQ(scene.size(), 2u);
  EXPECT_TRUE(scene[0].LiesOnGround);
  // "at" moves a thing away from the unit that its letter stands on; the blanket without it stays
  // there.
  EXPECT_EQ(scene[1].Position, scene[0].Position + engine::Vec3(-0.3f, 0.5f));
  EXPECT_EQ(scene[1].Radius, 0.4f);
  EXPECT_TRUE(scene[1].IsMirrored && !scene[0].IsMirrored && !scene[1].LiesOnGround);
}

TEST(LandSourceTest, EachAreaHasItsLawn) {
  const engine::Picture lawns = pack::LawnPicture(ParseLand(1, kMeadow, "land", {}, kMeadowTexts));
  // Column 7 is in area 1, for which the drawing gives a lawn colour of its own; column 0 is in
  // area 0.
  EXPECT_LT(lawns.At(7, 2).r, lawns.At(0, 2).r) << "the wood's is darker than the meadow's";
}

TEST(LandSourceTest, BelowGrassLiesABankAndPathsRunDownWithoutAStep) {
  LandPlan plan{.Width = 9, .Height = 8};
  // The plan's rows run from the lowest up, the picture's from the top down. So the four rows of
  // sand lie below the grass, and the last three columns are path.
  for (int y = 0; y < plan.Height; ++y) plan.Ground += y < 4 ? "sssssssss" : "ggggggppp";
  plan.Areas.resize(plan.Ground.size());
  const engine::Picture ground = pack::GroundPicture(plan, engine::Picture(257, 257, {128, 128, 128, 255}));
  // Goes down from the picture's top to the first dot that is neither grass nor path, and reads
  // there how flat the ground is: low on a bank, high where a path runs out into the sand.
  const auto flatnessBelowEdge = [&](int x) {
    int y = 0;
    while (ground.At(x, y).g > 128) ++y;
    return ground.At(x, y).b;
  };
  EXPECT_LT(flatnessBelowEdge(6), 60);
  EXPECT_GT(flatnessBelowEdge(ground.Width() - 3), 200);
}

TEST(LandSourceTest, AMeadowInTheSandHasNoStraightEdgeAndItsBankEndsInSomething) {
  LandPlan plan{.Width = 16, .Height = 8};
  // Rows 3 to 5 hold the meadow, from x = 3 to x = 13, with sand all round it.
  for (int y = 0; y < plan.Height; ++y) plan.Ground += y < 3 || y > 5 ? "ssssssssssssssss" : "sssggggggggggsss";
  plan.Areas.resize(plan.Ground.size());
  const engine::Picture noise(257, 257, {128, 128, 128, 255});
  const engine::Picture ground = pack::GroundPicture(plan, noise);
  const int dots = ground.Width() / plan.Width;
  std::set<int> edge;
  // Looks at units 5 to 10 only, well away from the meadow's corners, whose rounding would make
  // even a straight edge seem uneven.
  for (int x = 5 * dots; x < 11 * dots; ++x) {
    int y = 0;
    while (ground.At(x, y).g <= 128) ++y;
    edge.insert(y);
  }
  // At least three different heights along the upper edge. The noise is the same everywhere, so it
  // isn't what bends the line.
  EXPECT_GE(edge.size(), 3u);

  const std::vector<LandScenery> ends = pack::BankEnds(plan, noise);
  ASSERT_EQ(ends.size(), 2u);
  // The bank runs below the meadow, so its two ends lie near the meadow's sides at 3 and 13.
  EXPECT_NEAR(ends[0].Position.x, 3, 1);
  EXPECT_NEAR(ends[1].Position.x, 13, 1);
  for (const LandScenery& end : ends) EXPECT_EQ(end.Radius, 0) << "nobody walks round it";
}

TEST(LandSourceTest, WhatStandsUnderCloudsWaitsForWhoeverOpensThem) {
  std::string source = kMeadow;
  source.replace(source.find("12  coins 2"), 11, "12  rock energy 3");
  const LandSource land = ParseLand(1, source, "land", {}, kMeadowTexts);
  // Nobody wrote that 12 waits for 11. It follows from 12 lying in area 1 and 11 being the thing
  // that opens that area.
  EXPECT_EQ(land.things[1].PreUnlockItemIds, std::vector{11});
  EXPECT_TRUE(land.things[0].PreUnlockItemIds.empty());
}

TEST(LandSourceTest, RefusesWhatCantBeFinishedOrIsntWhole) {
  // Two that are less plain: if 11 waits for 12, it waits for a thing beneath the very clouds that
  // 11 opens, so neither can come first. A palm of radius 2.4 stands one column and one row from
  // 12, about 1.4 units away, and so takes up all the room beside it.
  const struct {
    const char *from, *to, *reason;
  } kMistakes[] = {
      {"  opens 1", "", "the clouds over 12 never open"},
      {"chop  opens 1", "after 12  opens 1", "11 can never be opened"},
      {"Free the path", "Free the way",
       "\"Free the way\" has no id yet: texts/en/land_story.json gives it one"},
      {"palm  0.3", "palm  2.4", "she can't stand beside 12"},
      {"12  coins 2", "12  gate tasks 101 102 \"First the others\"", "there is no task 102"},
      {"path 11", "path 11 13", "there is no thing 13"},
      {"12  coins 2", "12  coins 2\n  13  coins 1", "13 stands nowhere"},
      {"region 1", "region 2", "regions come one after another, from 1 on"},
      {"chapter 1", "chapter 2", "chapters come one after another, from 1 on"},
      {"path 11\n", "path 11\nchapter 2 gift 5\nregion 2\n", "the last region has no task"},
      {"  0  0  0   0  0   1   1  1\nlawns", "  0  0  0\nlawns",
       "the clouds over this row have another length"},
      {"  0  0  0   0  0   1   1  1\nlawns", "  0  0  0   0  0   1   1  3\nlawns",
       "areas are numbered from 0 on"},
      {"energy 5 8", "energie 5 8", "\"energie\" is not known"},
      {"s@", "s", "where does she begin? Mark it with @"},
      {"2A8A5C", "green", "\"green\" is no colour: 2A8A5C is one"},
  };
  for (const auto& [from, to, reason] : kMistakes) {
    std::string source = kMeadow;
    // The first match is exchanged. The cloud rows are all alike, so those mistakes include the
    // following "lawns" to hit the last row.
    source.replace(source.find(from), std::string_view(from).size(), to);
    try {
      ParseLand(1, source, "land", {}, kMeadowTexts);
      ADD_FAILURE() << "accepted although " << reason;
    } catch (const engine::JsonError& error) {
      // The whole reason has to agree, so that a drawing refused for some other mistake doesn't
      // pass.
      EXPECT_EQ(error.reason, reason);
    }
  }
}

}  // namespace
}  // namespace exploration

/*
 * Samples how far the clouds are dissolved, from 0 for closed to 1 for open, at points along the x
 * axis. Areas opened at the start are open at once, those opened by an event take the time of each
 * of their points, and a reset closes them again.
 */
#include "exploration/land/MapCloudMask.h"

#include <gtest/gtest.h>

#include "engine/loop/Loop.h"
#include "exploration/FogExplorationEvents.h"

namespace exploration {
namespace {

struct MapCloudMaskTest : testing::Test {
  ~MapCloudMaskTest() override { engine::Loop::Reset(); }
  // Rounds to whole steps of 16 milliseconds: 0.48 seconds are 30 steps.
  static void Wait(float seconds) { engine::Loop::RunSteps(int(std::lround(seconds / 0.016f))); }
  float At(float x) const { return mask->SampleDissolveAtWorldPos({x, 0}); }

  MapCloudMask* mask = engine::Node::Create("Mask")->Add<MapCloudMask>();
};

TEST_F(MapCloudMaskTest, OpensAreasAtTheirPointsEachInItsTime) {
  mask->SetMapCloudPoints(
      {{1, {0, 0}, 2, 1, 0.96f}, {1, {0, 0}, 2, 1, 0.96f}, {1, {9, 0}, 2, 1, 0}, {2, {20, 0}, 2, 1, 1}});
  // Area 7 has no points, and naming it must not disturb area 2.
  mask->UnlockAreaByMapInit({2, 7});
  EXPECT_EQ(At(20), 1) << "as the player left it";
  EXPECT_EQ(At(0), 0);

  core::EventDispatcher::Notify(exploration::event::OnShowUnlockCloudArea, 1);
  EXPECT_EQ(At(9), 1) << "one without a time is open at once";
  // Half of 0.96 seconds, so each of the two equal points leaves half of the cloud: 1 - 0.5 * 0.5
  // = 0.75.
  Wait(0.48f);
  EXPECT_NEAR(At(0), 0.75f, 0.02f) << "two halves let through a quarter";
  EXPECT_TRUE(mask->IsOpening());
  Wait(0.6f);
  EXPECT_EQ(At(0), 1);
  EXPECT_FALSE(mask->IsOpening());
  EXPECT_EQ(At(1.1f), 0) << "beyond the brush";

  mask->ResetAllArea();
  EXPECT_EQ(At(9), 0);
}

TEST_F(MapCloudMaskTest, APaddingBelowNothingOpensOnlyWhereTheBrushIsStrong) {
  mask->SetMapCloudPoints({{1, {0, 0}, 2, 1, 0}, {2, {10, 0}, 2, -0.5f, 0}});
  mask->UnlockAreaByMapInit({1, 2});
  constexpr float kFaint = 0.7f;  // from the middle
  EXPECT_GT(At(kFaint), 0.2f);
  EXPECT_LT(At(kFaint), 0.5f);
  EXPECT_EQ(At(10 + kFaint), 0);
  EXPECT_EQ(At(10), 1);
}

}  // namespace
}  // namespace exploration

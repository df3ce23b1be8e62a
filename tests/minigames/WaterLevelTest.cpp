/*
 * Feeds columns of drops to WaterLevel and checks how it lifts them to one surface. Follow is
 * called with the drops and a time step; Lift and Depth are then asked by a drop's index in that
 * same list, so the order of the drops must stay as it was.
 */
#include "minigames/pins/WaterLevel.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <ranges>

namespace {

using minigames::WaterLevel;

// Of drops in columns so high, which rest after a while: how far apart the columns' tops are seen then.
float Unevenness(const std::vector<int>& heights, float flowsFor, float restsFor) {
  constexpr float kStep = 0.02f;
  std::vector<WaterLevel::Drop> drops;
  for (size_t column = 0; column < heights.size(); ++column)
    for (int i = 0; i < heights[column]; ++i)
      drops.push_back({engine::Vec2{float(column) + 0.5f, float(i)} * WaterLevel::kDrop});
  WaterLevel level;
  for (float t = 0; t < flowsFor + restsFor; t += kStep) {
    // Speed alone tells flowing from resting here: the drops never move from their places.
    for (WaterLevel::Drop& drop : drops) drop.speed = t < flowsFor ? 4 : 0.1f;
    level.Follow(drops, kStep);
  }
  std::map<float, float> tops;
  for (size_t i = 0; i < drops.size(); ++i)
    tops[drops[i].at.x] = drops[i].at.y + level.Lift(i);  // the last is the top
  const auto [low, high] = std::ranges::minmax(tops | std::views::values);
  return high - low;
}

TEST(WaterLevelTest, WhatRestsIsLevelAndWhatFlowsIsNot) {
  // The tops lie at 2, 3, 5, 4, 3 and 2 drops, so the highest is three above the lowest until the
  // water rests.
  const std::vector<int> heap{3, 4, 6, 5, 4, 3};
  const float steep = 3 * WaterLevel::kDrop;
  EXPECT_NEAR(Unevenness(heap, 1, 0), steep, 0.01f);
  EXPECT_GT(Unevenness(heap, 1, 0.1f), steep / 3) << "it doesn't jump there";
  EXPECT_NEAR(Unevenness(heap, 1, 2), 0, 0.01f);
  EXPECT_NEAR(Unevenness(heap, 0, 0.1f), 0, 0.01f) << "but it is there when the level begins";
}

TEST(WaterLevelTest, WaterBehindAWallHasALevelOfItsOwn) {
  // The empty column parts the water: the tops stay at 5 and 2, three drops apart.
  EXPECT_NEAR(Unevenness({6, 6, 0, 3, 3}, 0, 1), 3 * WaterLevel::kDrop, 0.01f);
}

TEST(WaterLevelTest, WhatRestsIsDeepFromItsLevelSurfaceOn) {
  std::vector<WaterLevel::Drop> drops;
  for (float x = 0; const int height : {6, 3, 6}) {
    for (int i = 0; i < height; ++i) drops.push_back({engine::Vec2{x + 0.5f, float(i)} * WaterLevel::kDrop});
    ++x;
  }
  WaterLevel level;
  level.Follow(drops, 0.02f);
  const float middle = 4 * WaterLevel::kDrop;  // of the tops of 5, 2 and 5
  // The columns begin at the indexes 0, 6 and 9 and end at 5, 8 and 14.
  for (const size_t lowest : {0, 6, 9}) EXPECT_NEAR(level.Depth(lowest), middle, 0.01f) << lowest;
  for (const size_t top : {5, 8, 14}) EXPECT_NEAR(level.Depth(top), 0, 0.01f) << top;
}

}  // namespace

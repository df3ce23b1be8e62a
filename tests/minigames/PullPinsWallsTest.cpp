/*
 * Builds the walls of one drawn level and checks the stones against the earth they edge. One test
 * goes from the parts to the earth, so no stone lies in the open; the other goes from the earth's
 * edge to the parts, so no gap is left. Parts are placed from the middle of the level, while
 * IsEarth counts from its corner, hence the half size between them.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "minigames/pins/PullPinsWalls.h"

namespace {

using namespace minigames;
using engine::Vec2;

// With a slope to each side, a ledge, a wall between two rooms and an overhang.
const std::vector<std::string> kRows{"##########",  "#gg#ss####",  "#11#22#  #",  "#        #", "##      /#",
                                     "#\\     /##", "##\\ #  ###", "###xx#  ###", "######UU##", "##########"};

struct PullPinsWallsTest : testing::Test {
  PullPinsWalls walls{kRows};
  // Has to fit kRows: ten rows of ten cells, where an escaped backslash is one cell.
  const Vec2 size{10, 10};

  bool IsStone(const WallPart& part) const {
    return part.layer == WallLayer::Stones || part.layer == WallLayer::Joints;
  }
  bool Covers(const WallPart& part, Vec2 at) const {
    const float angle = part.angle * 0.0174532925f, c = std::cos(angle), s = std::sin(angle);
    // Turns the point back by the part's angle, so that it can be compared with half the part's
    // width and height. The corner point (1, 1) is (-4, -4) from the middle before that.
    const Vec2 away = at - size * 0.5f - part.at, own{away.x * c + away.y * s, away.y * c - away.x * s};
    return std::abs(own.x) <= part.size.x / 2 + 0.02f && std::abs(own.y) <= part.size.y / 2 + 0.02f;
  }
};

TEST_F(PullPinsWallsTest, StonesLieInTheEarth) {
  for (const WallPart& part : walls.parts) {
    if (!IsStone(part)) continue;
    EXPECT_TRUE(walls.IsEarth(part.at + size * 0.5f)) << part.at.x << " " << part.at.y;
  }
}

TEST_F(PullPinsWallsTest, NoneIsMissingAlongTheEdge) {
  constexpr float kStep = 0.1f, kClose = 0.08f;
  int edges = 0;
  for (float y = 0.05f; y < size.y; y += kStep) {
    for (float x = 0.05f; x < size.x; x += kStep) {
      const Vec2 at{x, y};
      if (!walls.IsEarth(at)) continue;
      const auto isOpen = [&](Vec2 way) { return !walls.IsEarth(at + way * kClose); };
      if (!isOpen({1, 0}) && !isOpen({-1, 0}) && !isOpen({0, 1}) && !isOpen({0, -1})) continue;
      ++edges;
      const bool isHeld = std::ranges::any_of(
          walls.parts, [&](const WallPart& part) { return IsStone(part) && Covers(part, at); });
      EXPECT_TRUE(isHeld) << x << " " << y;
    }
  }
  // Without edges the loop would check nothing and still pass.
  EXPECT_GT(edges, 200);
}

}  // namespace

/*
 * Draws small maps as text, builds ways over them and asks for paths, for places where one can
 * stand and for the nearest such place. A letter is one unit wide and high and the map's lower
 * left corner is at zero, so coordinates can be read off the drawing.
 */
#include "engine/ways/Ways.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// '#' is closed; each letter five cells of 0.2, the first line above.
WayGround Draw(std::vector<std::string> rows) {
  constexpr int kCells = 5;
  // The width comes from the first row, so the others must be as long.
  WayGround ground{{0, 0}, int(rows[0].size()) * kCells, int(rows.size()) * kCells, 0.2f};
  for (int y = 0; y < ground.height; ++y) {
    // Rows are written from the top while y grows upwards, so they are taken from the end: of four
    // rows, y = 7 is in 7 / 5 = 1, which is rows[2].
    for (int x = 0; x < ground.width; ++x)
      ground.Open(x, y, rows[rows.size() - 1 - size_t(y / kCells)][size_t(x / kCells)] != '#');
  }
  return ground;
}

// A way doesn't contain its start, so that is passed in; the exchange then moves it on from corner
// to corner.
float Length(Vec2 from, const std::vector<Vec2>& way) {
  float length = 0;
  for (Vec2 corner : way) length += (corner - std::exchange(from, corner)).Length();
  return length;
}

TEST(WaysTest, LeadRoundWhatStandsThereAndNowhereThroughIt) {
  const auto ways = Ways::Build(Draw({"........",  //
                                      ".######.",  //
                                      ".......#",  //
                                      "........"}),
                                0.2f);
  // The wall spans x from 1 to 7 and y from 2 to 3, and the closed cell at the lower right bars
  // the way round that end. Even hugging the corners on the left takes 2.69 + 1 + 2.55 = 6.24.
  const Vec2 from{3.5f, 1}, behind{3.5f, 3.5f};
  const std::vector<Vec2> way = ways->Find(from, behind);
  ASSERT_GE(way.size(), 3u);
  EXPECT_NEAR((way.back() - behind).Length(), 0, 0.01f);
  EXPECT_LE(way[0].x, 1) << "round its left end";
  EXPECT_GT(Length(from, way), 6);
  EXPECT_EQ(ways->Find(from, {6, 1}).size(), 1u) << "straight on where nothing stands";

  EXPECT_TRUE(ways->IsOn({3, 1}));
  EXPECT_FALSE(ways->IsOn({3, 2.5f}));
  EXPECT_FALSE(ways->IsOn({3, 1.95f})) << "too near to the wall to stand there";
  // One must stay 0.2 from the wall that starts at 2, hence 1.8. From the middle of the wall, at
  // 2.5, either side is 0.7 away and out of a reach of 0.3.
  EXPECT_NEAR(ways->Nearest({3, 2.1f}, 0.5f)->y, 1.8f, 0.1f);
  EXPECT_FALSE(ways->Nearest({3, 2.5f}, 0.3f));
}

TEST(WaysTest, NoneLeadsToAnotherIslandNorOverEmptyGround) {
  const auto ways = Ways::Build(Draw({"...#...", "...#..."}), 0.2f);
  EXPECT_TRUE(ways->Find({1, 1}, {5, 1}).empty());
  EXPECT_FALSE(ways->Find({1, 1}, {2, 1}).empty());

  // Ground without an open cell still gives an object that can be asked; it finds nothing.
  const auto nowhere = Ways::Build(Draw({"###"}), 0.2f);
  EXPECT_FALSE(nowhere->IsOn({1, 0.5f}));
  EXPECT_TRUE(nowhere->Find({0, 0}, {1, 0}).empty());
}

}  // namespace
}  // namespace engine

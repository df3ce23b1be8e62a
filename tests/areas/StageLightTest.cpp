/*
 * Checks that relighting a picture for the harder kinds of level leaves no odd line where two
 * surfaces meet. It paints sky above hill with one mixed row between them, relights it, and asks
 * that the mixed row still lies between its neighbours in each colour channel.
 */
#include "areas/StageLight.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

using engine::Picture;

// Half of the pixels in the row between them is hill, as along each edge that isn't straight.
TEST(StageLightTest, NoLineRunsBetweenAHillAndTheEvening) {
  constexpr int kEdge = 320;
  constexpr Picture::Pixel kSky{160, 215, 245, 128}, kBoth{114, 164, 175, 191}, kHill{80, 130, 110, 255};
  Picture taken(40, 2 * kEdge);
  for (int y = 0; y < taken.Height(); ++y) {
    for (int x = 0; x < taken.Width(); ++x) taken.At(x, y) = y < kEdge ? kSky : y == kEdge ? kBoth : kHill;
  }
  for (const auto kind : {level::LevelKind::Hard, level::LevelKind::SuperHard}) {
    const Picture lit = areas::InLightOfLevel(taken, {.kind = kind, .horizon = 1, .board = {}, .lamps = {}});
    // The lit picture is read at half the height, so the mixed row 320 is found at 160, with clear
    // sky and hill two rows away.
    const auto &sky = lit.At(10, kEdge / 2 - 2), &edge = lit.At(10, kEdge / 2),
               &hill = lit.At(10, kEdge / 2 + 2);
    constexpr int kRounded = 3;
    const auto isBetween = [](int value, int a, int b) {
      return value >= std::min(a, b) - kRounded && value <= std::max(a, b) + kRounded;
    };
    // The two sides have to stay well apart, or the test of the row between them would say little.
    EXPECT_GT(sky.r, hill.r + 30);
    EXPECT_TRUE(isBetween(edge.r, sky.r, hill.r) && isBetween(edge.g, sky.g, hill.g) &&
                isBetween(edge.b, sky.b, hill.b))
        << int(edge.r) << " " << int(edge.g) << " " << int(edge.b);
  }
}

}  // namespace

/*
 * Paints layers given as JSON onto small canvases and compares single pixels. Painted reads the
 * list, gives the same icon to whichever layer asks, and turns the canvas into a picture. Layers
 * are placed from the middle of the canvas with "at" pointing up, while rows of the picture count
 * down. Most probes keep clear of the edges, where smoothing mixes colours.
 */
#include "paint/Painter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

using namespace pack;
using Pixel = engine::Picture::Pixel;

engine::Picture Painted(const char* layers, int width, int height, const pack::Canvas& icon = {}) {
  std::vector<Layer> list;
  engine::FromJson(engine::Json::Parse(layers), list);
  const pack::Icon found{icon};
  return ToPicture(Paint(list, width, height, [&](const Layer&) -> const pack::Icon& { return found; }));
}

// The middle of the box lies at 50 - 10 = 40, so it covers rows 10 to 70, with 6 of edge at either
// end. The shadow lies 10 lower and shows as a lip down to 80.
TEST(PainterTest, AButtonHasItsEdgeItsFillAndItsLip) {
  engine::Picture button = Painted(R"([{
    "shape": "box", "at": [0, 10], "size": [80, 60], "radius": 20, "fill": ["#FF0000", "#FF0000 50%", "#0000FF 50%", "#0000FF"],
    "edge": { "width": 6, "fill": "#FFFFFF" }, "shadows": [{ "at": [0, -10], "color": "#00FF00" }] }])",
                                   100, 100);
  Pixel clear{}, white{255, 255, 255, 255}, red{255, 0, 0, 255}, blue{0, 0, 255, 255}, green{0, 255, 0, 255};
  struct {
    int x, y;
    Pixel color;
    const char* what;
  } const cases[] = {
      {50, 8, clear, "above it"},      {50, 12, white, "its edge"},
      {50, 25, red, "its upper half"}, {50, 55, blue, "its lower half"},
      {50, 67, white, "its edge"},     {50, 75, green, "its lip"},
      {50, 82, clear, "below it"},     {12, 12, clear, "outside its round corner"},
      {9, 40, clear, "beside it"},
  };
  for (const auto& c : cases) EXPECT_EQ(button.At(c.x, c.y), c.color) << c.what;
}

// With pivot 0 the foot stands at "at", on row 50 + 30 = 80. The post keeps its shape of 20 by 40
// within the 60 by 40 allowed, so (35, 60) is clear.
TEST(PainterTest, AnIconStandsOnItsFootAndItsShadowLiesBelowIt) {
  pack::Canvas post(20, 40);
  std::ranges::fill(post.pixels, pack::Pixel{1, 0, 0, 1});
  const engine::Picture standing = Painted(R"([{ "icon": "x", "at": [0, -30], "pivot": 0, "size": [60, 40],
    "shadows": [{ "flat": 0.4, "grow": 10, "color": "#0000FF" }] }])",
                                           100, 100, post);
  Pixel clear{}, red{255, 0, 0, 255}, blue{0, 0, 255, 255};
  struct {
    int x, y;
    Pixel color;
    const char* what;
  } const cases[] = {
      {50, 38, clear, "above its head"}, {50, 42, red, "its head"},      {50, 78, red, "its foot"},
      {35, 80, blue, "beside its foot"}, {50, 86, blue, "before it"},    {35, 60, clear, "beside it"},
      {50, 90, clear, "in front"},       {27, 80, clear, "farther off"},
  };
  for (const auto& c : cases) EXPECT_EQ(standing.At(c.x, c.y), c.color) << c.what;
}

// Both colours have the same red, 0.9, so red can drop at the seam only through the ink.
TEST(PainterTest, InkRunsWhereTheColoursOfAnIconMeet) {
  pack::Canvas flag(60, 60);
  for (int y = 0; y < 60; ++y)
    for (int x = 0; x < 60; ++x)
      flag.At(x, y) = x < 30 ? pack::Pixel{0.9f, 0.1f, 0.1f, 1} : pack::Pixel{0.9f, 0.8f, 0.1f, 1};
  const engine::Picture plain = Painted(R"([{ "icon": "x", "size": [60, 60] }])", 60, 60, flag),
                        drawn = Painted(R"([{ "icon": "x", "size": [60, 60], "lines": 2 }])", 60, 60, flag);
  EXPECT_GT(plain.At(30, 30).r, 200);
  EXPECT_LT(drawn.At(30, 30).r, 120);
  for (int x : {15, 45}) EXPECT_GT(drawn.At(x, 30).r, 200) << "its colours stay, at " << x;
}

// Soft edges must keep their colour: a darker one is seen as a dirty fringe on light ground.
TEST(PainterTest, SoftEdgesKeepTheirColour) {
  pack::Canvas icon(64, 64);
  for (int y = 0; y < 64; ++y) {
    for (int x = 0; x < 64; ++x) {
      float reach = 28 - std::hypot(float(x) - 31.5f, float(y) - 31.5f);
      // Colour is multiplied along with alpha, as the canvas expects.
      icon.At(x, y) = pack::Pixel{1, 1, 0, 1} * std::clamp(reach, 0.0f, 1.0f);
    }
  }
  engine::Picture small = Painted(R"([{ "icon": "x", "turn": 30 }])", 23, 23, icon);
  int soft = 0;
  for (const Pixel& p : small.Pixels()) {
    // Nearly clear pixels are left out, as rounding distorts their colour most.
    if (p.a < 16) continue;
    soft += p.a < 250;
    EXPECT_GE(std::min(p.r, p.g), 250);
    EXPECT_LE(p.b, 5);
  }
  // Without enough soft pixels the checks above would prove nothing.
  EXPECT_GT(soft, 20);
}

}  // namespace

// Nothing of what is built is seen before its dust tears, and what stands beside it stays in sight.
#include "areas/AreaDust.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using engine::Rect;
using engine::Vec2;

constexpr float kRim = 0.2f;  // of what holds a thing, in which there is seldom any of it

struct Clouds {
  std::vector<engine::SpriteRenderer*> all;

  // Of a cloud as it is drawn: 1 is its rim.
  bool Lies(Vec2 at, float within) const {
    return std::ranges::any_of(all, [&](const engine::SpriteRenderer* cloud) {
      const engine::Vec3 middle = cloud->GetNode().LocalPosition();
      const float size = cloud->GetNode().LocalScale().x;
      return std::hypot((at.x - middle.x) / (1.55f * size), (at.y - middle.y) / (1.1f * size)) < within;
    });
  }
};

TEST(AreaDustTest, LiesWhereTheThingDoes) {
  const struct {
    const char* name;
    std::vector<Rect> things;
    std::vector<Vec2> beside;
    size_t mostClouds;
  } cases[] = {
      {"a stall", {{-1, -1, 1.8f, 1.6f}}, {{3.5f, 0}, {-4, 0}}, 2},
      {"a tiny thing", {{0, 0, 0.3f, 0.3f}}, {{2.5f, 0}}, 1},
      {"a house", {{-2, -3, 4, 6}}, {{5, 0}, {-5, 0}}, 10},
      {"a winding path",
       {{-3, 0, 1.5f, 4}, {-3, -1.5f, 6, 1.5f}, {1.5f, -6, 1.5f, 4.5f}},
       {{2, 3}, {-2, -5}},
       12},
      {"beds far apart", {{-5, 0, 2, 1}, {3, 0, 2, 1}}, {{0, 0.5f}}, 4},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    engine::Loop::Reset();
    engine::Loop::SetLevelRuns(true);
    engine::Node* node = engine::Node::Create("Dust");
    auto* dust = node->Add<areas::AreaDust>();
    dust->clouds = {engine::Sprite::Create(engine::Texture::White())};
    dust->steps = 1;
    dust->Cover(each.things, 1);
    engine::Loop::RunSteps(25);  // they have swollen
    const Clouds clouds{node->AllInChildren<engine::SpriteRenderer>()};
    EXPECT_LE(clouds.all.size(), each.mostClouds);
    for (const Rect& thing : each.things) {
      for (float x = thing.x + kRim; x <= thing.Right() - kRim; x += 0.1f) {
        for (float y = thing.y + kRim; y <= thing.Top() - kRim; y += 0.1f)
          ASSERT_TRUE(clouds.Lies({x, y}, 1)) << x << ", " << y << " is in sight";
      }
    }
    for (Vec2 at : each.beside) EXPECT_FALSE(clouds.Lies(at, 1)) << at.x << ", " << at.y << " is hidden";
  }
  engine::Loop::Reset();
}

}  // namespace

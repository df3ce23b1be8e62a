// The frame around boards of any shape.
#include <algorithm>
#include <cmath>

#include "board/outlines/BentRing.h"
#include "engine/draw/Texture.h"
#include "support/BoardGame.h"

namespace {

using namespace board;

struct Shape {
  const char* board;
  // Counts corners that bend inwards, not just those of real holes. Cutting two corner cells off a
  // square turns 4 outward corners into 6 and adds 2 inward ones.
  size_t edges, corners, cornersOfHoles;
};

TEST(BoardEdgeTest, AFrameFollowsEachShapeAndCoversNoCell) {
  const Shape shapes[] = {
      {". . . .\n. . . .\n. . . .\n. . . .\n", 1, 4, 0},
      {". . . .\n. . - .\n. . . .\n. . . .\n", 2, 4, 4},
      {"- . . .\n. . . .\n. . . .\n. . . -\n", 1, 6, 2},
      {". . . - - -\n. . . - - -\n. . . - - -\n- - - . . .\n- - - . . .\n- - - . . .\n", 2, 8,
       0},  // they touch
  };
  // A blank picture will do, since only the positions of the bent sprite's corners are checked.
  const auto ring = engine::Sprite::Create(engine::Texture::Create(engine::Picture(200, 200)));
  for (const Shape& shape : shapes) {
    SCOPED_TRACE(shape.board);
    const tests::BoardGame game(std::string("moves 5\ntarget red 5\ncolors red green blue yellow\nboard\n") +
                                shape.board);
    // Building the game above has set up the map that LevelManager hands out here.
    const TiledMap& map = level::LevelManager::Instance().Map();
    const std::vector<BoardEdge> edges = EdgesOf(map);
    EXPECT_EQ(edges.size(), shape.edges);
    size_t corners = 0, ofHoles = 0;
    for (const BoardEdge& edge : edges) {
      for (const BoardEdge::Corner& corner : edge.corners) ++(corner.isHole ? ofHoles : corners);
    }
    EXPECT_EQ(corners, shape.corners);
    EXPECT_EQ(ofHoles, shape.cornersOfHoles);

    if (corners == 8) continue;  // where two parts touch, each one's cells lie over the other one's frame
    // Half a cell, less a little slack for the frame's inner rim.
    constexpr float kInside = Tiled::WIDTH / 2 - 0.05f;
    const auto rim = BendRing(edges, *ring, {0.03f, 0.26f});
    for (const engine::Sprite::Corner& at : rim->Corners()) {
      for (const auto& tiled : map.TiledArray()) {
        if (!tiled->IsValidTiled()) continue;
        const engine::Vec2 away = at.position - tiled->LocalPosition().XY();
        // Cells are square, so a point is outside as soon as one axis is far enough away. The
        // larger of the two distances decides, not the straight line.
        EXPECT_GE(std::max(std::abs(away.x), std::abs(away.y)), kInside);
      }
    }
  }
}

}  // namespace

#pragma once
// A frame for a board of any shape, bent out of the drawing of a ring. Each point of it is taken from the side of the
// ring that looks the same way, so the light falls onto the frame as the drawing has it.
//
//   const auto rim = BendRing(EdgesOf(map), *LoadSprite("board_rim"), {0.05f, 0.24f});
//
// The cells' edge lies in the ring where its radius is kCellsAt.
#include <memory>
#include <vector>

#include "engine/draw/Sprite.h"

namespace board {

class TiledMap;

constexpr float kCellsAt = 0.36f;

// A line around cells that hang together, or around a hole in them.
struct BoardEdge {
  struct Step {
    engine::Vec2 at, outward;  // on the edge of the cells, and which way the frame lies there
  };
  struct Corner {
    engine::Vec2 at, outward;     // of the cells; diagonally away from them
    float before = 0, after = 0;  // how far it is to the corners next to it
    bool isHole = false;          // the cells lie around it
  };
  std::vector<Step> line;  // with round corners; it ends where it begins
  std::vector<Corner> corners;
  std::vector<Step> cells;  // the middle of each cell's side
};
std::vector<BoardEdge> EdgesOf(const TiledMap& map);
// The board goes on there: no frame along its lowest cells.
void OpenBelow(std::vector<BoardEdge>& edges, float bottom);

struct Band {
  float from, to;       // beyond the cells
  float drop = 0;       // above 0: it hangs so far down from `from`, as the thickness of what lies above it
  engine::Vec2 toward;  // only where the frame looks that way, as a shadow does; (0, 0): all around
};
std::shared_ptr<const engine::Sprite> BendRing(const std::vector<BoardEdge>& edges,
                                               const engine::Sprite& ring, const Band& band);

}  // namespace board

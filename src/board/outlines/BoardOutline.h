#pragma once
// The ground under the board with its soft edge, whatever shape the board has, the walls that stay, and marks
// where pieces fall another way than down or leap from cell to cell. While the player looks for a booster's
// aim a bright line frames it all. Owned by the board's view.
#include "engine/scene/Node.h"

namespace board {

class Tiled;
class TiledMap;

class BoardOutline {
 public:
  void Show(const TiledMap& map, engine::Node& floor);
  void BoosterSelectShow(bool isActive);

 private:
  void AddHole(const Tiled& tiled);
  void AddWayOn(const TiledMap& map);
  void AddWalls(const Tiled& tiled);
  void AddMarks(const Tiled& tiled);

  engine::Ref<engine::Node> m_floor, m_boosterFrame;
};

}  // namespace board

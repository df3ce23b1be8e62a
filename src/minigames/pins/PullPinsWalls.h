#pragma once
// How the shaft of a level of pins is held: stones along its edge, timber under its roofs, a torch where there is
// room, and what lies in the earth around. All of it follows from the level's drawing, so a new level needs nothing
// of its own.
//
//   for (const WallPart& part : PullPinsWalls(rows).parts) ...   // from back to front
//
// Places are in cells from the level's middle.
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace minigames {

// Joints fill what stones leave open. The wall at the back of the shaft lies over the stones and below timber.
enum class WallLayer { InEarth, FarStones, Joints, Stones, Timber, Turf };

struct WallPart {
  std::string sprite;
  WallLayer layer = WallLayer::Stones;
  engine::Vec2 at;    // its middle
  engine::Vec2 size;  // of what is seen; 0: its own
  float angle = 0;
  bool isSliced = false;  // grows without its ends
};

class PullPinsWalls {
 public:
  explicit PullPinsWalls(const std::vector<std::string>& rows);

  std::vector<WallPart> parts;
  engine::Vec2 torch;     // the middle of the widest room
  float torchRoom = 0;    // cells, how wide that is; 0: there is none
  engine::Vec2 filled;    // the middle of the place that fills; the level's middle without one
  float highestRoof = 0;  // where it lies, to the right of the middle

  bool IsEarth(engine::Vec2 at) const;  // cells from the lower left corner; all around it is earth

 private:
  struct Edge;
  char CellAt(int x, int y) const;
  std::vector<Edge> Edges() const;
  void AddStones(const Edge& edge);
  void AddCorner(engine::Vec2 corner, engine::Vec2 onwards, engine::Vec2 out);
  void AddTimber(const Edge& roof);
  void AddMoss(const Edge& floor);
  void AddFinds();
  void AddTurf();
  void FindTorch();
  void FindFilled();
  void Add(WallPart part);
  float Random();  // 0 to 1, the same for the same level

  const std::vector<std::string>& m_rows;
  engine::Vec2 m_size;
  uint32_t m_random;
};

}  // namespace minigames

#pragma once
// The picture of a belt on one cell: a straight piece or a corner, with an arrow that runs on to the next
// cell while the belt moves. The first and the last cell of a belt that is no ring have doors.
#include "engine/base/Math.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace board {

class ConveyorBlockerMono final : public engine::Component {
 public:
  struct Doors {
    bool isIn = false, isOut = false;
  };
  // The ways from the cell before, to the next, and on from there.
  void Show(engine::Vec3 in, engine::Vec3 out, engine::Vec3 beyond, Doors doors);
  void Run(float wait, float seconds);

  // Things get smaller on their way out, and have their size back when they have come in.
  static void LeaveThroughDoor(engine::Node& thing, engine::Vec3 way, float wait, float seconds);
  static void ComeThroughDoor(engine::Node& thing, float wait, float seconds);

 private:
  void AddDoor(engine::Vec3 at);
  engine::Vec3 m_out, m_beyond;
  engine::Ref<engine::SpriteRenderer> m_arrow;
};

}  // namespace board

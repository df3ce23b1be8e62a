#pragma once
// The flight of a bee: out of its hive, round it, and straight at its target. However far that is, it takes
// the same time.
//
//   BeeFlyBehaviour flight(hive, hive + Vec3(0, 1.16f), target);
//   flight.Show(*bee, seconds);      // each step, up to kFlight
#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace board {

class BeeFlyBehaviour {
 public:
  static constexpr float kFlight = 1.7f;  // seconds

  BeeFlyBehaviour() = default;
  BeeFlyBehaviour(engine::Vec3 hive, engine::Vec3 outside, engine::Vec3 target);
  engine::Vec3 At(float seconds) const;
  void Show(engine::Node& bee, float seconds) const;

 private:
  engine::Vec3 m_hive, m_outside, m_target;
  float m_startAngle = 0, m_turn = 0, m_radius = 0;  // radians
};

}  // namespace board

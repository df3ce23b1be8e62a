#pragma once
// Drops pile up where water would be level. This tells how much higher or lower each has to be seen, so that a pool has a
// level surface once it rests:
//
//   m_level.Follow(drops, engine::Time::Delta());
//   const float y = drops[i].at.y + m_level.Lift(i);
#include <vector>

#include "engine/base/Math.h"

namespace minigames {

class WaterLevel {
 public:
  static constexpr float kDrop = 0.3f;  // its width; all lengths are in cells of the level
  struct Drop {
    engine::Vec2 at;
    float speed = 0;
    bool isThere = true;
  };
  void Follow(const std::vector<Drop>& drops, float seconds);  // always as many, in the same order
  float Lift(size_t drop) const { return m_lifts.empty() ? 0 : m_lifts[drop]; }

 private:
  std::vector<float> m_lifts;
};

}  // namespace minigames

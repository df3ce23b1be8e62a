#pragma once
// Drops pile up where water would be level. This tells how much higher or lower each has to be seen, so that a pool has a
// level surface once it rests:
//
//   m_level.Follow(drops, engine::Time::Delta());
//   const float y = drops[i].at.y + m_level.Lift(i);
//
// And how far below that surface it is then.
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
  float Lift(size_t drop) const { return m_seen.empty() ? 0 : m_seen[drop].lift; }
  float Depth(size_t drop) const { return m_seen.empty() ? 0 : m_seen[drop].depth; }

 private:
  struct Seen {
    float lift = 0, depth = 0;
  };
  std::vector<Seen> m_seen;
};

}  // namespace minigames

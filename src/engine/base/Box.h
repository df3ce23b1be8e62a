#pragma once
// An upright box in space, by its two outermost corners.
#include <algorithm>

#include "engine/base/Math.h"

namespace engine {

struct Box {
  Vec3 low, high;
  bool operator==(const Box&) const = default;
  Vec3 Center() const { return (low + high) / 2; }
  Vec3 Half() const { return (high - low) / 2; }
  Vec3 Size() const { return high - low; }
};
inline Box Around(const Box& a, const Box& b) {
  return {{std::min(a.low.x, b.low.x), std::min(a.low.y, b.low.y), std::min(a.low.z, b.low.z)},
          {std::max(a.high.x, b.high.x), std::max(a.high.y, b.high.y), std::max(a.high.z, b.high.z)}};
}

}  // namespace engine

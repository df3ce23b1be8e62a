#pragma once
// The soft brush that opens clouds: its strength so far from its middle, where 1 is its rim.
#include "engine/base/Math.h"

namespace exploration {

inline float CloudBrush(float distance) {
  constexpr float kWhole = 0.3f;  // up to there at full strength
  const float u = engine::Clamp01((1 - distance) / (1 - kWhole));
  return u * u * (3 - 2 * u);
}

}  // namespace exploration

#pragma once
// The soft brush that opens clouds: its strength so far from its middle, where 1 is its rim.
#include "engine/base/Math.h"
#include "exploration/land/Smooth.h"

namespace exploration {

inline float CloudBrush(float distance) {
  constexpr float kWhole = 0.3f;  // up to there at full strength
  return Smooth(engine::Clamp01((1 - distance) / (1 - kWhole)));
}

}  // namespace exploration

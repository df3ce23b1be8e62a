#pragma once
// What loops may do so for days, as on a tablet that lies there. A float that has counted so far no longer grows.
#include <cmath>

namespace engine {

// The same moment of an earlier round.
inline float SetBackByRounds(float time, float round) {
  constexpr float kHour = 3600;
  return time > kHour && round > 0 ? time - std::floor((time - kHour / 2) / round) * round : time;
}

}  // namespace engine

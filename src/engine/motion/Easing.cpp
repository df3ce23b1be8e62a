#include "engine/motion/Easing.h"

#include <cmath>

namespace engine {
namespace {

constexpr float kPi = 3.14159265358979f;

// Each family by its In; Out and InOut are the same turned round and put together.
float In(int family, float t, float overshoot) {
  switch (family) {
    case 0:
      return 1 - std::cos(t * kPi / 2);
    case 1:
      return t * t;
    case 2:
      return t * t * t;
    case 3:
      return t * t * t * t;
    case 4:
      return t * t * t * t * t;
    case 5:  // begins at exactly 0
      return (std::pow(2.0f, 10 * t) - 1) / 1023;
    case 6:
      return 1 - std::sqrt(1 - t * t);
    case 7:
      return t * t * ((overshoot + 1) * t - overshoot);
    case 8:
      return t == 0 || t == 1 ? t : -std::pow(2.0f, 10 * t - 10) * std::sin((t - 1.075f) * 2 * kPi / 0.3f);
    default: {  // four hops, from the last one back
      float u = 1 - t, hop = 7.5625f;
      if (u < 1 / 2.75f) return 1 - hop * u * u;
      if (u < 2 / 2.75f) return u -= 1.5f / 2.75f, 1 - (hop * u * u + 0.75f);
      if (u < 2.5f / 2.75f) return u -= 2.25f / 2.75f, 1 - (hop * u * u + 0.9375f);
      return u -= 2.625f / 2.75f, 1 - (hop * u * u + 0.984375f);
    }
  }
}

}  // namespace

float Eased(Ease ease, float t, float overshoot) {
  if (ease == Ease::Linear) return t;
  int family = (int(ease) - 1) / 3;
  switch ((int(ease) - 1) % 3) {
    case 0:
      return In(family, t, overshoot);
    case 1:
      return 1 - In(family, 1 - t, overshoot);
    default:
      overshoot *= 1.525f;  // each half has half the way, and should be seen to overshoot as far
      return t < 0.5f ? In(family, 2 * t, overshoot) / 2 : 1 - In(family, 2 - 2 * t, overshoot) / 2;
  }
}

}  // namespace engine

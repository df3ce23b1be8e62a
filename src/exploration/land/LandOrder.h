#pragma once
// What stands further down on the land is drawn over what stands behind it.
#include <algorithm>
#include <cmath>

namespace exploration {

constexpr int kOrderOfGround = -25000;  // of what lies there
constexpr int kOrderAboveClouds = 30200;
inline int OrderOfFeet(float y) { return std::clamp(int(std::lround(-y * 100)), -20000, 20000); }

}  // namespace exploration

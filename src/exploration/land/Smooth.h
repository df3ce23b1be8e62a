#pragma once
// A share of a way that begins and ends gently.

namespace exploration {

inline float Smooth(float u) { return u * u * (3 - 2 * u); }

}  // namespace exploration

#pragma once
// Comparisons of numbers that were computed, and a few sums.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <vector>

namespace core::Utils {

inline constexpr float FloatEpsilon = 1e-6f;

inline bool ApproximatelyEqual(float a, float b, float epsilon = FloatEpsilon) {
  return std::abs(a - b) <= epsilon;
}
inline bool GreaterThanOrEqual(float a, float b, float epsilon = FloatEpsilon) {
  return a > b || ApproximatelyEqual(a, b, epsilon);
}
inline bool LessThanOrEqual(float a, float b, float epsilon = FloatEpsilon) {
  return a < b || ApproximatelyEqual(a, b, epsilon);
}

// The product cut to a whole number, lifted a little first: 0.29 times 100 gives 29, not 28.
inline int Multiply(float a, float b) { return int(a * b + FloatEpsilon); }
inline int Multiply(double a, double b) { return int(a * b + double(FloatEpsilon)); }

// Cut to a whole number; one that is too large or too small gives the last that fits.
inline int ToInt(double value) {
  constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
  return int(std::clamp(value, least, most));
}
// To the nearest whole number, halves to the even one: 0.5 gives 0, 1.5 gives 2.
inline int RoundToInt(double value) { return int(std::nearbyint(value)); }
inline int64_t RoundToLong(double value) { return int64_t(std::nearbyint(value)); }

// --- the game doesn't call these yet ---
inline bool IsZero(float value, float epsilon = 0.01f) { return value >= -epsilon && value <= epsilon; }
inline bool GreaterThan(float a, float b, float epsilon = FloatEpsilon) { return a - b > epsilon; }
inline bool LessThan(float a, float b, float epsilon = FloatEpsilon) { return b - a > epsilon; }
inline bool OnCompareFloat(float value1, float value2) { return value2 - value1 < 0.1f || value1 >= value2; }

}  // namespace core::Utils

namespace core::Utility {

inline bool IsZero(double val) { return val >= -0.01 && val <= 0.01; }
inline int Round(float val) { return int(std::floor(val + 0.5f)); }  // halves go up: -2.5 gives -2
inline void QuickSort(std::vector<int>& list, int low, int high) {   // from index low to high, both included
  if (low < high) std::sort(list.begin() + low, list.begin() + high + 1);
}

}  // namespace core::Utility

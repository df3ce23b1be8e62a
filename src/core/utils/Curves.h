#pragma once
// The paths on which pieces and rewards fly, and how long that takes.
#include <vector>

#include "engine/base/Math.h"

namespace core::Utils {

using engine::Vec3;

inline constexpr float DEFAULT_FLY_BASE_DISTANCE = 8.644312f;
inline constexpr float DEFAULT_FLY_BASE_TIME = 0.845f;
inline constexpr float DEFAULT_MIN_FLY_TIME = 0.6f;
inline constexpr float DEFAULT_MAX_FLY_TIME = 1.0f;
inline constexpr float DEFAULT_DISTANCE_EXP = 0.4f;

// Points of Bezier curves; t goes from 0 to 1 and may lie outside.
Vec3 CalculateBezierPoint(Vec3 p0, Vec3 p1, Vec3 p2, float t);
Vec3 CalculateBezierPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
Vec3 CalculateBezierPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, Vec3 p4, float t);

// Seconds of flight: far ones take longer, though less and less so. Depth doesn't count.
float CalculateFlyTimeByDistance(Vec3 startPos, Vec3 endPos, float baseDistance, float baseTime,
                                 float minTime, float maxTime, float distanceExp = DEFAULT_DISTANCE_EXP);
float CalculateFlyTimeByDistance(Vec3 startPos, Vec3 endPos);
inline float CalculateFlyTime(Vec3 startPos, Vec3 endPos) {
  return CalculateFlyTimeByDistance(startPos, endPos);
}

// --- the game doesn't call these yet ---
Vec3 Bezier(float t, std::vector<Vec3> p);  // of any number of points, but for none
// Where the curve leads at t: a vector of length 1, or the zero vector.
Vec3 CalculateTangent(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
std::vector<Vec3> GenerateCurve(Vec3 start, Vec3 end, int numPoints);  // evenly along a straight line

}  // namespace core::Utils

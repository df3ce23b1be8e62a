/*
 * Works out points and directions on Bezier curves, points on a straight line, and the time of a
 * flight from its distance. The functions keep no state and depend on their arguments alone. The
 * fixed-size curves use the expanded polynomials, while Bezier reduces a list of any length step
 * by step.
 */
#include "core/utils/Curves.h"

#include <algorithm>
#include <stdexcept>

#include "core/utils/Numbers.h"

namespace core::Utils {

// The weights add up to 1 for any t; at 0.5 they are 0.25, 0.5 and 0.25, so the curve is drawn
// towards p1 without reaching it in general.
Vec3 CalculateBezierPoint(Vec3 p0, Vec3 p1, Vec3 p2, float t) {
  float u = 1 - t;
  return u * u * p0 + 2 * u * t * p1 + t * t * p2;
}

Vec3 CalculateBezierPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
  float u = 1 - t;
  return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

Vec3 CalculateBezierPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, Vec3 p4, float t) {
  float u = 1 - t;
  return u * u * u * u * p0 + 4 * u * u * u * t * p1 + 6 * u * u * t * t * p2 + 4 * u * t * t * t * p3 +
         t * t * t * t * p4;
}

Vec3 Bezier(float t, std::vector<Vec3> p) {
  if (p.empty()) throw std::invalid_argument("a Bezier curve needs at least one point");
  // De Casteljau's scheme: each round replaces neighbours by a point between them, until one is
  // left. Going upwards is what allows it in place, as p[i + 1] still holds the value of the round
  // before. p is a copy, so the caller's points stay.
  for (size_t left = p.size(); left > 1; --left) {
    for (size_t i = 0; i + 1 < left; ++i) p[i] = Lerp(p[i], p[i + 1], t);
  }
  return p[0];
}

Vec3 CalculateTangent(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
  float u = 1 - t;
  // The derivative of the cubic curve; at t = 0 it points from p0 to p1, at 1 from p2 to p3.
  return (3 * u * u * (p1 - p0) + 6 * u * t * (p2 - p1) + 3 * t * t * (p3 - p2)).Normalized();
}

std::vector<Vec3> GenerateCurve(Vec3 start, Vec3 end, int numPoints) {
  std::vector<Vec3> points;
  for (int i = 0; i < numPoints; ++i) {
    // The ends are taken as they are, free of rounding. One point gives start alone and never
    // reaches the division by numPoints - 1; 0 or less gives an empty list.
    points.push_back(i == 0               ? start
                     : i == numPoints - 1 ? end
                                          : Lerp(start, end, float(i) / float(numPoints - 1)));
  }
  return points;
}

float CalculateFlyTimeByDistance(Vec3 startPos, Vec3 endPos, float baseDistance, float baseTime,
                                 float minTime, float maxTime, float distanceExp) {
  if (LessThanOrEqual(baseDistance, 0)) return minTime;
  float distance = (endPos.XY() - startPos.XY()).Length();
  // With the default numbers, the base distance takes 0.845 seconds, half of it about 0.64, and
  // twice as much about 1.11, which is cut to 1.
  float time = std::pow(distance / baseDistance, distanceExp) * baseTime;
  return time < minTime ? minTime : time > maxTime ? maxTime : time;
}

float CalculateFlyTimeByDistance(Vec3 startPos, Vec3 endPos) {
  return CalculateFlyTimeByDistance(startPos, endPos, DEFAULT_FLY_BASE_DISTANCE, DEFAULT_FLY_BASE_TIME,
                                    DEFAULT_MIN_FLY_TIME, DEFAULT_MAX_FLY_TIME);
}

}  // namespace core::Utils

#include "engine/motion/ArcCurvePath.h"

#include <algorithm>

namespace engine {
namespace {

// How an arc that bends by itself looks, by where it leads.
struct Profile {
  float ratio1, ratio2;  // where along the way the control points lie
  float second;          // how high the second lies against the first
  float height;
};

Profile ProfileOf(Vec3 way, float distance) {
  if (std::abs(way.y) <= 0.15f * distance) {
    return {0.3f, 0.7f, 1, 0.35f * distance + 0.1f * (std::abs(way.x) + std::abs(way.z))};
  }
  if (way.y < 0) return {0.25f, 0.55f, 0.6f, 0.25f * distance - 0.5f * way.y};
  return {0.35f, 0.75f, 1.1f, 0.2f * distance + 0.3f * way.y};
}

std::pair<Vec3, Vec3> CalculateSmartControlPoints(Vec3 start, Vec3 end, float distance, float strength) {
  const Vec3 way = end - start;
  const Profile profile = ProfileOf(way, distance);
  const float height = std::max(profile.height, 0.1f * distance) * strength;
  const Vec3 control1 = start + way * profile.ratio1 + Vec3(0, height);
  Vec3 control2 = start + way * profile.ratio2 + Vec3(0, profile.second * height);
  // It comes from beyond the end's height.
  const float last = end.y + 0.1f * height;
  control2.y = strength < 0 ? std::min(control2.y, last) : std::max(control2.y, last);
  return {control1, control2};
}

}  // namespace

std::pair<Vec3, Vec3> CalculateControlPoints(Vec3 startPos, Vec3 endPos, const ArcCurveConfig& config) {
  const Vec3 way = endPos - startPos;
  const float distance = way.Length();
  if (distance < 0.001f) return {startPos, endPos};
  if (config.smart) return CalculateSmartControlPoints(startPos, endPos, distance, config.smartArcStrength);
  const Vec3 up = Vec3(-way.y, way.x) * (startPos.x < endPos.x ? 1.0f : -1.0f);  // as long as the way
  return {startPos + way * Clamp01(config.startRatio) + up * config.startArc,
          startPos + way * Clamp01(config.endRatio) + up * config.endArc};
}

Vec3 CubicBezier(Vec3 start, Vec3 control1, Vec3 control2, Vec3 end, float t) {
  const float u = 1 - t;
  return start * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + end * (t * t * t);
}

}  // namespace engine

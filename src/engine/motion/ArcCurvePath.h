#pragma once
// Arcs on which things fly from one place to another: cubic Bezier curves, bent in the plane of the screen.
#include <utility>

#include "engine/base/Math.h"

namespace engine {

// Bent by hand, where a control point lies `ratio` of the way along and `arc` of the way's length beside it,
// upwards for either direction; or by itself, by strength: higher on level ways, negative downwards.
struct ArcCurveConfig {
  bool smart = false;
  float smartArcStrength = 1;
  float startArc = 0, endArc = 0;
  float startRatio = 0, endRatio = 1;
};

// The two control points between the ends.
std::pair<Vec3, Vec3> CalculateControlPoints(Vec3 startPos, Vec3 endPos, const ArcCurveConfig& config);
Vec3 CubicBezier(Vec3 start, Vec3 control1, Vec3 control2, Vec3 end, float t);

}  // namespace engine

/*
 * Gives the signed distance from a point to the edge of a shape, as an estimate for the ellipse
 * and the sparkle. Prepare has to run first: it limits the radius and, for a star or polygon,
 * builds corners moved inwards by that radius. Distance measures to those corners and takes the
 * radius off again, which rounds them. A star or polygon without corners gives about 1e10, the
 * value that also stands for no shape at all.
 */
#include "paint/Shape.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace pack {
namespace {

using engine::Vec2;

constexpr float kPi = 3.14159265f;

constexpr std::array<std::pair<const char*, ShapeKind>, 7> kNames{{{"box", ShapeKind::Box},
                                                                   {"ellipse", ShapeKind::Ellipse},
                                                                   {"star", ShapeKind::Star},
                                                                   {"polygon", ShapeKind::Polygon},
                                                                   {"line", ShapeKind::Line},
                                                                   {"sparkle", ShapeKind::Sparkle},
                                                                   {"rays", ShapeKind::Rays}}};

float ToSegment(Vec2 p, Vec2 a, Vec2 b) {
  Vec2 along = b - a;
  float square = Dot(along, along);
  // A segment of no length counts as its one point, which avoids a division by zero.
  float t = square > 0 ? engine::Clamp01(Dot(p - a, along) / square) : 0;
  return (p - a - along * t).Length();
}

float ToPolygon(Vec2 p, const std::vector<Vec2>& corners) {
  float nearest = 1e10f;
  bool inside = false;
  for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
    Vec2 a = corners[i], b = corners[j];
    nearest = std::min(nearest, ToSegment(p, a, b));
    // Each side crossed to the right of the point flips inside, so an odd number means inside. The
    // first test also rules out level sides, whose height would be a zero divisor.
    if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
  }
  return inside ? -nearest : nearest;
}

// Moves every side inwards, so that rounding the corners by as much gives the old size back.
std::vector<Vec2> Shrunk(const std::vector<Vec2>& corners, float by) {
  float area = 0;
  for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
    area += corners[j].x * corners[i].y - corners[i].x * corners[j].y;
  }
  // The sign of the area tells which way round the corners run, so that the normals point inwards
  // for either order.
  float side = area > 0 ? 1.0f : -1.0f;
  auto inwards = [&](Vec2 from, Vec2 to) {
    Vec2 along = to - from;
    float length = std::max(along.Length(), 1e-5f);
    return Vec2(-along.y, along.x) * (side / length);
  };
  std::vector<Vec2> result;
  for (size_t i = 0; i < corners.size(); ++i) {
    Vec2 before = corners[(i + corners.size() - 1) % corners.size()], here = corners[i];
    Vec2 n = inwards(before, here), m = inwards(here, corners[(i + 1) % corners.size()]);
    // Puts the corner where the two moved sides meet: at a right angle Dot is 0 and it moves by
    // the full amount along both normals. The floor of 0.15 keeps very sharp tips from shooting
    // far across the shape.
    result.push_back(here + (n + m) * (by / std::max(0.15f, 1 + Dot(n, m))));
  }
  return result;
}

std::vector<Vec2> StarCorners(Vec2 size, int count, float inner) {
  std::vector<Vec2> corners;
  for (int i = 0; i < count * 2; ++i) {
    float angle = kPi / 2 + kPi * float(i) / float(count), reach = i % 2 ? inner : 1;
    corners.push_back({std::cos(angle) * reach * size.x / 2, std::sin(angle) * reach * size.y / 2});
  }
  return corners;
}

}  // namespace

ShapeKind FindShape(const std::string& name) {
  for (const auto& [known, kind] : kNames) {
    if (name == known) return kind;
  }
  return ShapeKind::None;
}

const char* ShapeNames() { return "box, ellipse, star, polygon, line, sparkle or rays"; }

void Shape::Prepare() {
  // Comes before the corners are moved, as Shrunk and Distance must use the same radius.
  radius = std::min(radius, std::min(size.x, size.y) / 2);
  if (kind == ShapeKind::Star) m_corners = StarCorners(size, corners, inner);
  if (kind == ShapeKind::Polygon) m_corners = points;
  if (!m_corners.empty() && radius > 0) m_corners = Shrunk(m_corners, radius);
}

float Shape::Distance(Vec2 p) const {
  switch (kind) {
    case ShapeKind::Box: {
      // For a box of 100 by 60 with radius 10, the point (50, 0) gives q = (10, -20) and so 10 + 0
      // - 10 = 0, just on the edge.
      Vec2 q(std::abs(p.x) - size.x / 2 + radius, std::abs(p.y) - size.y / 2 + radius);
      return Vec2(std::max(q.x, 0.0f), std::max(q.y, 0.0f)).Length() + std::min(std::max(q.x, q.y), 0.0f) -
             radius;
    }
    case ShapeKind::Ellipse: {
      Vec2 half = size / 2;
      if (half.x == half.y) return p.Length() - half.x;
      Vec2 unit(p.x / half.x, p.y / half.y);
      float k = unit.Length(), slope = Vec2(unit.x / half.x, unit.y / half.y).Length();
      // With halves 20 and 10, the point (30, 0) has k = 1.5 and slope = 0.075, which gives 10. In
      // the middle the slope is 0, so the shorter half is taken.
      return slope > 0 ? k * (k - 1) / slope : -std::min(half.x, half.y);
    }
    case ShapeKind::Star:
    case ShapeKind::Polygon:
      return ToPolygon(p, m_corners) - radius;
    case ShapeKind::Line: {
      float nearest = 1e10f;
      for (size_t i = 1; i < points.size(); ++i) {
        nearest = std::min(nearest, ToSegment(p, points[i - 1], points[i]));
      }
      return nearest - width / 2;
    }
    case ShapeKind::Sparkle: {  // four points with hollow sides: |x|^e + |y|^e = 1
      constexpr float e = 0.55f;
      // Kept above zero because the slope raises them to a negative power: on an axis it would be
      // infinite and the distance 0.
      float x = std::max(std::abs(p.x) * 2 / size.x, 1e-3f), y = std::max(std::abs(p.y) * 2 / size.y, 1e-3f);
      float value = std::pow(x, e) + std::pow(y, e);
      Vec2 slope(e * std::pow(x, e - 1) * 2 / size.x, e * std::pow(y, e - 1) * 2 / size.y);
      return (value - 1) / slope.Length();
    }
    case ShapeKind::Rays: {  // wedges from the middle, the first one upwards
      float wedge = 2 * kPi / float(corners), angle = std::atan2(p.x, p.y);
      // Folds all rays onto one. With 5 rays a wedge is 72 degrees; at inner 0.5 a ray reaches 18
      // to either side, so a point at 80 degrees is 8 off and inside.
      float off = std::abs(std::remainder(angle, wedge));
      return std::max(std::sin(std::min(off - wedge * inner / 2, kPi / 2)) * p.Length(),
                      p.Length() - std::min(size.x, size.y) / 2);
    }
    case ShapeKind::None:
      break;
  }
  return 1e10f;
}

}  // namespace pack

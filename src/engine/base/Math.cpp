/*
 * Does the arithmetic of turns, colours, transforms and rectangles that the header only declares.
 * Angles are degrees outside and radians inside. Turns are expected to be quaternions of length 1,
 * and in products of turns and of transforms the right one acts first.
 */
#include "engine/base/Math.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float kRadians = 3.14159265358979f / 180;

float Angle360(float radians) {
  float degrees = radians / kRadians;
  // asin and atan2 give at most half a turn either way, so adding 360 once is enough. A tiny
  // negative angle can round to 360 itself, which the next line makes 0.
  if (degrees < 0) degrees += 360;
  return degrees >= 360 ? 0 : degrees;
}

}  // namespace

Quat Quat::Turn(float degrees) {
  // A quaternion holds half the angle: a turn of 90 degrees has z and w of about 0.7071.
  float half = degrees * kRadians / 2;
  return {0, 0, std::sin(half), std::cos(half)};
}

Quat Quat::Euler(Vec3 degrees) {
  Vec3 h = degrees * (kRadians / 2);
  Quat x{std::sin(h.x), 0, 0, std::cos(h.x)};
  Quat y{0, std::sin(h.y), 0, std::cos(h.y)};
  Quat z{0, 0, std::sin(h.z), std::cos(h.z)};
  return y * x * z;
}

Vec3 Quat::ToEuler() const {
  // Rounding can carry the sine slightly past 1, where asin would give NaN.
  float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
  if (std::abs(sinX) > 0.99999f) {  // looking straight up or down: all of the turn is taken about y
    return {Angle360(std::asin(sinX)), Angle360(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
  }
  return {Angle360(std::asin(sinX)), Angle360(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
          Angle360(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Quat Quat::Normalized() const {
  float length = std::sqrt(x * x + y * y + z * z + w * w);
  return length > 1e-6f ? Quat{x / length, y / length, z / length, w / length} : Quat{};
}

Quat operator*(const Quat& a, const Quat& b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vec3 operator*(const Quat& q, Vec3 v) {
  Vec3 axis{q.x, q.y, q.z};
  // The short form of q * v * inverse(q), which holds only for a quaternion of length 1.
  Vec3 t = Cross(axis, v) * 2;
  return v + t * q.w + Cross(axis, t);
}

uint32_t Color::Packed() const {
  // Adding a half rounds to the nearest byte: 0.5 becomes 128.
  auto byte = [](float v) { return uint32_t(Clamp01(v) * 255 + 0.5f); };
  return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

Affine Affine::From(Vec3 position, const Quat& q, Vec3 scale) {
  Affine m;
  m.origin = position;
  if (q.x == 0 && q.y == 0) {  // flat, as nearly everything is
    // These are the cosine and sine of the whole angle, from the half angle in z and w. At 90
    // degrees they are 0 and 1, so `right` points up with length scale.x.
    float cosine = 1 - 2 * q.z * q.z, sine = 2 * q.w * q.z;
    m.right = {cosine * scale.x, sine * scale.x, 0};
    m.up = {-sine * scale.y, cosine * scale.y, 0};
    m.forward = {0, 0, scale.z};
  } else {
    m.right = q * Vec3(scale.x, 0, 0);
    m.up = q * Vec3(0, scale.y, 0);
    m.forward = q * Vec3(0, 0, scale.z);
  }
  return m;
}

Affine Affine::Inverse() const {
  // The cross products, divided by the determinant, are the rows of the inverse; below they are
  // spread over its columns. A uniform scale below about 0.0001 already counts as flat.
  Vec3 x = Cross(up, forward), y = Cross(forward, right), z = Cross(right, up);
  float determinant = Dot(right, x);
  if (std::abs(determinant) < 1e-12f) return {};
  x *= 1 / determinant, y *= 1 / determinant, z *= 1 / determinant;
  Affine m;
  m.right = {x.x, y.x, z.x};
  m.up = {x.y, y.y, z.y};
  m.forward = {x.z, y.z, z.z};
  // Needs the three new axes, so it comes last; it makes the inverse take the old origin to zero.
  m.origin = -m.Direction(origin);
  return m;
}

Affine operator*(const Affine& outer, const Affine& inner) {
  Affine m;
  m.right = outer.Direction(inner.right);
  m.up = outer.Direction(inner.up);
  m.forward = outer.Direction(inner.forward);
  m.origin = outer.Point(inner.origin);
  return m;
}

Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  // For spans 0 to 10 and 20 to 30 the width is 10 - 20 = -10, which IsEmpty reports as empty.
  return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
}

Rect Around(const Rect& a, const Rect& b) {
  if (a.IsEmpty()) return b;
  if (b.IsEmpty()) return a;
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

}  // namespace engine

#pragma once
// Points, turns, colours and rectangles. Y points up, angles are in degrees and turn counter-clockwise.
#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  bool operator==(const Vec2&) const = default;
  Vec2 operator-() const { return {-x, -y}; }
  Vec2& operator+=(Vec2 b) { return x += b.x, y += b.y, *this; }
  Vec2& operator-=(Vec2 b) { return x -= b.x, y -= b.y, *this; }
  Vec2& operator*=(float k) { return x *= k, y *= k, *this; }
  float Length() const { return std::sqrt(x * x + y * y); }
};
inline Vec2 operator+(Vec2 a, Vec2 b) { return a += b; }
inline Vec2 operator-(Vec2 a, Vec2 b) { return a -= b; }
inline Vec2 operator*(Vec2 a, float k) { return a *= k; }
inline Vec2 operator*(float k, Vec2 a) { return a *= k; }
inline Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
inline Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

struct Vec3 {
  float x = 0, y = 0, z = 0;
  Vec3() = default;
  Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  bool operator==(const Vec3&) const = default;
  Vec2 XY() const { return {x, y}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3& operator+=(Vec3 b) { return x += b.x, y += b.y, z += b.z, *this; }
  Vec3& operator-=(Vec3 b) { return x -= b.x, y -= b.y, z -= b.z, *this; }
  Vec3& operator*=(float k) { return x *= k, y *= k, z *= k, *this; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  Vec3 Normalized() const {  // the zero vector when too short to have a direction
    float length = Length();
    return length > 1e-5f ? Vec3(x / length, y / length, z / length) : Vec3();
  }
};
inline Vec3 operator+(Vec3 a, Vec3 b) { return a += b; }
inline Vec3 operator-(Vec3 a, Vec3 b) { return a -= b; }
inline Vec3 operator*(Vec3 a, float k) { return a *= k; }
inline Vec3 operator*(float k, Vec3 a) { return a *= k; }
inline Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline Vec3 operator/(Vec3 a, float k) { return {a.x / k, a.y / k, a.z / k}; }
inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

inline float Clamp01(float t) { return t < 0 ? 0 : t > 1 ? 1 : t; }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

// A turn in space.
struct Quat {
  float x = 0, y = 0, z = 0, w = 1;
  bool operator==(const Quat&) const = default;
  static Quat Turn(float degrees);  // in the plane of the screen
  static Quat Euler(Vec3 degrees);  // about z, then x, then y
  Vec3 ToEuler() const;             // each in 0 to 360
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat Normalized() const;
};
Quat operator*(const Quat& a, const Quat& b);  // first b, then a
Vec3 operator*(const Quat& q, Vec3 v);

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
  static constexpr Color Hex(uint32_t rgb, float a = 1) {  // Hex(0x27406B)
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, a};
  }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  uint32_t Packed() const;  // bytes r, g, b, a in memory
  static constexpr Color Unpacked(uint32_t bytes) {
    return {float(bytes & 255) / 255, float(bytes >> 8 & 255) / 255, float(bytes >> 16 & 255) / 255,
            float(bytes >> 24) / 255};
  }
};
inline Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
inline Color Lerp(Color p, Color q, float t) {
  return {Lerp(p.r, q.r, t), Lerp(p.g, q.g, t), Lerp(p.b, q.b, t), Lerp(p.a, q.a, t)};
}

// A rectangle by its lower left corner and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Rect&) const = default;
  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  bool IsEmpty() const { return width <= 0 || height <= 0; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};
Rect Common(const Rect& a, const Rect& b);  // what both cover; of negative size where they lie apart
Rect Around(const Rect& a, const Rect& b);  // an empty one doesn't count

// Where a node's own space lies in the world: three axes and an origin.
struct Affine {
  Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;
  bool operator==(const Affine&) const = default;
  static Affine From(Vec3 position, const Quat& rotation, Vec3 scale);
  Vec3 Point(Vec3 p) const { return right * p.x + up * p.y + forward * p.z + origin; }
  Vec3 Direction(Vec3 d) const { return right * d.x + up * d.y + forward * d.z; }
  Affine Inverse() const;  // identity when the space is flat (a scale of 0)
};
Affine operator*(const Affine& outer, const Affine& inner);

}  // namespace engine

#pragma once
// The corners of what is drawn.
#include <cstdint>
#include <span>

#include "engine/base/Math.h"

namespace engine {

// One corner of a triangle. A quad's four corners are, in order: lower left, upper left, upper right, lower
// right.
struct Vertex {
  Vec3 position;                // in the world
  Vec2 uv;                      // in the texture; (0, 0) is its lower left corner
  uint32_t color = 0xFFFFFFFF;  // Color::Packed
  Vec2 more;                    // for the material's shader; letters keep their edge and its softness here
};

// The corners of an upright rectangle of a node's space.
inline void PlaceQuad(Vertex* corners, const Affine& world, const Rect& place, const Rect& uv,
                      uint32_t color) {
  const Vec3 right = world.right * place.width, up = world.up * place.height;
  const Vec3 low = world.Point({place.x, place.y});
  corners[0] = {low, {uv.x, uv.y}, color, {}};
  corners[1] = {low + up, {uv.x, uv.Top()}, color, {}};
  corners[2] = {low + up + right, {uv.Right(), uv.Top()}, color, {}};
  corners[3] = {low + right, {uv.Right(), uv.y}, color, {}};
}
Rect BoundsOf(std::span<const Vertex> vertices);

inline uint32_t Tinted(uint32_t packed, Color tint) { return (Color::Unpacked(packed) * tint).Packed(); }

}  // namespace engine

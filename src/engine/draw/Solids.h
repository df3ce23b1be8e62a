#pragma once
// What the graphics chip is told of a picture in depth: shapes, where each stands, one sun, and the eye. Who draws such
// a picture uses engine/solid/SolidCamera.h.
#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

struct SolidVertex {
  Vec3 position, normal;
  uint32_t color = 0xFFFFFFFF;  // its alpha says how much it shines
  Vec2 paint{-1, -1};           // where on the picture's sheet of paint; below 0: on none of it
  Vec3 rim;                     // where the ink goes from there; longer at sharp edges, 0: there is none
  float cover = 1;              // how little shines through
};
struct SolidMesh {
  std::vector<SolidVertex> vertices;
  std::vector<uint16_t> triangles;  // three vertices each, turning about the normal
};

using Matrix = std::array<float, 16>;  // by columns

struct SolidPicture {
  struct Solid {
    uint32_t shape = 0;  // a handle of Gpu::CreateShape
    Affine place;
    Color color;  // multiplies its own
    bool operator==(const Solid&) const = default;
  };
  std::vector<Solid> solids;  // first those that only hide; those that can be seen through come last
  Matrix view{}, light{};     // from the world to the picture, and to that which the sun sees
  Vec3 eye, sun;              // a place, and the direction in which the sun stands
  Color ink;           // of the line around what is white; other things have it in a dark tone of their own
  float inkWidth = 0;  // a metre before the eye; 1 is half the picture's height
  uint32_t paint = 0;  // a texture on the chip, laid over the colours of the shapes; 0: none yet
  Rect paintPlace{0, 0, 1, 1};  // the sheet's part of it
  bool operator==(const SolidPicture&) const = default;
};

}  // namespace engine

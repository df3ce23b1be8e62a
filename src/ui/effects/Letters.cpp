/*
 * Moves, scales and recolours the four corners of one letter in place, leaving their z as it was.
 */
#include "ui/effects/Letters.h"

#include <cmath>

namespace ui {

using engine::Vec2;
using engine::Vertex;

void PlaceLetter(std::span<Vertex, 4> corners, Vec2 middle, Vec2 to, float radians) {
  const float cosine = std::cos(radians), sine = std::sin(radians);
  for (Vertex& corner : corners) {
    // The offset is taken from the old middle, turned, then added to the new place: at a quarter
    // turn, a corner 10 to the right of middle ends at to.y + 10.
    const Vec2 out{corner.position.x - middle.x, corner.position.y - middle.y};
    corner.position.x = to.x + out.x * cosine - out.y * sine;
    corner.position.y = to.y + out.x * sine + out.y * cosine;
  }
}

void ScaleLetter(std::span<Vertex, 4> corners, Vec2 middle, float scale) {
  for (Vertex& corner : corners) {
    corner.position.x = middle.x + (corner.position.x - middle.x) * scale;
    corner.position.y = middle.y + (corner.position.y - middle.y) * scale;
  }
}

void FadeLetter(std::span<Vertex, 4> corners, float alpha) {
  for (Vertex& corner : corners)
    corner.color = engine::Color::Unpacked(corner.color).WithAlpha(alpha).Packed();
}

}  // namespace ui

#pragma once
// Outlines as distances: how far a point lies outside a shape, below zero inside it. From the distance follow
// crisp edges, borders of even width, rims and shadows at any size.
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace pack {

enum class ShapeKind { None, Box, Ellipse, Star, Polygon, Line, Sparkle, Rays };

ShapeKind FindShape(const std::string& name);  // "box"; None for a name that isn't one
const char* ShapeNames();                      // for messages

struct Shape {
  ShapeKind kind = ShapeKind::Box;
  engine::Vec2 size;
  float radius = 0;                  // how round the corners are
  int corners = 5;                   // of a star; the number of rays
  float inner = 0.5f;                // a star's inner corners, or a ray's share of its wedge, 0 to 1
  float width = 8;                   // of a line
  std::vector<engine::Vec2> points;  // of a polygon or a line, from the shape's middle, up is up

  void Prepare();  // once, before Distance
  float Distance(engine::Vec2 from) const;

 private:
  std::vector<engine::Vec2> m_corners;
};

}  // namespace pack

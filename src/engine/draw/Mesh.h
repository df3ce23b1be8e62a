#pragma once
// Triangles made by code, in the space of the node that shows them.
#include <vector>

#include "engine/draw/Vertex.h"

namespace engine {

struct Mesh {
  std::vector<Vertex> vertices;
  std::vector<uint16_t> triangles;  // three vertices each

  void Clear() { vertices.clear(), triangles.clear(); }
  int AddVertex(Vec2 position, Vec2 uv, uint32_t color);  // its number
  void AddTriangle(int a, int b, int c);
  void AddQuad(const Rect& place, const Rect& uv, uint32_t color);  // nothing when the place is empty
  Rect Bounds() const { return BoundsOf(vertices); }
};

}  // namespace engine

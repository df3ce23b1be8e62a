/*
 * Appends vertices and triangles to a mesh, the triangles naming their vertices by index.
 */
#include "engine/draw/Mesh.h"

namespace engine {

int Mesh::AddVertex(Vec2 position, Vec2 uv, uint32_t color) {
  vertices.push_back({position, uv, color, {}});
  return int(vertices.size()) - 1;
}

void Mesh::AddTriangle(int a, int b, int c) {
  // Indices are cut to 16 bits, so vertex numbers must not exceed 65535.
  triangles.insert(triangles.end(), {uint16_t(a), uint16_t(b), uint16_t(c)});
}

void Mesh::AddQuad(const Rect& place, const Rect& uv, uint32_t color) {
  if (place.width <= 0 || place.height <= 0) return;
  const int first = int(vertices.size());
  vertices.resize(vertices.size() + 4);
  PlaceQuad(&vertices[size_t(first)], {}, place, uv, color);
  // With 8 vertices there before, the triangles are 8, 9, 10 and 10, 11, 8.
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first + 2, first + 3, first);
}

}  // namespace engine

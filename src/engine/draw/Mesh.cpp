#include "engine/draw/Mesh.h"

#include <algorithm>

#include "engine/scene/Node.h"

namespace engine {

Rect MeshRenderer::Bounds() const {
  if (!mesh || mesh->vertices.empty()) return {};
  Vec2 low = mesh->vertices[0].position.XY(), high = low;
  for (const Vertex& vertex : mesh->vertices) {
    low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
    high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
  }
  return WorldBounds(GetNode().World(), {low.x, low.y, high.x - low.x, high.y - low.y});
}

void MeshRenderer::Draw(DrawList& list) {
  if (!mesh || color.a <= 0) return;
  const Affine& world = GetNode().World();
  std::vector<Vertex> corners = mesh->vertices;
  for (Vertex& corner : corners) {
    corner.position = world.Point(corner.position);
    corner.color = Tinted(corner.color, color);
  }
  list.AddTriangles(corners, mesh->triangles, texture ? *texture : *Texture::White(), material.get());
}

}  // namespace engine

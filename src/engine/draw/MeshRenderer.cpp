/*
 * Places a mesh in the world by its node and hands it to the draw list, moving and tinting a copy
 * of the vertices so that a shared mesh stays unchanged.
 */
#include "engine/draw/MeshRenderer.h"

#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

Rect MeshRenderer::Bounds() const { return mesh ? WorldBounds(GetNode().World(), mesh->Bounds()) : Rect(); }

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

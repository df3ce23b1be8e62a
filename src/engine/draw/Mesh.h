#pragma once
// Triangles made by code, and the component that shows them at its node.
#include <memory>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Animatable.h"

namespace engine {

// Positions are in the node's space. Change it freely; it is read anew for each frame.
struct Mesh {
  std::vector<Vertex> vertices;
  std::vector<uint16_t> triangles;  // three corners each
  void Clear() { vertices.clear(), triangles.clear(); }
};

class MeshRenderer : public Renderer, public Tintable {
 public:
  std::shared_ptr<Mesh> mesh;  // may be shared by several
  Asset<Texture> texture;      // null: plain colour
  Color color;
  FIELDS_AND(Renderer, texture, color)

  Rect Bounds() const override;
  void Draw(DrawList& list) override;
  Color GetColor() const override { return color; }
  void SetColor(Color value) override { color = value; }
};

}  // namespace engine

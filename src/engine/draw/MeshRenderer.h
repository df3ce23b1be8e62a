#pragma once
// Shows a mesh at its node.
#include <memory>

#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Animatable.h"

namespace engine {

class MeshRenderer : public Renderer, public Tintable {
 public:
  std::shared_ptr<Mesh> mesh;  // may be shared by several, and changed freely: it is read anew for each frame
  Asset<Texture> texture;      // null: plain colour
  Color color;
  FIELDS_AND(Renderer, texture, color)

  Rect Bounds() const override;
  void Draw(DrawList& list) override;
  Color GetColor() const override { return color; }
  void SetColor(Color value) override { color = value; }
};

}  // namespace engine

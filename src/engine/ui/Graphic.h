#pragma once
// Whatever an interface node shows: a picture, a text, a shape. It fills its rectangle with triangles, which
// its canvas keeps until something about them changes. A node has one graphic at most.
//
//   class Ring : public Graphic {
//     void FillMesh(GraphicMesh& mesh) override { ... }
//   };
#include "engine/content/Content.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Animatable.h"
#include "engine/ui/Property.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class DrawList;

using GraphicMesh = Mesh;  // a name for it where Graphic::Mesh hides that one

class Graphic : public Component, public Tintable, public PropertyOwner {
 public:
  Property<Color> color{this};
  Asset<Material> material;   // null: the usual one
  bool raycastTarget = true;  // whether the pointer can hit it
  FIELDS(color, material, raycastTarget)

  RectTransform& Rectangle() const { return *m_rectangle; }
  virtual void SetDirty();         // its mesh is built anew before it is drawn next
  virtual void SetEffectsDirty();  // what its mesh effects make of it has changed

  // The triangles it shows, in its node's space. The mesh is empty at first.
  virtual void FillMesh(GraphicMesh& mesh) = 0;
  virtual const Texture& MainTexture() const;  // white, for plain colour
  // Asked for points inside the rectangle; false lets the pointer through to what lies behind.
  virtual bool IsHit([[maybe_unused]] Vec2 local) const { return true; }

  const GraphicMesh& Mesh();  // built when needed, with the node's mesh effects applied
  Color tint;                 // multiplies what is drawn; a Selectable shows its state with it

  virtual void Draw(DrawList& list, float alpha);  // by its canvas
  virtual Rect DrawnRect();                        // around all that it draws, in its node's space

  Color GetColor() const final { return color; }
  void SetColor(Color value) final { color = value; }
  void OnPropertyChanged(Effect effect) override;
  void OnAttached() override;
  void OnFilled() override;
  void OnEnabled() override;  // a subclass that overrides one of these calls Graphic's
  void OnDisabled() override;

 private:
  RectTransform* m_rectangle = nullptr;
  GraphicMesh m_mesh;
  bool m_dirty = true;
};

// Rewrites the mesh of the graphic on its node: outlines, gradients, bends. Several act in their order.
class MeshEffect : public Component {
 public:
  virtual void ModifyMesh(GraphicMesh& mesh) = 0;
  void SetDirty();  // acts anew; cheap even for a text
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine

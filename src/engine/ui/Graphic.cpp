/*
 * Keeps one mesh for a node and rebuilds it only when asked for after a change. While enabled, the
 * graphic is entered in the roles of its node's RectTransform. Property changes end in SetDirty,
 * which only sets a flag. Draw and DrawnRect both go through Mesh(), which then runs FillMesh and
 * the running mesh effects.
 */
#include "engine/ui/Graphic.h"

#include "engine/draw/DrawList.h"

#include <algorithm>

namespace engine {

void Graphic::OnAttached() { m_rectangle = &RectTransform::Ensure(GetNode()); }

void Graphic::OnEnabled() {
  RectTransform::Roles& parts = m_rectangle->Parts();
  parts.graphic = this;
  if (auto* source = dynamic_cast<LayoutSource*>(this)) parts.sources.push_back(source);
  OnPropertyChanged(Effect::Layout);
}

void Graphic::OnDisabled() {
  RectTransform::Roles& parts = m_rectangle->Parts();
  // Another graphic may have entered itself since, and its entry must stay.
  if (parts.graphic == this) parts.graphic = nullptr;
  if (auto* source = dynamic_cast<LayoutSource*>(this)) std::erase(parts.sources, source);
  OnPropertyChanged(Effect::Layout);
}

void Graphic::OnFilled() { OnPropertyChanged(Effect::Layout); }

void Graphic::OnPropertyChanged(Effect effect) {
  // A property may be set before the node is attached; nothing is lost, as m_dirty starts out
  // true.
  if (!m_rectangle) return;
  SetDirty();
  if (effect == Effect::Layout) Layout::Changed(*m_rectangle);
}

void Graphic::SetDirty() {
  m_dirty = true;
  m_rectangle->MarkBoundsStale();
}

void Graphic::SetEffectsDirty() { SetDirty(); }

const Texture& Graphic::MainTexture() const { return *Texture::White(); }

const GraphicMesh& Graphic::Mesh() {
  if (!m_dirty) return m_mesh;
  // Cleared before filling, so that a SetDirty during FillMesh or an effect leads to another
  // build.
  m_dirty = false;
  m_mesh.Clear();
  FillMesh(m_mesh);
  for (Component* component : GetNode().AllComponents()) {
    auto* effect = dynamic_cast<MeshEffect*>(component);
    if (effect && effect->IsRunning()) effect->ModifyMesh(m_mesh);
  }
  return m_mesh;
}

Rect Graphic::DrawnRect() { return Mesh().Bounds(); }

void Graphic::Draw(DrawList& list, float alpha) {
  static std::vector<Vertex> placed;  // kept for its memory
  const GraphicMesh& mesh = Mesh();
  if (mesh.triangles.empty()) return;
  const Affine& world = GetNode().World();
  const Color multiply = tint.WithAlpha(tint.a * alpha);
  // Works on a copy: the kept mesh stays in node space, so moving or fading needs no rebuild.
  placed = mesh.vertices;
  for (Vertex& vertex : placed) {
    vertex.position = world.Point(vertex.position);
    if (multiply != Color()) vertex.color = Tinted(vertex.color, multiply);
  }
  list.AddTriangles(placed, mesh.triangles, MainTexture(), material.get());
}

// ---------------------------------------------------------------- mesh effect

void MeshEffect::SetDirty() {
  if (auto* graphic = GetNode().Get<Graphic>()) graphic->SetEffectsDirty();
}

void MeshEffect::OnEnabled() { SetDirty(); }
void MeshEffect::OnDisabled() { SetDirty(); }

}  // namespace engine

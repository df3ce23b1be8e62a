#include "engine/ui/Graphic.h"

#include <algorithm>

namespace engine {

// ---------------------------------------------------------------- mesh

int GraphicMesh::AddVertex(Vec2 position, Vec2 uv, uint32_t color) {
  vertices.push_back({position, uv, color, {}});
  return int(vertices.size()) - 1;
}

void GraphicMesh::AddTriangle(int a, int b, int c) {
  triangles.insert(triangles.end(), {uint16_t(a), uint16_t(b), uint16_t(c)});
}

void GraphicMesh::AddQuad(const Rect& place, const Rect& uv, uint32_t color) {
  if (place.width <= 0 || place.height <= 0) return;
  const int first = AddVertex(place.Min(), uv.Min(), color);
  AddVertex({place.x, place.Top()}, {uv.x, uv.Top()}, color);
  AddVertex(place.Max(), uv.Max(), color);
  AddVertex({place.Right(), place.y}, {uv.Right(), uv.y}, color);
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first + 2, first + 3, first);
}

// ---------------------------------------------------------------- graphic

void Graphic::OnAttached() { m_rectangle = &RectTransform::Ensure(GetNode()); }

void Graphic::OnEnabled() {
  RectTransform::Roles& parts = m_rectangle->Parts();
  parts.graphic = this;
  if (auto* source = dynamic_cast<LayoutSource*>(this)) parts.sources.push_back(source);
  OnPropertyChanged(Effect::Layout);
}

void Graphic::OnDisabled() {
  RectTransform::Roles& parts = m_rectangle->Parts();
  if (parts.graphic == this) parts.graphic = nullptr;
  if (auto* source = dynamic_cast<LayoutSource*>(this)) std::erase(parts.sources, source);
  OnPropertyChanged(Effect::Layout);
}

void Graphic::OnFilled() { OnPropertyChanged(Effect::Layout); }

void Graphic::OnPropertyChanged(Effect effect) {
  if (!m_rectangle) return;
  SetDirty();
  if (effect == Effect::Layout) Layout::Changed(*m_rectangle);
}

void Graphic::SetDirty() {
  m_dirty = true;
  m_rectangle->MarkBoundsStale();
}

const Texture& Graphic::MainTexture() const { return *Texture::White(); }

const GraphicMesh& Graphic::Mesh() {
  if (!m_dirty) return m_mesh;
  m_dirty = false;
  m_mesh.Clear();
  FillMesh(m_mesh);
  for (Component* component : GetNode().AllComponents()) {
    auto* effect = dynamic_cast<MeshEffect*>(component);
    if (effect && effect->IsRunning()) effect->ModifyMesh(m_mesh);
  }
  return m_mesh;
}

Rect Graphic::DrawnRect() {
  const auto& vertices = Mesh().vertices;
  if (vertices.empty()) return {};
  Vec2 min = vertices[0].position.XY(), max = min;
  for (const Vertex& vertex : vertices) {
    min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
    max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

void Graphic::Draw(DrawList& list, float alpha) {
  static std::vector<Vertex> placed;  // kept for its memory
  const GraphicMesh& mesh = Mesh();
  if (mesh.triangles.empty()) return;
  const Affine& world = GetNode().World();
  const Color multiply = tint.WithAlpha(tint.a * alpha);
  placed = mesh.vertices;
  for (Vertex& vertex : placed) {
    vertex.position = world.Point(vertex.position);
    if (multiply != Color()) vertex.color = Tinted(vertex.color, multiply);
  }
  list.AddTriangles(placed, mesh.triangles, MainTexture(), material.get());
}

// ---------------------------------------------------------------- mesh effect

void MeshEffect::SetDirty() {
  if (auto* graphic = GetNode().Get<Graphic>()) graphic->SetDirty();
}

void MeshEffect::OnEnabled() { SetDirty(); }
void MeshEffect::OnDisabled() { SetDirty(); }

}  // namespace engine

#include "ui/effects/ColorEffects.h"

#include <span>

#include "ui/effects/Letters.h"

namespace ui {
namespace {

using engine::Color;
using engine::GraphicMesh;
using engine::Rect;
using engine::Vec2;
using engine::Vertex;

float Share(ColorGradient::GradientType type, const Rect& bounds, const engine::Vec3& at) {
  using enum ColorGradient::GradientType;
  const float fromLeft = at.x - bounds.x, fromRight = bounds.Right() - at.x;
  const float fromTop = bounds.Top() - at.y, fromBottom = at.y - bounds.y;
  const auto of = [](float way, float all) { return all > 0 ? way / all : 0; };
  switch (type) {
    case TopToDown:
      return of(fromTop, bounds.height);
    case DownToTop:
      return of(fromBottom, bounds.height);
    case LeftToRight:
      return of(fromLeft, bounds.width);
    case RightToLeft:
      return of(fromRight, bounds.width);
    case LeftSlope:
      return of(fromTop + fromLeft, bounds.width + bounds.height);
    default:
      return of(fromTop + fromRight, bounds.width + bounds.height);
  }
}

// Copies of the graphic in one colour, which are drawn below it.
void AddBelow(GraphicMesh& mesh, std::span<const Vec2> places, Color color, bool useGraphicAlpha) {
  const GraphicMesh graphic = std::move(mesh);
  mesh = {};
  const auto add = [&](auto change) {
    const size_t first = mesh.vertices.size();
    for (Vertex vertex : graphic.vertices) {
      change(vertex);
      mesh.vertices.push_back(vertex);
    }
    for (uint16_t corner : graphic.triangles) mesh.triangles.push_back(uint16_t(first + corner));
  };
  for (const Vec2& place : places) {
    add([&](Vertex& vertex) {
      const float alpha = useGraphicAlpha ? Color::Unpacked(vertex.color).a : 1;
      vertex.position = vertex.position + engine::Vec3(place);
      vertex.color = color.WithAlpha(color.a * alpha).Packed();
    });
  }
  add([](Vertex&) {});
}

}  // namespace

void ColorGradient::ModifyMesh(GraphicMesh& mesh) {
  const auto paint = [this](std::span<Vertex> corners) {
    const Rect bounds = engine::BoundsOf(corners);
    for (Vertex& corner : corners) {
      corner.color = Lerp(OneColor, TwoColor, Share(m_GradientType, bounds, corner.position)).Packed();
    }
  };
  if (m_Whole == Whole::Whole) return paint(mesh.vertices);
  ForEachLetter(mesh, [&](auto corners, int, Vec2) { paint(corners); });
}

void GradientTextShadow::ModifyMesh(GraphicMesh& mesh) {
  ForEachLetter(mesh, [this](auto corners, int, Vec2) {
    corners[1].color = corners[2].color = topColor.Packed();
    corners[0].color = corners[3].color = bottomColor.Packed();
  });
  if (useEffect) AddBelow(mesh, std::array{effectDistance}, effectColor, false);
}

void GUISpriteOutline::ModifyMesh(GraphicMesh& mesh) {
  const auto [x, y] = effectDistance;
  const float k = bevelAngleCoefficient;
  if (x == 0 && y == 0) return;
  AddBelow(mesh,
           std::array<Vec2, 8>{
               {{x, y}, {k * x, 0}, {x, -y}, {0, k * y}, {-x, y}, {-k * x, 0}, {-x, -y}, {0, -k * y}}},
           effectColor, useGraphicAlpha);
}

}  // namespace ui

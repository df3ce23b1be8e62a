#include "ui/effects/CurvedTexts.h"

#include <cmath>
#include <numbers>

namespace ui {

void GUICircleText::ModifyMesh(engine::GraphicMesh& mesh) {
  const float radius = Radius;
  if (radius == 0) return;
  // Each corner by itself: letters that join, as Arabic ones do, meet on the arc as well.
  ForEachLetter(mesh, [&](auto corners, int, engine::Vec2 middle) {
    for (engine::Vertex& corner : corners) {
      const float angle = (corner.position.x + (SpaceCoff - 1) * middle.x) / radius;
      const float height = radius + corner.position.y;
      corner.position = {height * std::sin(angle), height * std::cos(angle) - radius, corner.position.z};
    }
  });
}

void CurvedText::ModifyMesh(engine::GraphicMesh& mesh) {
  constexpr float kRadians = std::numbers::pi_v<float> / 180;
  ForEachLetter(mesh, [&](auto corners, int letter, engine::Vec2 middle) {
    const float angle = (startAngle + letterSpacing * float(letter)) * kRadians;
    PlaceLetter(corners, middle, engine::Vec2{std::cos(angle), std::sin(angle)} * *radius,
                angle - 90 * kRadians);
  });
}

}  // namespace ui

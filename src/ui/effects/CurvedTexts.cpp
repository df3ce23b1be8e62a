#include "ui/effects/CurvedTexts.h"

#include <cmath>
#include <numbers>

namespace ui {

void GUICircleText::ModifyMesh(engine::GraphicMesh& mesh) {
  const float radius = Radius;
  if (radius == 0) return;
  ForEachLetter(mesh, [&](auto corners, int, engine::Vec2 middle) {
    const float angle = SpaceCoff * middle.x / radius;
    const engine::Vec2 to{radius * std::sin(angle), middle.y + radius * (std::cos(angle) - 1)};
    PlaceLetter(corners, middle, to, -angle);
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

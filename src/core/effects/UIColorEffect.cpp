/*
 * Multiplies the colour of each vertex by the brightness and then by ColorMultiplier, each only if
 * switched on.
 */
#include "core/effects/UIColorEffect.h"

#include <algorithm>

namespace core {

void UIColorEffect::SetBrightness(float brightness) {
  // Compared with the stored value, so repeated tiny steps are all dropped: from 1, 1.005 changes
  // nothing however often it comes.
  if (std::abs(brightness - m_brightness) <= 0.01f) return;
  m_brightness = std::clamp(brightness, 0.0f, 2.0f);
  SetDirty();
}

void UIColorEffect::ResetToDefault() {
  EnableBrightness = false;
  EnableEffect = true;
  EnableColorAdjust = true;
  ColorMultiplier = engine::Color();
  m_brightness = 1;
  // m_brightness is a plain float and doesn't report its change.
  SetDirty();
}

void UIColorEffect::ModifyMesh(engine::GraphicMesh& mesh) {
  if (!EnableEffect) return;
  bool changesBrightness = EnableBrightness && std::abs(m_brightness - 1) > 0.01f;
  for (engine::Vertex& vertex : mesh.vertices) {
    engine::Color color = engine::Color::Unpacked(vertex.color);
    if (changesBrightness) color = color * engine::Color{m_brightness, m_brightness, m_brightness, 1};
    if (EnableColorAdjust) color = color * ColorMultiplier;
    vertex.color = color.Packed();
  }
}

}  // namespace core

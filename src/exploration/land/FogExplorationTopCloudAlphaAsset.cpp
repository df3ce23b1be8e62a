/*
 * Holds the fade values of one sprite and hands them to a material of its own. Each setter brings
 * its values into range, stores them and then calls ApplyShaderProperties, which writes the whole
 * set. Values stored while there is no sprite aren't lost: the next setter or OnEnabled passes
 * them on.
 */
#include "exploration/land/FogExplorationTopCloudAlphaAsset.h"

#include <algorithm>

#include "core/DebugView.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace exploration {

using engine::Clamp01;

void FogExplorationTopCloudAlphaAsset::SetGlobalAlpha(float alpha) {
  globalAlpha = Clamp01(alpha);
  ApplyShaderProperties();
}
void FogExplorationTopCloudAlphaAsset::SetBottomFade(float start, float end) {
  // Keeps the angle that was set before.
  SetBottomFade(start, end, bottomFadeAngle);
}
void FogExplorationTopCloudAlphaAsset::SetBottomFade(float start, float end, float angleDegrees) {
  bottomFadeStart = Clamp01(start);
  // The end never lies below the start: 0.6 and 0.4 give 0.6 for both, which makes a hard edge
  // instead of a fade turned upside down.
  bottomFadeEnd = Clamp01(std::max(start, end));
  bottomFadeAngle = std::clamp(angleDegrees, -180.0f, 180.0f);
  ApplyShaderProperties();
}
void FogExplorationTopCloudAlphaAsset::SetAlphaClip(float alpha) {
  alphaClip = Clamp01(alpha);
  ApplyShaderProperties();
}
void FogExplorationTopCloudAlphaAsset::SetHorizontalCenterFade(float leftFade, float rightFade) {
  leftCenterFade = Clamp01(leftFade), rightCenterFade = Clamp01(rightFade);
  ApplyShaderProperties();
}
void FogExplorationTopCloudAlphaAsset::SetTintColor(engine::Color color) {
  tintColor = color;
  ApplyShaderProperties();
}

void FogExplorationTopCloudAlphaAsset::ApplyShaderProperties() {
  auto* renderer = GetNode().Get<engine::SpriteRenderer>();
  // There is nothing to fade without a sprite, and its part of the sheet is needed below.
  if (!renderer || !renderer->sprite) {
    return core::DebugView::warning(
        "FogExplorationTopCloudAlphaAsset requires a Renderer or Graphic component.");
  }
  // Made once for each component. If sprites shared one, the last to write its values would set
  // the fade of them all.
  if (!m_material) m_material = std::make_shared<engine::Material>("FogTopCloud");
  renderer->material = m_material;
  const engine::Rect part = renderer->sprite->DrawnUv();  // of its sheet, in which its neighbours lie as well
  m_material->SetVector("_Part", part.x, part.y, part.width, part.height);
  m_material->SetNumber("_GlobalAlpha", globalAlpha);
  m_material->SetNumber("_BottomFadeStart", bottomFadeStart);
  m_material->SetNumber("_BottomFadeEnd", bottomFadeEnd);
  m_material->SetNumber("_BottomFadeAngle", bottomFadeAngle);
  m_material->SetNumber("_LeftCenterFade", leftCenterFade);
  m_material->SetNumber("_RightCenterFade", rightCenterFade);
  m_material->SetNumber("_AlphaClip", alphaClip);
  m_material->SetColor("_Color", tintColor);
}

}  // namespace exploration

#pragma once
// Lets a sprite that lies on the clouds sink into them: faded at its foot, at its sides, or as a whole.
#include "engine/base/Fields.h"
#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

namespace exploration {

class FogExplorationTopCloudAlphaAsset : public engine::Component {
 public:
  float globalAlpha = 1;
  float bottomFadeStart = 0, bottomFadeEnd = 0.25f;  // of its height: nothing is seen below, all above
  float bottomFadeAngle = 0;                         // degrees, of the line between
  float leftCenterFade = 0, rightCenterFade = 0;     // towards its middle
  float alphaClip = 0;                               // fainter pixels are left out
  engine::Color tintColor;
  FIELDS(globalAlpha, bottomFadeStart, bottomFadeEnd, bottomFadeAngle, leftCenterFade, rightCenterFade,
         alphaClip, tintColor)

  void SetGlobalAlpha(float alpha);
  void ApplyShaderProperties();
  void OnEnabled() override { ApplyShaderProperties(); }

  // --- the game doesn't call these yet ---
  void SetBottomFade(float start, float end);
  void SetBottomFade(float start, float end, float angleDegrees);
  void SetAlphaClip(float alpha);
  void SetHorizontalCenterFade(float leftFade, float rightFade);
  void SetTintColor(engine::Color color);

 private:
  std::shared_ptr<engine::Material> m_material;  // its own
};

}  // namespace exploration

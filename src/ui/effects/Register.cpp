/*
 * Ties the effect classes to the names under which a ComponentList knows them, by a constant at
 * namespace scope that is built during static initialisation. Layout data names components by
 * these strings, as the example in TextReveals.h does, so a changed string no longer matches data
 * that uses the old one.
 */
#include "core/Register.h"
#include "ui/effects/ColorEffects.h"
#include "ui/effects/CurvedTexts.h"
#include "ui/effects/GUITextShowEffect.h"
#include "ui/effects/TextReveals.h"

namespace ui {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<ColorGradient>("ColorGradient");
  components.Add<CommonBubbleTextEffect>("CommonBubbleTextEffect");
  components.Add<CommonCurveTextEffect>("CommonCurveTextEffect");
  components.Add<CommonStoryTextEffect>("CommonStoryTextEffect");
  components.Add<CurvedText>("CurvedText");
  components.Add<GradientTextShadow>("GradientTextShadow");
  components.Add<GUIArcText>("GUIArcText");
  components.Add<GUICircleText>("GUICircleText");
  components.Add<GUISpriteOutline>("GUISpriteOutline");
  components.Add<GUITextShowEffect>("GUITextShowEffect");
});

}  // namespace ui

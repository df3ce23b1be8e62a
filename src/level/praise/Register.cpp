/*
 * Adds the light's component to the component list under its name, through a static object.
 */
#include "core/Register.h"
#include "level/praise/EmotionFullScreenEffect.h"

namespace level {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<EmotionFullScreenEffect>("EmotionFullScreenEffect");
});

}  // namespace level

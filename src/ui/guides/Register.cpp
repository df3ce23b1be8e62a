/*
 * Adds both hole masks to the component list, each under its class name, through a constant's
 * initialisation.
 */
#include "core/Register.h"
#include "engine/draw/Material.h"
#include "ui/guides/HoleMasks.h"

namespace ui {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<HighLightMask>("HighLightMask");
  components.Add<HollowBlockMask>("HollowBlockMask");
});

}  // namespace ui

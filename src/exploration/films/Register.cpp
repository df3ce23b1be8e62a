/*
 * Two constants at namespace scope each hand a function to the registry as they are built: the
 * first enters components by name, the second enters windows by type alone.
 */
#include "core/Register.h"

#include "engine/content/Template.h"
#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogExplorationGuideManager.h"
#include "exploration/films/FogExplorationMapWeatherEffectManager.h"
#include "exploration/films/FogStorySessionManager.h"
#include "ui/core/WindowList.h"

namespace exploration {

// The name is written out beside each type and isn't derived from it. Renaming a class therefore
// leaves its key as it was, and whoever looks a component up by the old text still has to find it
// here.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<FogExplorationGuideManager>("FogExplorationGuideManager");
  components.Add<FogExplorationMapPointAnimation>("FogExplorationMapPointAnimation");
  components.Add<FogExplorationMapWeatherEffectAsset>("FogExplorationMapWeatherEffectAsset");
  components.Add<FogExplorationMapWeatherEffectManager>("FogExplorationMapWeatherEffectManager");
  components.Add<FogExplorationOpeningStory>("FogExplorationOpeningStory");
  components.Add<FogStorySessionManager>("FogStorySessionManager");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlFogExplorationMapPointAnimation>();
  windows.Add<UICtrlFogExplorationOpeningStory>();
  windows.Add<UICtrlFogExplorationSkip>();
  windows.Add<UICtrlFogExplorationStoryLetter>();
});

}  // namespace exploration

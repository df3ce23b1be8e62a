/*
 * Makes the tables and components of the land known to the program under their names. Both lists
 * are filled by functions given to file-level constants, whose constructors run without any call
 * from elsewhere. Nothing outside can refer to these constants, so the build has to link this file
 * in even though no other code names it.
 */
#include "core/Register.h"

#include "config/TableFormat.h"
#include "engine/content/Template.h"
#include "exploration/land/BubblePanel.h"
#include "exploration/land/FogExplorationMainRole.h"
#include "exploration/land/FogExplorationParrotRole.h"
#include "exploration/land/FogExplorationTopCloudAlphaAsset.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/LandScene.h"
#include "exploration/land/LandSounds.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/MapInputProvider.h"
#include "exploration/land/RestsWithLand.h"
#include "exploration/land/TapArea.h"

namespace exploration {

// The name and the object are given separately and don't have to match: FogExplorationMapInitTable
// stands for an object whose name ends in Asset, while FogExplorationAudioTable is called the same
// on both sides.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("FogExplorationMapInitTable", FogExplorationMapInitTableAsset);
  tables.Add("MapRoleConfigTable", MapRoleConfigTableAsset);
  tables.Add("FogExplorationAudioTable", FogExplorationAudioTable);
  tables.Add("FogExplorationBubbleContentTable", FogExplorationBubbleContentTable);
  tables.Add("FogExplorationDialogTable", FogExplorationDialogTableAsset);
  tables.Add("FogExplorationDialogContentTable", FogExplorationDialogContentTableAsset);
  tables.Add("FogExplorationLetterContentTable", FogExplorationLetterContentTable);
  tables.Add("FogExplorationPropGuideTable", FogExplorationPropGuideTable);
  tables.Add("FogExplorationMapWeatherEffectTable", FogExplorationMapWeatherEffectTableAsset);
  tables.Add("FogExplorationRoleAnimTable", FogExplorationRoleAnimTableAsset);
});

// Content asks for a component by the string, as the example in RestsWithLand.h does, so renaming
// a class leaves content working as long as its string stays. A new component needs a line here
// before content can name it.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<BubblePanel>("BubblePanel");
  components.Add<FogExplorationMainRole>("FogExplorationMainRole");
  components.Add<FogExplorationParrotRole>("FogExplorationParrotRole");
  components.Add<FogExplorationTopCloudAlphaAsset>("FogExplorationTopCloudAlphaAsset");
  components.Add<LandClouds>("LandClouds");
  components.Add<LandGlints>("LandGlints");
  components.Add<LandGround>("LandGround");
  components.Add<LandPin>("LandPin");
  components.Add<LandScene>("LandScene");
  components.Add<LandSounds>("LandSounds");
  components.Add<LandWays>("LandWays");
  components.Add<MapCameraController>("MapCameraController");
  components.Add<MapCloudMask>("MapCloudMask");
  components.Add<MapInputProvider>("MapInputProvider");
  components.Add<RestsWithLand>("RestsWithLand");
  components.Add<RoleManager>("RoleManager");
  components.Add<TapArea>("TapArea");
});

}  // namespace exploration

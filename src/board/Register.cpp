/*
 * Makes the tables and components of the board known to the rest of the program under their names.
 * Two constants, built during static initialisation, each hand over a function that fills the list
 * it is given. Nothing outside can name them, so in a static library this object file has to be
 * linked explicitly, or the linker may leave it out together with its entries.
 */
#include "core/Register.h"
#include "board/blockers/core/BlockTable.h"
#include "board/effects/EffectTable.h"
#include "board/effects/ObstacleEffectTable.h"
#include "board/effects/views/CustomParticleColor.h"
#include "board/effects/views/SquareBangBehaviour.h"
#include "board/flights/BezierFlyer.h"
#include "board/flights/CollectAnimation.h"
#include "board/flights/GetCoinEffect.h"
#include "board/flights/TargetPanelFlyAni.h"
#include "board/flights/UICollectAnimation.h"
#include "board/moves/FinishStateTable.h"
#include "board/view/BlockerMono.h"
#include "board/view/JoinedBackgroundMono.h"
#include "board/view/MapMono.h"
#include "config/TableFormat.h"

namespace board {

// The asset constants come from config::GameTable, hence the using directive inside the function.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("BlockTable", BlockTableAsset);
  tables.Add("EffectTable", EffectTableAsset);
  tables.Add("FinishStatePriorityTable", FinishStatePriorityTableAsset);
  tables.Add("ObstacleEffectTable", ObstacleEffectTableAsset);
});

// Templates find a component by the text, not by the type: whoever renames a class must keep its
// string or change the templates too.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<AddFiveFlyAni>("AddFiveFlyAni");
  components.Add<BezierFlyer>("BezierFlyer");
  components.Add<BlockerMono>("BlockerMono");
  components.Add<CollectAnimation>("CollectAnimation");
  components.Add<CustomizeColorBehaviour>("CustomizeColorBehaviour");
  components.Add<CustomParticleColorBehaviour>("CustomParticleColorBehaviour");
  components.Add<GetCoinEffect>("GetCoinEffect");
  components.Add<JoinedBackgroundMono>("JoinedBackgroundMono");
  components.Add<MapMono>("MapMono");
  components.Add<MoveUIEffect>("MoveUIEffect");
  components.Add<SquareBangBehaviour>("SquareBangBehaviour");
  components.Add<TargetPanelFlyAni>("TargetPanelFlyAni");
  components.Add<UICollectAnimation>("UICollectAnimation");
});

}  // namespace board

#include "board/Register.h"

#include "board/blockers/core/BlockTable.h"
#include "board/effects/EffectTable.h"
#include "board/effects/views/CustomParticleColor.h"
#include "board/effects/views/SquareBangBehaviour.h"
#include "board/FinishStateTable.h"
#include "board/flights/BezierFlyer.h"
#include "board/flights/CollectAnimation.h"
#include "board/flights/GetCoinEffect.h"
#include "board/flights/TargetPanelFlyAni.h"
#include "board/flights/UICollectAnimation.h"
#include "board/view/BlockerMono.h"
#include "board/view/JoinedBackgroundMono.h"
#include "config/TableFormat.h"
#include "engine/content/Template.h"

namespace board {

void RegisterTables(config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("BlockTable", BlockTableAsset);
  tables.Add("EffectTable", EffectTableAsset);
  tables.Add("FinishStatePriorityTable", FinishStatePriorityTableAsset);
}

void RegisterComponents() {
  using engine::RegisterComponent;
  RegisterComponent<AddFiveFlyAni>("AddFiveFlyAni");
  RegisterComponent<BezierFlyer>("BezierFlyer");
  RegisterComponent<BlockerMono>("BlockerMono");
  RegisterComponent<CollectAnimation>("CollectAnimation");
  RegisterComponent<CustomizeColorBehaviour>("CustomizeColorBehaviour");
  RegisterComponent<CustomParticleColorBehaviour>("CustomParticleColorBehaviour");
  RegisterComponent<GetCoinEffect>("GetCoinEffect");
  RegisterComponent<JoinedBackgroundMono>("JoinedBackgroundMono");
  RegisterComponent<MoveUIEffect>("MoveUIEffect");
  RegisterComponent<SquareBangBehaviour>("SquareBangBehaviour");
  RegisterComponent<TargetPanelFlyAni>("TargetPanelFlyAni");
  RegisterComponent<UICollectAnimation>("UICollectAnimation");
}

}  // namespace board

#include "board/blockers/single/GrowingGrass.h"

#include <algorithm>

#include "board/blockers/core/BlockerKinds.h"
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/LevelContext.h"
#include "board/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

int GrassOf(int layers) { return layers < 2 ? BlockerID::bottom_a_id : BlockerID::bottom_b_id; }

}  // namespace

void GrowGrass(Tiled& tiled, int layers) {
  TiledMap& map = Level().Map();
  if (TiledMapMono* view = map.Mono()) view->ShowEffect("GrassGrows", tiled.LocalPosition());
  Blocker* floor = tiled.BottomBlocker();
  if (!floor) {
    floor = tiled.UpdateToSpecial(GrassOf(layers),
                                  {.playRebound = false, .needTarget = false, .isShowDes = false});
  } else {
    auto* grass = IsGrass(floor->Id()) ? dynamic_cast<MultiLayerBlocker*>(floor) : nullptr;
    if (grass) grass->UpgradeBlock(GrassOf(std::min(grass->CurHP + layers, kThickestGrass)));
    map.ChangeTargetCount(BlockerID::bottom_a_id, -1);
  }
  floor->PlayCommonAnimation("grass_grows");
}

}  // namespace board

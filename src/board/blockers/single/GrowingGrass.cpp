/*
 * Lays new grass on a bare floor or thickens the grass that is there, and plays the growth in the
 * given direction.
 */
#include "board/blockers/single/GrowingGrass.h"

#include <algorithm>

#include "board/blockers/core/BlockerKinds.h"
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

int GrassOf(int layers) { return layers < 2 ? BlockerID::bottom_a_id : BlockerID::bottom_b_id; }

}  // namespace

void GrowGrass(Tiled& tiled, int layers, Direction way) {
  if (TiledMapMono* view = Level().Map().Mono())
    view->ShowEffect(layers < 2 ? "GrassGrows" : "ThickGrassGrows", tiled.LocalPosition());
  Blocker* floor = tiled.BottomBlocker();
  if (!floor) {
    floor = tiled.UpdateToSpecial(GrassOf(layers),
                                  {.playRebound = false, .needTarget = false, .isShowDes = false});
  } else {
    // One layer plus two is cut to kThickestGrass, so min(3, 2) gives bottom_b_id. A floor that
    // isn't grass gets no upgrade, yet it still plays the animation below.
    auto* grass = IsGrass(floor->Id()) ? dynamic_cast<MultiLayerBlocker*>(floor) : nullptr;
    if (grass) grass->UpgradeBlock(GrassOf(std::min(grass->CurHP + layers, kThickestGrass)));
  }
  // The index is int(way), so these names must stand in the order of the Direction values.
  constexpr const char* kWays[] = {"center",   "down",   "up",        "left",   "right",
                                   "leftdown", "leftup", "rightdown", "rightup"};
  floor->PlayCommonAnimation(std::string("ele_anim_bush_creat_") + kWays[int(way)]);
}

}  // namespace board

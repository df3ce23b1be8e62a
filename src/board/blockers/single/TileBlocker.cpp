/*
 * Breaks a roof tile at once, makes the tiles on its four sides play their animation and puts off
 * its cell's match check by 0.2 seconds.
 */
#include "board/blockers/single/TileBlocker.h"

#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr float kMatchesAfterTile = 0.2f;  // seconds

}  // namespace

Blocker* TileBlocker::DestroyStage(Tiled* tiled) {
  IsTabDestroy = true;
  RefreshNearBg();
  // Without a cell there are no neighbours to animate and no check to put off.
  if (!tiled) return RealDestroy(tiled);
  for (Direction way : kSides) {
    const Tiled* neighbour = tiled->Neighbor(way);
    Blocker* beside = neighbour ? neighbour->TopBlocker() : nullptr;
    if (beside && IsTile(beside->Id())) beside->PlayCommonAnimation("ele_anim_creamblocktile");
  }
  tiled->DelayCheckCanMove(kMatchesAfterTile);
  return RealDestroy(tiled);
}

}  // namespace board

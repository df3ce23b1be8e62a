/*
 * Removes a sugar cell, refreshes the background near it and puts off the cell's move check by 0.2
 * s.
 */
#include "board/blockers/single/SugarStickBlocker.h"

#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr float kMatchesAfterStick = 0.2f;  // seconds

}  // namespace

Blocker* SugarStickBlocker::DestroyStage(Tiled* tiled) {
  IsTabDestroy = true;
  RefreshNearBg();
  if (tiled) tiled->DelayCheckCanMove(kMatchesAfterStick);
  return RealDestroy(tiled);
}

}  // namespace board

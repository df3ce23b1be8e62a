/*
 * Each hit delays the cell's move check by 0.2 s, then leaves the stage to the base class.
 */
#include "board/blockers/single/LockBlocker.h"

#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr float kMatchesAfterLock = 0.2f;  // seconds

}  // namespace

Blocker* LockBlocker::DestroyStage(Tiled* tiled) {
  if (tiled) tiled->DelayCheckCanMove(kMatchesAfterLock);
  return ObstacleBlocker::DestroyStage(tiled);
}

}  // namespace board

#include "board/blockers/single/LockBlocker.h"

#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr float kMatchesAgain = 0.2f;  // seconds

}  // namespace

Blocker* LockBlocker::DestroyStage(Tiled* tiled) {
  if (tiled) tiled->DelayCheckCanMove(kMatchesAgain);
  return ObstacleBlocker::DestroyStage(tiled);
}

}  // namespace board

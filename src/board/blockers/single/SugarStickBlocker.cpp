#include "board/blockers/single/SugarStickBlocker.h"

#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr float kMatchesAgain = 0.2f;  // seconds

}  // namespace

Blocker* SugarStickBlocker::DestroyStage(Tiled* tiled) {
  IsTabDestroy = true;
  RefreshNearBg();
  if (tiled) tiled->DelayCheckCanMove(kMatchesAgain);
  return RealDestroy(tiled);
}

}  // namespace board

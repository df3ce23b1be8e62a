#include "board/blockers/single/HermitCrabSandBlocker.h"

#include "board/Tiled.h"

namespace board {

bool HermitCrabSandBlocker::IsJoined(const Tiled& neighbour, int /*sheet*/) const {
  return !IsFloorHidden(neighbour) && SameOn(neighbour);
}

bool HermitCrabSandBlocker::IsRealEfficient() const {
  if (!SelfTiled) return false;
  const Blocker* first = SelfTiled->MatchBlocker();
  return !first || first->IsBaseBlocker() || IsHermitCrabSand(first->Id());
}

Blocker* HermitCrabSandBlocker::DestroyStage(Tiled* tiled) {
  IsTabDestroy = true;
  RefreshNearBg();
  return RealDestroy(tiled);
}

}  // namespace board

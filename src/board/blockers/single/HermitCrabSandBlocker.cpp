#include "board/blockers/single/HermitCrabSandBlocker.h"

#include "board/blockers/core/MultiTiledComBlocker.h"
#include "board/Tiled.h"

namespace board {
namespace {

bool IsHidden(const Tiled& tiled) {
  const Blocker* tile = tiled.TopBlocker();
  if (tile && IsTile(tile->Id()) && !tile->IsDestroy()) return true;
  const Blocker* cover = tiled.TopTopBlocker();
  if (!cover) return false;
  if (IsSugarStick(cover->Id())) return cover->CurHP > 0;
  const auto* part = dynamic_cast<const MultiTiledComBlocker*>(cover);
  return !IsWaterMirror(cover->Id()) && part && !part->IsForbibCom;
}

}  // namespace

bool HermitCrabSandBlocker::IsJoined(const Tiled& neighbour, int /*sheet*/) const {
  return !IsHidden(neighbour) && SameOn(neighbour);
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

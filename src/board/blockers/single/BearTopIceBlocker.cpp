#include "board/blockers/single/BearTopIceBlocker.h"

#include "board/blockers/core/MultiTiledComBlocker.h"
#include "board/Tiled.h"

namespace board {
namespace {

// Only water mirrors let it be seen, and covers that are about to go.
bool IsHidden(const Tiled& tiled) {
  const Blocker* cover = tiled.TopTopBlocker();
  if (!cover || IsWaterMirror(cover->Id())) return false;
  const auto* part = dynamic_cast<const DynamicRemoveComBlocker*>(cover);
  return !part || !part->IsForbibCom;
}

}  // namespace

bool BearTopIceBlocker::IsJoined(const Tiled& neighbour, int sheet) const {
  const Blocker* other = IsHidden(neighbour) ? nullptr : JoinableBottom(neighbour, ClassType());
  return other && (other->CurHP > sheet || other->CurHP >= CurHP);
}

Blocker* BearTopIceBlocker::Destroy(Tiled* tiled) {
  if (IsTabDestroy) return this;
  if (ParentId() > 0) {
    PlayCrushParticle(true);
    StepDown();
    SetMarkMatch(false);
    RefreshBg();
    RefreshNearBg();
    return this;
  }
  IsTabDestroy = true;
  RefreshNearBg();
  return JoinedBackgroundBlocker::Destroy(tiled);
}

Blocker* BearTopIceBlocker::OnRealDestroy(Tiled* tiled) {
  if (IsDestroy() || IsTabDestroy) return this;
  while (ParentId() > 0) {
    PlayCrushParticle(false);
    StepDown();
  }
  CurHP = 0;
  return Destroy(tiled);
}

}  // namespace board

/*
 * Takes ice away sheet by sheet and draws it joined with its neighbours. ParentId above zero means
 * that another stage follows; otherwise the ice goes for good.
 */
#include "board/blockers/single/BearTopIceBlocker.h"

#include "board/blockers/core/MultiTiledComBlocker.h"
#include "board/cells/Tiled.h"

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
  const Blocker* other = IsHidden(neighbour) ? nullptr : SameOn(neighbour);
  // With 3 sheets here and 2 next door, sheets 0 and 1 join, while sheet 2 gets an edge.
  return other && (other->CurHP > sheet || other->CurHP >= CurHP);
}

Blocker* BearTopIceBlocker::DestroyStage(Tiled* tiled) {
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
  Blocker* below = tiled ? tiled->BelowBottomBlocker() : nullptr;
  // A gummy bear beneath is hit only when the last sheet goes.
  if (below && IsGummyBear(below->Id())) below->DecrHP();
  return RealDestroy(tiled);
}

Blocker* BearTopIceBlocker::DestroyAll(Tiled* tiled) {
  // Once ParentId is no longer above zero, DestroyStage takes its final branch.
  while (ParentId() > 0) {
    PlayCrushParticle(false);
    StepDown();
  }
  CurHP = 0;
  return DestroyStage(tiled);
}

}  // namespace board

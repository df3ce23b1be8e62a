/*
 * Steps an obstacle from its plain look to a lit one and then to its end, going by CurHP as the
 * hit has left it.
 */
#include "board/blockers/single/FlamthrowerCubeBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundLit = 720, kSoundGone = 721, kLitIcon = 31349;

}  // namespace

void FlamthrowerCubeBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  if (CurHP < 2) Mono()->ShowIcon(kLitIcon);
}

Blocker* FlamthrowerCubeBlocker::DestroyStage(Tiled* tiled) {
  Level().Stage().PlayLimitSound(CurHP < 1 ? kSoundGone : kSoundLit);
  if (CurHP < 1) return RealDestroy(tiled);
  PlayCrushParticle(true);
  SetMarkMatch(false);  // the same move may hit it again
  ShowAnew();
  if (tiled) tiled->CheckTriggerFall(true);
  return this;
}

// With CurHP at 0 DestroyStage goes straight to RealDestroy, so an unlit cube skips the lit stage.
Blocker* FlamthrowerCubeBlocker::DestroyAll(Tiled* tiled) {
  CurHP = 0;
  return DestroyStage(tiled);
}

}  // namespace board

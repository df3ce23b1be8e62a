/*
 * Guards a part of a path obstacle: while IsForbibCom is set, hits and destruction leave it in
 * place.
 */
#include "board/blockers/core/PathComBlocker.h"

namespace board {

void PathComBlocker::DecrHP() {
  if (!IsForbibCom) MultiTiledDestroyableComBlocker::DecrHP();
}

void PathComBlocker::SpecialTriggerAroundDestroy(bool isSameColor, int guid, int /*color*/) {
  // Another colour gets through only with a guid of at least 1 that CheckCanAddDestroy accepts.
  if (IsForbibCom || (!isSameColor && (guid < 1 || !CheckCanAddDestroy(guid)))) return;
  DecrHP();
  Destroy(SelfTiled);
}

Blocker* PathComBlocker::DestroyStage(Tiled* tiled) {
  return IsForbibCom ? this : MultiTiledDestroyableComBlocker::DestroyStage(tiled);
}
Blocker* PathComBlocker::DestroyAll(Tiled* tiled) {
  return IsForbibCom ? this : MultiTiledDestroyableComBlocker::DestroyAll(tiled);
}

}  // namespace board

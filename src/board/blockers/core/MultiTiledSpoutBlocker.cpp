/*
 * Keeps the hit count of a spawner over several cells the same in the obstacle and in its parts,
 * and answers a part's destruction as a hit on the whole.
 */
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

void MultiTiledSpoutBlocker::Reborn(int id, int parent) {
  MultiTiledBlocker::Reborn(id, parent);
  ResetPop();
}

void MultiTiledSpoutBlocker::DecrHP() {
  if (!IsGone() && !IsClosed()) MultiTiledBlocker::DecrHP();  // none while it throws
}

void MultiTiledSpoutBlocker::SetHits(int hits) {
  CurHP = hits;
  for (MultiTiledComBlocker* part : SelfComList()) part->CurHP = hits;
}

Blocker* MultiTiledSpoutBlocker::DestroyCom(MultiTiledComBlocker& part) {
  AnswerHit();
  return &part;
}

Blocker* MultiTiledSpoutBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  // The hits are used up first, so DestroyCom runs with none left.
  SetHits(0);
  return DestroyCom(part);
}

}  // namespace board

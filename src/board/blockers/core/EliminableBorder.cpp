/*
 * Removes the wall only after OnBothSidesHit has set its flag; any stage call before that leaves
 * it standing. Reborn clears the flag for the next use.
 */
#include "board/blockers/core/EliminableBorder.h"

#include "board/cells/Tiled.h"
#include "board/falling/FallingManager.h"
#include "board/view/BlockerMono.h"

namespace board {

void EliminableBorder::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_isNeedDestroy = false;
}

// The edge is open from now on: pieces that waited behind it fall.
Blocker* EliminableBorder::DestroyStage(Tiled* tiled) {
  if (!m_isNeedDestroy) return this;
  PlayCrushParticle(true);
  // The wall forbids crossing, so it has to leave its cell before the cells on both sides are told
  // to fall.
  if (SelfTiled) SelfTiled->RemoveBlocker(this, true);
  ImediateDestroyWithoutOther(false);
  if (!tiled) return nullptr;
  for (Tiled* cell : {tiled->GetNextTiled(), tiled}) {
    if (cell && !cell->CanMoveBlocker) FallingManager::Instance().TriggerFalling(cell);
  }
  return nullptr;
}

void EliminableBorder::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  Mono()->ChangeSortLayerOrder(995);
}

}  // namespace board

/*
 * Shows cream on a cell, with a sound and a clip when it is born in play. When destroyed it makes
 * the cream on the four sides wobble and has the piece below look for a match.
 */
#include "board/blockers/single/CreamBlocker.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundCreated = 156, kSoundDestroyed = 157;

}  // namespace

void CreamBlocker::OnCreated(const config::LevelBlockData*) {
  // With another kind of birth it appears without sound or clip.
  if (BornEffectType != BornEffect::commonBorn) return;
  Level().Stage().PlayLimitSound(kSoundCreated);
  PlayCommonAnimation("ele_anim_creamblock_creat");
}

// Further down and to the right it lies over its neighbours; every other one is mirrored.
void CreamBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  // Row times MAX_COL plus column gives each cell an order of its own, so no two creams tie.
  Mono()->ChangeSortLayerOrder(100 + SelfTiled->Row() * TiledMap::MAX_COL + SelfTiled->Col());
  Mono()->Icon->flipX = SelfTiled->Guid() % 2 == 0;
}

Blocker* CreamBlocker::DestroyStage(Tiled* tiled) {
  Level().Stage().PlayLimitSound(kSoundDestroyed);
  if (tiled) {
    for (Direction way : kSides) {
      const Tiled* neighbour = tiled->Neighbor(way);
      Blocker* beside = neighbour ? neighbour->TopBlocker() : nullptr;
      if (beside && IsCream(beside->Id())) beside->PlayCommonAnimation("ele_anim_creamblock");
    }
    // The wait lets the cream go before the uncovered piece is checked.
    if (tiled->CanMoveBlocker) tiled->CanMoveBlocker->DelayCheck(0.2f);
  }
  return RealDestroy(tiled);
}

}  // namespace board

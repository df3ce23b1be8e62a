/*
 * Finds and destroys what is around an effect's origin. CheckArea and FindCenterMatch collect hits
 * in m_matchItems, and DestroyArea carries them out later, so that an effect can play its picture
 * in between.
 */
#include "board/effects/specials/EffectAreaBase.h"

#include <cstdlib>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// A special piece that a lollipop didn't make, free to be hit.
bool HoldsOwnSpecial(const Tiled& tiled) {
  const Blocker* piece = tiled.CanMoveBlocker;
  return piece && piece->SubType() == BlockSubType::Special && !piece->IsBornOfLollipop() &&
         tiled.MatchBlocker() == piece;
}

}  // namespace

std::vector<Tiled*> TiledsAround(const Tiled& centre, int reach) {
  std::vector<Tiled*> tileds;
  for (int row = -reach; row <= reach; ++row) {
    for (int col = -reach; col <= reach; ++col) {
      // Leaves out the four corners: reach 2 gives 25 - 4 = 21 cells, reach 3 gives 45, fewer at
      // the edge of the board. With reach 0 the centre itself counts as a corner and the list is
      // empty.
      if (std::abs(row) == reach && std::abs(col) == reach) continue;
      if (Tiled* tiled = Level().Map().GetTiled(centre.Row() + row, centre.Col() + col))
        tileds.push_back(tiled);
    }
  }
  return tileds;
}

void EffectAreaBase::CheckArea(int reach) {
  for (Tiled* tiled : TiledsAround(*m_orign, reach)) CheckValidBlockers(tiled, m_matchItems, {});
}

void EffectAreaBase::FindCenterMatch(bool onlySpecial) {
  constexpr int kReach = 2;
  if (!onlySpecial) return CheckArea(kReach);
  for (Tiled* tiled : TiledsAround(*m_orign, kReach)) {
    if (HoldsOwnSpecial(*tiled)) CheckValidBlockers(tiled, m_matchItems, {.isSkipBottom = true});
  }
}

void EffectAreaBase::DestroyArea(EffectType type) {
  // The trigger has to run before DestroyHits, while the blockers are still there to receive it.
  for (Blocker* blocker : StillThere(m_matchItems)) blocker->OnAreaCrushTrigger();
  DestroyHits(m_matchItems, type);
  ReleaseMarkBlocks();
}

void EffectAreaBase::OnRecovery() {
  EffectBase::OnRecovery();
  m_shakeTimer.Stop();
  m_explEffect.Recycle();
}

}  // namespace board

/*
 * Frees an animal in two hits, with the stage read from CurHP each time. DestroyCom picks clip,
 * sound and burst by whether any hits are left, and after the last hit it waits a moment before
 * End(). The subclasses supply only a Style and, if need be, an area.
 */
#include "board/blockers/multi/FrozenAnimalBlocker.h"

#include "board/blockers/core/StageIcon.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kHits = 2;

}  // namespace

const FrozenAnimalBlocker::Style& PenguinIceBlocker::GetStyle() const {
  static constexpr Style style{429, 430, "PenguinIceDestroy01", "PenguinIceDestroy02", 0.5f};
  return style;
}
const FrozenAnimalBlocker::Style& PinkBearBlock::GetStyle() const {
  static constexpr Style style{911483, 911484, "PinkBearWakes", "PinkBearWakes", 0.6f};
  return style;
}

// Stage 0 is untouched with CurHP 2, stage 1 is awake with CurHP 1, and stage 2 is free. This
// relies on the table giving two hits.
int FrozenAnimalBlocker::Stage() const { return kHits - CurHP; }

void FrozenAnimalBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, Stage()));
  // Untouched, the animal keeps still; idle clips start only after the first hit.
  if (Stage() > 0) m_idle.Start({"animal_idle", "animal_idle2"});
}

Blocker* FrozenAnimalBlocker::DestroyCom(MultiTiledComBlocker& part) {
  const bool isFree = CurHP < 1;
  m_idle.Stop();
  ShowAnew();
  PlayCommonAnimation(isFree ? "animal_jumps" : "animal_wakes");
  Level().Stage().PlayLimitSound(isFree ? GetStyle().soundFree : GetStyle().soundHit);
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect(isFree ? GetStyle().burstFree : GetStyle().burstHit, LocalPosition());
  if (!isFree) {
    SetMarkMatch(false);  // the same move may hit it again
    return &part;
  }
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  // The delay leaves time for the jump to be seen: 0.5 seconds for one animal, 0.6 for the other.
  Later(GetStyle().leaves, [this] { End(); });
  return &part;
}

void FrozenAnimalBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  flight.CollectObj = Mono()->CopyToFly("collection_start", "bat_flying");
}

}  // namespace board

/*
 * Picks the picture by the hits already taken, and sends a total blow through the kind's own
 * DestroyStage as its last hit.
 */
#include "board/blockers/core/HitCountBlocker.h"

#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {

void HitCountBlocker::OnShown() {
  // With 3 hits in the table and 1 left, StageIcon gets 2.
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, TableData().data.HP - CurHP));
}

Blocker* HitCountBlocker::Crack(int sound, std::string_view clip) {
  PlayCrushParticle(true);
  PlayCommonAnimation(clip);
  Level().Stage().PlayLimitSound(sound);
  ShowAnew();
  SetMarkMatch(false);
  return this;
}

Blocker* HitCountBlocker::DestroyAll(Tiled* tiled) {
  CurHP = 0;
  return DestroyStage(tiled);
}

}  // namespace board

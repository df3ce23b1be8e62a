#include "board/blockers/core/HitCountBlocker.h"

#include "board/blockers/core/StageIcon.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {

void HitCountBlocker::OnShown() {
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, TableData().data.HP - CurHP));
  Mono()->ChangeSortLayer("Block");
  Mono()->ChangeSortLayerOrder(int(Layer()));
}

Blocker* HitCountBlocker::Crack(Tiled* tiled, int sound, std::string_view clip) {
  PlayCrushParticle(true);
  PlayCommonAnimation(clip);
  Level().Stage().PlaySound(sound, true);
  if (Mono()) OnShown();
  SetMarkMatch(false);
  if (tiled) tiled->CheckTriggerFall(false);
  return this;
}

Blocker* HitCountBlocker::DestroyAll(Tiled* tiled) {
  CurHP = 0;
  return DestroyStage(tiled);
}

}  // namespace board

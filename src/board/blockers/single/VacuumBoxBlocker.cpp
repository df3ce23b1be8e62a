#include "board/blockers/single/VacuumBoxBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int kSoundOpens = 780, kSoundDustBoxBursts = 781;
constexpr float kDustBoxBursts = 0.67f;  // seconds

}  // namespace

Blocker* VacuumBoxBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() > 0) {
    Level().Stage().PlayLimitSound(kSoundOpens);
    Blocker* left = ObstacleBlocker::DestroyStage(tiled);
    SetMarkMatch(false);  // the same move may hit it again
    return left;
  }
  IsTabDestroy = true;
  Level().Stage().PlayLimitSound(kSoundDustBoxBursts);
  PlayCommonAnimation("ele_anim_vacuumbox_1");
  ChangeSortLayer("Effect");
  // Its cell is free while it is seen to burst.
  if (SelfTiled && SelfTiled->CanMoveBlocker == this) {
    SelfTiled->CanMoveBlocker = nullptr;
    SelfTiled->CheckTriggerFall(true);
  }
  m_openTimer.StartHolding(kDustBoxBursts, [this] { End(); });
  return this;
}

}  // namespace board

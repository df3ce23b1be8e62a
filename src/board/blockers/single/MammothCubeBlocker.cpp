/*
 * Throws one log for each hit and removes all stacks once no mammoth wants any. DestroyStage only
 * starts the throw; Give books the log 0.166 s later.
 */
#include "board/blockers/single/MammothCubeBlocker.h"

#include <algorithm>

#include "board/blockers/multi/MammothBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kSoundThrown = 692, kSoundAllGone = 694, kVibrateHit = 121;
constexpr float kThrows = 0.166f;  // seconds

bool IsAnyWanted() {
  const std::vector<Blocker*> all = Level().Map().AllBlockers();
  return std::any_of(all.begin(), all.end(), [](const Blocker* blocker) {
    const auto* mammoth = dynamic_cast<const MammothBlocker*>(blocker);
    return mammoth && mammoth->NeedCollectCount() > 0;
  });
}

}  // namespace

void MammothCubeBlocker::Reborn(int id, int parent) {
  ObstacleBlocker::Reborn(id, parent);
  m_given = 0;
}

Blocker* MammothCubeBlocker::DestroyStage(Tiled*) {
  // Hits may overlap and share one hold: with two in flight m_given goes 2, 1, 0, and only the
  // last Give releases it.
  if (!m_hold) m_hold = FallingHold::Take();
  ++m_given;
  Level().Stage().PlayLimitSound(kSoundThrown);
  Level().Stage().Vibrate(kVibrateHit);
  PlayCommonAnimation("ele_anim_MammothCube");
  Later(kThrows, [this] { Give(); });
  return this;
}

void MammothCubeBlocker::Give() {
  SetMarkMatch(false);
  if (IsAnyWanted()) DecrNeedTargetCount();
  if (--m_given == 0) m_hold.Release();
  // Asked again, because the log just given may have been the last one wanted.
  if (!IsAnyWanted()) RemoveAll();
}

void MammothCubeBlocker::RemoveAll() {
  Level().Stage().PlayLimitSound(kSoundAllGone);
  for (Blocker* blocker : Level().Map().AllBlockers()) {
    auto* stack = dynamic_cast<MammothCubeBlocker*>(blocker);
    // Later throws may come here again, so stacks already gone are left out.
    if (stack && !stack->IsGone()) stack->End();
  }
}

}  // namespace board

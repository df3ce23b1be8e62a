/*
 * Plays a walnut's animations for falling, landing and each hit that leaves it on the board,
 * picking them by a number worked out from its id.
 */
#include "board/blockers/single/WalnutBlocker.h"

#include "engine/base/Format.h"

namespace board {

// An id of walnut_c_id gives 1 and the id just below it gives 2.
int WalnutBlocker::LayerAnimIndex() const { return BlockerID::walnut_c_id - Id() + 1; }

void WalnutBlocker::StartFalling() {
  ObstacleBlocker::StartFalling();
  PlayCommonAnimation(engine::Format("ele_anim_WalnutBlock_{}_fall_start", LayerAnimIndex()));
}

void WalnutBlocker::OnPlayDropEndAnimation(Direction) {
  PlayCommonAnimation(engine::Format("ele_anim_WalnutBlock_{}_fall_end", LayerAnimIndex()));
}

Blocker* WalnutBlocker::DestroyStage(Tiled* tiled) {
  // Read before the base call, which may change the id: from 1 the name ends in 1_to_2.
  const int before = LayerAnimIndex();
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  if (!left) return nullptr;
  SetMarkMatch(false);  // the same move may hit it again
  PlayCommonAnimation(engine::Format("ele_anim_WalnutBlock_{}_to_{}", before, before + 1));
  return left;
}

}  // namespace board

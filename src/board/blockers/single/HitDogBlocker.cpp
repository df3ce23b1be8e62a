/*
 * Switches a dog between an open and a shut state as moves are counted, and turns hits away while
 * it is shut.
 */
#include "board/blockers/single/HitDogBlocker.h"

#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int AUDIO_STAND_UP = 10017, AUDIO_STAND_DOWN = 10018;

}  // namespace

void HitDogBlocker::OnShown() {
  HitCountBlocker::OnShown();
  m_idle.Start({"dog_idle", "dog_idle2"});
}

void HitDogBlocker::OnMoveCounted(bool isLastMove) {
  const int other = TableData().data.ChildId;
  // On the last move a shut kennel still opens, but an open one stays open.
  if (other < 1 || IsGone() || (isLastMove && !IsShut())) return;
  Become(other);
  // IsShut is asked after Become, so it answers for the new state.
  PlayCommonAnimation(IsShut() ? "kennel_shuts" : "kennel_opens");
  Level().Stage().PlayLimitSound(IsShut() ? AUDIO_STAND_DOWN : AUDIO_STAND_UP);
}

void HitDogBlocker::DecrHP() {
  if (!IsShut()) HitCountBlocker::DecrHP();
}

Blocker* HitDogBlocker::DestroyStage(Tiled* tiled) {
  if (IsShut()) return this;
  if (CurHP < 1) return RealDestroy(tiled);
  ShowAnew();
  PlayCommonAnimation("dog_lies");
  Level().Stage().PlayLimitSound(AUDIO_STAND_UP);
  SetMarkMatch(false);  // the same move may hit it again
  return this;
}

Blocker* HitDogBlocker::DestroyAll(Tiled* tiled) {
  return IsShut() ? this : HitCountBlocker::DestroyAll(tiled);
}

}  // namespace board

/*
 * Switches a light off after a counted move if it was already on when that move began.
 * OnMoveBegins notes the state, OnMoveCounted turns the note into a plan, and OnBoardSettled
 * carries it out.
 */
#include "board/blockers/single/LightBlocker.h"

#include <utility>

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundOff = 271, kSoundOn = 272;

}  // namespace

void LightBlocker::Reborn(int id, int parent) {
  ObstacleBlocker::Reborn(id, parent);
  m_isInMove = m_wasOn = m_goesOff = false;
}

void LightBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  Mono()->PlayLoop(IsOn() ? "light_shines" : "");
}

// Another one may begin before the board rests.
void LightBlocker::OnMoveBegins() {
  // Just the first start counts until the board settles; otherwise a light switched on in between
  // would pass for one that was on before.
  if (std::exchange(m_isInMove, true)) return;
  m_wasOn = IsOn() && SelfTiled && !SelfTiled->TopTopBlocker();
  m_goesOff = false;
}

// A booster is no move.
void LightBlocker::OnMoveCounted(bool) { m_goesOff = m_wasOn; }

void LightBlocker::OnBoardSettled() {
  m_isInMove = false;
  // The plan is cleared even if the light is no longer on.
  if (std::exchange(m_goesOff, false) && IsOn()) GoOff();
}

void LightBlocker::GoOff() {
  SetTabledata(BlockerID::light_id);
  // Read after SetTabledata(), so the hits are those of the unlit light.
  CurHP = TableData().data.HP;
  SetMarkMatch(false);
  Level().Stage().PlayLimitSound(kSoundOff);
  ShowAnew();
  PlayCommonAnimation("ele_anim_light_off");
}

Blocker* LightBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() < 1) return RealDestroy(tiled);
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  SetMarkMatch(false);  // the same move may hit it again
  Level().Stage().PlayLimitSound(kSoundOn);
  if (tiled) tiled->CheckTriggerFall(true);
  return left;
}

}  // namespace board

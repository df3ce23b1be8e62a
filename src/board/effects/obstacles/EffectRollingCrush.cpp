/*
 * Moves the ball one cell at a time in a loop of callbacks: CheckRolling picks the next cell,
 * RollTo starts the move, and OnArrived clears the cell and asks CheckRolling again. While it
 * rolls, the ball belongs to no cell and is held by m_blocker, with m_current as the cell it
 * reached last. Rest puts it back on the board, or the bucket destroys it; both clear m_isPlay,
 * which lets the effect finish.
 */
#include "board/effects/obstacles/EffectRollingCrush.h"

#include "board/blockers/core/CellPath.h"
#include "board/effects/obstacles/IRollingBall.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelTiledData.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr float kCell = 0.2f;  // seconds
constexpr int kSoundRolls = 120;

void BreakWall(const Tiled& from, const Tiled& to) {
  const bool isRow = from.Row() == to.Row();
  // A wall belongs to the cell on its right or below it. Between columns 3 and 4 it is the left
  // border of column 4, whichever way the ball rolls.
  const Tiled& owner = isRow ? (from.Col() > to.Col() ? from : to) : (from.Row() > to.Row() ? from : to);
  Blocker* wall = owner.GetEliminableBorder(isRow ? BlockerID::left_candy : BlockerID::top_candy);
  if (!wall) return;
  wall->OnBothSidesHit();
  wall->Destroy(wall->SelfTiled);
}

}  // namespace

void EffectRollingCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                               EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  m_blocker = m_orign->MiddleBlocker();
  m_current = m_orign;
  m_isPlay = false;
}

void EffectRollingCrush::OnRecovery() {
  EffectBase::OnRecovery();
  m_roll.Stop();
}

void EffectRollingCrush::Play() {
  m_matchSuccess = true;
  // Without a ball or a path at the start nothing is taken off the board, and the effect finishes
  // at once.
  m_isPlay = Ball() && m_orign->TiledTableData().iceCreamPathData;
  if (!m_isPlay) return;
  m_orign->RemoveBlocker(m_blocker.Get(), false);
  CheckRolling();
}

IRollingBall* EffectRollingCrush::Ball() const { return dynamic_cast<IRollingBall*>(m_blocker.Get()); }

Tiled* EffectRollingCrush::NextTiled() const {
  const auto& path = m_current->TiledTableData().iceCreamPathData;
  Tiled* next = path ? Level().Map().GetTiledByGUID(path->nextGuid) : nullptr;
  const auto* onward =
      next && next->TiledTableData().iceCreamPathData ? &*next->TiledTableData().iceCreamPathData : nullptr;
  // The next cell must belong to the same group and still have its path on the floor. As the ball
  // eats the path it leaves, it can't roll back over it.
  const Blocker* floor = onward && onward->groupId == path->groupId ? next->BottomBlocker() : nullptr;
  return floor && IsIceCreamPath(floor->Id()) ? next : nullptr;
}

// Where its path breaks off it rests, whatever rolls it has left.
void EffectRollingCrush::CheckRolling() {
  Tiled* next = Ball()->IsRolling() ? NextTiled() : nullptr;
  if (!next) return Rest();
  // Paid for only when there is a cell to roll to, so a ball that is stopped by a gap keeps its
  // rolls.
  Ball()->DecrRollingTimes();
  RollTo(*next);
}

void EffectRollingCrush::RollTo(Tiled& dest) {
  Ball()->SetDir(WayTo(*m_current, dest));
  Level().Stage().PlayLimitSound(kSoundRolls);  // on and on: not again before it is over
  Blocker* path = m_current->BottomBlocker();
  if (path && IsIceCreamPath(path->Id())) {
    path->SetMatchEffectType(EffectType::RollingCrush);
    // When OnRealDestroy returns false, the path is still to be taken out of the cell by hand.
    if (!path->OnRealDestroy(m_current)) m_current->RemoveBlocker(path, false);
  }
  BreakWall(*m_current, dest);
  if (m_blocker->Mono()) engine::TweenMove(&m_blocker->Mono()->GetNode(), dest.LocalPosition(), kCell);
  m_roll.Start(kCell, [this, &dest] { OnArrived(dest); });
}

void EffectRollingCrush::OnArrived(Tiled& dest) {
  // Looked up before the cell is cleared, since the answer decides how it is cleared.
  const Blocker* bucket = dest.MiddleBlocker();
  const bool isHome = bucket && IsIceCreamBucket(bucket->Id());
  dest.DestroyAllBlockers(EffectType::RollingCrush, !isHome);
  // The starting cell has lost its ball; after the first step it may be filled again.
  if (m_current == m_orign) m_orign->CheckTriggerFall(true);
  m_current = &dest;
  m_blocker->SelfTiled = &dest;
  // Sets the exact end of the move, also for a ball without a view, which had no tween.
  m_blocker->SetLocalPosition(dest.LocalPosition());
  if (!isHome) return CheckRolling();
  m_blocker->SetMatchEffectType(EffectType::RollingCrush);
  m_blocker->OnRealDestroy(&dest);
  m_isPlay = false;
}

void EffectRollingCrush::Rest() {
  m_blocker->ResetMarkMatch();
  m_current->AddBlocker(m_blocker.Get());
  Ball()->OnRollEnd(*m_current);
  m_isPlay = false;
}

void EffectRollingCrush::Finish() {
  m_data->isSucced = true;
  End();
}

}  // namespace board

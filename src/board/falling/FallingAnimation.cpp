/*
 * Carries one piece along a chain of one-cell legs. StartLeg hands the piece over to the
 * destination before it has visibly moved, so the cells run ahead of the picture; Step then shifts
 * it until it is close enough for Arrive to choose between going on, waiting, pausing and
 * stopping. The time runs on from leg to leg, so speed builds up over a whole fall. Init has to
 * come before the first Step of each use, since the manager hands finished objects out again.
 */
#include "board/falling/FallingAnimation.h"

#include <algorithm>
#include <vector>

#include "board/falling/FallingManager.h"
#include "board/falling/FallingSpeed.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSStates.h"
#include "board/view/BlockerMono.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

using engine::Vec3;

constexpr float kAtPoint = 0.01f;
constexpr float kCatchTime = 0.2f;  // seconds in which a hat takes a piece

Vec3 VectorOf(Direction d) {
  switch (d) {
    case Direction::Down:
      return {0, -1};
    case Direction::Up:
      return {0, 1};
    case Direction::Left:
      return {-1, 0};
    case Direction::Right:
      return {1, 0};
    default:
      return {};
  }
}

// The piece itself comes out elsewhere at the same moment.
void ShowSinking(const Blocker& piece, Vec3 into) {
  // A piece without a view has nothing to show; otherwise the copy is moved for as long as its
  // animation lasts and then destroys itself.
  if (!piece.Mono()) return;
  engine::Node* copy = piece.Mono()->Copy();
  const float seconds = copy->Get<BlockerMono>()->Play("common_teleport_in");
  engine::TweenMove(copy, into, seconds).SetEase(engine::Ease::Linear).OnComplete([copy] {
    copy->Destroy();
  });
}

}  // namespace

void FallingAnimation::Init(Tiled& from, Tiled& to) {
  m_isStart = true;
  m_isPaused = false;
  m_time = m_catchTime = 0;
  StartLeg(from, to);
  to.StartFalling();
}

// The cell left must hold a piece and differ from the target: its slot is cleared last, and the
// piece is used without a test.
void FallingAnimation::StartLeg(Tiled& from, Tiled& to) {
  Blocker* piece = from.CanMoveBlocker;
  m_startTiled = &from;
  m_destTiled = &to;
  to.CanMoveBlocker = piece;
  from.CanMoveBlocker = nullptr;
  piece->SelfTiled = &to;
  // On a straight way down the flag follows the piece: this leg marks the cell just left and
  // clears the mark that the leg before put on the one above.
  if (piece->IsMovableMultiTiledBlk()) {
    from.IsFakePosByMovableMulti = true;
    if (Tiled* above = from.GetNeighborTop()) above->IsFakePosByMovableMulti = false;
  }
  if (from.IsTeleportIn() && to.IsTeleportOut()) {
    constexpr float kToEdge = Tiled::HEIGHT / 2;  // where both are marked
    ShowSinking(*piece, from.LocalPosition() + VectorOf(from.FallingDir()) * kToEdge);
    piece->ChangeSortLayer("TeleportMask");
    piece->PlayTeleportAnimation(false);
    m_dir = VectorOf(to.FallingDir());
    // The real piece starts half a cell before the centre of the exit, so this leg is only half a
    // cell long.
    m_startPos = to.LocalPosition() - m_dir * kToEdge;
    piece->SetLocalPosition(m_startPos);
    return;
  }
  m_startPos = from.LocalPosition();
  m_dir = (to.LocalPosition() - m_startPos).Normalized();
  m_toDirection = m_dir.x > 0 ? Direction::Right : m_dir.x < 0 ? Direction::Left : Direction::Down;
}

void FallingAnimation::ContinueInto(Tiled& next) {
  // Kept because StartLeg overwrites m_destTiled, and the cell to report as empty is the one just
  // left.
  Tiled* left = m_destTiled;
  StartLeg(*left, next);
  FallingManager::Instance().TriggerFalling(left);
}

void FallingAnimation::Step(float seconds) {
  if (!m_isStart) return;
  Blocker* piece = m_destTiled->CanMoveBlocker;
  if (m_isPaused) {
    if (Level().SameColorTriggeringCount > 0) return;
    m_isPaused = false;
    // While the effects ran the piece may have been replaced, removed or marked; the fall then
    // ends without a landing. Otherwise it still stands at its cell, and the next step goes to
    // Arrive again.
    if (!piece || piece != m_pausePiece.Get() || piece->IsMarked()) return Finish(false);
    piece->Falling = true;
    return;
  }
  if (!piece) return Finish(false);
  // The flag on the target holds the piece for kCatchTime, about ten steps of 0.02 s, before both
  // cells are released.
  if (m_destTiled->TempStopFalling) {
    m_startTiled->TempStopFalling = true;
    m_catchTime += seconds;
    if (m_catchTime < kCatchTime) return;
    m_catchTime = 0;
    m_startTiled->TempStopFalling = m_destTiled->TempStopFalling = false;
    return;
  }
  if (engine::Distance(piece->LocalPosition(), m_destTiled->LocalPosition()) > kAtPoint) Move(seconds);
  // Measured afresh after Move, so a piece that gets there in this step also arrives in it.
  if (engine::Distance(piece->LocalPosition(), m_destTiled->LocalPosition()) <= kAtPoint) Arrive();
}

void FallingAnimation::Move(float seconds) {
  const FallingSpeed& speed = FallingSpeed::Current();
  m_time += seconds;
  Blocker* piece = m_destTiled->CanMoveBlocker;
  // With the struct's defaults of 1, 0.2 and 2, a piece does 1.2 units a second after one second
  // and reaches the limit after five.
  float step = seconds * std::min(speed.max, speed.initial + m_time * speed.acceleration);
  Vec3 position = piece->LocalPosition() + m_dir * step;
  Vec3 end = m_destTiled->LocalPosition();
  // Compared from the start of the leg, so a long step ends on the cell instead of shooting past
  // it.
  bool past = engine::Distance(position, m_startPos) >= engine::Distance(end, m_startPos);
  piece->SetLocalPosition(past ? end : position);
}

// True while a piece stands there that may still move on. Today nobody waits: CheckNextArriveTiled and
// CheckSlantArrvieTiled answer only empty cells.
bool FallingAnimation::WaitFor(Tiled& next) {
  if (!next.CanMoveBlocker || !next.CanMoveBlocker->Falling) return false;
  // Two cells that wait for each other would stand for ever. If A waits for B and B for A, the
  // chain from B leads back to B, and A gives up.
  if (m_destTiled->TryArrivingTiled == &next && !IsCanArrived(next.TryArrivingTiled, &next)) return false;
  m_destTiled->TryArrivingTiled = &next;
  return true;
}

// True only if the chain of waiting cells ends. The count also stops a circle that doesn't contain
// the start.
bool FallingAnimation::IsCanArrived(const Tiled* waiting, const Tiled* start) {
  for (int i = 0; waiting && i < Level().Map().TiledCount(); ++i) {
    if (waiting == start) return false;
    waiting = waiting->TryArrivingTiled;
  }
  return !waiting;
}

void FallingAnimation::Arrive() {
  Tiled& here = *m_destTiled;
  Blocker* piece = here.CanMoveBlocker;
  piece->SetLocalPosition(here.LocalPosition());
  piece->ChangeSortLayer("Block");
  if (Level().SameColorTriggeringCount > 0) {
    piece->Falling = false;
    m_isPaused = true;
    m_pausePiece = piece;
    return;
  }
  Tiled* next = here.CheckNextArriveTiled();
  // Straight on comes before sliding; only a next cell whose piece is at rest lets the slide be
  // tried.
  if (next && piece->CheckCanFalling()) {
    if (WaitFor(*next)) return;
    here.TryArrivingTiled = nullptr;
    if (!next->CanMoveBlocker) return ContinueInto(*next);
    if (next->CanMoveBlocker->Falling) return Finish(true);
  }
  Tiled* slide = Level().Map().CheckRecycleBlocker(here) ? nullptr : here.CheckSlantArrvieTiled();
  if (slide && WaitFor(*slide)) return;
  here.TryArrivingTiled = nullptr;
  if (!slide || slide->CanMoveBlocker || slide->FindPrevTiled()) return Finish(true);
  Tiled* below = here.LocalNeighbor(Direction::Down);
  if (below && below->CanMoveBlocker && below->CanMoveBlocker->Id() == piece->Id()) {
    // The piece slides on without landing here, so the like piece below gets its own check a
    // little later, if one still stands there by then.
    After(0.1f, [below] {
      if (below->CanMoveBlocker) StartCheck(*below);
    });
  }
  ContinueInto(*slide);
}

void FallingAnimation::Finish(bool landed) {
  constexpr int kSoundLands = 912700;
  // IsFinish reads this, and the manager takes the object back in the same step, whether the piece
  // landed or not.
  m_isStart = false;
  if (!landed || !m_destTiled->CanMoveBlocker) return;
  Level().Stage().PlayLimitSound(kSoundLands);
  FallingManager::Instance().OnFallingEnd(*m_destTiled, m_toDirection);
}

}  // namespace board

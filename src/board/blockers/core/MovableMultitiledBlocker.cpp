/*
 * Carries a two-cell obstacle through a fall by giving up its parts at the start and laying new
 * ones at the end. LeaveCells returns the parts and Stand builds them again around SelfTiled, so
 * SelfTiled must already be the landing cell when StopFalling runs. Between BeginFallRemoveBlock
 * and StopFalling, m_isEndFall is false.
 */
#include "board/blockers/core/MovableMultitiledBlocker.h"

#include "board/cells/Tiled.h"
#include "board/falling/FallingManager.h"

namespace board {
namespace {

void LetFallInto(Tiled* tiled) {
  if (tiled && tiled->IsEmptyTiled()) FallingManager::Instance().TriggerFalling(tiled);
}

}  // namespace

// Its picture stands on the lower cell, as the falling pieces do that it moves with.
void MovableMultitiledBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledBlocker::OnCreated(saved);
  SetLocalPosition(SelfTiled->LocalPosition());
  m_isEndFall = true;
}

void MovableMultitiledBlocker::LayOver(Tiled& /*anchor*/) { Stand(); }

void MovableMultitiledBlocker::Stand() {
  StandIn(SelfTiled->GetNeighborTop());
  StandIn(SelfTiled);
}

void MovableMultitiledBlocker::StandIn(Tiled* tiled) {
  if (!tiled || !tiled->IsValidTiled()) return;
  Blocker* piece = tiled->CanMoveBlocker;
  // The cell has one movable slot, so another piece in it has to go before the slot is overwritten
  // below.
  if (piece && piece != this) piece->ImediateDestroyWithoutOther(false);
  AddCom<CommonDestroyableComBlocker>(*tiled);
  tiled->CanMoveBlocker = this;
  tiled->IsFakePosByMovableMulti = false;
  tiled->SetNeedGen(false);
}

// --- falling ---

bool MovableMultitiledBlocker::CheckCanFalling() const {
  const Tiled* below = SelfTiled ? SelfTiled->GetNeighborBottom() : nullptr;
  return below && below->CanArrive(SelfTiled);
}

std::vector<Tiled*> MovableMultitiledBlocker::LeaveCells() {
  std::vector<Tiled*> left;
  while (!SelfComList().empty()) {
    MultiTiledComBlocker& part = *SelfComList().back();
    Tiled* tiled = part.SelfTiled;
    ReleaseCom(part, false);
    // Its own cell is neither emptied nor returned; the result holds just the other cell, whose
    // slot no longer points here.
    if (!tiled || tiled == SelfTiled) continue;
    if (tiled->CanMoveBlocker == this) tiled->CanMoveBlocker = nullptr;
    left.push_back(tiled);
  }
  return left;
}

void MovableMultitiledBlocker::BeginFallRemoveBlock() {
  m_isEndFall = false;
  for (Tiled* tiled : LeaveCells()) tiled->CheckTriggerFall(true);
}

void MovableMultitiledBlocker::StopFalling(Direction toDir) {
  MultiTiledBlocker::StopFalling(toDir);
  // A stop without a fall before it must not lay a second set of parts.
  if (m_isEndFall || IsDestroy()) return;
  m_isEndFall = true;
  Stand();
  // Standing in rows 4 and 5, it wakes row 3 above and row 6 below.
  if (const Tiled* above = SelfTiled->GetNeighborTop()) LetFallInto(above->GetNeighborTop());
  LetFallInto(SelfTiled->GetNeighborBottom());
}

// --- hits ---

// They do nothing to it, unless its kind says otherwise.
Blocker* MovableMultitiledBlocker::DestroyCom(MultiTiledComBlocker& part) {
  ResetMarkMatch();
  return &part;
}

Blocker* MovableMultitiledBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  CurHP = 0;
  return DestroyCom(part);
}

void MovableMultitiledBlocker::OnDestroyObj(bool isQuit) {
  // Taken before the base class clears the part list; the falls start once that is done.
  const std::vector<Tiled*> left = isQuit ? std::vector<Tiled*>() : LeaveCells();
  MultiTiledBlocker::OnDestroyObj(isQuit);
  for (Tiled* tiled : left) tiled->CheckTriggerFall(true);
}

}  // namespace board

/*
 * Pops a bubble, passes the pop on to resting bubbles beside it and releases the piece inside. One
 * that has stopped at an exit pops alone.
 */
#include "board/blockers/single/SpecialBubbleBlock.h"

#include "board/cells/Tiled.h"

namespace board {
namespace {

constexpr float kNextPops = 0.15f;  // seconds

}  // namespace

void SpecialBubbleBlock::Reborn(int id, int parent) {
  JellyBlocker::Reborn(id, parent);
  m_isStopAround = false;
}

void SpecialBubbleBlock::StopFalling(Direction toDir) {
  JellyBlocker::StopFalling(toDir);
  // Once set it stays, even after later stops elsewhere, until Reborn clears it.
  m_isStopAround |= IsAtExit();
}

Blocker* SpecialBubbleBlock::DestroyStage(Tiled* tiled) {
  if (!tiled) return nullptr;
  PlayCrushParticle(true);
  for (Direction way : kSides) {
    const Tiled* beside = m_isStopAround ? nullptr : tiled->Neighbor(way);
    // A cover on the cell beside it shields the bubble there.
    if (!beside || beside->TopBlocker() || beside->TopTopBlocker()) continue;
    auto* other = dynamic_cast<SpecialBubbleBlock*>(beside->CanMoveBlocker);
    if (other && !other->IsMarked() && !other->Falling) other->BreakAfter(kNextPops);
  }
  return ReleasePiece(*tiled);
}

Blocker* SpecialBubbleBlock::DestroyAll(Tiled* tiled) { return DestroyWithPiece(tiled); }

}  // namespace board

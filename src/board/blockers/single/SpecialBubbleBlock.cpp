#include "board/blockers/single/SpecialBubbleBlock.h"

#include <algorithm>

#include "board/cells/Tiled.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr float kNextPops = 0.15f, kPopsAtExit = 0.1f;  // seconds

}  // namespace

void SpecialBubbleBlock::Reborn(int id, int parent) {
  JellyBlocker::Reborn(id, parent);
  m_isStopAround = false;
}

// Where what is in it leaves the board, it pops by itself.
void SpecialBubbleBlock::StopFalling(Direction toDir) {
  JellyBlocker::StopFalling(toDir);
  if (!SelfTiled) return;
  const std::vector<int>& exits = SelfTiled->TiledTableData().recylceList;
  if (std::find(exits.begin(), exits.end(), Held()) == exits.end()) return;
  m_isStopAround = true;
  PopAfter(kPopsAtExit);
}

Blocker* SpecialBubbleBlock::DestroyStage(Tiled* tiled) {
  if (!tiled) return nullptr;
  PlayCrushParticle(true);
  for (Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right}) {
    const Tiled* beside = m_isStopAround ? nullptr : tiled->Neighbor(way);
    if (!beside || beside->TopBlocker() || beside->TopTopBlocker()) continue;
    auto* other = dynamic_cast<SpecialBubbleBlock*>(beside->CanMoveBlocker);
    if (other && !other->IsMarked() && !other->Falling) other->PopAfter(kNextPops);
  }
  return ReleasePiece(*tiled);
}

// With the piece inside.
Blocker* SpecialBubbleBlock::DestroyAll(Tiled* tiled) { return RealDestroy(tiled); }

void SpecialBubbleBlock::PopAfter(float seconds) {
  if (m_destroyTimer) return;
  m_destroyTimer.StartHolding(seconds, [this] {
    if (SelfTiled) Destroy(SelfTiled);
  });
}

}  // namespace board

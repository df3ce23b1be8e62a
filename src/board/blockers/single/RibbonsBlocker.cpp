/*
 * Breaks a firecracker stage by stage and passes the last blow on to its neighbours. DestroyStage
 * calls SetOffNeighbours, which lights those that lie open, and each of them waits for its own
 * fuse in DelayDestroySelf.
 */
#include "board/blockers/single/RibbonsBlocker.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

constexpr float kFuse = 0.12f;                              // seconds from one to the next
constexpr int kRibbonSounds[] = {111, 598, 599, 600, 110};  // by the hits that are left

}  // namespace

int RibbonsBlocker::GroupId() const {
  return GroupIn(&config::LevelTiledData::ribbonsData, &config::LevelRibbonsData::id);
}

Blocker* RibbonsBlocker::DestroyStage(Tiled* tiled) {
  // The clamp keeps the index in the table: with 6 hits left the last sound plays, below 0 the
  // first.
  Level().Stage().PlayLimitSound(kRibbonSounds[std::clamp(CurHP, 0, int(std::size(kRibbonSounds)) - 1)]);
  if (CurHP > 0 && ParentId() > 0) {
    PlayCrushParticle(false);
    StepDown();
    SetMarkMatch(false);
    return this;
  }
  IsTabDestroy = true;
  if (tiled) SetOffNeighbours(*tiled);
  RefreshNearBg();
  return RealDestroy(tiled);
}

Blocker* RibbonsBlocker::DestroyAll(Tiled* tiled) {
  while (StepDown()) continue;
  // With no hits left DestroyStage skips its step-down branch and goes straight to the end.
  CurHP = 0;
  return DestroyStage(tiled);
}

// What lies over one keeps it from going off.
void RibbonsBlocker::SetOffNeighbours(const Tiled& tiled) const {
  for (Direction way : {Direction::Up, Direction::Down, Direction::Right, Direction::Left}) {
    const Tiled* neighbour = tiled.Neighbor(way);
    Blocker* first = neighbour ? neighbour->MatchBlocker() : nullptr;
    // The blocker that a match would hit must be the ribbon itself, which also makes the cast
    // valid.
    if (first && SameOn(*neighbour) == first) static_cast<RibbonsBlocker*>(first)->DelayDestroySelf();
  }
}

void RibbonsBlocker::DelayDestroySelf() {
  // It is lit already; a second neighbour must not start the fuse over.
  if (m_delayDestroySelfTimer) return;
  SetMarkMatch(true);
  m_delayDestroySelfTimer.StartHolding(kFuse, [this] {
    Tiled* tiled = SelfTiled;
    if (tiled && !OnRealDestroy(tiled)) tiled->RemoveBlocker(this, true);
  });
}

}  // namespace board

/*
 * Compares the beach at the start of a move with the beach once the board has settled.
 * OnMoveBegins records the move count, the crabs and the open sand in a Beach that the level's
 * sand shares; OnBoardSettled takes what is gone from the moves used and hands the rest to
 * LetCrabsOut. The isInMove flag pairs the two, so just the first call of each does the work.
 */
#include "board/blockers/single/HermitCrabSandBlocker.h"

#include <algorithm>

#include "board/blockers/core/BlockerRef.h"
#include "board/blockers/single/HermitCrabBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// What the beach was like as the move began. All sand shares it; the first to hear of a move acts for all.
struct Beach {
  bool isInMove = false;
  int usedMoves = 0;
  BlockerRefs alive;  // crabs and open sand

  int CountGone() const {
    return int(std::count_if(alive.begin(), alive.end(),
                             [](const BlockerRef& each) { return !each || each->IsGone(); }));
  }
};
Beach& TheBeach() { return Level().Shared<Beach>(); }

HermitCrabBlocker* CrabOn(const Tiled* tiled) {
  auto* crab = tiled ? dynamic_cast<HermitCrabBlocker*>(tiled->MiddleBlocker()) : nullptr;
  return crab && !crab->IsGone() ? crab : nullptr;
}

// At the edge of the board, and beside other crabs, they come out first.
bool IsFavourite(const Tiled& tiled) {
  return std::any_of(std::begin(kSides), std::end(kSides), [&](Direction side) {
    const Tiled* beside = tiled.Neighbor(side);
    return !beside || !beside->IsValidTiled() || CrabOn(beside);
  });
}

// Picks from sand that was open as the move began and is still open now. Favourites are sorted out
// once, so a crab let out here doesn't draw the next one beside it.
void LetCrabsOut(int count) {
  std::vector<Tiled*> favourites, others;
  for (Blocker* blocker : StillThere(TheBeach().alive)) {
    const auto* sand = dynamic_cast<HermitCrabSandBlocker*>(blocker);
    if (sand && sand->IsRealEfficient())
      (IsFavourite(*sand->SelfTiled) ? favourites : others).push_back(sand->SelfTiled);
  }
  // Too few places for the whole count means that no crab comes out at all.
  if (count > int(favourites.size() + others.size())) return;
  for (; count > 0; --count) {
    std::vector<Tiled*>& pool = favourites.empty() ? others : favourites;
    const auto chosen = pool.begin() + Level().RandomRange(0, int(pool.size()));
    Tiled* tiled = *chosen;
    pool.erase(chosen);
    tiled->UpdateToSpecial(BlockerID::hermit_crab_id, {.playRebound = false});
    if (HermitCrabBlocker* crab = CrabOn(tiled)) crab->ComeOut();
  }
}

}  // namespace

void HermitCrabSandBlocker::OnMoveBegins() {
  Beach& beach = TheBeach();
  if (std::exchange(beach.isInMove, true)) return;
  beach.usedMoves = Level().CurUseStep();
  beach.alive.clear();
  for (const auto& tiled : Level().Map().TiledArray()) {
    auto* sand = dynamic_cast<HermitCrabSandBlocker*>(tiled->BottomBlocker());
    Blocker* alive = CrabOn(tiled.get());
    if (!alive && sand && sand->IsRealEfficient()) alive = sand;
    // A crab is listed in place of the sand under it, so a cell adds one entry at most.
    if (sand && alive) beach.alive.push_back(alive);
  }
}

void HermitCrabSandBlocker::OnBoardSettled() {
  Beach& beach = TheBeach();
  if (!std::exchange(beach.isInMove, false) || !Level().IsTriggerImmediateEffect()) return;
  // With one move used and nothing gone the count is 1; one gone makes it 0, and two gone make it
  // -1, which lets nobody out.
  LetCrabsOut(Level().CurUseStep() - beach.usedMoves - beach.CountGone());
}

bool HermitCrabSandBlocker::IsJoined(const Tiled& neighbour, int /*sheet*/) const {
  return !IsFloorHidden(neighbour) && SameOn(neighbour);
}

bool HermitCrabSandBlocker::IsRealEfficient() const {
  if (!SelfTiled) return false;
  const Blocker* first = SelfTiled->MatchBlocker();
  return !first || first->IsBaseBlocker() || IsHermitCrabSand(first->Id());
}

Blocker* HermitCrabSandBlocker::DestroyStage(Tiled* tiled) {
  IsTabDestroy = true;
  RefreshNearBg();
  return RealDestroy(tiled);
}

}  // namespace board

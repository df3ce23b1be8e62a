#pragma once
// What each kind of blocker means to others: to planes, boosters, targets, spawners. KindTraits.cpp has one
// row for each kind; whoever adds a kind looks at it. How much work it is stands in progress/KindWork.cpp.
//
//   if (HasTrait(blocker->Id(), KindTrait::Closed)) ...
//
// What changes while an obstacle lives is a hook of Blocker instead.
#include <cstdint>

namespace board {

enum class KindTrait : uint32_t {
  NeverSelected = 1 << 0,  // neither planes nor boosters choose it
  NoBooster = 1 << 1,      // the player can't aim a booster at it
  Closed = 1 << 2,         // a stage that takes no hits yet, and holds no target
  NeverDestroyed = 1 << 3,
  OneRowOrColumn = 1 << 4,       // over several cells in a line
  LetsEffectsThrough = 1 << 5,   // a cover over the cover under which effects still hit
  SeveralHitsInAStep = 1 << 6,   // a piece that matches beside it may hit more than once
  CrushesFloor = 1 << 7,         // a crush there also reaches the floor, as under plain pieces
  KeepsFloor = 1 << 17,          // whatever clears its cell leaves the floor under it
  NoCream = 1 << 8,              // cream can't cover it
  NotReminded = 1 << 9,          // when few are left the board doesn't point at them
  NotHinted = 1 << 18,           // nobody can say what finishes them: no hint then how to end the level
  TargetWithoutBonus = 1 << 10,  // a target that planes find by other scores

  // --- how planes value it in the place of the piece ---
  Worthless = 1 << 11,
  WorthFinishing = 1 << 12,  // over several cells; more with its last hit
  WorthLastHit = 1 << 13,    // of one cell; a little more with its last hit
  SharesOfSwarm = 1 << 14,   // has many parts: a swarm of planes gives it its share only
  SharesWhenMany = 1 << 15,  // likewise, but only when there are many of them
  BreaksAsChain = 1 << 16,   // one hit takes its neighbours along
};

bool HasTrait(int id, KindTrait trait);

// The target for which an obstacle of this id counts once it is gone; its own id unless its row says more.
int CountedTargetId(int id);
// Whether there is something in it for that target: it may give it, or its row names it. What is the target itself says so
// by IsSpecialMatchTarget.
bool HoldsTarget(int id, int targetId);
// A spawner that has given all that its kind has in this level.
bool IsSpent(int id);
int* StockOf(int id);  // null for a kind that gives for ever
// A level begins: what its targets still need is what spawners may give of it, and where they throw first is
// theirs again. Collectors need some more.
void FillStocks();
void AddToStocks(int targetId, int count);

}  // namespace board

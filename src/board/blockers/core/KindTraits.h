#pragma once
// What each kind of blocker means to others: to planes, boosters, targets, spawners. KindTraits.cpp has one
// row for each kind; whoever adds a kind looks at it. How much work it is stands in progress/KindWork.cpp.
//
//   if (HasTrait(blocker->Id(), KindTrait::Closed)) ...
//
// What changes while an obstacle lives is a hook of Blocker instead.

namespace board {

enum class KindTrait : int {
  // --- who may hit it ---
  NeverSelected,  // neither planes nor boosters choose it
  NoBooster,      // the player can't aim a booster at it
  Closed,         // a stage that takes no hits yet, and holds no target
  OnlyBoosters,   // closed, but for boosters
  NeverDestroyed,
  LeavesByExit,  // effects do it no harm

  // --- what a hit does ---
  LetsEffectsThrough,  // a cover over the cover under which effects still hit
  SeveralHitsInAStep,  // a piece that matches beside it may hit more than once
  HitsNoNeighbors,     // a piece whose end does nothing to what stands beside it
  CrushesFloor,        // a crush there also reaches the floor, as under plain pieces
  KeepsFloor,          // whatever clears its cell leaves the floor under it
  StaysWhenCleared,    // whatever clears its cell leaves it there
  FilledByJuice,       // a floor that hits don't clear
  GivesOneEachHit,     // targets come out of it
  NoCream,             // cream can't cover it
  NoSnow,              // nor snow the floor under it
  NoFlames,            // a flamethrower leaves it alone

  // --- what it is to the level's targets ---
  TargetWithoutBonus,  // planes find it by other scores
  NotReminded,         // when few are left the board doesn't point at them
  RemindedLast,        // it does when nothing else is left
  NotHinted,           // nobody can say what finishes them: no hint then how to end the level
  Buried,              // free with the last of what lies on its cells
  FliesInItsColor,     // its colours are one target, and each flies to the panel as it is

  // --- how planes value it ---
  OneRowOrColumn,  // over several cells in a line
  HitByPart,       // over several cells, each of which takes hits of its own
  Worthless,       // by itself, that is
  WorthFinishing,  // over several cells; more with its last hit
  WorthLastThree,  // over several cells; much more with its last three hits
  WorthLastHit,    // of one cell; a little more with its last hit
  WorthNoBlast,    // neither lines nor blasts are aimed at it
  WorthAnyNumber,  // however many are on their way to it
  SharesOfSwarm,   // has many parts: a swarm of planes gives it its share only
  SharesWhenMany,  // likewise, but only when there are many of them
  BreaksAsChain,   // one hit takes its neighbours along
  BlocksWays,      // they clear no way to an exit through it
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

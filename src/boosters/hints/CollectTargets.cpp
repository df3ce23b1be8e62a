/*
 * Turns the level's open targets into groups of units that one hit each finishes. CollectTargets
 * goes through the target list, Collect chooses the way of counting by block id and trait, and the
 * chosen function fills Units and may replace Need in the group it is given. One target that can't
 * be counted empties the whole result, so callers must test for an empty list before they reason
 * about hits. The units point to the map's own cells and describe the board as it stands at the
 * call.
 */
#include <map>
#include <set>

#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/single/IceCreamBallBlocker.h"
#include "board/blockers/single/IvyBlocker.h"
#include "board/map/LevelContext.h"
#include "boosters/hints/BoostTipTargetGroup.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace boosters {
namespace {

using board::Blocker;
using board::HasTrait;
using board::KindTrait;
using board::Tiled;
using board::TiledMap;
namespace BlockerID = board::BlockerID;

// A hit that ends it counts for the target. What only brings or hides such things is none.
bool CountsFor(const Blocker* blocker, int target) {
  if (!blocker) return false;
  const int id = blocker->Id();
  if (board::IsIceCreamBucket(target)) return board::IsIceCreamBall(id);
  if (board::IsWaterMirror(id) && board::IsWaterMirror(target))
    return blocker->CheckSquareTarget();                                 // its rim
  if (board::IsLamp(id) && !blocker->CheckSquareTarget()) return false;  // it is out
  if (const auto* ivy = dynamic_cast<const board::IvyBlocker*>(blocker); ivy && !ivy->IsIvyBottom())
    return false;
  // Either the thing itself is wanted, or it yields what is wanted when it goes. The snow around a
  // penguin is kept out of the second case.
  return id == target || (id != BlockerID::penguin_snow_id && blocker->GetCollectTargetId() == target);
}

bool NeedsMoreHits(Blocker& blocker) {
  constexpr int kPush = 2;  // cells by which effects push a ball
  // Asked of the whole thing, not of the part on one cell. A ball goes by its last step instead of
  // CurHP: 2 is within one push, 3 is not.
  const Blocker& whole = blocker.Entity();
  if (const auto* ball = dynamic_cast<const board::IceCreamBallBlocker*>(&whole))
    return ball->GetLastStep() > kPush;
  return whole.CurHP > 1 || whole.ParentId() > 0;
}

// A shut toaster is open for boosters.
bool TakesHits(const Blocker& blocker) {
  return blocker.CanReceiveGameplayDamage() &&
         (!HasTrait(blocker.Id(), KindTrait::Closed) || HasTrait(blocker.Id(), KindTrait::OnlyBoosters));
}

// What a hit on the cell reaches of what counts for the target: the uppermost thing, or the floor under it.
Blocker* WithinReach(const Tiled& tiled, int target) {
  Blocker* first = tiled.MatchBlocker();
  Blocker* floor = tiled.BottomBlocker();
  if (!tiled.IsValidTiled() || tiled.TopTopBlocker() || !first) return nullptr;
  // If the uppermost thing counts, its answer is final: one that takes no hits is not replaced by
  // the floor.
  if (CountsFor(first, target)) return TakesHits(*first) ? first : nullptr;
  return floor != first && CountsFor(floor, target) && first->IsCanCrushBottomBlocker() ? floor : nullptr;
}

// A hit reaches all of it. Strings of firecrackers go off, and ponds burst, as one.
const Blocker* WholeOf(Blocker& blocker) {
  auto* joined = dynamic_cast<board::JoinedBackgroundBlocker*>(&blocker);
  if (!joined || !HasTrait(blocker.Id(), KindTrait::BreaksAsChain)) return &blocker.Entity();
  // The lowest Guid names the chain, so whichever cell the search starts from, the same pointer
  // comes out. Otherwise one chain would be split into several units.
  const Blocker* first = &blocker;
  for (const auto& ring : joined->GroupByRings()) {
    for (const Blocker* other : ring) first = other->Guid() < first->Guid() ? other : first;
  }
  return first;
}

// --- Each of these answers whether one hit for each unit is enough. ---

bool CollectInReach(const TiledMap& map, BoostTipTargetGroup& group) {
  // From each whole thing to the index of its unit. A thing on four cells and another on one give
  // two units, with four cells and one.
  std::map<const Blocker*, size_t> units;
  for (const auto& tiled : map.TiledArray()) {
    Blocker* blocker = WithinReach(*tiled, group.TargetType);
    if (!blocker) continue;
    // A single thing that needs more hits gives up the whole target, even if enough others are
    // ready.
    if (NeedsMoreHits(*blocker)) return false;
    const auto [unit, isNew] = units.try_emplace(WholeOf(*blocker), group.Units.size());
    if (isNew) group.Units.emplace_back();
    // One flag for the whole group: when it is set, AfterSwap lets the units follow the pieces
    // that change places.
    group.UnitsAreCanMove |= blocker == tiled->CanMoveBlocker;
    group.Units[unit->second].push_back(tiled.get());
  }
  if (board::IsRibbons(group.TargetType)) group.Need = int(group.Units.size());  // each has many to count
  return !group.Units.empty() && int(group.Units.size()) >= group.Need;
}

// Candies whose bag has one wrapping left.
bool CollectInBags(const TiledMap& map, BoostTipTargetGroup& group) {
  for (const auto& tiled : map.TiledArray()) {
    const Blocker* bag = tiled->TopBlocker();
    const bool isFull = CountsFor(tiled->MiddleBlocker(), group.TargetType);
    if (isFull && bag && bag->CurHP <= 1 && !tiled->TopTopBlocker()) group.Units.push_back({tiled.get()});
  }
  // Bags with more wrappings are merely left out, unlike in CollectInReach: with a need of 2, two
  // bags on their last one are enough.
  return int(group.Units.size()) >= group.Need;
}

// It is free with the last of the things that lie on its cells.
bool CollectBuried(const TiledMap& map, BoostTipTargetGroup& group) {
  std::set<const Blocker*> found;
  for (const auto& tiled : map.TiledArray()) {
    const bool isFloor = board::IsGummyBear(group.TargetType);
    Blocker* buried = isFloor ? tiled->BelowBottomBlocker() : tiled->MiddleBlocker();
    if (!CountsFor(buried, group.TargetType)) continue;
    // The set counts a thing that spans several cells once, while each of its covered cells
    // becomes a unit of its own. Cells already open add none.
    found.insert(&buried->Entity());
    Blocker* cover = isFloor ? tiled->BottomBlocker() : tiled->TopBlocker();
    if (!cover) continue;
    const bool isOpen =
        !tiled->TopTopBlocker() && (cover == tiled->MatchBlocker() || tiled->IsCanCrushBottomBlocker());
    if (!isOpen || NeedsMoreHits(*cover)) return false;
    group.Units.push_back({tiled.get()});
  }
  // Compared before Need is overwritten. With more things buried than are needed, the covers to
  // remove would be a choice, which a plain count can't express. One bear under four covers turns
  // a need of 1 into 4.
  const bool areAllNeeded = int(found.size()) == group.Need;
  group.Need = int(group.Units.size());
  return areAllNeeded && !group.Units.empty();
}

// Whatever lies between such a one and its exit.
bool CollectWayOut(const TiledMap& map, BoostTipTargetGroup& group) {
  int found = 0;
  for (const auto& start : map.TiledArray()) {
    if (!CountsFor(start->CanMoveBlocker, group.TargetType)) continue;
    ++found;
    Tiled* at = start.get();
    for (int steps = 0; !at->IsRecycle; ++steps) {
      Tiled* next = at->GetNextTiled();
      // The way must lead on without a wall. The limit on steps ends the walk if the cells lead
      // round in a circle.
      if (!next || steps > map.TiledCount() || next->IsWalledFrom(*at, at->FallingDir())) return false;
      at = next;
      Blocker* inTheWay = at->MatchBlocker();
      if (!inTheWay || CountsFor(at->CanMoveBlocker, group.TargetType)) continue;
      // After one hit the cell would still not be free, so the way can't be cleared by counting
      // one hit for it.
      const bool leavesPiece = inTheWay->IsSticky() || inTheWay->SurvivesMatch();
      if (at->TopBlocker() || !inTheWay->CanMatch() || NeedsMoreHits(*inTheWay) || leavesPiece) return false;
      // Two penguins that share a way enter its cells twice. That stays right, because Need grows
      // along and one hit counts for both entries.
      group.Units.push_back({at});
    }
  }
  // Judged while Need still means penguins; from the next line on it means cells to clear.
  const bool isEnough = found >= group.Need && !group.Units.empty();
  group.Need = int(group.Units.size());
  return isEnough;
}

// Boxes of dust, as many as the vacuum cleaners still want.
bool CollectDust(const TiledMap& map, BoostTipTargetGroup& group) {
  std::set<const Blocker*> cleaners;
  // The target's own number is dropped and the need summed anew from what each cleaner lacks. The
  // set keeps a cleaner that covers several cells from being added more than once.
  group.Need = 0;
  for (const auto& tiled : map.TiledArray()) {
    const Blocker* box = tiled->CanMoveBlocker;
    if (box && box->ClassType() == board::BlockerClassType::VacuumBox) {
      // A box that is covered or needs a second hit gives up the target, even if other boxes would
      // do.
      if (tiled->MatchBlocker() != box || box->CurHP > 1) return false;
      group.Units.push_back({tiled.get()});
      group.UnitsAreCanMove = true;
    }
    Blocker* part = tiled->MiddleBlocker();
    const auto* cleaner = part ? dynamic_cast<const board::CollectorBlocker*>(&part->Entity()) : nullptr;
    if (cleaner && cleaner->Id() == BlockerID::vacuum_id && cleaners.insert(cleaner).second)
      group.Need += cleaner->NeedCollectCount();
  }
  return !group.Units.empty() && int(group.Units.size()) >= group.Need;
}

// The order matters: ids with a way of their own are taken out before the Buried trait is asked,
// and whatever is left goes to CollectInReach.
bool Collect(const TiledMap& map, BoostTipTargetGroup& group) {
  const int target = group.TargetType;
  if (HasTrait(target, KindTrait::NotHinted)) return false;
  if (target == BlockerID::candy_id) return CollectInBags(map, group);
  if (target == BlockerID::vacuum_id) return CollectDust(map, group);
  if (board::IsPenguin(target)) return CollectWayOut(map, group);
  if (HasTrait(target, KindTrait::Buried)) return CollectBuried(map, group);
  return CollectInReach(map, group);
}

}  // namespace

BoostTipTargets CollectTargets(const TiledMap& map) {
  BoostTipTargets targets;
  for (const config::TargetData& target : *board::Level().TargetDataList) {
    if (target.needCollect < 1) continue;
    BoostTipTargetGroup group{target.lvldata->type, target.needCollect, {}};
    // Leaving out just this target would let the callers take a level for finished while it still
    // lacks something.
    if (!Collect(map, group)) return {};
    targets.push_back(std::move(group));
  }
  return targets;
}

// One unit with a shut cell is enough for a yes, even if the others could meet the need.
bool IsOnlyForBoosters(const BoostTipTargets& targets) {
  auto isShut = [](const Tiled* cell) {
    const Blocker* first = cell->MatchBlocker();
    return first && HasTrait(first->Id(), KindTrait::Closed);
  };
  return std::any_of(targets.begin(), targets.end(),
                     [&](const BoostTipTargetGroup& group) { return group.CountHit(isShut) > 0; });
}

}  // namespace boosters

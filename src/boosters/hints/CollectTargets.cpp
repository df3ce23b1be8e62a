#include <map>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/single/IceCreamBallBlocker.h"
#include "board/LevelContext.h"
#include "board/TargetData.h"
#include "boosters/hints/BoostTipTargetGroup.h"
#include "config/level/LevelScriptableData.h"

namespace boosters {
namespace {

using board::Blocker;
using board::HasTrait;
using board::KindTrait;
using board::Tiled;
using board::TiledMap;

bool CountsFor(const Blocker* blocker, int target) {
  if (!blocker) return false;
  if (board::IsIceCreamBucket(target)) return board::IsIceCreamBall(blocker->Id());
  return blocker->GetCollectTargetId() == target || blocker->IsSpecialMatchTarget(target);
}

bool NeedsMoreHits(Blocker& blocker) {
  const Blocker& whole = blocker.Entity();
  const auto* ball = dynamic_cast<const board::IceCreamBallBlocker*>(&whole);  // rolls on by a cell for each
  return whole.CurHP > 1 || whole.ParentId() > 0 || (ball && ball->GetLastStep() > 1);
}

// What a hit on the cell reaches of what counts for the target: the uppermost thing, or the floor under it.
Blocker* WithinReach(const Tiled& tiled, int target) {
  Blocker* first = tiled.MatchBlocker();
  Blocker* floor = tiled.BottomBlocker();
  if (!tiled.IsValidTiled() || tiled.TopTopBlocker() || !first) return nullptr;
  const bool takesHits = first->CanReceiveGameplayDamage() && !HasTrait(first->Id(), KindTrait::Closed);
  if (CountsFor(first, target)) return takesHits ? first : nullptr;
  return floor != first && CountsFor(floor, target) && first->IsCanCrushBottomBlocker() ? floor : nullptr;
}

// One that takes no hits itself: it is free with the last of the things that lie on its cells.
Blocker* BuriedIn(const Tiled& tiled, int target) {
  for (Blocker* blocker : {tiled.MiddleBlocker(), tiled.BelowBottomBlocker()}) {
    if (blocker && (board::IsSacredStone(blocker->Id()) || board::IsGummyBear(blocker->Id())) &&
        CountsFor(blocker, target)) {
      return &blocker->Entity();
    }
  }
  return nullptr;
}

bool IsDugFreeByOneHit(const Tiled& tiled, const Blocker& buried) {
  const Blocker* cover = board::IsGummyBear(buried.Id()) ? tiled.BottomBlocker() : tiled.TopBlocker();
  return cover && !tiled.TopTopBlocker() && cover->CurHP <= 1 && cover->ParentId() < 1 &&
         (cover == tiled.MatchBlocker() || tiled.IsCanCrushBottomBlocker());
}

// Each function answers whether one hit for each unit is enough.

bool CollectBuried(const TiledMap& map, BoostTipTargetGroup& group) {
  std::vector<const Blocker*> found;
  for (const auto& tiled : map.TiledArray()) {
    const Blocker* buried = BuriedIn(*tiled, group.TargetType);
    if (!buried) continue;
    if (!IsDugFreeByOneHit(*tiled, *buried)) return false;
    if (std::find(found.begin(), found.end(), buried) == found.end()) found.push_back(buried);
    group.Units.push_back({tiled.get()});
  }
  const bool areAllNeeded = int(found.size()) == group.Need;
  group.Need = int(group.Units.size());
  return areAllNeeded;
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
      if (!next || steps > map.TiledCount() || next->IsWalledFrom(*at, at->FallingDir())) return false;
      at = next;
      Blocker* inTheWay = at->MatchBlocker();
      if (!inTheWay || CountsFor(at->CanMoveBlocker, group.TargetType)) continue;
      if (at->TopBlocker() || !inTheWay->CanMatch() || NeedsMoreHits(*inTheWay)) return false;
      group.Units.push_back({at});
    }
  }
  const bool isEnough = found >= group.Need && !group.Units.empty();
  group.Need = int(group.Units.size());
  return isEnough;
}

bool CollectInReach(const TiledMap& map, BoostTipTargetGroup& group) {
  std::map<const Blocker*, size_t> units;  // things over several cells are hit as one
  for (const auto& tiled : map.TiledArray()) {
    Blocker* blocker = WithinReach(*tiled, group.TargetType);
    if (!blocker) continue;
    if (NeedsMoreHits(*blocker)) return false;
    const auto [unit, isNew] = units.try_emplace(&blocker->Entity(), group.Units.size());
    if (isNew) group.Units.emplace_back();
    group.Units[unit->second].push_back(tiled.get());
  }
  return int(group.Units.size()) >= group.Need;
}

bool Collect(const TiledMap& map, BoostTipTargetGroup& group) {
  const int target = group.TargetType;
  if (HasTrait(target, KindTrait::NotHinted)) return false;
  if (board::IsPenguin(target)) return CollectWayOut(map, group);
  if (board::IsSacredStone(target) || board::IsGummyBear(target)) return CollectBuried(map, group);
  return CollectInReach(map, group);
}

}  // namespace

BoostTipTargets CollectTargets(const TiledMap& map) {
  BoostTipTargets targets;
  for (const board::TargetData& target : *board::Level().TargetDataList) {
    if (target.needCollect < 1) continue;
    BoostTipTargetGroup group{target.lvldata->type, target.needCollect, {}};
    if (!Collect(map, group)) return {};
    targets.push_back(std::move(group));
  }
  return targets;
}

}  // namespace boosters

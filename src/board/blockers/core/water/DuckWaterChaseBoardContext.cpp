/*
 * Translates the map into plain cells for the chase planner, and works out which cells a plane
 * should prefer. BuildRuntimePlan notes ducks, water and clearing costs, and the planner returns
 * pairs and the cells between them. The context's constructor then tries a hit on those cells
 * without changing the board, and keeps the guids where it would help. Scores are mere lookups in
 * these two sets, so they describe the board as it was at construction.
 */
#include "board/blockers/core/water/DuckWaterChaseBoardContext.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledComBlocker.h"
#include "board/blockers/core/water/DuckWaterBlocker.h"
#include "board/map/TiledMap.h"
#include "board/progress/CompletionCosts.h"

namespace board {
namespace {

constexpr int PointMiddleBonus = 90, PointDirectCollectBonus = 90;

// Accepts null, so that a missing neighbour can be passed in directly.
bool HasActiveDuck(const Tiled* tiled) {
  const Blocker* middle = tiled ? tiled->MiddleBlocker() : nullptr;
  return middle && IsDuck(middle->Id()) && !middle->IsGone();
}

const Blocker* SandOf(const Tiled& tiled) {
  const Blocker* bottom = tiled.BottomBlocker();
  return bottom && IsDuckSand(bottom->Id()) && !bottom->IsGone() && bottom->CurHP > 0 ? bottom : nullptr;
}

// A piece that a plane may choose, and under it sand.
bool HasSelectableMovableOnDuckSand(const Tiled& tiled) {
  const Blocker* piece = tiled.CanMoveBlocker;
  return SandOf(tiled) && piece && piece->CurHP > 0 && piece->IsCanSquareSelect();
}

// What a plane would hit there.
std::vector<const Blocker*> CollectHitBlockers(const Tiled& tiled) {
  const Blocker* cover = tiled.TopTopBlocker();
  const Blocker* first = tiled.MatchBlocker();
  // A cover stops everything unless its kind lets effects through; and if the blocker to be hit
  // first can't be hurt, nothing beneath it is tried either.
  if ((cover && !HasTrait(cover->Id(), KindTrait::LetsEffectsThrough)) || !first || first->IsDestroy() ||
      first->CurHP < 1 || !first->CanReceiveGameplayDamage() || first->IsCatcher() ||
      HasTrait(first->Id(), KindTrait::LeavesByExit) || HasTrait(first->Id(), KindTrait::OnlyBoosters)) {
    return {};
  }
  if (first->CanBlock()) return {first};
  std::vector<const Blocker*> hit;
  // A piece that is switching, being crushed or falling isn't hit itself, though the floor below
  // it may still be.
  if (first->CanMatch() && !first->IsSwitching() && !first->CrushState && !first->Falling)
    hit.push_back(first);
  const Blocker* floor = tiled.BottomBlocker();
  // The floor is reached only through a movable piece that isn't sticky and has nothing above it.
  // Even a cover that lets effects through shields the floor.
  const bool reachesFloor = first == tiled.CanMoveBlocker && !first->IsSticky() && !tiled.TopBlocker() &&
                            !cover && first->IsCanCrushBottomBlocker();
  if (reachesFloor && floor && floor->CurHP > 0 && floor->CanReceiveGameplayDamage()) hit.push_back(floor);
  return hit;
}

// Of what keeps the water out: whether it hits some of that, and whether nothing of it remains.
struct HitResult {
  bool HasWaterBlockingHit = false, ClearsWaterBlockingLayer = false;
};
HitResult GetHitResult(const Tiled& tiled) {
  const std::vector<const Blocker*> hit = CollectHitBlockers(tiled);
  int blocking = 0, touched = 0, cleared = 0;
  for (const Blocker* blocker : tiled.BlockerList) {
    if (!IsWaterBlockingBlocker(*blocker)) continue;
    const bool isHit = std::find(hit.begin(), hit.end(), blocker) != hit.end();
    ++blocking;
    touched += isHit;
    // A hit is reckoned to take one HP. With two blocking layers, both hit, at 1 and 2 HP,
    // `touched` is 2 but `cleared` is 1: the hit helps, yet doesn't open the cell.
    cleared += isHit && blocker->CurHP == 1;
  }
  return {touched > 0, blocking > 0 && cleared == blocking};
}

}  // namespace

DuckWaterChasePlan BuildRuntimePlan(const TiledMap& map, DuckWaterChasePlanningMode mode, bool isLevelStart,
                                    int retainedRows) {
  const auto& tileds = map.TiledArray();
  // Without an active duck there is nothing to plan, so no costs are gathered.
  if (std::none_of(tileds.begin(), tileds.end(),
                   [](const auto& tiled) { return HasActiveDuck(tiled.get()); }))
    return {};
  std::vector<DuckWaterChaseCell> cells;
  for (const auto& tiled : tileds) {
    if (!tiled->IsValidTiled()) continue;
    DuckWaterChaseCell& cell = cells.emplace_back();
    cell.TiledId = tiled->Guid();
    cell.Row = tiled->Row();
    cell.Col = tiled->Col();
    cell.IsDuck = HasActiveDuck(tiled.get());
    // With `retainedRows` 2, rows 0 and 1 count as water whatever lies on them.
    cell.IsWater = GetWater(*tiled) || tiled->Row() < retainedRows;
    // Ducks and water get no costs, as the planner lets a path enter them for nothing.
    if (!cell.IsDuck && !cell.IsWater) AddCompletionCosts(*tiled, isLevelStart, cell);
    if (!cell.IsDuck) continue;
    for (Direction way : kSides) {
      if (HasActiveDuck(tiled->Neighbor(way)) && tiled->SwitchDirectionHaveBorderBlocker(way))
        cell.ConnectedDuckTiledIds.push_back(tiled->Neighbor(way)->Guid());
    }
  }
  return BuildDuckWaterChasePlan(std::move(cells), mode);
}

DuckWaterChaseBoardContext::DuckWaterChaseBoardContext(const TiledMap& map) {
  // Independent planning gives each duck a pair and a rectangle of its own, so the search for
  // water doesn't stop at one duck of a group.
  const DuckWaterChasePlan plan = BuildRuntimePlan(map, DuckWaterChasePlanningMode::Independent);
  for (int id : plan.GlobalMiddleTiledIds) {
    const Tiled& tiled = *map.GetTiledByGUID(id);
    // The second test also admits cells where the simulated hit touches no blocking layer,
    // provided a selectable piece with HP lies on sand.
    if (GetHitResult(tiled).HasWaterBlockingHit || HasSelectableMovableOnDuckSand(tiled))
      m_pointMiddleTiledIds.insert(id);
  }
  for (const DuckWaterChasePairPlan& pair : plan.Pairs) {
    const Tiled* between = map.GetTiledByGUID(pair.DirectCollectTiledId());
    // Stricter than the test above: one hit has to clear all that blocks the cell, so a blocking
    // layer with 2 HP rules it out.
    if (between && GetHitResult(*between).ClearsWaterBlockingLayer)
      m_pointDirectCollectTiledIds.insert(between->Guid());
  }
}

// The bonuses add up: 90 for a cell in one set, 180 for one in both.
int DuckWaterChaseBoardContext::GetPointAdditionalScore(const Tiled& tiled) const {
  return (m_pointMiddleTiledIds.contains(tiled.Guid()) ? PointMiddleBonus : 0) +
         (m_pointDirectCollectTiledIds.contains(tiled.Guid()) ? PointDirectCollectBonus : 0);
}

}  // namespace board

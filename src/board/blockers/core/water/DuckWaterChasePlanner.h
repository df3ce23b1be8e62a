#pragma once
// How far the water still is from the ducks. For each duck, or each group of ducks that touch, the planner
// finds the shortest way from water, and of several the one that takes the least clearing. It knows only the
// cells that it is given; what clearing costs stands in CompletionCosts.h.
//
//   DuckWaterChasePlan plan = BuildDuckWaterChasePlan(cells, DuckWaterChasePlanningMode::Grouped);
#include <compare>
#include <map>
#include <vector>

namespace board {

enum class DuckWaterChasePlanningMode { Grouped, Independent };  // one way for ducks that touch, or for each

// An obstacle over several cells, or a group that breaks together: a way pays for it once.
enum class DuckWaterChaseSharedCostType : int { MultiTiledEntity, Ribbons, Ivy, Lamp, WaterMirror };
struct DuckWaterChaseSharedCostKey {
  DuckWaterChaseSharedCostType Type{};
  int Id = 0;
  auto operator<=>(const DuckWaterChaseSharedCostKey&) const = default;
};
using DuckWaterChaseSharedCosts = std::map<DuckWaterChaseSharedCostKey, float>;

struct DuckWaterChaseCell {
  int TiledId = 0, Row = 0, Col = 0;
  bool IsDuck = false, IsWater = false;
  std::vector<int> ConnectedDuckTiledIds;  // of a duck: those beside it that belong to it
  float LocalCompletionCost = 0;
  DuckWaterChaseSharedCosts SharedCompletionCosts;
};

struct DuckWaterChasePairPlan {
  int DuckTiledId = 0, WaterTiledId = 0;
  std::vector<int> PathTiledIds;  // from the water to the duck, both included
  float PathCompletionCost = 0;
  // The one cell between them, if it is only one.
  int DirectCollectTiledId() const { return PathTiledIds.size() == 3 ? PathTiledIds[1] : -1; }
};

struct DuckWaterChasePlan {
  std::vector<DuckWaterChasePairPlan> Pairs;
  std::vector<int> GlobalMiddleTiledIds;  // cells that lie between ducks and water
  float TotalPathCompletionCost() const;
};

DuckWaterChasePlan BuildDuckWaterChasePlan(std::vector<DuckWaterChaseCell> cells,
                                           DuckWaterChasePlanningMode mode);

}  // namespace board

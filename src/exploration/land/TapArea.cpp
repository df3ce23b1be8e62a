/*
 * Lists the areas that are enabled and picks the one a tap is for: the lowest rank, then, among
 * FogExplorationItem areas, the lowest pathIndex.
 */
#include "exploration/land/TapArea.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "engine/scene/Node.h"

namespace exploration {
namespace {

std::vector<TapArea*>& Areas() {
  static std::vector<TapArea*> areas;
  return areas;
}

}  // namespace

bool TapArea::Contains(engine::Vec2 point) const { return rect.Contains(GetNode().ToLocal(point).XY()); }

void TapArea::OnEnabled() { Areas().push_back(this); }
void TapArea::OnDisabled() { std::erase(Areas(), this); }

TapArea* TapArea::Find(engine::Vec2 point, bool isUnderClouds) {
  TapArea* best = nullptr;
  const auto place = [](const TapArea& area) {
    return std::tuple(area.rank, area.rank == LandRank::FogExplorationItem ? area.pathIndex : 0);
  };
  for (TapArea* area : Areas()) {
    if (isUnderClouds && area->rank > LandRank::FogCloud) continue;
    // The comparison is strict, so of two areas with equal places the one that was enabled first
    // stays.
    if (area->Contains(point) && (!best || place(*area) < place(*best))) best = area;
  }
  return best;
}

}  // namespace exploration

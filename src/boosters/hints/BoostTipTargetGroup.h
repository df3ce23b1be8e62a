#pragma once
// What the level still needs, as things on the board that one hit each finishes.
//
//   const BoostTipTargets targets = CollectTargets(map);
//   if (targets.empty()) ...       // something needs more than that, or can't be foreseen: no hints
#include <vector>

#include "board/cells/Tiled.h"
#include "board/map/TiledMap.h"

namespace boosters {

using Cells = std::vector<board::Tiled*>;

struct BoostTipTargetGroup {
  int TargetType = 0;            // a block id
  int Need = 0;                  // so many of the units
  std::vector<Cells> Units;      // each is hit in any of its cells
  bool UnitsAreCanMove = false;  // pieces: one that is swapped takes its place along

  template <class IsHit>  // by a hit on all cells for which it answers true
  int CountHit(const IsHit& isHit) const {
    return int(std::count_if(Units.begin(), Units.end(), [&](const Cells& unit) {
      return std::any_of(unit.begin(), unit.end(), isHit);
    }));
  }
};
using BoostTipTargets = std::vector<BoostTipTargetGroup>;

BoostTipTargets CollectTargets(const board::TiledMap& map);
bool IsOnlyForBoosters(const BoostTipTargets& targets);  // one of them is shut: no move opens it

template <class IsHit>
bool IsAllHit(const BoostTipTargets& targets, const IsHit& isHit) {
  return std::all_of(targets.begin(), targets.end(),
                     [&](const BoostTipTargetGroup& group) { return group.CountHit(isHit) >= group.Need; });
}

}  // namespace boosters

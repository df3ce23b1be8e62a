#pragma once
// Which booster, used on which cell, would finish the level.
#include <optional>

#include "boosters/BoostProductTable.h"
#include "boosters/hints/BoostTipTargetGroup.h"

namespace boosters {

struct BoosterTip {
  ItemType type = ItemType::none;
  board::Tiled* at = nullptr;
  Cells footprint;  // of the thing that a hammer breaks
};

std::optional<BoosterTip> FindBoosterFor(const board::TiledMap& map, const BoostTipTargets& targets);

}  // namespace boosters

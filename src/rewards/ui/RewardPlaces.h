#pragma once
// Where rewards lie in a window: in as few rows as let them be large, each row in the middle, however many
// there are.
#include <vector>

#include "engine/base/Math.h"

namespace rewards {

struct RewardPlaces {
  std::vector<engine::Vec2> positions;  // from the middle of the area
  float scale = 1;                      // of an item
};
// `arch` is by how much the ends of a row lie lower than its middle, `largest` how much an item may grow.
RewardPlaces PlaceRewards(size_t count, engine::Vec2 area, float arch = 0, float largest = 1.3f);

}  // namespace rewards

#pragma once
// What missions count in the level in play, by MissionType, until it is won. It is kept with the level's record.
#include <map>

namespace activities {

struct MissionCounts {
  static std::map<int, int>& OfThisLevel();
};

}  // namespace activities

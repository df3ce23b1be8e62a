#pragma once
// The boosters chosen for a level, as its record keeps them: a level that goes on still knows what it costs.
#include <vector>

#include "engine/base/Fields.h"

namespace boosters {

struct ChosenBoosters {
  std::vector<int> SelectBoostIdList, FreeSelectedBoostIdList;  // catalogue ids
  std::vector<int> PlacedBoostIdList;                           // which of them stand on the board
  FIELDS(SelectBoostIdList, FreeSelectedBoostIdList, PlacedBoostIdList)
};

}  // namespace boosters

/*
 * Draws a bundle by weight, and finds an item's replacement row by searching from the front.
 */
#include "rewards/RewardTables.h"

#include <algorithm>

#include "core/utils/Random.h"

namespace rewards {

int RandomRewardTable::GetRandomRewardID(int id) const {
  const RandomRewardData* row = Lookup(id);
  if (!row) return -1;
  float left = core::Utils::RandomRange(0.0f, row->TotalWeight);
  for (const RandomStruct& each : row->Datas) {
    // With weights 2 and 3, a draw of 2.5 leaves 0.5 after the first and picks the second.
    left -= each.Weight;
    if (left <= 0) return each.RewardTableID;
  }
  return -1;
}

const RewardReplaceTableData* RewardReplaceTable::Lookup(int id) const {
  auto at = std::find_if(Rows().begin(), Rows().end(), [&](const auto& row) { return row.ID == id; });
  return at == Rows().end() ? nullptr : &*at;
}

}  // namespace rewards

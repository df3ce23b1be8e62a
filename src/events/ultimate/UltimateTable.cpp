/*
 * Reads and writes the rows of the ultimate race's table in binary form, with the same order of
 * fields both ways.
 */
#include "events/ultimate/UltimateTable.h"

#include <algorithm>

namespace events {

void PosterUltimateTableData::Load(config::BinaryHelper& in) {
  ID = in.ReadInt();
  Num = in.ReadInt();
  Stage = in.ReadInt();
  // Read from left to right: the groups first, then the entries that each group has.
  const size_t groups = in.ReadCount(), entries = in.ReadCount();
  RewardGroups.clear();
  for (size_t i = 0; i < groups; ++i) {
    auto& list = RewardGroups.emplace_back().UltimageRewardDataList;
    for (size_t k = 0; k < entries; ++k) {
      const int base = in.ReadInt();
      list.push_back({base, in.ReadInt()});
    }
  }
}

void PosterUltimateTableData::Save(config::BinaryHelper& out) const {
  const size_t entries = RewardGroups.empty() ? 0 : RewardGroups[0].UltimageRewardDataList.size();
  const auto isAsLong = [=](const RewardGroup& group) {
    return group.UltimageRewardDataList.size() == entries;
  };
  // Checked before the first write, so a row that fails leaves nothing half written.
  if (!std::ranges::all_of(RewardGroups, isAsLong)) {
    throw config::DataError("the reward groups differ in length");
  }
  // Two groups of three entries make 5 numbers here and 12 below.
  for (int value : {ID, Num, Stage, int(RewardGroups.size()), int(entries)}) out.Write(value);
  for (const RewardGroup& group : RewardGroups) {
    for (const UltimateRewardData& entry : group.UltimageRewardDataList) {
      out.Write(entry.TargetBaseCount);
      out.Write(entry.TargetPriorityCount);
    }
  }
}

}  // namespace events

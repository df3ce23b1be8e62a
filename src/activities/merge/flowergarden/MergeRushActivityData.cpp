/*
 * Supplies the settings used when the poster has no value of its own, and turns raw table rows
 * into what the merge code works with. Both Load methods first read the columns in their declared
 * order and then derive the rest from them.
 */
#include "activities/merge/flowergarden/MergeRushActivityData.h"

#include "config/TableFormat.h"

namespace activities {

MergePopRules PosterMergeRush::GetMergeRushPopConfig() const {
  return GetJsonValue("pop_config", MergePopRules{.First_levels_passed = 4, .Interval_levels = 20});
}

MergePopDoubleConfig PosterMergeRush::GetMergeRushPopDoubleConfig() const {
  return GetJsonValue("double_config", MergePopDoubleConfig{.Switch = true,
                                                            .Open_x2_num = 16,
                                                            .Open_x4_num = 32,
                                                            .Open_x8_num = 64,
                                                            .Open_X2_level = 8,
                                                            .Open_X4_level = 9,
                                                            .Open_X8_level = 10});
}

void MergeRushActivityItemTableData::Load(config::BinaryHelper& in) {
  constexpr int kSub = 2, kDoor = 500;  // other events have something else by these numbers
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<','>(in, column); });
  // This has to follow the reading, which fills Type. A raw 2 becomes SubItem and a raw 500
  // becomes Door; other numbers stay as they are.
  if (Type == kSub) Type = int(MergeBlockType::SubItem);
  if (Type == kDoor) Type = int(MergeBlockType::Door);
  // The reward column holds several ids in one text: "11|12" gives 11 and 12.
  Rewards = MergeIds(Reward, '|');
}

void MergeRushActivityMapTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<separator>(in, column); });
  // Build takes no arguments and works on the row itself, so the columns must be filled before it.
  Build();
}

}  // namespace activities

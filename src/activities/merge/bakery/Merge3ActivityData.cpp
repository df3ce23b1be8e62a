#include "activities/merge/bakery/Merge3ActivityData.h"

#include "config/TableFormat.h"

namespace activities {

// What the topic leaves out is off, or 0; without the topic the rules are those of a new event.
MergePopRules Poster_Merge3::GetMerge3PopConfig() const {
  MergePopRules rules = GetJsonValue("pop_config", MergePopRules{.First_levels_passed = -1});
  return rules.First_levels_passed < 0 ? MergePopRules() : rules;
}

MergePopDoubleConfig Poster_Merge3::GetMerge3PopDoubleConfig() const {
  return GetJsonValue("double_config", MergePopDoubleConfig{.Switch = true,
                                                            .Open_x2_num = 16,
                                                            .Open_x4_num = 32,
                                                            .Open_x8_num = 64,
                                                            .Open_X2_level = 3,
                                                            .Open_X4_level = 4,
                                                            .Open_X8_level = 5});
}

void Merge3ActivityItemTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<','>(in, column); });
  Rewards = MergeIds(Reward, ';');
  Outputs = MergeIds(OutputItemsString, ';');
}

void Merge3ActivityMapTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<separator>(in, column); });
  map = {.columns = MAX_COL,
         .rows = MAX_ROW,
         .items = MergeGrid(ItemsString, MAX_COL, MAX_ROW),
         .masks = MergeGrid(BlocksString, MAX_COL, MAX_ROW),
         .regions = MergeGrid(CloudRegionString, MAX_COL, MAX_ROW),
         .locks = MergeLocks(LockPosString)};
}

}  // namespace activities

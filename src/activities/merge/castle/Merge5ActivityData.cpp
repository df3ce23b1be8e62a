/*
 * Turns the castle's table rows and outside settings into what the game works with. Each Load
 * reads the raw text columns first and then derives ready lists and grids from them, so that order
 * has to stay.
 */
#include "activities/merge/castle/Merge5ActivityData.h"

#include "config/TableFormat.h"

namespace activities {

MergePopDoubleConfig Poster_Merge5::GetMerge5PopDoubleConfig() const {
  MergePopDoubleConfig config = GetJsonValue(
      "double_config",
      MergePopDoubleConfig{
          .Switch = true, .Open_x2_num = 16, .Open_x4_num = 32, .Open_X2_level = 9, .Open_X4_level = 10});
  // Written after the read, so a value for x8 in the settings has no effect.
  config.Open_x8_num = MergePopDoubleConfig::kNever;
  return config;
}

void Merge5ActivityItemTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<','>(in, column); });
  // The two columns part their ids differently: reward with bars, ouput_items with semicolons.
  Rewards = MergeIds(reward, '|');
  Outputs = MergeIds(ouput_items, ';');
}

void Merge5ActivityMapTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<separator>(in, column); });
  const auto grid = [](const std::vector<std::string>& lines) {
    return MergeGrid(lines, MAX_COL, MAX_ROW, true, false);
  };
  map = {.columns = MAX_COL,
         .rows = MAX_ROW,
         .items = grid(items),
         .masks = grid(blocks),
         .regions = grid(cloud_region),
         .locks = MergeLocks(lock_pos, false)};
}

}  // namespace activities

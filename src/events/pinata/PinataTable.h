#pragma once
// The stages of the piñata.
#include "config/Table.h"

namespace events {

struct PinataTableData {
  int id = 0;
  int streak_level = 0;  // levels to be won in a row
  int chest_level = 0;   // which piñata it is, from 1 on
  int click_count = 0;   // hits that break it
  int reward_id = 0;     // its prizes, a bundle of the reward table
  FIELDS(id, streak_level, chest_level, click_count, reward_id)
};
using PinataTable = config::Table<PinataTableData, &PinataTableData::id>;

}  // namespace events

namespace config::GameTable {
inline events::PinataTable PinataTableAsset;
}

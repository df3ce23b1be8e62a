#pragma once
// The prizes of the milestone track.
#include "config/Table.h"

namespace events {

struct MilestoneTableData {
  int id = 0;
  int milestone_level = 0;  // so many levels must be passed
  int chest_level = 0;      // which figure holds it, from 1 on
  int click_count = 0;      // hits that break it
  int reward_id = 0;        // a bundle of the reward table
  FIELDS(id, milestone_level, chest_level, click_count, reward_id)
};
using MilestoneTable = config::Table<MilestoneTableData, &MilestoneTableData::id>;

}  // namespace events

namespace config::GameTable {
inline events::MilestoneTable MilestoneTableAsset;
}

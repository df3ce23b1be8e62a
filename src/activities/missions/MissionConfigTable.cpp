/*
 * Reads a mission's targets by stage, and lists the gears that a group has missions for.
 */
#include "activities/missions/MissionConfigTable.h"

#include <algorithm>

#include "db/ActivityDB.h"

namespace activities {

int MissionConfigTableData::GetTarget(int stage) const {
  const std::vector<int> targets = db::ActivityDB::SplitIds(Targets);
  // With "10|20|40", stage 1 gives 10 and stage 5 gives 40; stage 0 gives 10. Without targets it
  // is 0.
  return targets.empty() ? 0 : targets[size_t(std::clamp(stage - 1, 0, int(targets.size()) - 1))];
}

int MissionConfigTableData::GetStage(int target, int maxStage) const {
  for (int stage = 1; stage < maxStage; ++stage) {
    // With those targets and a maxStage of 3, 15 gives stage 2, and 20 gives 3, since a target
    // just reached is passed.
    if (GetTarget(stage) > target) return stage;
  }
  return maxStage;
}

std::vector<int> GetValidGearIDs(int group) {
  std::vector<int> gears;
  for (const MissionConfigTableData& row : config::GameTable::MissionConfigTableAsset.Rows()) {
    if (row.GroupId == group && std::ranges::count(gears, row.GearID) == 0) gears.push_back(row.GearID);
  }
  return gears;
}

}  // namespace activities

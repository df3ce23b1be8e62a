/*
 * Picks the table rows that make up one pass and reads the item and count out of a row's text. A
 * lookup first moves the group and price step to ones the table has, then filters by all three
 * keys.
 */
#include "activities/merge/pass/MergePassTable.h"

#include <algorithm>
#include <cstdio>

#include "config/Nearest.h"

namespace activities {

MergePassTableData::Target MergePassTableData::GetTarget() const {
  Target target;
  const bool isWhole = std::sscanf(unlockItemId.c_str(), "%d=%d", &target.item, &target.count) == 2;
  // A text such as "7" fills the item before the scan fails, so a fresh Target is returned instead
  // of the half-filled one.
  return isWhole ? target : Target{};
}

std::vector<const MergePassTableData*> MergePassTable::GetConfigs(int activityId, int groupId,
                                                                  int vipLevel) const {
  // With groups 1 and 3 in the table, asking for 4 gives 3. The nearest value is sought over all
  // events' rows, so the result can still be empty for this event.
  groupId = config::Nearest(Rows(), &MergePassTableData::groupId, groupId);
  vipLevel = config::Nearest(Rows(), &MergePassTableData::vipLevel, vipLevel);
  std::vector<const MergePassTableData*> tasks;
  for (const MergePassTableData& row : Rows()) {
    if (row.activityId == activityId && row.groupId == groupId && row.vipLevel == vipLevel)
      tasks.push_back(&row);
  }
  return tasks;
}

int MergePassTable::GetShopId(int activityId, int groupId, int vipLevel) const {
  const auto tasks = GetConfigs(activityId, groupId, vipLevel);
  return tasks.empty() ? 0 : tasks.front()->shopId;
}

std::pair<int, int> MergePassTable::GetVipLevelRange() const {
  // There is no smallest or largest of an empty range, so this check has to come first.
  if (Rows().empty()) return {0, 0};
  const auto [least, most] = std::ranges::minmax(Rows(), {}, &MergePassTableData::vipLevel);
  return {least.vipLevel, most.vipLevel};
}

}  // namespace activities

#include "events/knockball/KnockBallTables.h"

#include <algorithm>
#include <set>

#include "events/knockball/game/KnockBallLevelData.h"

namespace events {

std::vector<const KnockBallItemConfigTableData*> KnockBallItemConfigTable::GetAllOrdered() const {
  std::vector<const KnockBallItemConfigTableData*> rows;
  for (const KnockBallItemConfigTableData& row : Rows()) rows.push_back(&row);
  std::ranges::stable_sort(rows, {}, &KnockBallItemConfigTableData::EditorOrder);
  return rows;
}

const KnockBallLevelRewardTableData* KnockBallLevelRewardTable::Lookup(int groupId, int levelIndex) const {
  return Lookup(KnockBallLevelCode::Encode(groupId, levelIndex));
}

std::vector<KnockBallLevelRewardTableData> KnockBallLevelRewardTable::GetGroupLevels(int groupId) const {
  std::vector<KnockBallLevelRewardTableData> levels;
  for (const KnockBallLevelRewardTableData& row : Rows()) {
    if (KnockBallLevelCode::GetGroupId(row.Id) == groupId) levels.push_back(row);
  }
  std::ranges::sort(levels, {}, &KnockBallLevelRewardTableData::Id);
  return levels;
}

std::vector<int> KnockBallLevelRewardTable::GetGroupIds() const {
  std::set<int> ids;
  for (const KnockBallLevelRewardTableData& row : Rows()) ids.insert(KnockBallLevelCode::GetGroupId(row.Id));
  return {ids.begin(), ids.end()};
}

}  // namespace events

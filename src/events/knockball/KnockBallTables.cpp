#include "events/knockball/KnockBallTables.h"

#include <algorithm>

#include "events/knockball/game/KnockBallLevelData.h"

namespace events {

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

}  // namespace events

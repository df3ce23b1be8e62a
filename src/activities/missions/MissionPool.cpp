#include "activities/missions/MissionPool.h"

#include <algorithm>

#include "activities/missions/MissionType.h"
#include "core/utils/Random.h"

namespace activities {

using Missions = std::vector<MissionConfigTableData>;

namespace {

// A kind that an easier class has brought doesn't come again.
Missions PickValidMissions(const char* tag, int count, const MissionGenerateConfig& config,
                           const Missions& drawn) {
  Missions rows;
  for (const MissionConfigTableData& row : config::GameTable::MissionConfigTableAsset.Rows()) {
    const bool isAsked = row.Tag == tag && row.GroupId == config.Group && row.GearID == config.Gear;
    const bool isNew = std::ranges::count(drawn, row.Type, &MissionConfigTableData::Type) == 0;
    if (isAsked && isNew && MissionType::IsValid(row.Type) &&
        MissionType::IsMissionTargetValid(row, config.MaxStage)) {
      rows.push_back(row);
    }
  }
  if (count >= int(rows.size())) return rows;
  core::Utils::ShuffleList(rows);
  rows.resize(size_t(std::max(count, 0)));
  return rows;
}

}  // namespace

Missions GenerateMissions(const MissionGenerateConfig& config) {
  Missions drawn;
  for (const auto& [tag, count] : {std::pair{"A", config.A}, {"B", config.B}, {"C", config.C}}) {
    const Missions picked = PickValidMissions(tag, count, config, drawn);
    drawn.insert(drawn.end(), picked.begin(), picked.end());
  }
  return drawn;
}

}  // namespace activities

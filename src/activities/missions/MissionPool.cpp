/*
 * Draws an event's missions from the table, class by class, into one list. That list is handed
 * from draw to draw, so a kind taken by an earlier class is closed to the later ones.
 */
#include "activities/missions/MissionPool.h"

#include <algorithm>

#include "activities/missions/MissionType.h"
#include "core/utils/Random.h"

namespace activities {

using Missions = std::vector<MissionConfigTableData>;

namespace {

bool HasKind(const Missions& missions, int type) {
  return std::ranges::count(missions, type, &MissionConfigTableData::Type) > 0;
}

// Each kind comes once: what counts for two would only move one of them.
void DrawMissions(const char* tag, int count, const MissionGenerateConfig& config, Missions& drawn) {
  Missions rows;
  for (const MissionConfigTableData& row : config::GameTable::MissionConfigTableAsset.Rows()) {
    const bool isAsked = row.Tag == tag && row.GroupId == config.Group && row.GearID == config.Gear;
    if (isAsked && !HasKind(drawn, row.Type) && MissionType::IsValid(row.Type) &&
        MissionType::IsMissionTargetValid(row, config.MaxStage)) {
      rows.push_back(row);
    }
  }
  // Shuffled only when there are more rows than are wanted; otherwise table order stands.
  if (count < int(rows.size())) core::Utils::ShuffleList(rows);
  for (const MissionConfigTableData& row : rows) {
    if (count < 1) return;
    // Asked again, as two rows of one kind may both have got into rows before either was drawn.
    if (HasKind(drawn, row.Type)) continue;
    drawn.push_back(row);
    --count;
  }
}

}  // namespace

Missions GenerateMissions(const MissionGenerateConfig& config) {
  Missions drawn;
  // The order matters: class A chooses first. Where too few kinds are left, the result is shorter
  // than A + B + C.
  DrawMissions("A", config.A, config, drawn);
  DrawMissions("B", config.B, config, drawn);
  DrawMissions("C", config.C, config, drawn);
  return drawn;
}

}  // namespace activities

#pragma once
// Draws the missions of an event: so many of each class, and none of a kind that can't be done now.
#include <vector>

#include "activities/missions/MissionConfigTable.h"

namespace activities {

struct MissionGenerateConfig {
  int Group = 0;
  int A = 0, B = 0, C = 0;  // how many of each class
  int MaxStage = 0;
  int Gear = 0;
};

std::vector<MissionConfigTableData> GenerateMissions(const MissionGenerateConfig& config);

}  // namespace activities

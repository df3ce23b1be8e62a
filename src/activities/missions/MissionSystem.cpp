/*
 * Keeps the list of events that give missions, finds the one that runs, and chooses a gear by how
 * many levels the player passes.
 */
#include "activities/missions/MissionSystem.h"

#include <algorithm>

#include "activities/missions/MissionConfigTable.h"
#include "level/statistics/LevelPassedData.h"

namespace activities {
namespace {

std::vector<const IMissionSystem*>& Registered() {
  // Made at the first call, so an event can register even while other globals are still being set
  // up.
  static std::vector<const IMissionSystem*> systems;
  return systems;
}

}  // namespace

void MissionSystem::RegisterMissionSystem(const IMissionSystem& missionSystem) {
  // Only the address is kept, so the event must outlive its use here.
  Registered().push_back(&missionSystem);
}

const IMissionSystem* MissionSystem::GetActiveMissionSystem() {
  // If several run, the one registered first wins.
  const auto active = std::ranges::find_if(Registered(), &IMissionSystem::IsActive);
  return active == Registered().end() ? nullptr : *active;
}

int Poster_MissionSystem::GetMissionGear(int group, const std::vector<int>& thresholds) {
  using level::LevelPassedData;
  const std::vector<int> allowed = GetValidGearIDs(group);
  const float levels = LevelPassedData::Instance().GetAvg7PassedLevelWithAnchorDay(LevelPassedData::Today());
  // With thresholds 5, 10 and 20 and an average of 12, gear 3 fails and gear 2 is taken; if the
  // group has no gear 2, it is gear 1.
  for (int gear = int(thresholds.size()); gear >= 1; --gear) {
    if (levels >= float(thresholds[size_t(gear - 1)]) && std::ranges::count(allowed, gear) > 0) return gear;
  }
  return DEFAULT_MISSION_GEAR;
}

}  // namespace activities

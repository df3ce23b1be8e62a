#include "activities/missions/MissionSystem.h"

#include <algorithm>

#include "activities/missions/MissionConfigTable.h"
#include "player/User.h"

namespace activities {
namespace {

std::vector<const IMissionSystem*>& Registered() {
  static std::vector<const IMissionSystem*> systems;
  return systems;
}

double LevelsADay() {
  constexpr int kDays = 7;
  int levels = 0;
  for (int day = 1; day <= kDays; ++day) levels += player::User::Instance().GetDayPassLevel(day);
  return double(levels) / kDays;
}

}  // namespace

void MissionSystem::RegisterMissionSystem(const IMissionSystem& missionSystem) {
  Registered().push_back(&missionSystem);
}

const IMissionSystem* MissionSystem::GetActiveMissionSystem() {
  const auto active = std::ranges::find_if(Registered(), &IMissionSystem::IsActive);
  return active == Registered().end() ? nullptr : *active;
}

int Poster_MissionSystem::GetMissionGear(int group, const std::vector<int>& thresholds) {
  const std::vector<int> allowed = GetValidGearIDs(group);
  for (int gear = int(thresholds.size()); gear >= 1; --gear) {
    if (LevelsADay() >= thresholds[size_t(gear - 1)] && std::ranges::count(allowed, gear) > 0) return gear;
  }
  return DEFAULT_MISSION_GEAR;
}

}  // namespace activities

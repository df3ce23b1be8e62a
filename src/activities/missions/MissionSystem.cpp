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

// Of the last week, as far as something was won; -1 when nothing was.
double LevelsADay() {
  int levels = 0, days = 0;
  for (int day = 1; day <= 7; ++day) {
    const int passed = player::User::Instance().GetDayPassLevel(day);
    levels += passed;
    days += passed > 0;
  }
  return days > 0 ? double(levels) / days : -1;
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

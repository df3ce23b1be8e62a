#pragma once
// The events that give missions, and their remote settings. An event says once that it does:
//
//   MissionSystem::RegisterMissionSystem(*this);
#include <vector>

#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace activities {

class IMissionSystem {
 public:
  virtual ~IMissionSystem() = default;
  virtual bool IsActive() const = 0;
  virtual bool IsJustCurLevelOpen() const = 0;  // it has opened with the level that is played now
  virtual double GetRemainTime() const = 0;     // seconds
};

namespace MissionSystem {
void RegisterMissionSystem(const IMissionSystem& missionSystem);
const IMissionSystem* GetActiveMissionSystem();  // null when none runs
}  // namespace MissionSystem

class Poster_MissionSystem : public config::PosterOf<Poster_MissionSystem, PosterBaseForTimeSyntaxActivity> {
 public:
  static constexpr int DEFAULT_MISSION_GEAR = 2;
  Poster_MissionSystem() : PosterOf(43, "poster-9p61a09nb", "mistrel_mission_system") {}
  // RemoteTopics/missions.json: on, by the row 4301.
  bool GetSwitch() const { return GetBoolValue("event_switch", false); }
  std::string GetMissionControlEventTimeId() const { return GetStringValue("event_time_id", "4301,4302"); }
  std::string GetMissionPursuitEventTimeId() const { return GetStringValue("event_time_id_1", "52"); }

  // By how many levels the player has passed a day: the highest gear whose threshold that reaches.
  static int GetMissionGear(int group, const std::vector<int>& thresholds);
};

}  // namespace activities

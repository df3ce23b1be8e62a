#pragma once
// Says by which rows the older events run: those of remote settings, and two that always hold. Each event
// takes its own from its next loop on.
#include "config/posters/PosterBase.h"

namespace activities {

class ActivityOpenManager : public core::SingletonBase<ActivityOpenManager> {
 public:
  void Init();  // once the player is signed in, before the events look for their times
  static void Announce(const std::string& rowIds);  // "5,300"; what is no number is passed over
};

class Poster_BuffActCycle
    : public config::PosterOf<Poster_BuffActCycle, config::PosterBaseForRemoteListener> {
 public:
  Poster_BuffActCycle() : PosterOf("poster-8trtbbfw8") {}
  std::string GetGroupId() const { return GetStringValue("group_id", "5,300"); }
  void RemoteValueGet() override { ActivityOpenManager::Announce(GetGroupId()); }
  void InitSuccessUseLocalValue() override { RemoteValueGet(); }
};

class Poster_CakeTime : public config::PosterOf<Poster_CakeTime, config::PosterBaseForRemoteListener> {
 public:
  Poster_CakeTime() : PosterOf("poster-8q63o85gj") {}
  int GetTimeTableIdx() const { return GetIntValue("event_time_id", 707); }
  bool GetTimedMissionSwitch() const { return GetBoolValue("timed_mission_switch", false); }
  void RemoteValueGet() override { ActivityOpenManager::Announce(std::to_string(GetTimeTableIdx())); }
  void InitSuccessUseLocalValue() override { RemoteValueGet(); }
};

}  // namespace activities

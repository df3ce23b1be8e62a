#pragma once
// What is kept of the water race beside the player's own values (WaterRace... of User), and its remote settings.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/race/RaceEvent.h"

namespace events {

struct WaterRaceData : storage::StorageModule<WaterRaceData> {
  static constexpr auto ModuleKey = "WaterRaceData";
  static constexpr auto Cloud = storage::UserDataType::waterrace;

  storage::StorageField<RaceResult> raceResult{this, "raceResult", 200};
  storage::StorageField<bool> isFirstPopped{this, "isFirstPopped", 201};
  storage::StorageField<bool> isDailyPopped{this, "isDailyPopped", 202};
  storage::StorageField<int> passedLevels{this, "passedLevels", 203};  // today
  // A win that the player hasn't seen his figure jump for, and the box that came with it.
  storage::StorageField<bool> isJumpDue{this, "isJumpDue", 204};
  storage::StorageField<int> dueBox{this, "dueBox", 205};  // from 1; 0: none
};

class Poster_WaterRace : public config::PosterOf<Poster_WaterRace, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_WaterRace() : PosterOf(11, "poster-8xchuxfo2", "mistrel_sailing_race") {}
  int GetEventId() const { return GetIntValue("event_config_id", 1); }
  // There is no row 1101: the event's own holds, TimeSyntaxActivityConfigTable/waterrace.json.
  int GetEventTimeId() const { return GetIntValue("event_time_id", 1101); }
  // Levels to the finish, race by race. RemoteTopics/waterrace.json has 3 to 8 in their place.
  std::string GetRoundLevelsConfig() const {
    return GetStringValue("round_levels_config", "5,5,5,10,10,10,15,15,15,20,20,20");
  }
  void RemoteValueGet() override;
};

}  // namespace events

#pragma once
// What is kept of the voyage beside the player's own values (RaceVoyage... of User), and its remote settings.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/race/RaceEvent.h"

namespace events {

struct RaceVoyageData : storage::StorageModule<RaceVoyageData> {
  static constexpr auto ModuleKey = "RaceVoyageData";
  static constexpr auto Cloud = storage::UserDataType::racevoyage;

  storage::StorageField<RaceResult> raceResult{this, "raceResult", 200};
  storage::StorageField<bool> isDailyPopped{this, "isDailyPopped", 201};
  storage::StorageField<int> passedLevels{this, "passedLevels", 202};       // today
  storage::StorageField<bool> hasDriftedBack{this, "hasDriftedBack", 203};  // since he has looked
  storage::StorageField<bool> isFirstPopped{this, "isFirstPopped", 204};
};

class Poster_RaceVoyage : public config::PosterOf<Poster_RaceVoyage, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_RaceVoyage() : PosterOf(24, "poster-8ubqvamwe") {}
  int GetRaceVoyageEventId() const { return GetIntValue("race_voyage_config_id", 2); }
  // There is no row 2401: the event's own holds, TimeSyntaxActivityConfigTable/racevoyage.json.
  int GetRaceVoyageEventTimeId() const { return GetIntValue("race_voyage_time_id", 2401); }
  void RemoteValueGet() override;
};

}  // namespace events

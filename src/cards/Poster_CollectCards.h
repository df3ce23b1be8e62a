#pragma once
// The remote settings of the album: which rows say when new cards come, and whether they go by how much the player
// plays.
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace cards {

struct CardGearRemoteConfig {
  std::vector<int> card_gear;  // levels a day from which on the next layer holds
  FIELDS(card_gear)
};

class Poster_CollectCards
    : public config::PosterOf<Poster_CollectCards, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_CollectCards() : PosterOf(39, "poster-9kk92ktj7") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "3901"); }
  int GetEventId() const { return GetIntValue("event_config_id", 1); }
  bool GetNewSwitch() const { return GetBoolValue("collection_new_switch", false); }
  std::vector<int> GetCardConfigIdList() const {
    return GetJsonValue("card_config_id", CardGearRemoteConfig()).card_gear;
  }
};

}  // namespace cards

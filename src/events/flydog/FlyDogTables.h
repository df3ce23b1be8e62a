#pragma once
// The ladders that the dog climbs, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"

namespace events {

struct FlyDogRankData {
  int rank = 0;        // from 1 on
  int rewardId = 0;    // at its landing
  int totalLevel = 0;  // that is so many levels above the meadow,
  int levelCount = 0;  // and so many above the one before
  FIELDS(rank, rewardId, totalLevel, levelCount)
  int Start() const { return totalLevel - levelCount; }
};
using FlyDogLadder = std::vector<FlyDogRankData>;

struct PosterFlyDogTableData {
  static constexpr bool CountedLists = true;
  int ID = 0;
  std::vector<FlyDogLadder> RankData;  // the easiest first
  FIELDS(ID, RankData)
};
using PosterFlyDogTable = config::Table<PosterFlyDogTableData>;

// Ladders that can't be climbed, or that nobody could keep the prizes of. A line for each.
std::vector<std::string> FindFlyDogMistakes();

class Poster_FlyDog : public config::PosterOf<Poster_FlyDog, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_FlyDog() : PosterOf(18, "poster-8gww0vt3c", "mistrel_piratetreasure") {}
  int GetEventId() const { return GetIntValue("event_config_id", 1); }
  std::string GetEventTimeIds() const { return GetStringValue("event_time_group_id", "18"); }
  int GetFirstLevel() const { return GetIntValue("first_level", 3); }
  // Its page shows a fall by itself: yes, in RemoteTopics/flydog.json.
  bool GetFailPopup() const { return GetBoolValue("fail_popup", false); }
  // New dates hold at once, not only from the next start on.
  void RemoteValueGet() override {
    core::EventDispatcher::Notify(activities::event::MistrelPoster_RemoteValueGet, Activity);
  }
};

}  // namespace events

namespace config::GameTable {
inline events::PosterFlyDogTable PosterFlyDogTableAsset;
}

#pragma once
// The ladders of the cake adventure and the missile race, the tasks against the clock on them, and what may be changed
// from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"

namespace events {

enum class BreakThroughActivityType { None, CakeAdventure, MissileRace };

// A stage of a ladder. A table holds several ladders side by side; -1: this one has no such stage.
struct BreakThroughRewardGroup {
  int IsGiftBox = 0, GiftBoxIndex = 0;
  int AccumulateCount = 0;  // so many pieces from the stage before
  int RewardId = 0;
  FIELDS(IsGiftBox, GiftBoxIndex, AccumulateCount, RewardId)
};
struct BreakThroughTableData {
  static constexpr bool CountedLists = true;
  int ID = 0;  // from 1 on, without gaps
  std::vector<BreakThroughRewardGroup> RewardGroups;
  FIELDS(ID, RewardGroups)
};
using BreakThroughTable = config::Table<BreakThroughTableData>;

// Where on a ladder a task may begin, and for how long.
struct BreakThroughLimitedConfigTableData {
  int id = 0, activity_type = 0, interval_id = 0;
  int interval_start = 0, interval_end = 0;  // stages, the last one included
  int triggerable_tier_count = 0;            // of them, from the first on
  int countdown_seconds = 0;
  int daily_level_threshold = 0;  // nobody reads it
  int min_interval_gap = 0;       // stages since the last task
  FIELDS(id, activity_type, interval_id, interval_start, interval_end, triggerable_tier_count,
         countdown_seconds, daily_level_threshold, min_interval_gap)
};
struct BreakThroughLimitedRewardTableData {
  int id = 0, activity_type = 0, interval_id = 0;
  std::vector<int> reward_ids;  // of the task's three stages
  FIELDS(id, activity_type, interval_id, reward_ids)
};

// Ladders with a gap, or with a stage that takes nothing. A line for each.
std::vector<std::string> FindBreakThroughMistakes();

// Both have the same settings, under topics of their own.
template <class Self>
class Poster_BreakThrough : public config::PosterOf<Self, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  using config::PosterOf<Self, activities::PosterBaseForTimeSyntaxActivity>::PosterOf;
  // On in RemoteTopics/breakthrough.json.
  bool GetTimedMissionSwitch() const { return this->GetBoolValue("timed_mission_switch", false); }
};
class Poster_CakeTime : public Poster_BreakThrough<Poster_CakeTime> {
 public:
  Poster_CakeTime() : Poster_BreakThrough(7, "poster-8q63o85gj") {}
  int GetTimeTableIdx() const { return GetIntValue("event_time_id", 707); }
};
class Poster_MissileRace : public Poster_BreakThrough<Poster_MissileRace> {
 public:
  Poster_MissileRace() : Poster_BreakThrough(8, "poster-8vkhuwovt") {}
  int GetTimeTableIdx() const { return GetIntValue("event_time_id", 809); }
};

}  // namespace events

namespace config::GameTable {
// While double boosts are given, ladders that hold some take the place of the others.
inline events::BreakThroughTable CakeAdventureRewardTableAsset, CakeAdventureRewardDoubleBoostTableAsset,
    MissileRaceRewardTableAsset, MissileRaceRewardDoubleBoostTableAsset;
inline Table<events::BreakThroughLimitedConfigTableData, &events::BreakThroughLimitedConfigTableData::id>
    BreakThroughLimitedConfigTableAsset;
inline Table<events::BreakThroughLimitedRewardTableData, &events::BreakThroughLimitedRewardTableData::id>
    BreakThroughLimitedRewardTableAsset;
}  // namespace config::GameTable

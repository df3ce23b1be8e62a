/*
 * Describes the event's remote configs as nested records and the poster that hands them out. In
 * the follow-zone config rounds 1 and 2 hold a low and a high bound, while round 3 holds a single
 * lock threshold, so code that reads them can't treat the three rounds alike. Each field gives its
 * record a text name and a number, and both are unique within that record.
 */
#pragma once
// The remote settings of the champions clash. Those for the opponents are copied as the player joins, so that
// a run ends as it began; a 0 leaves what the table says.
#include <map>

#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageModule.h"

namespace events {

struct ChampionsClashFollowZoneRoundConfig : storage::Record {
  storage::StorageField<float> follow_zone_lo{this, "follow_zone_lo", 1};
  storage::StorageField<float> follow_zone_hi{this, "follow_zone_hi", 2};
};
struct ChampionsClashFollowZoneRoundLockConfig : storage::Record {
  storage::StorageField<float> suspense_lock_threshold{this, "suspense_lock_threshold", 1};
};
struct ChampionsClashFollowZoneConfig : storage::Record {
  storage::StorageField<ChampionsClashFollowZoneRoundConfig> round_1{this, "round_1", 1};
  storage::StorageField<ChampionsClashFollowZoneRoundConfig> round_2{this, "round_2", 2};
  storage::StorageField<ChampionsClashFollowZoneRoundLockConfig> round_3{this, "round_3", 3};
};

struct ChampionsClashDifficultConfig : storage::Record {
  storage::StorageField<float> round_1{this, "round_1", 1};
  storage::StorageField<float> round_2{this, "round_2", 2};
  storage::StorageField<float> round_3{this, "round_3", 3};
};

struct ChampionsClashWinRateConfig : storage::Record {
  storage::StorageField<float> win_coeff_win_lo{this, "win_coeff_win_lo", 1};
  storage::StorageField<float> win_coeff_win_hi{this, "win_coeff_win_hi", 2};
  storage::StorageField<float> win_coeff_lose_lo{this, "win_coeff_lose_lo", 3};
  storage::StorageField<float> win_coeff_lose_hi{this, "win_coeff_lose_hi", 4};
};

class Poster_ChampionsClash
    : public config::PosterOf<Poster_ChampionsClash, PosterBaseForTimeSyntaxActivity> {
 public:
  using Values = std::map<std::string, float>;
  Poster_ChampionsClash() : PosterOf(53, "poster-9wu4n373v", "mistrel_sorvaneshowdown") {}
  // Without a value of its own it falls back to "53", the same number that the constructor hands
  // to the base.
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "53"); }
  // Like the two getters below it returns by value, so a caller owns its copy. The outer key picks
  // a group and the inner one a number within it.
  std::map<std::string, Values> GetChampionsClashFollowZoneConfig() const;
  Values GetChampionsClashDifficultConfig() const;
  Values GetChampionsClashWinRateConfig() const;
};

}  // namespace events

#pragma once
// When which festival is, and what it dresses up: rows with dates, for some countries or for all.
#include <string>
#include <vector>

#include "config/Table.h"
#include "core/time/DateTime.h"

namespace activities {

enum class FestivalSkinFeatureId { None = 0, EverlastingTreasure = 1, DoubleGift = 2, Loading = 3 };

struct FestivalSkinTableData {
  int id = 0;
  std::string skin_name;
  std::string start_time, end_time;  // "2026-12-01"; the end isn't part of it
  int group_id = 0;
  std::vector<int> features;               // FestivalSkinFeatureId
  std::vector<std::string> country_codes;  // none: everywhere
  FIELDS(id, skin_name, start_time, end_time, group_id, features, country_codes)

  // "Never" when it can't be read.
  core::DateTime ParsedStartTime() const;
  core::DateTime ParsedEndTime() const;
};

struct FestivalQuery {
  int group = 1;
  core::DateTime time;
  std::string country;
  FestivalSkinFeatureId feature = FestivalSkinFeatureId::None;  // any
};

class FestivalSkinTable : public config::Table<FestivalSkinTableData, &FestivalSkinTableData::id> {
 public:
  // Null when there is none. One for the player's country goes before one for everybody.
  const FestivalSkinTableData* GetActiveFestival(const FestivalQuery& query) const;
  const FestivalSkinTableData* GetNextFestival(const FestivalQuery& query) const;
};

}  // namespace activities

namespace config::GameTable {
inline activities::FestivalSkinTable FestivalSkinTableAsset;
}

#pragma once
// What is kept of the castle, its tables, and what may be changed from outside.
#include "activities/merge/MergeEvent.h"
#include "activities/merge/MergeRecords.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace activities {

struct Merge5ActivityBoardData : storage::Record {
  storage::StorageField<int> beginRowIndex{this, "beginRowIndex", 1};  // of the map, the lowest that is shown
  storage::StorageField<int> curUnlockingCloudRegion{this, "curUnlockingCloudRegion", 2};
  storage::StorageList<MergeBoardItemData> items{this, "items", 3};
};

struct Merge5ActivityHarvestData : storage::Record {
  storage::StorageField<int> harvestLevel{this, "harvestLevel", 1};
  storage::StorageField<int> leftHarvestItemNum{this, "leftHarvestItemNum", 2};
};

struct Merge5ActivityAnimalData : storage::Record {
  storage::StorageField<bool> isFed{this, "isFed", 1};  // it is awake, and pays for its food
  storage::StorageField<int> remainDropCount{this, "remainDropCount", 2};
};

struct Merge5ActivityCatalogData : storage::Record {
  storage::StorageList<int> unlockItems{this, "unlockItems", 1};  // that were made in this run
  // Whose prize wasn't taken yet.
  storage::StorageList<int> unlockItemsWaitReward{this, "unlockItemsWaitReward", 2};
  storage::StorageField<bool> finalRewardClaimed{this, "finalRewardClaimed", 3};
};

struct Merge5ActivityData : MergeData<Merge5ActivityData> {
  static constexpr auto ModuleKey = "Merge5ActivityData";
  static constexpr auto Cloud = storage::UserDataType::merge_5_activity;
  // Read by no feature any more; players have it.
  storage::StorageField<int> outputConfig{this, "outputConfig", 4};  // kept for the record
  storage::StorageField<int> mapVxId{this, "mapVxId", 10};
  storage::StorageField<int> popDoubleFlag{this, "popDoubleFlag", 11};
  storage::StorageField<Merge5ActivityBoardData> boardData{this, "boardData", 13};
  storage::StorageField<Merge5ActivityHarvestData> harvestData{this, "harvestData", 14};
  storage::StorageField<Merge5ActivityAnimalData> animalData{this, "animalData", 15};
  storage::StorageField<Merge5ActivityCatalogData> catalogData{this, "catalogData", 16};
  storage::StorageField<MergeAnalysisData> analysisData{this, "analysisData", 17};
  storage::StorageField<bool> popRewardFlag{this, "popRewardFlag", 18};

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> popDoubleGuideFlag{this, "popDoubleGuideFlag", 12};
};

class Poster_Merge5 : public config::PosterOf<Poster_Merge5, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Merge5() : PosterOf(63, "poster-9zz0bojfm", "mistrel_mergefun") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "63"); }
  int GetMerge5MapId(int usual) const { return std::max(GetIntValue("map_setting_config", usual), 1); }
  int GetMerge5OutputConfig() const { return GetIntValue("output_config", 1); }
  MergePopDoubleConfig GetMerge5PopDoubleConfig() const;
};

// ---------------------------------------------------------------- tables

struct Merge5ActivityItemTableData : MergeItem {
  std::string name_id;  // nobody reads it: a text for each theme, "916311|916312"
  std::string reward, ouput_items;
  int catalog_group = 0;
  FIELDS(ID, name_id, Type, Level, reward, ouput_items, catalog_group)
  void Load(config::BinaryHelper& in);
};

struct Merge5ActivityMapTableData {
  static constexpr char separator = '|';
  static constexpr int MAX_ROW = 14, MAX_COL = 7;
  int ID = 0;
  std::vector<std::string> items, blocks, cloud_region;  // lines, the top one first
  std::vector<std::string> lock_pos;                     // the cells with the badge of each region
  FIELDS(ID, items, blocks, cloud_region, lock_pos)
  void Load(config::BinaryHelper& in);
  MergeMap map;
};

}  // namespace activities

namespace config::GameTable {
inline activities::MergeItemTable<activities::Merge5ActivityItemTableData> Merge5ActivityItemTableAsset;
inline Table<activities::Merge5ActivityMapTableData> Merge5ActivityMapTableAsset;
}  // namespace config::GameTable

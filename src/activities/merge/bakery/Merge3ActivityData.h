#pragma once
// What is kept of the bakery, its tables, and what may be changed from outside.
#include "activities/merge/MergeEvent.h"
#include "activities/merge/MergeRecords.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace activities {

struct Merge3ActivityBoardData : storage::Record {
  storage::StorageField<int> beginRowIndex{this, "beginRowIndex", 1};  // of the map, the lowest that is shown
  storage::StorageList<MergeBoardItemData> items{this, "items", 2};
};

struct Merge3PopConfig : storage::Record {
  storage::StorageField<bool> Switch{this, "Switch", 1};
  storage::StorageField<int> First_levels_passed{this, "First_levels_passed", 2};
  storage::StorageField<int> Daily_popup_limit{this, "Daily_popup_limit", 3};
  storage::StorageField<int> Interval_levels{this, "Interval_levels", 4};
};

struct Merge3ActivityData : MergeData<Merge3ActivityData> {
  static constexpr auto ModuleKey = "Merge3ActivityData";
  static constexpr auto Cloud = storage::UserDataType::merge_3_activity;
  // Read by no feature any more; players have it.
  storage::StorageField<int> outputConfig{this, "outputConfig", 4};  // kept for the record
  storage::StorageField<int> mapVxId{this, "mapVxId", 10};
  storage::StorageField<Merge3ActivityBoardData> boardData{this, "boardData", 11};
  storage::StorageField<MergeAnalysisData> analysisData{this, "analysisData", 12};
  storage::StorageField<int> curUnlockingCloudRegion{this, "curUnlockingCloudRegion", 13};
  storage::StorageField<Merge3PopConfig> popConfig{this, "popConfig", 14};
  storage::StorageField<int> resourceZoneLevel{this, "resourceZoneLevel", 15};
  storage::StorageField<int> leftResourceItemNum{this, "leftResourceItemNum", 16};
  storage::StorageField<bool> popRewardFlag{this, "popRewardFlag", 17};
  storage::StorageField<int> popDoubleFlag{this, "popDoubleFlag", 18};
};

class Poster_Merge3 : public config::PosterOf<Poster_Merge3, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Merge3() : PosterOf(50, "poster-9ru53p675", "mistrel_mergefarm") {}
  std::string GetEventTimeIds() const { return std::to_string(GetIntValue("event_time_id", 50)); }
  int GetMerge3MapId(int usual) const { return std::max(GetIntValue("map_setting_config", usual), 1); }
  int GetMerge3OutputConfig() const { return GetIntValue("output_config", 1); }
  MergePopRules GetMerge3PopConfig() const;
  MergePopDoubleConfig GetMerge3PopDoubleConfig() const;
};

// ---------------------------------------------------------------- tables

struct Merge3ActivityItemTableData : MergeItem {
  std::string Reward, OutputItemsString;  // "2301;2302"
  FIELDS(ID, Type, Level, Reward, OutputItemsString)
  void Load(config::BinaryHelper& in);
};

struct Merge3ActivityMapTableData {
  static constexpr char separator = '|';
  static constexpr int MAX_ROW = 15, MAX_COL = 7;
  int ID = 0;
  std::vector<std::string> ItemsString, BlocksString, CloudRegionString;  // lines, the top one first
  std::vector<std::string> LockPosString;  // the cells with the badge of each region
  FIELDS(ID, ItemsString, BlocksString, CloudRegionString, LockPosString)
  void Load(config::BinaryHelper& in);
  MergeMap map;
};

}  // namespace activities

namespace config::GameTable {
inline activities::MergeItemTable<activities::Merge3ActivityItemTableData> Merge3ActivityItemTableAsset;
inline Table<activities::Merge3ActivityMapTableData> Merge3ActivityMapTableAsset;
}  // namespace config::GameTable

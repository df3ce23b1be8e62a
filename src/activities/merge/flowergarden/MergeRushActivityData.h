/*
 * Holds the garden's three sources of data: the saved record of a run, the poster with settings
 * that can be changed from outside, and the rows of its two tables. The manager copies the
 * difficulty and the map ids from the poster into the record when a run is reset, and afterwards
 * looks up map rows by those saved ids. Board cells are saved in their own record type and
 * converted to and from MergeCell.
 */
#pragma once
// What is kept of the garden, its tables, and what may be changed from outside.
#include "activities/merge/MergeBasket.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace activities {

struct MergeRushActivityBoardItemData : storage::Record {
  storage::StorageField<int> index{this, "index", 1};
  storage::StorageField<int> itemId{this, "itemId", 2};  // of its ice: hits that are left
  storage::StorageField<int> blockItemId{this, "blockItemId", 3};
  // The stored names cross over: blockItemId holds the item and itemId the mask. A record with
  // index 7, itemId 2 and blockItemId 105 becomes a cell at 7 with item 105 under ice that needs
  // two more hits. SetCell must stay the exact reverse, or a saved board would come back with
  // items and ice exchanged.
  MergeCell Cell() const { return {index, blockItemId, itemId}; }
  void SetCell(const MergeCell& cell) { index = cell.index, itemId = cell.mask, blockItemId = cell.item; }
};

struct MergeRushActivityBoardData : storage::Record {
  storage::StorageField<int> width{this, "width", 1};
  storage::StorageField<int> height{this, "height", 2};
  storage::StorageList<MergeRushActivityBoardItemData> items{this, "items", 3};
};

struct MergeRushActivityData : MergeBasketData<MergeRushActivityData> {
  static constexpr auto ModuleKey = "MergeRushActivityData";
  static constexpr auto Cloud = storage::UserDataType::merge_rush_activity;
  // The position in this list, counted from 1, is the map's number in the run, so the order must
  // be kept.
  storage::StorageList<int> mapIds{this, "mapIds", 12};  // of this run, in their order
  storage::StorageField<MergeRushActivityBoardData> boardData{this, "boardData", 13};
  storage::StorageField<MergeAnalysisData> analysisData{this, "analysisData", 14};
  storage::StorageField<int> popDoubleFlag{this, "popDoubleFlag", 15};
  storage::StorageField<bool> popRewardFlag{this, "popRewardFlag", 16};
};

class PosterMergeRush : public config::PosterOf<PosterMergeRush, PosterBaseForTimeSyntaxActivity> {
 public:
  PosterMergeRush() : PosterOf(40, "poster-9mk8bkmle", "mistrel_mergerush") {}
  std::string GetEventTimeIds() const { return std::to_string(GetIntValue("event_time_id", 40)); }
  // The text is split at commas, so "5,6,7,8" gives four ids; the caller's usual list stands in
  // when nothing is set.
  std::vector<int> GetMergeRushMapIds(std::string_view usual) const {
    return MergeIds(GetStringValue("map_setting_config", usual), ',');
  }
  int GetMergeRushDifficultLevel() const { return GetIntValue("event_config_id", 1); }
  MergePopRules GetMergeRushPopConfig() const;
  MergePopDoubleConfig GetMergeRushPopDoubleConfig() const;
};

// ---------------------------------------------------------------- tables

struct MergeRushActivityItemTableData : MergeBasketItem {
  FIELDS(ID, NameIDString, Type, Level, Reward, OutputItemsString)
  void Load(config::BinaryHelper& in);
};

struct MergeRushActivityMapTableData : MergeIceMap {
  int UnlockLevel = 0;  // the step that opens the way there
  // Load reads the columns in this order from a stream, so it must match the order in the table
  // file.
  FIELDS(ID, UnlockLevel, Width, Height, ItemsString, BlocksString)
  void Load(config::BinaryHelper& in);
};

}  // namespace activities

namespace config::GameTable {
// Being inline, these are single objects shared by the whole program, so rows loaded through one
// source file are seen by the others.
inline activities::MergeItemTable<activities::MergeRushActivityItemTableData> MergeRushActivityItemTableAsset;
inline Table<activities::MergeRushActivityMapTableData> MergeRushActivityMapTableAsset;
}  // namespace config::GameTable

/*
 * Holds the tower's saved state, its remote settings and its two tables. The board is stored cell
 * by cell and turned to and from the live MergeCell, while counters and page flags sit beside it
 * in the same activity record. The manager reads settings through the poster and rows through the
 * table assets, and writes its progress back into the record.
 */
#pragma once
// What is kept of the tower, its tables, and what may be changed from outside.
#include "activities/merge/MergeBasket.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"

namespace activities {

// One stored cell. The names run crosswise to the live ones: itemId holds the cell's mask, and
// blockItemId the item that lies there.
struct Merge4ActivityBoardItemData : storage::Record {
  storage::StorageField<int> index{this, "index", 1};
  storage::StorageField<int> itemId{this, "itemId", 2};  // of its ice: hits that are left
  storage::StorageField<int> blockItemId{this, "blockItemId", 3};
  storage::StorageList<int> pendingOutputItems{this, "pendingOutputItems", 4};
  // Undoes SetCell(). The fourth value isn't stored and comes back as 0, so a change to the order
  // of MergeCell's fields must be followed here.
  MergeCell Cell() const { return {index, blockItemId, itemId, 0, pendingOutputItems.List()}; }
  void SetCell(const MergeCell& cell);
};

struct Merge4ActivityBoardData : storage::Record {
  storage::StorageField<int> width{this, "width", 1};
  storage::StorageField<int> height{this, "height", 2};
  storage::StorageList<Merge4ActivityBoardItemData> items{this, "items", 3};
};

struct Merge4ActivityAnalysisData : storage::Record {
  storage::StorageField<int> durationMergeSuccessNum{this, "durationMergeSuccessNum", 1};
  storage::StorageField<int> totalJoinNum{this, "totalJoinNum", 2};  // runs; all else is of this one
  storage::StorageField<int> durationLevelNum{this, "durationLevelNum", 3};
  storage::StorageField<int> durationUseFreeItemNum{this, "durationUseFreeItemNum", 4};
  storage::StorageField<int> durationClaimRewardNum{this, "durationClaimRewardNum", 5};
  storage::StorageField<int> durationIconShowNum{this, "durationIconShowNum", 6};
};

// What basket events share comes from MergeBasketData; the tower's own fields are numbered 12 to
// 18.
struct Merge4ActivityData : MergeBasketData<Merge4ActivityData> {
  static constexpr auto ModuleKey = "Merge4ActivityData";
  static constexpr auto Cloud = storage::UserDataType::merge4_activity;
  storage::StorageField<Merge4ActivityBoardData> boardData{this, "boardData", 12};
  storage::StorageField<Merge4ActivityAnalysisData> analysisData{this, "analysisData", 13};
  storage::StorageField<int> popDoubleFlag{this, "popDoubleFlag", 14};
  // Bits: for how much the page came already.
  storage::StorageField<int> popFreeItemFlag{this, "popFreeItemFlag", 15};
  // Bit 1 stands for the page due after four levels, bit 2 for the one after twenty; 3 means both
  // are used up.
  storage::StorageField<int> dailyPopFlag{this, "dailyPopFlag", 16};  // bits: it came today, and once more
  // The player's, as that day began.
  storage::StorageField<int> dailyPopBaseLevel{this, "dailyPopBaseLevel", 17};
  // Written as yyyy-MM-dd. When it differs from today's date, IsPopDueByLevels() clears the flag
  // and takes a new base level.
  storage::StorageField<std::string> dailyPopDayStr{this, "dailyPopDayStr", 18};
};

class Poster_Merge4 : public config::PosterOf<Poster_Merge4, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Merge4() : PosterOf(61, "poster-9zz00jm4l", "mistrel_zudedede") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "6101"); }
  int GetMerge4MapIds(int usual) const { return GetIntValue("map_setting_config", usual); }
  // Reset() copies this into the record, so a changed setting doesn't touch the stored difficulty
  // until the next reset.
  int GetMerge4DifficultLevel() const { return GetIntValue("event_config_id", 1); }
};

// ---------------------------------------------------------------- tables

struct Merge4ActivityItemTableData : MergeBasketItem {
  // Load() goes through these columns by way of Fields(), so one that is added here is also read
  // from the table.
  FIELDS(ID, NameIDString, Type, Level, Reward, OutputItemsString, OutPutItemWithMaskString)
  void Load(config::BinaryHelper& in);
};

struct Merge4ActivityMapTableData : MergeIceMap {
  FIELDS(ID, Width, Height, ItemsString, BlocksString)
  void Load(config::BinaryHelper& in);
};

}  // namespace activities

namespace config::GameTable {
// Being inline, each table is one object for the whole program: what the loader fills is what the
// manager and the checks read.
inline activities::MergeItemTable<activities::Merge4ActivityItemTableData> Merge4ActivityItemTableAsset;
inline Table<activities::Merge4ActivityMapTableData> Merge4ActivityMapTableAsset;
}  // namespace config::GameTable

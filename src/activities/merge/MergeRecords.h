#pragma once
// What merging events keep alike. An event's module uses these records under its own names.
#include "activities/merge/MergeBoard.h"
#include "storage/StorageModule.h"

namespace activities {

struct MergeBoardItemData : storage::Record {
  storage::StorageField<int> index{this, "index", 1};
  storage::StorageField<int> itemId{this, "itemId", 2};
  storage::StorageField<int> blockItemId{this, "blockItemId", 3};  // of its mask
  storage::StorageField<int> cloudRegionId{this, "cloudRegionId", 4};
  MergeCell Cell() const { return {index, itemId, blockItemId, cloudRegionId}; }
  void SetCell(const MergeCell& cell) {
    index = cell.index, itemId = cell.item, blockItemId = cell.mask, cloudRegionId = cell.region;
  }
};

// What is counted of a run, wherever an event keeps it.
struct MergeCounters {
  storage::StorageField<int>& totalJoinNum;  // runs; all else is of this one
  storage::StorageField<int>&durationLevelNum, &durationUseResourceItemNum, &durationClaimRewardNum;
  storage::StorageField<int>& durationMergeSuccessNum;
  storage::StorageField<int>& durationOpenLevel;  // the player's, as he saw it last
  storage::StorageField<int>& forcePopConfigMax;  // times it came by itself today
  storage::StorageField<int>& numPopSwitchs;      // bits: for how much it came already
  void Reset() const;
};

struct MergeAnalysisData : storage::Record {
  storage::StorageField<int> totalJoinNum{this, "totalJoinNum", 1};
  storage::StorageField<int> durationLevelNum{this, "durationLevelNum", 2};
  storage::StorageField<int> durationUseResourceItemNum{this, "durationUseResourceItemNum", 3};
  storage::StorageField<int> durationClaimRewardNum{this, "durationClaimRewardNum", 4};
  storage::StorageField<int> durationMergeSuccessNum{this, "durationMergeSuccessNum", 5};
  storage::StorageField<int> durationOpenLevel{this, "durationOpenLevel", 6};
  storage::StorageField<bool> durationShownIcon{this, "durationShownIcon", 7};
  storage::StorageField<int> forcePopConfigMax{this, "forcePopConfigMax", 8};
  storage::StorageField<int> numPopSwitchs{this, "numPopSwitchs", 9};
  MergeCounters Counters() {
    return {totalJoinNum,
            durationLevelNum,
            durationUseResourceItemNum,
            durationClaimRewardNum,
            durationMergeSuccessNum,
            durationOpenLevel,
            forcePopConfigMax,
            numPopSwitchs};
  }
};

// The module of a merging event begins so. What it adds has numbers of its own: 4, and from 10 on.
template <class Self>
struct MergeData : storage::StorageModule<Self> {
  storage::StorageField<int> loopNum{this, "loopNum", 1};  // the run that all this belongs to; 0: none
  storage::StorageField<int> styleId{this, "styleId", 2};
  storage::StorageField<int> rewardId{this, "rewardId", 3};
  storage::Lesson<int> curGuideStep{this, "curGuideStep", 5};
  storage::StorageField<bool> isClickedIcon{this, "isClickedIcon", 6};
  storage::StorageField<int> curProgress{this, "curProgress", 7};
  storage::StorageField<int> maxProgress{this, "maxProgress", 8};
  storage::StorageList<int> freeItems{this, "freeItems", 9};
};

// ... and that of one with a basket.
template <class Self>
struct MergeBasketData : MergeData<Self> {
  storage::StorageField<int> difficult{this, "difficult", 4};      // of what merges shake out
  storage::StorageList<int> unlockItems{this, "unlockItems", 10};  // that were made in this run
  storage::StorageList<int> unlockItemsWaitReward{this, "unlockItemsWaitReward", 11};
};

// What was made in a run for the first time, wherever an event keeps it.
struct MergeFinds {
  storage::StorageList<int>& unlockItems;
  storage::StorageList<int>& unlockItemsWaitReward;  // whose prize wasn't taken yet
  bool Add(int itemId) const {                       // false: it was there
    if (unlockItems.Contains(itemId)) return false;
    unlockItems.Add(itemId);
    unlockItemsWaitReward.Add(itemId);
    return true;
  }
};

// Records of any kind that have Cell() and SetCell().
template <class TRecord>
std::vector<MergeCell> ReadMergeCells(const storage::StorageList<TRecord>& records) {
  std::vector<MergeCell> cells;
  for (const auto& record : records.List()) cells.push_back(record->Cell());
  return cells;
}
template <class TRecord>
void WriteMergeCells(storage::StorageList<TRecord>& records, const std::vector<MergeCell>& cells) {
  while (records.Count() > int(cells.size())) records.RemoveAt(records.Count() - 1);
  for (size_t i = 0; i < cells.size(); ++i) {
    if (int(i) == records.Count()) records.Add();
    if (records[int(i)].Cell() != cells[i]) records[int(i)].SetCell(cells[i]);
  }
}

}  // namespace activities

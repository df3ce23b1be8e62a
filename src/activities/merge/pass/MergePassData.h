#pragma once
// What is kept of the merge pass, and what may be changed from outside.
#include "activities/merge/pass/MergePassTable.h"
#include "config/posters/PosterBase.h"
#include "storage/StorageModule.h"

namespace activities {

struct MergePassTaskItem : storage::Record {
  storage::StorageField<int> id{this, "id", 1};        // its row
  storage::StorageField<int> level{this, "level", 2};  // its place, from 1 on
  storage::StorageField<int> progress{this, "progress", 3};
  storage::StorageField<int> progressShow{this, "progressShow", 4};  // that its page has shown last
  storage::StorageField<int> progressTarget{this, "progressTarget", 5};
  storage::StorageField<bool> freeClaimed{this, "freeClaimed", 6};
  storage::StorageField<bool> vipClaimed{this, "vipClaimed", 7};

  const MergePassTableData* config() const { return config::GameTable::MergePassTableAsset.Lookup(id); }
  bool IsFinish() const { return progress >= progressTarget; }
  bool TryAddProgress(int itemId);  // false: it asks for something else, or is done
};

struct MergePassAnalysisData : storage::Record {
  storage::StorageField<int> totalJoinNum{this, "totalJoinNum", 1};
};

struct MergePassData : storage::StorageModule<MergePassData> {
  static constexpr auto ModuleKey = "MergePassData";
  static constexpr auto Cloud = storage::UserDataType::merge_pass;

  // Read by no feature any more; players have it.
  storage::StorageField<bool> isSwitch{this, "isSwitch", 1};     // there is a pass in this run
  storage::StorageField<int> groupId{this, "groupId", 2};        // which prizes
  storage::StorageField<int> vipLevel{this, "vipLevel", 3};      // the price step
  storage::StorageField<int> activityId{this, "activityId", 4};  // the event that it belongs to
  storage::StorageField<int> shopId{this, "shopId", 5};          // what opens the paid side
  storage::StorageField<bool> isVip{this, "isVip", 6};           // it is open
  storage::StorageField<bool> isSettle{this, "isSettle", 7};     // all that was earned has been given
  // Bits: it came by itself for these.
  storage::StorageField<int> popMainItemLevels{this, "popMainItemLevels", 8};
  storage::StorageField<int> popPassTaskLevels{this, "popPassTaskLevels", 9};
  storage::StorageList<MergePassTaskItem> items{this, "items", 10};
  storage::StorageField<MergePassAnalysisData> analysisData{this, "analysisData", 11};
  storage::StorageField<int> loopNum{this, "loopNum", 12};       // the event's run; 0: an earlier version's
  storage::StorageField<bool> isNextVip{this, "isNextVip", 13};  // paid for too late: it opens the next one

  void Begin(int activity, int loop);                                  // all else is as new
  static bool TryMark(storage::StorageField<int>& levels, int level);  // false: it was
};

class PosterMergePass : public config::PosterOf<PosterMergePass, config::PosterBaseForRemoteListener> {
 public:
  PosterMergePass() : PosterOf("poster-9tqs70ben", "mistrel_mergepass") {}
  bool IsSwitch() const { return Switch(false); }  // on in RemoteTopics/merge.json
  int GetGroupId() const { return GetIntValue("group_id", 1); }
};

}  // namespace activities

#pragma once
// What is kept of the merge boost, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageModule.h"

namespace activities {

struct MergeBoostData : storage::StorageModule<MergeBoostData> {
  static constexpr auto ModuleKey = "MergeBoostData";
  static constexpr auto Cloud = storage::UserDataType::merge_boost_activity;
  storage::StorageField<int> loopNum{this, "loopNum", 1};  // the run that all this belongs to
  storage::StorageField<bool> hasPoppedThisCycle{this, "hasPoppedThisCycle", 2};  // the player was told of it
  storage::StorageField<int> boostLevelNum{this, "boostLevelNum", 3};      // levels that brought more by it
  storage::StorageField<int> boostMergeNum{this, "boostMergeNum", 4};      // and how much more
  storage::StorageField<int> boostMultiplier{this, "boostMultiplier", 5};  // of this run; 0: none yet
};

class Poster_MergeBoost : public config::PosterOf<Poster_MergeBoost, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_MergeBoost() : PosterOf(68, "poster-a0szljfxz", "mistrel_merge_boost") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "68"); }
  int GetBoostEffect() const { return GetIntValue("boost_effect", 2); }
};

}  // namespace activities

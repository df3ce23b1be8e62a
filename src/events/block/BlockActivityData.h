#pragma once
// The game doesn't use this yet.
// What is kept of the block activity: a board, the shapes that are still to be placed on it, and how far the
// player has come. Keys and numbers are those of its records.
#include "storage/StorageModule.h"

namespace events {

struct BlockActivityShapeData : storage::Record {
  storage::StorageField<int> width{this, "width", 1}, height{this, "height", 2};
  storage::StorageField<int64_t> data{this, "data", 3};  // its cells, a bit for each
};

struct BlockActivityAnalysisData : storage::Record {
  storage::StorageField<int> totalJoinNum{this, "totalJoinNum", 1};
  storage::StorageField<int> totalLevelNum{this, "totalLevelNum", 2};
  storage::StorageField<int> totalUsedStepNum{this, "totalUsedStepNum", 3};
  storage::StorageField<int> totalUsedStepNumStage{this, "totalUsedStepNumStage", 4};
  storage::StorageList<int> totalScoreMultiplerArr{this, "totalScoreMultiplerArr", 5};
};

struct BlockActivityData : storage::StorageModule<BlockActivityData> {
  static constexpr auto ModuleKey = "BlockActivityData";
  storage::StorageField<bool> isSwitch{this, "isSwitch", 1};
  storage::StorageField<int> loopNum{this, "loopNum", 2};
  storage::StorageField<int> themeId{this, "themeId", 3};
  storage::StorageField<int> rewardId{this, "rewardId", 4};
  storage::StorageField<int> stepRewardGroup{this, "stepRewardGroup", 5};
  storage::StorageField<int> newGuideStep{this, "newGuideStep", 6};
  storage::StorageField<bool> isClickedIcon{this, "isClickedIcon", 7};
  storage::StorageField<int> stepNum{this, "stepNum", 8};
  storage::StorageField<int> lastNoticeStepNum{this, "lastNoticeStepNum", 9};
  storage::StorageField<int> streakCount{this, "streakCount", 10};
  storage::StorageField<int> stage{this, "stage", 11}, maxStage{this, "maxStage", 12};
  storage::StorageField<int> score{this, "score", 13}, maxScore{this, "maxScore", 14};
  storage::StorageField<BlockActivityShapeData> boardData{this, "boardData", 15};
  storage::StorageList<int> placeShapeIds{this, "placeShapeIds", 16};
  storage::StorageField<bool> difficultSwitch{this, "difficultSwitch", 17};
  storage::StorageField<int> difficultLevel{this, "difficultLevel", 18};
  storage::StorageField<BlockActivityAnalysisData> analysisData{this, "analysisData", 19};
};

}  // namespace events

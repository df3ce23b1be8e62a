#pragma once
// What is kept of the land under clouds: how far the player is, what is open, how it looked when the player left,
// and the settings under which this run began.
#include "exploration/FogExplorationSettings.h"
#include "storage/Lesson.h"
#include "storage/StorageList.h"

namespace exploration {

struct FogExplorationRecordVector2 : storage::Record {  // where one of the land's people stood last
  storage::StorageField<int> RoleId{this, "RoleId", 1};
  storage::StorageField<float> x{this, "x", 2};
  storage::StorageField<float> y{this, "y", 3};
};

struct FogExplorationMultiProgressItemData : storage::Record {
  storage::StorageField<int> ItemId{this, "ItemId", 1};
  storage::StorageField<int> ProgressStage{this, "ProgressStage", 2};  // stages paid
};

struct FogExplorationRecordMapData : storage::Record {
  static constexpr float DefaultOrthoSize = 10;

  storage::StorageField<float> LastCameraOrthoSize{this, "LastCameraOrthoSize", 1};
  storage::StorageList<FogExplorationRecordVector2> LastRolePos{this, "LastRolePos", 2};
  // Began hidden, and are shown now.
  storage::StorageList<int> RecordItemHideStat{this, "RecordItemHideStat", 3};
  storage::StorageList<FogExplorationMultiProgressItemData> MultiProgressItemData{this,
                                                                                  "MultiProgressItemData", 4};
  void Reset();
};

struct FogExplorationTaskData : storage::Record {
  storage::StorageField<int> TaskId{this, "TaskId", 1};
  storage::StorageField<int> TaskCurrentCollectCount{this, "TaskCurrentCollectCount", 2};  // still to open
};

enum class FogExplorationGuideStep { None, GuideIcon };

struct FogExplorationGuideData : storage::Record {
  storage::Lesson<int> GuideStep{this, "GuideStep", 1};  // the last one that was done
};

struct FogExplorationPropGuideData : storage::Record {
  // --- read by no feature any more; players have them ---
  storage::StorageField<int> PropGuideConfigID{this, "PropGuideConfigID", 1};
  storage::StorageField<int> PropGuideItemId{this, "PropGuideItemId", 2};
};

// Which windows have come by themselves.
struct FogExplorationPopupData : storage::Record {
  storage::StorageField<bool> HasShownFirstUnlockPopup{this, "HasShownFirstUnlockPopup", 1};  // once ever
  // --- of a day ---
  storage::StorageField<int> DailyCompletedLevelCount{this, "DailyCompletedLevelCount", 2};
  storage::StorageField<bool> HasClickedIconManually{this, "HasClickedIconManually", 3};
  storage::StorageField<bool> HasShownDailyForcePopup{this, "HasShownDailyForcePopup", 8};
  // --- of a run ---
  storage::StorageField<bool> HasJoinedCurRouActivity{this, "HasJoinedCurRouActivity", 9};
  storage::StorageField<bool> HasShownEndPopup{this, "HasShownEndPopup", 10};
  // Read by no feature any more; players have it.
  storage::StorageField<bool> HasShownCurCycleOpeningStory{this, "HasShownCurCycleOpeningStory", 11};
  storage::StorageField<bool> HasShownTaskCompleteRetention{this, "HasShownTaskCompleteRetention", 12};

  void ResetCycleData();
  void ResetDailyData();
};

struct FogExplorationCoinBuyEnergyData : storage::Record {
  storage::StorageField<int> DailyCoinBuyEnergyCount{this, "DailyCoinBuyEnergyCount", 1};  // purchases today
  void ResetDailyData() { DailyCoinBuyEnergyCount = 0; }
};

struct FogExplorationAnalysisData : storage::Record {
  storage::StorageField<int> DurationLevelNum{this, "DurationLevelNum", 1};  // won in this run
  storage::StorageField<int> PersonalLoopNum{this, "PersonalLoopNum", 2};    // the player's own runs
  storage::StorageField<int> AllConsumeEnergy{this, "AllConsumeEnergy", 3};  // of this run
  storage::StorageField<int> AllEarnEnergy{this, "AllEarnEnergy", 4};
};

// The two packs of energy for money: FogExplorationEnergyGiftBag.h.
struct FogEnergyGiftBagData : storage::Record {
  storage::StorageField<int> ActivityLoopNum{this, "ActivityLoopNum", 1};
  storage::StorageField<int> CurrentTier{this, "CurrentTier", 2};
  storage::StorageField<bool> LeftPurchased{this, "LeftPurchased", 3};
  storage::StorageField<bool> RightPurchased{this, "RightPurchased", 4};
  storage::StorageField<int> DailyPopCount{this, "DailyPopCount", 5};
  storage::StorageField<int> LeftShopId{this, "LeftShopId", 6};
  storage::StorageField<int> RightShopId{this, "RightShopId", 7};
  storage::StorageField<bool> HasShownDailyAutoPop{this, "HasShownDailyAutoPop", 8};
};

struct FogExplorationActivityData : storage::StorageModule<FogExplorationActivityData> {
  static constexpr auto ModuleKey = "FogExplorationActivityData";
  static constexpr auto Cloud = storage::UserDataType::fog_exploration;

  storage::StorageField<int> EnergyCount{this, "EnergyCount", 0};    // for the cloud: Register.cpp
  storage::StorageField<int64_t> GrownUntil{this, "GrownUntil", 0};  // as far as he has seen it grow here
  storage::StorageList<int> CurMapUnlockItemId{this, "CurMapUnlockItemId", 2};  // what is open, in that order
  storage::StorageField<int> CurMapId{this, "CurMapId", 3};
  storage::StorageField<int> CurMapRegionId{this, "CurMapRegionId", 4};
  storage::StorageList<FogExplorationTaskData> CurRegionRemainTasksData{this, "CurRegionRemainTasksData", 5};
  storage::StorageList<int> CurUnlockCloud{this, "CurUnlockCloud", 6};    // areas without clouds
  storage::StorageField<bool> IsAlreadyInMap{this, "IsAlreadyInMap", 7};  // the player has seen this land
  storage::StorageField<FogExplorationRecordMapData> RecordMapLastData{this, "RecordMapLastData", 8};
  storage::StorageList<int> CompletedTaskIds{this, "CompletedTaskIds", 9};
  storage::StorageField<FogExplorationPopupData> PopupData{this, "PopupData", 10};
  storage::StorageList<std::string> CurMapAddedIdelAnims{this, "CurMapAddedIdelAnims", 11};
  storage::StorageField<FogExplorationGuideData> GuideData{this, "GuideData", 12};
  storage::StorageField<int> CurChapter{this, "CurChapter", 13};
  storage::StorageList<int> CurPlayWeatherEffect{this, "CurPlayWeatherEffect", 14};
  storage::StorageField<FogExplorationVXData> FogExplorationVxData{this, "FogExplorationVxData", 16};
  storage::StorageField<int64_t> LastServerTime{this, "LastServerTime",
                                                17};  // since when it grows on from EnergyCount
  storage::StorageField<FogEnergyGiftBagData> EnergyGiftBagData{this, "EnergyGiftBagData", 18};
  storage::StorageField<FogExplorationCoinBuyEnergyData> CoinBuyEnergyData{this, "CoinBuyEnergyData", 19};
  storage::StorageField<FogExplorationAnalysisData> AnalysisData{this, "AnalysisData", 20};
  // A chapter whose box and next beginning the player hasn't seen yet.
  storage::StorageField<int> ChapterToShow{this, "ChapterToShow", 200};
  storage::StorageField<int> EnergyBetweenRuns{this, "EnergyBetweenRuns", 201};  // for the next one
  // The invitation to this run, until he has seen it.
  storage::StorageField<bool> IsStartDue{this, "IsStartDue", 202};
  storage::StorageList<int> ReadGuides{this, "ReadGuides", 203};  // those that point at things

  void BeginLand(int mapId);  // under all its clouds

  // --- read by no feature any more; players have them ---
  storage::StorageField<FogExplorationPropGuideData> PropGuideData{this, "PropGuideData", 15};
};

}  // namespace exploration

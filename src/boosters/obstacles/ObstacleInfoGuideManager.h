#pragma once
// Shows a player who has just lost near a newly introduced obstacle where its explanation is: the targets of
// the next try shine for some seconds. In a few stretches of levels only, and once in each.
#include "storage/StorageModule.h"

namespace boosters {

enum class ObstacleInfoGuideShowState { NotTriggered, Showing, Completed };

struct ObstacleInfoGuideData : storage::StorageModule<ObstacleInfoGuideData> {
  static constexpr auto ModuleKey = "ObstacleInfoGuideData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::obstacle_info_guide,
                                           storage::CsDataPriority::Third, storage::CsDataPriority::Third, 3};
  storage::StorageField<int> lastTriggeredGuideStartLevel{this, "lastTriggeredGuideStartLevel", 1};
  storage::StorageField<ObstacleInfoGuideShowState> showState{this, "showState", 2};
  storage::StorageField<int> totalTriggeredCount{this, "totalTriggeredCount", 3};
  storage::StorageField<bool> lastLevelFailed{this, "lastLevelFailed", 4};
  storage::StorageList<int> handledBlockUpgradeGuideIds{this, "handledBlockUpgradeGuideIds", 5};
};

class ObstacleInfoGuideManager {
 public:
  static constexpr float AUTO_HIDE_COUNTDOWN_SECONDS = 5;
  static bool NeedShowTargetTips();  // now, as a level begins
  static void CompleteCurrentGuide();
  static bool IsInGuideRange() { return GetCurrentGuideStartLevel() > 0; }
  static void OnGameSuccess() { ObstacleInfoGuideData::Instance().lastLevelFailed = false; }
  static void OnGameFailed() { ObstacleInfoGuideData::Instance().lastLevelFailed = true; }

 private:
  static int GetCurrentGuideStartLevel();  // -1: nothing was introduced lately
};

}  // namespace boosters

#pragma once
// When a pop-up may come by itself: at which moment, from which level and day on, and how often. -1: any.
#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {

enum class PopScene {
  None = -1,
  AfterLogin = 0,
  AfterLevelSuccess = 1,
  AfterLevelFailed = 2,
  AfterLevel = 3,
  Always = 4,  // whenever home comes back
};

struct AutoPopConditionConfig {
  int RefactorBeforeId = -1;  // under which its counts are stored
  PopScene Scene = PopScene::None;
  int MinInstallDay = -1, MinActivityDay = -1;  // days since the install, and days played
  int MinLevel = -1;
  int DailyMinLoginTimes = -1, DailyMinFailedTimes = -1, DailyMinSucceedTimes = -1;
  // Levels won since it came last. Nobody calls AddSuccessTimesWhenWindowPoped yet: it would never come again.
  int SucceedTimesAfterLastPop = -1;
  int DailyMaxPopTimes = -1, MaxPopTimes = -1;
};

const AutoPopConditionConfig* GetAutoPopConditionConfig(int popId);  // null for one that only others open
int GetIdCheckRefactorBefore(int popId);

}  // namespace ui

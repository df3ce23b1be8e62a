/*
 * Holds the state of the infinite levels as separate preferences, each bound to this object and to
 * the text key it is stored under. There are no rows here and no steps of its own on load or
 * reset: OnLoaded and ResetData are those of the base, unlike in LevelDB.
 */
#pragma once
// The player in the infinite levels, which follow the last level.
#include "db/Prefs.h"

namespace db {

class InfiniteLevelsDB : public PrefsDB {
 public:
  // Defined in LevelDB.cpp, as is the destructor.
  InfiniteLevelsDB();
  ~InfiniteLevelsDB() override;

  // Counts from 1, not 0, while nothing is stored.
  Pref<int> InfiniteLevelsLoopTimes{this, "InfiniteLevelsLoopTimes", 1};
  // Read by no feature any more; players have it.
  Pref<int> InfiniteLevelOpenLastLevel{this, "InfiniteLevelOpenLastLevel"};
  Pref<int> InfiniteLevelUserRound{this, "InfiniteLevelUserRound"};
  Pref<std::string> InfiniteLevelUserGroupName{this, "InfiniteLevelUserGroupName"};
  Pref<std::string> InfiniteLevelPlayerGroupRank{this, "InfiniteLevelPlayerGroupRank"};
  Pref<bool> InfiniteLevelIsPopNotice{this, "InfiniteLevelIsPopNotice"};
  // The key ends in Status, not State. Putting the member's name there would lose the value that
  // players have.
  Pref<int> InfiniteLevelActivityState{this, "InfiniteLevelActivityStatus"};
  Pref<int> InfiniteLevelLastOpenContestRank{this, "InfiniteLevelLastOpenContestRank"};
  Pref<int> InfiniteLevelFirstRank{this, "InfiniteLevelFirstRank"};
  Pref<int> InfiniteLevelTotalRound{this, "InfiniteLevelTotalRound"};
  Pref<std::string> InfiniteLevelLevels{this, "InfiniteLevelLevels"};

  // --- read by no feature any more; players have them ---
  Pref<bool> InfiniteLevelsFirstOpen{this, "InfiniteLevelsCurrentVersionFirstOpen", true};
  // Here too the key differs from the name, and has to stay as it is for stored values to be
  // found.
  Pref<bool> InfiniteLevelsInfoPanelShown{this, "InfiniteLevelsInfoPanelActiveShown", true};
  Pref<int> InfiniteLevelsKeysCount{this, "InfiniteLevelsCurrentVersionKeysCount"};
  Pref<bool> InfiniteLevelsOn{this, "InfiniteLevelsActivityOn"};
  Pref<int> InfiniteLevelsCurrentLevel{this, "InfiniteLevelsCurrentLevel", 1};
  Pref<int> InfiniteLevelsCurrentPlayTimes{this, "InfiniteLevelsCurrentPlayTimes", 1};
  PrefBits InfiniteLevelsReceiveRewardSwitchs{this, "InfiniteLevelsReceiveRewardSwitchs"};
  // It is -1 while nothing is stored, which keeps an ID of 0 distinct from none.
  Pref<int> InfiniteLevelsLastRandomRewardID{this, "InfiniteLevelsLastRandomRewardID", -1};
  Pref<bool> InfiniteLevelsPriorityLevelIsPlaying{this, "InfiniteLevelsPriorityLevelIsPlaying"};
  Pref<int> InfiniteLevelsPriorityLevelPlayTimes{this, "InfiniteLevelsPriorityLevelPlayTimes", 1};
  Pref<bool> InfiniteLevelsPriorityLevelFirstPlay{this, "InfiniteLevelsPriorityLevelFirstPlay", true};
  Pref<int> InfiniteLevelArriveMaxLevelTimes{this, "InfiniteLevelArriveMaxLevelTimes"};
  Pref<bool> InfiniteLevelIsFirstLoadGroupRank{this, "InfiniteLevelIsFirstLoadGroupRank"};
};

}  // namespace db

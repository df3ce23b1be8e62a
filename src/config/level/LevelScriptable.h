#pragma once
// A loaded level: its file, the numbers it goes by, and the targets of each of its boards.
#include <string>
#include <vector>

#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace config {

struct LevelScriptable {
  LevelScriptableData data;  // the first board; the others hang on it
  int OpenLevel = 0;         // that the player opened
  int RealLevelId = 0;       // of the file that was loaded
  std::string LevelFileName;
  std::vector<std::vector<TargetData>> TargetDataList;  // by board, as the next
  std::vector<float> TotalTargetCountList;
  std::vector<int>
      GameFailedRemainTargetDataList;  // what was missing when the level was last lost; nobody fills it yet

  void Reset() { *this = {}; }
  // Null when there is none; the first board's when there is no board of this index.
  std::vector<TargetData>* GetCurMapTargetDataList(int unlockMapIndex);
  std::vector<TargetData>* GetCurMapTargetDataListLastMapFirst();  // the last board's
  float GetFinishedMapTargetCount(int unlockMapIndex) const;       // of the boards before this one
  float GetUnfinishedMapTargetCount(int unlockMapIndex) const;     // of those after it
};

}  // namespace config

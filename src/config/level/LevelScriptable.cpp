/*
 * Finds the targets of one board of a loaded level and sums the target counts of the boards before
 * or after it.
 */
#include "config/level/LevelScriptable.h"

#include <algorithm>
#include <numeric>

namespace config {

// The pointer leads into TargetDataList itself, so it holds only until that list grows or is
// reset.
std::vector<TargetData>* LevelScriptable::GetCurMapTargetDataList(int unlockMapIndex) {
  if (TargetDataList.empty()) return nullptr;
  bool isThere = unlockMapIndex >= 0 && size_t(unlockMapIndex) < TargetDataList.size();
  return &TargetDataList[isThere ? size_t(unlockMapIndex) : 0];
}

std::vector<TargetData>* LevelScriptable::GetCurMapTargetDataListLastMapFirst() {
  return TargetDataList.empty() ? nullptr : &TargetDataList.back();
}

float LevelScriptable::GetFinishedMapTargetCount(int unlockMapIndex) const {
  auto end = std::clamp(unlockMapIndex, 0, int(TotalTargetCountList.size()));
  return std::accumulate(TotalTargetCountList.begin(), TotalTargetCountList.begin() + end, 0.0f);
}

float LevelScriptable::GetUnfinishedMapTargetCount(int unlockMapIndex) const {
  // With counts 20, 12 and 5, index 1 starts at 2 and gives 5, while index -1 adds up all 37.
  auto start = std::clamp(unlockMapIndex + 1, 0, int(TotalTargetCountList.size()));
  return std::accumulate(TotalTargetCountList.begin() + start, TotalTargetCountList.end(), 0.0f);
}

}  // namespace config

#pragma once
// The player's ability group from level 21 on. Levels are cut into stretches; at the end of each the player is judged
// by the moves that it took, later by how often moves ran out, and moves on by a group or two.
#include <string>

namespace level {

struct SegmentInfo {
  int Start = 1, End = 20;
  static SegmentInfo Of(int level);
  int Length() const { return End - Start + 1; }
};

class EarlySegmentPredictManager {
 public:
  static void OnGameComplete();                      // once the next level is open
  static void TryDoUpgradeLogic();                   // a level begins: who came from an older version joins
  static bool IsOpen();                              // it decides, and not the groups of the first levels
  static int GetOffsetStepByLevelAndRetriedTimes();  // a step for the player's group, by tries
};

}  // namespace level

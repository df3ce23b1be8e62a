#pragma once
// How well the player did in the first levels: after some of them the moves that they took, later how often moves
// ran out, put the player into one of five groups, "veryweak" to "verystrong".
//
//   PredictCapabilityManager::GetLayerCapabilityAudience()      // the group that counts now; may be empty
#include <string>

#include "level/difficulty/DifficultyRules.h"

namespace level {

class PredictCapabilityManager {
 public:
  static void OnGameComplete();   // once the next level is open
  static void AddPredictMoves();  // of a level that has ended, won or lost
  static std::string GetLayerCapabilityAudience();
  // What holds for players who have come so far; null: nothing.
  static const LevelAbilityBalanceLevelRangeData* BalanceOf(int maxLevel);
};

}  // namespace level

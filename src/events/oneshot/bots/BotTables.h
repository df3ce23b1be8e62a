#pragma once
// How good the cup's simulated opponents are: players fall into tiers, by how many levels they play a day and how
// much they spend to win them. For each tier three curves say what its players reach in a whole cup: points, levels,
// and levels in a row. `tools/tiers` plays thousands of cups and writes them.
#include <array>

#include "config/Table.h"

namespace events {

struct OneShotTierConfigData {
  int TierId = 0;
  std::string CostwillLabel;               // "C-中", see CostwillToLabel
  float CostwillMin = 0, CostwillMax = 0;  // nobody reads them
  int PassTier = 0;                        // 1 to 5, see AvgLevelsToPassTier
  std::string PassTierLabel;               // nobody reads it
  int AvgDailyLevels = 0;                  // nobody reads it
  float TargetWinRate = 0;  // the share of the tier's players that is better than all opponents
  int StreakPct1 = 0, StreakPct2 = 0, StreakPct3 = 0, StreakPct4 = 0, StreakPct5Plus = 0;  // weights
  int MaxStreakAboveP50 = 0;  // for the better half of them; 0: as far as they get
  FIELDS(TierId, CostwillLabel, CostwillMin, CostwillMax, PassTier, PassTierLabel, AvgDailyLevels,
         TargetWinRate, StreakPct1, StreakPct2, StreakPct3, StreakPct4, StreakPct5Plus, MaxStreakAboveP50)
};
using OneShotTierConfigTable = config::Table<OneShotTierConfigData, &OneShotTierConfigData::TierId>;

struct OneShotTierPercentilesData {
  int TierId = 0;
  int P10 = 0, P20 = 0, P30 = 0, P40 = 0, P50 = 0, P60 = 0, P70 = 0, P80 = 0, P90 = 0, P95 = 0, P100 = 0;
  FIELDS(TierId, P10, P20, P30, P40, P50, P60, P70, P80, P90, P95, P100)
  std::array<int, 11> ToArray() const { return {P10, P20, P30, P40, P50, P60, P70, P80, P90, P95, P100}; }
};
using OneShotTierPercentilesTable =
    config::Table<OneShotTierPercentilesData, &OneShotTierPercentilesData::TierId>;

}  // namespace events

namespace config::GameTable {
inline events::OneShotTierConfigTable OneShotTierConfigTableAsset;
inline events::OneShotTierPercentilesTable OneShotTierScorePercentilesTableAsset,
    OneShotTierLevelPercentilesTableAsset, OneShotTierMaxStreakPercentilesTableAsset;
}  // namespace config::GameTable

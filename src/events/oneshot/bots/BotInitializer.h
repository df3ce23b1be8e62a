#pragma once
// Which tier the player plays in, and what each of his opponents there sets out to reach.
#include "events/oneshot/bots/BotState.h"
#include "events/oneshot/bots/BotTables.h"

namespace events {

struct TierConfig {
  OneShotTierConfigData Row;
  std::array<int, 11> ScorePercentiles{}, LevelPercentiles{}, MaxStreakPercentiles{};
};

class BotInitializer {
 public:
  static constexpr int NUM_BOTS = 19, DEFAULT_TIER = 13;

  // None without tables.
  static const OneShotTierConfigData* MatchTier(float costwill, float avgLevelsPerDay);  // -1: not known yet
  static TierConfig BuildTierConfig(const OneShotTierConfigData& row);
  static const char* CostwillToLabel(float costwill);
  static int AvgLevelsToPassTier(float avgLevelsPerDay);

  // The last bot is the strongest.
  static std::vector<BotState> ComputeTargets(const TierConfig& tier, int seed, double activityDurationSec);

 private:
  static std::vector<float> SampleStratifiedLow(float ceiling, BotRandom& random);
};

}  // namespace events

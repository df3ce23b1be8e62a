#pragma once
// Does a bot finish one more level by now? It plays levels in a row, faster when the player is ahead and when it is
// behind its own plan, and rests when it leads.
#include <span>

#include "events/oneshot/bots/BotInitializer.h"

namespace events {

struct BotRoundConfig {  // of the race
  TierConfig Tier;
  int Seed = 0;
  double AvgPassDuration = 0, ActivityDurationSec = 0;
  std::span<const int> Factors;  // of the first, second, ... level won in a row; the last one goes on
};

struct BotTickContext {  // of the moment
  double NowSec = 0;
  int PlayerScore = 0, PlayerPassCount = 0;
  bool Online = false;     // he is there
  double AvgInterval = 0;  // seconds from one of his wins to the next
  const std::vector<BuffWindow>& BuffWindows;
  const std::vector<int>& ReFollowBotIds;  // these never overtake him
};

class BotStep {
 public:
  static bool TryAdvanceOneLevel(BotState& bot, const BotRoundConfig& round, const BotTickContext& tick);

 private:
  static bool IsDone(const BotState& bot, int scoreGoal, const BotRoundConfig& round, int playerScore);
  static int SampleStreak(const OneShotTierConfigData& tier, int effectiveMax, BotRandom& random);
  static double OfflineUniform(int remainingScore, double remainingTime, const BotState& bot,
                               BotRandom& random);
};

}  // namespace events

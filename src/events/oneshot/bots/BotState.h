#pragma once
// A simulated race for the cup, as it is stored: all that is needed to go on with it after any time away.
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "events/oneshot/bots/BotMath.h"

namespace events {

// Times are seconds since the race began.
struct BotState {
  int BotId = 0;    // 1 to 19
  double TSec = 0;  // its last level was won then
  int Score = 0, LevelsDone = 0;
  int StreakRemaining = 0, StreakPos = 0;  // levels in a row: still to come, and won
  bool FollowTriggered = false;            // the player came close: it goes for all of its target
  bool ForceFollow = false;                // he plays far more than it had planned to
  // --- what it sets out for ---
  float Percentile = 0;  // of the players of its tier
  int TargetScore = 0, TargetLevels = 0;
  int EffectiveMaxStreak = 0, MaxStreakCap = 0;
  float ScoreGoalRatio = 0;  // of its target, where it may stop: 0.9 to 1
  double BotStopSec = 0;     // it has slowed down by then
  int StartDigit = 0;        // of the levels that it pretends to play
  FIELDS(BotId, TSec, Score, LevelsDone, StreakRemaining, StreakPos, FollowTriggered, ForceFollow, Percentile,
         TargetScore, TargetLevels, EffectiveMaxStreak, MaxStreakCap, ScoreGoalRatio, BotStopSec, StartDigit)
};

struct BotEngineSnapshot {
  int Seed = 0, TierId = 0;
  double NowSec = 0;
  int PlayerScore = 0, PlayerPassCount = 0;  // levels that he has won
  double IntervalSum = 0;                    // seconds from win to win
  int IntervalCount = 0;
  double AvgPassDuration = 0, ActivityDurationSec = 0;
  bool ReFollowTriggered = false;  // he is ahead of all: some go after him
  std::vector<int> ReFollowBotIds;
  double LastElapsed = 0;  // seconds since the event opened
  std::vector<BotState> Bots;
  FIELDS(Seed, TierId, NowSec, PlayerScore, PlayerPassCount, IntervalSum, IntervalCount, AvgPassDuration,
         ActivityDurationSec, ReFollowTriggered, ReFollowBotIds, LastElapsed, Bots)
};

}  // namespace events

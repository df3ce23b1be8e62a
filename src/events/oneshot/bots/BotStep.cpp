/*
 * Decides whether a bot wins its next level by the present time, and books it if so.
 * TryAdvanceOneLevel checks whether the bot is done, settles its streak, works out how long the
 * level takes, and adds the points only when the level's end has been reached. Its caller repeats
 * it until it returns false. A false result leaves score, time and streak as they were; only the
 * two follow flags may have been set.
 */
#include "events/oneshot/bots/BotStep.h"

#include <algorithm>
#include <numeric>

namespace events {

using BotMath::LevelDifficultyMult;

// A bot normally stops at its goal, and at its full target once the player has come close. With
// ForceFollow the goal is enough again, provided the player isn't ahead.
bool BotStep::IsDone(const BotState& bot, int scoreGoal, const BotRoundConfig& round, int playerScore) {
  return bot.TSec >= round.ActivityDurationSec ||
         bot.Score >= (bot.FollowTriggered ? bot.TargetScore : scoreGoal) ||
         (bot.ForceFollow && bot.Score >= scoreGoal && bot.Score >= playerScore);
}

int BotStep::SampleStreak(const OneShotTierConfigData& tier, int effectiveMax, BotRandom& random) {
  constexpr int kFiveOrMore = 5;
  const int weights[] = {tier.StreakPct1, tier.StreakPct2, tier.StreakPct3, tier.StreakPct4,
                         tier.StreakPct5Plus};
  const int sum = std::accumulate(std::begin(weights), std::end(weights), 0);
  if (sum <= 0) return std::min(1, effectiveMax);
  double draw = random.Next() * sum;
  int length = 1;
  while (length < kFiveOrMore && draw >= weights[length - 1]) draw -= weights[length++ - 1];
  if (length < kFiveOrMore || effectiveMax < kFiveOrMore) return std::min(length, effectiveMax);

  const int extra = effectiveMax - kFiveOrMore;
  // The chance to go on grows with the bot's limit: 0.75 for 20, while 8 would give 0.375 and is
  // raised to 0.5. The loop can't pass the limit.
  const double goesOn = std::clamp(1 - 5.0 / effectiveMax, 0.5, 0.99);
  for (int i = 0; i < extra && random.Next() < goesOn; ++i) ++length;
  return length;
}

// What is left to score, spread evenly over what is left of the time.
double BotStep::OfflineUniform(int remainingScore, double remainingTime, const BotState& bot,
                               BotRandom& random) {
  constexpr int kLevelsWithoutGoal = 10;
  constexpr double kJitter = 0.02;
  const double planned = std::max(1.0, double(bot.TargetScore) / std::max(1, bot.TargetLevels) * 0.95);
  const double scored = bot.LevelsDone < 1 ? planned : double(bot.Score) / bot.LevelsDone;
  // The lower of the real and planned points per level counts, so the bot allows for more levels
  // rather than fewer. With 95 points to go at 9.5 each, 3600 seconds make ten levels of about
  // 360.
  const double each = std::max(1e-6, std::min(scored, planned));
  const double levels = remainingScore <= 0 ? kLevelsWithoutGoal : std::max(1.0, remainingScore / each);
  return remainingTime / levels * (1 - kJitter + 2 * kJitter * random.Next());
}

bool BotStep::TryAdvanceOneLevel(BotState& bot, const BotRoundConfig& round, const BotTickContext& tick) {
  constexpr float kComesClose = 0.85f, kPlaysMore = 1.2f, kLead = 0.2f;
  constexpr double kSlowly = 2;
  const int goal = std::max(1, BotMath::Round(bot.ScoreGoalRatio * float(bot.TargetScore)));
  // Both flags stay set once they are. A bot with 100 points follows from 85 of the player's on;
  // one that planned 50 levels is forced by his 61st win.
  bot.FollowTriggered |= bot.Score > 0 && kComesClose * float(bot.Score) <= float(tick.PlayerScore);
  bot.ForceFollow |=
      float(bot.TargetLevels) * kPlaysMore <= float(tick.PlayerPassCount) && bot.Score < bot.TargetScore;
  if (IsDone(bot, goal, round, tick.PlayerScore)) return false;

  // Seeded by the level, so an attempt that doesn't fit yet meets the same draws at the next tick,
  // however often ticks come.
  BotRandom random = BotRandom::OfLevel(round.Seed, bot.BotId, bot.LevelsDone);
  // Compares the share of the goal with the share of the time: 300 of 950 points at half of its
  // time is behind, and earns the longest streak.
  const bool isBehind = bot.Score / double(goal) < bot.TSec / std::max(1.0, bot.BotStopSec);
  int streak = bot.StreakRemaining, position = bot.StreakPos;
  if (streak < 1) {
    streak = isBehind ? bot.EffectiveMaxStreak : SampleStreak(round.Tier.Row, bot.EffectiveMaxStreak, random);
    position = 0;
  }

  const double pace = tick.AvgInterval * (0.8 + 0.4 * random.Next());
  const float progress = std::min(1.0f, float(bot.LevelsDone + 1) / float(std::max(1, bot.TargetLevels)));
  const double online = pace * BotMath::SpeedCurveFactor(progress, random);
  const int ahead = bot.Score - tick.PlayerScore;
  const bool isLate = bot.TSec >= bot.BotStopSec && bot.Score < goal;
  // A bot that follows, or missed its goal in time, may use the rest of the race.
  const double stop = bot.FollowTriggered || isLate ? round.ActivityDurationSec : bot.BotStopSec;
  const int remaining = std::max(0, (bot.FollowTriggered ? bot.TargetScore : goal) - bot.Score);
  const auto offline = [&] { return OfflineUniform(remaining, std::max(1.0, stop - bot.TSec), bot, random); };

  const bool isPlayerBelowTarget = tick.PlayerScore < bot.TargetScore;
  const bool isFollowing = ahead <= 0 && (bot.ForceFollow || !isPlayerBelowTarget);
  // With a target of 1000, a lead of 200 points makes it rest, which means the offline pace even
  // while the player is there.
  const bool isResting = kLead * float(bot.TargetScore) <= float(ahead);
  bool isOnline = tick.Online && !isResting;
  double seconds = 0;
  if (isOnline && (isPlayerBelowTarget || isFollowing)) {
    seconds = online;
  } else if (isOnline && ahead > 0) {
    seconds = online * kSlowly;
  } else {
    isOnline = false;
    seconds = offline();
    if (!isResting && !isFollowing && isLate)
      seconds = std::min(seconds, round.AvgPassDuration * (1 + 0.5 * random.Next()));
  }
  // With a pass duration of 90 and an interval of 100, a level takes at least 80 seconds online
  // and 120 offline.
  const double least = isOnline ? std::min(round.AvgPassDuration, tick.AvgInterval * 0.8)
                                : std::max(round.AvgPassDuration, tick.AvgInterval * 1.2);
  const double end = bot.TSec + std::max({seconds, least, 1.0});
  // The level isn't over yet. TSec stays, so the next tick measures from the same start.
  if (end > round.ActivityDurationSec || end > tick.NowSec) return false;

  // Beyond the last factor the last one holds: with three factors, position 5 uses the third.
  // There must be at least one.
  const int factor = round.Factors[std::min(size_t(position), round.Factors.size() - 1)];
  // Twelve levels done and a start digit of 3 make 15, a hard level: with factor 3 and doubled
  // collecting at its end that is 3 * 3 * 2 = 18.
  const int score = factor * LevelDifficultyMult(bot.LevelsDone + bot.StartDigit) *
                    BotMath::DoubleStateMultiplier(tick.BuffWindows, end);
  const bool isReFollow = std::ranges::count(tick.ReFollowBotIds, bot.BotId) > 0;
  // At 495 points against the player's 500, a level worth 6 has to wait until he scores more.
  if (isReFollow && bot.Score + score > tick.PlayerScore) return false;
  bot.TSec = end;
  bot.StreakRemaining = streak - 1;
  bot.StreakPos = position + 1;
  bot.Score += score;
  ++bot.LevelsDone;
  return true;
}

}  // namespace events

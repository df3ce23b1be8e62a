/*
 * Sets the pace, strength and pauses of a robot that plays against the real player, mostly from
 * the gap between their scores. After each step the base class asks for a speed modifier, a factor
 * on the time to the next step, and for each step it asks for an ability, a factor on the points.
 * At the end of a level the robot stops, waits for the player or goes on, and leaves flags that
 * shape the next level. The round is fixed when the handler is made, so each round needs its own.
 */
#include "events/championsclash/ChampionsClashRobotHandlerOpponent.h"

#include <algorithm>

namespace events {

using namespace ChampionsClashRobotConfig;

ChampionsClashRobotHandlerOpponent::ChampionsClashRobotHandlerOpponent(IChampionsClashRobotContext& context,
                                                                       std::string robotId)
    : ChampionsClashRobotHandler(context, std::move(robotId)),
      m_round(context.CurrentRound()),
      m_lastTrackTime(context.CurTime()),
      m_lastPlayerScore(PlayerScore()),
      m_lastRobotScore(RobotScore()),
      m_curveType(DrawInt(0, 2)) {
  // A rate of 0 or less counts as not known; taken as it is, it would wipe out the points of each
  // step.
  const float winRate = ChampionsClashData::Instance().analysisData->winRate;
  m_winRateCoeff = winRate > 0 ? winRate : 1;
}

ChampionsClashRobotHandlerOpponent::Phase ChampionsClashRobotHandlerOpponent::GetR3Phase() const {
  const auto strategy = GetRoundStrategyConfig(m_round);
  const float elapsed = ElapsedSec();
  // The ends must rise, as the first one not yet reached decides. With 150, 300 and 480, second
  // 300 already belongs to Suspense.
  return elapsed < float(strategy.pressure_end)   ? Phase::Pressure
         : elapsed < float(strategy.adjust_end)   ? Phase::Adjust
         : elapsed < float(strategy.suspense_end) ? Phase::Suspense
                                                  : Phase::Endgame;
}

// Draws anew on each call, so two callers may work with different plans. ShouldStop goes by the
// fixed TargetLevel instead.
int ChampionsClashRobotHandlerOpponent::DrawTargetLevels() {
  const auto ability = GetAbilityConfig();
  return DrawInt(ability.target_levels_lo, ability.target_levels_hi);
}

// ---------------------------------------------------------------- pace

float ChampionsClashRobotHandlerOpponent::GetActualInterval(float interval, float speedModifier) {
  const auto global = GetGlobalConfig();
  // The factors multiply: 4 seconds with a modifier of 1.5 and a curve of 0.9 give 5.4 before the
  // jitter.
  return interval * speedModifier * GetCurveFactor() *
         Draw(global.interval_jitter_lo, global.interval_jitter_hi);
}

float ChampionsClashRobotHandlerOpponent::GetCurveFactor() {
  const float progress =
      std::clamp(ElapsedSec() / float(std::max(GetGlobalConfig().activity_duration_sec, 1)), 0.0f, 1.0f);
  // Halfway through the stage both curves cross at 1.0; they run from 0.9 to 1.1 and from 1.1 to
  // 0.9.
  if (m_curveType == 0) return 0.9f + 0.2f * progress;
  if (m_curveType == 1) return 1.1f - 0.2f * progress;
  return Draw(0.95f, 1.05f);
}

// The first rule that applies wins: warm-up, hurry, a stalled player, then the gap. Hurry stands
// before the stall, so a robot short of time doesn't slow down for a player who is stuck.
float ChampionsClashRobotHandlerOpponent::GetSpeedModifier() {
  const auto global = GetGlobalConfig();
  const float gap = CalcGapRatio();
  const bool isWarmup =
      ElapsedSec() < float(global.warmup_sec) || Robot().ExecuteData().completedSteps < global.warmup_steps;
  if (isWarmup) return Draw(0.95f, 1.05f);
  if (const float rush = GetRushModifier(); rush > 0) {
    if (!IsFinalEndgame()) return rush;
    // In the last phase of the final, hurry must not spoil a close finish. A clear lead drops it;
    // otherwise the modifier gets a lower limit by the gap: a rush of 0.65 becomes 0.9 when he
    // leads by 0.05, but stays 0.65 when he is 0.2 behind.
    if (gap >= 0.15f) return GetR3Modifier(gap);
    return std::max(rush, gap >= 0 ? 0.9f : gap >= -0.1f ? 0.75f : 0.6f);
  }
  const float stalled = float(m_context.GetSelfPlayer().GetStallSec());
  if (stalled >= float(global.player_stall_sec)) {
    if (const float stall = GetStallModifier(stalled); stall > 0) return stall;
  }
  return IsFinal() ? GetR3Modifier(gap) : GetFollowModifier(gap);
}

// He is behind his plan of levels.
float ChampionsClashRobotHandlerOpponent::GetRushModifier() {
  const auto opponent = GetOpponentConfig();
  const auto ability = GetAbilityConfig();
  const int target = DrawTargetLevels(), left = std::max(0, target - CompletedLevel());
  const float elapsed = ElapsedSec() / float(std::max(GetGlobalConfig().activity_duration_sec, 1));
  // Compares the share of levels won with the share of time gone. With 3 of 8 levels at half time
  // and an allowed lag of 0.1, 0.375 is below 0.4, so he hurries.
  if (target > 0 && float(CompletedLevel()) / float(target) < elapsed - opponent.rush_progress_gap) {
    return Draw(0.65f, 0.8f);
  }
  const float needed = float(ability.level_time_lo * left);
  if (RemainingSec() * opponent.rush_time_factor < needed) {
    // The less time there is for what is needed, the faster he gets: 24 seconds for a level of 30
    // give 0.8 * 0.85 = 0.68.
    return std::clamp(RemainingSec() / std::max(needed, 1.0f) * 0.85f, 0.5f, 0.85f);
  }
  if (left < 1 || RemainingSec() >= float(opponent.rush_urgent_sec)) return 0;
  const float each = float(ability.level_time_lo) / float(std::max(ability.target_levels_lo, 1));
  return std::clamp(each * 0.7f, 0.35f, 0.9f);
}

// The player has lost a level, and scores nothing until he wins one.
float ChampionsClashRobotHandlerOpponent::GetStallModifier(float seconds) {
  const auto opponent = GetOpponentConfig();
  // Tested first, so a very long stall slows him this much in the final too. Below that limit the
  // final slows him less than the other rounds do, and least in its first phase.
  if (seconds >= float(opponent.stall_extreme_sec)) return Draw(5, 10);
  const bool isShort = seconds < float(opponent.stall_short_sec);
  if (!IsFinal()) return isShort ? Draw(1.8f, 2.5f) : Draw(2.5f, 3.5f);
  if (GetR3Phase() == Phase::Pressure) return isShort ? Draw(1, 1.3f) : Draw(1.3f, 1.8f);
  return isShort ? Draw(1.3f, 1.8f) : Draw(1.8f, 2.5f);
}

float ChampionsClashRobotHandlerOpponent::GetFollowModifier(float gap) {
  const auto strategy = GetRoundStrategyConfig(m_round);
  const bool isFirst = m_round == 1;
  if (gap >= (isFirst ? 0.1f : 0.12f)) return Draw(2, 3);
  if (gap >= (isFirst ? 0 : 0.02f)) return Draw(1.5f, 2);
  if (gap >= strategy.follow_zone_hi) return isFirst ? Draw(1.1f, 1.3f) : Draw(1.08f, 1.22f);
  if (gap >= strategy.follow_zone_lo) return Draw(0.95f, 1.05f);
  return Draw(0.9f, isFirst ? 0.98f : 0.97f);
}

float ChampionsClashRobotHandlerOpponent::GetR3Modifier(float gap) {
  switch (GetR3Phase()) {
    case Phase::Pressure:
      return gap < 0.15f ? Draw(0.7f, 0.85f) : Draw(0.85f, 1);
    case Phase::Adjust:
      if (gap > 0.25f) return Draw(1.3f, 1.6f);
      if (gap >= 0.1f) {
        const Gains gains = TrackGains();
        // Multiplying by the last modifier turns the robot's gain into what an even pace would
        // have brought. At 0.8 a gain of 100 counts as 80, so a player who gained 90 is the
        // quicker one and the robot hardly slows down.
        const bool isPlayerAccelerating = m_prevSpeedModifier * gains.robot < gains.player;
        return isPlayerAccelerating ? Draw(0.9f, 1.05f) : Draw(1.05f, 1.2f);
      }
      return gap >= -0.1f ? Draw(0.95f, 1.1f) : gap >= -0.25f ? Draw(0.8f, 0.95f) : Draw(0.7f, 0.85f);
    case Phase::Suspense:
      return GetR3SuspenseModifier(gap);
    case Phase::Endgame:
      return gap >= 0.08f ? Draw(1.4f, 2.2f) : gap >= -0.08f ? Draw(0.95f, 1.05f) : Draw(0.75f, 0.9f);
  }
  return 1;
}

float ChampionsClashRobotHandlerOpponent::GetR3SuspenseModifier(float gap) {
  const float close = GetRoundStrategyConfig(m_round).suspense_lock_threshold;
  if (gap >= close) return Draw(1.2f, 1.5f);
  if (gap < -close) return Draw(0.75f, 0.9f);
  const auto opponent = GetOpponentConfig();
  const Gains gains = TrackGains();
  // Inside the threshold the recent gains decide. With factors 1.2 and 0.8 and a player's gain of
  // 100, a robot's gain of 130 slows him a little and 70 speeds him up. When neither has gained,
  // both comparisons fail and the pace stays even.
  if (opponent.robot_gain_high_factor * gains.player < gains.robot) return Draw(1.03f, 1.08f);
  if (opponent.robot_gain_low_factor * gains.player > gains.robot) return Draw(0.92f, 0.97f);
  return Draw(0.98f, 1.02f);
}

ChampionsClashRobotHandlerOpponent::Gains ChampionsClashRobotHandlerOpponent::TrackGains() {
  const Gains gains{float(PlayerScore() - m_lastPlayerScore), float(RobotScore() - m_lastRobotScore)};
  // The start of the comparison moves on only after the gains have been read. With an interval of
  // 30, a call after 20 seconds covers those 20, and one after 35 covers 35 and starts over. As
  // not every pace rule calls this, the span can be much longer.
  if (m_context.CurTime() - m_lastTrackTime >= GetOpponentConfig().track_interval) {
    m_lastTrackTime = m_context.CurTime();
    m_lastPlayerScore = PlayerScore();
    m_lastRobotScore = RobotScore();
  }
  return gains;
}

// ---------------------------------------------------------------- ability

float ChampionsClashRobotHandlerOpponent::GetAbility() {
  const auto tier = GetTierConfig();
  const auto strategy = GetRoundStrategyConfig(m_round);
  const float lo = tier.ability_lo, hi = tier.ability_hi, middle = (lo + hi) / 2;
  const float difficulty = strategy.round_diff_coeff;
  if (m_minScoreMode) return lo;
  if (ChampionsRobotAbilityBiasType(strategy.ability_bias) != ChampionsRobotAbilityBiasType::Phased) {
    // The coefficient widens the range on one side only: 0.8 to 1.2 becomes 0.8 to 1.32 with 1.1,
    // and 0.72 to 1.2 with 0.9.
    return Draw(std::min(lo, lo * difficulty), std::max(hi, hi * difficulty));
  }
  const float gap = CalcGapRatio();
  switch (GetR3Phase()) {
    case Phase::Pressure:
      return Draw(middle, hi) * difficulty;
    case Phase::Adjust:
      return (gap > 0 ? Draw(lo, middle) : Draw(middle, 0.9f * hi)) * difficulty;
    case Phase::Suspense: {
      // For 0.8 to 1.2 and a range of 0.25, half is 0.1 and the draw lies between 0.9 and 1.1.
      const float half = (hi - lo) * GetOpponentConfig().ability_suspense_range;
      return Draw(middle - half, middle + half) * difficulty;
    }
    case Phase::Endgame:
      break;
  }
  // Pulls the scores together at the end. With 0.8 to 1.2 a leading robot draws 0.8 to 0.92, one
  // behind 1.0 to 1.14, and one close by 0.92 to 1.0.
  if (gap > 0.08f) return Draw(lo, 1.15f * lo) * difficulty;
  if (gap < -0.08f) return Draw(middle, 0.95f * hi) * difficulty;
  return Draw(0.92f * middle, middle) * difficulty;
}

// ---------------------------------------------------------------- between levels

// Without the time to wait, he plays as badly as he can.
bool ChampionsClashRobotHandlerOpponent::TryWaitForPlayer() {
  const bool isTooFar = CalcGapRatio() > GetGlobalConfig().robot_lead_stuck_threshold;
  float seconds = 0;
  const bool isWaiting = isTooFar && TryCalcStuckTime(seconds);
  if (isWaiting) {
    EnterStuckWait(seconds);
  } else {
    // Holds for the levels that follow until this is asked again, and is cleared once the lead is
    // small enough. A wait leaves it as it was.
    m_minScoreMode = isTooFar;
  }
  return isWaiting;
}

void ChampionsClashRobotHandlerOpponent::OnLevelFinished() {
  Robot().CompleteLevel(m_round);
  if (ShouldStop()) return EnterCompleted();
  if (TryWaitForPlayer()) return;
  CheckLevelFeasibility();
  // The flag is read and cleared at once, so it skips one pause only.
  std::exchange(m_skipTransition, false) ? EnterPlayLevel() : EnterLevelTransition();
}

void ChampionsClashRobotHandlerOpponent::OnStuckWaitFinished() {
  // Taken back before the question, because another wait sets it again and sends its own event.
  // Otherwise the event goes out below, once the pause has begun.
  Robot().SetStall(false);
  if (TryWaitForPlayer()) return;
  EnterLevelTransition();
  core::EventDispatcher::Notify(event::OnChampionsClashOpponentStallChanged);
}

// When time is short, he leaves out the pause, and a step or two.
void ChampionsClashRobotHandlerOpponent::CheckLevelFeasibility() {
  const int left = std::max(0, DrawTargetLevels() - CompletedLevel());
  const bool isWinning = IsFinalEndgame() && CalcGapRatio() > 0.1f;
  // With 3 levels of 30 seconds left to win and 80 seconds to go, he hurries. A clear lead at the
  // end of the final makes that needless.
  m_skipTransition = !isWinning && RemainingSec() < float(left * GetAbilityConfig().level_time_lo);
  m_reduceStepsBy = m_skipTransition ? DrawInt(1, 2) : 0;
}

int ChampionsClashRobotHandlerOpponent::AdjustLevelSteps(int steps, int stepLo) {
  // Used up by one level. 22 steps less 2 are 20, but never fewer than stepLo.
  const int less = std::exchange(m_reduceStepsBy, 0);
  return less < 1 ? steps : std::max(steps - less, stepLo);
}

bool ChampionsClashRobotHandlerOpponent::ShouldStop() {
  if (RemainingSec() <= 0) return true;
  if (CompletedLevel() < TargetLevel()) return false;
  // In rounds 1 and 2 he stops as soon as his target is reached. In the final he plays on until
  // the end is near or the player has been stuck for too long.
  return !IsFinal() || RemainingSec() < float(GetGlobalConfig().idle_stop_threshold) ||
         m_context.GetSelfPlayer().GetStallSec() > GetOpponentConfig().player_stall_stop_sec;
}

}  // namespace events

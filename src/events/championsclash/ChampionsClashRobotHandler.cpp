/*
 * Moves one simulated player through a stage by the clock. Execute reads the state stored with him
 * and either scores one step or enters the next state: a pause, then a level with a drawn number
 * of steps, then whatever the subclass decides at the end of the level. The subclass also sets the
 * pace and says when to stop. The random generator, the recent scores and the current factors
 * belong to the handler and not to the stored state, so a new handler starts them afresh. The
 * escort subclass steers two such players by the gap between their scores.
 */
#include "events/championsclash/ChampionsClashRobotHandler.h"

#include <algorithm>

#include "core/utils/Numbers.h"

namespace events {

using core::Utils::RoundToInt;
using namespace ChampionsClashRobotConfig;

// The seed mixes the id with the end of the round, so robots of one round draw differently, while
// a handler made again for the same robot and round repeats its draws from the start. The hash
// must read RobotId, as robotId has been moved from by then; RobotId is declared before m_rng and
// is therefore ready.
ChampionsClashRobotHandler::ChampionsClashRobotHandler(IChampionsClashRobotContext& context,
                                                       std::string robotId)
    : RobotId(std::move(robotId)),
      m_context(context),
      m_rng(uint32_t(std::hash<std::string>()(RobotId) ^ uint64_t(context.RoundEndTime()))) {}

// At most one step in each call: what an absence has left out is made up for by the event.
void ChampionsClashRobotHandler::Execute() {
  const int64_t now = m_context.CurTime();
  if (now >= m_context.RoundEndTime()) return;
  const ChampionsClashPlayer robot = Robot();
  ChampionsClashRobotExecuteData& state = robot.ExecuteData();
  // The cast drops the fraction: a pause of 2.9 seconds is over after 2. A level doesn't go by
  // this but by its steps.
  const bool isOver = now >= state.stageStartTime + int64_t(state.stageDuration);
  switch (state.Stage()) {
    case Stage::None:
      return EnterLevelTransition();
    case Stage::PlayLevel:
      // Tested before the step, so the last step of a level and its end fall in two different
      // calls. A level with 0 steps ends here without scoring.
      if (state.completedSteps >= state.totalSteps) return OnLevelFinished();
      if (now >= state.nextStepTime) ExecuteStep(state);
      return;
    case Stage::LevelTransition:
      // Asked again after the pause, since the time may have run out meanwhile.
      if (isOver) ShouldStop() ? EnterCompleted() : EnterPlayLevel();
      return;
    case Stage::StuckWait:
      if (isOver) OnStuckWaitFinished();
      return;
    case Stage::Completed:
      return;
  }
}

// ---------------------------------------------------------------- a level

void ChampionsClashRobotHandler::EnterPlayLevel() {
  const ChampionsClashPlayer robot = Robot();
  const auto attributes = GetLevelAttrData(robot.GetRunningLevel(m_context.CurrentRound()));
  const auto ability = GetAbilityConfig();
  // With a range of 18 to 24, a draw of 20 and a step_ratio of 1.1, the level gets 22 steps before
  // the subclass adjusts them.
  const int drawn = m_minScoreMode ? attributes.step_lo : DrawInt(attributes.step_lo, attributes.step_hi);
  const int steps =
      AdjustLevelSteps(RoundToInt(GetTierConfig().step_ratio * float(drawn)), attributes.step_lo);
  const float usualTime = m_minScoreMode ? 0 : attributes.time_ratio * float(ability.avg_level_time);
  // The upper bound is applied last and wins if the two are ever the wrong way round. In the mode
  // for few points usualTime is 0, which this lifts to level_time_lo.
  const float time =
      std::min(std::max(usualTime, float(ability.level_time_lo)), float(ability.level_time_hi));
  const float interval = GetActualInterval(steps >= 1 ? time / float(steps) : 0, GetSpeedModifier());

  ChampionsClashRobotExecuteData& state = robot.ExecuteData();
  state.Enter(Stage::PlayLevel, m_context.CurTime(), time);
  state.levelAttrId = attributes.id;
  state.totalSteps = steps;
  state.nextStepTime = m_context.CurTime() + int64_t(interval);
}

void ChampionsClashRobotHandler::ExecuteStep(ChampionsClashRobotExecuteData& state) {
  // Only the base score is drawn here; ability, difficulty and the player's win rate are
  // multiplied in below.
  const int effect = RollEffectScore(GetLevelEffectConfig(state.levelAttrId));
  // Asked before the points are added, so the pace goes by the gap as it was before this step.
  // While the call runs, m_prevSpeedModifier still holds the value of the step before, which the
  // opponent's pace in the final relies on.
  m_prevSpeedModifier = GetSpeedModifier();
  const int difficulty = GetLevelAttrConfig(state.levelAttrId).diff_mult;
  int points = RoundToInt(GetAbility() * float(effect) * float(difficulty) * m_winRateCoeff);
  // A base score of 10 with ability 1.2 and difficulty 2 gives 24, cut to 20. A base score of 7
  // gives 17 and stays so.
  if (effect % 5 == 0) points = points / 5 * 5;  // as those of a real player
  m_context.AddRobotScore(RobotId, points);

  // Taken from the stored length and not from the last interval, so modifiers don't pile up from
  // step to step. totalSteps is at least 1 here, as Execute ends a level without steps first.
  const float interval = state.stageDuration / float(state.totalSteps);
  ++state.completedSteps;
  state.levelScore += points;
  state.settledScore += points;
  state.nextStepTime = m_context.CurTime() + int64_t(GetActualInterval(interval, m_prevSpeedModifier));
  state.lastExecuteTime = m_context.CurTime();
}

int ChampionsClashRobotHandler::RollEffectScore(const ChampionsClashRobotLevelEffectData& effects) {
  const std::vector<ChampionsRobotEffectConfig> ranges = effects.GetEffectConfigs();
  int total = effects.no_effect_weight;
  for (const ChampionsRobotEffectConfig& range : ranges) total += range.weight;
  if (total <= 0) return 0;
  // Weights lie side by side, those without effect first. With no_effect_weight 10 and the ranges
  // 60 and 30, the draw is 0 to 99; 75 becomes 65, then 5 after the first range, then -25, so the
  // second range is hit.
  int score = 0, drawn = DrawInt(0, total - 1) - effects.no_effect_weight;
  for (size_t i = 0; drawn >= 0 && i < ranges.size(); ++i) {
    drawn -= ranges[i].weight;
    if (drawn < 0) score = ApplyHighScoreGuard(DrawInt(ranges[i].scoreLo, ranges[i].scoreHi));
  }
  // Added after the guard has looked, so a score is compared with earlier ones only. It is kept as
  // cut, and zeros count as steps too.
  m_recentBaseScores.push_back(score);
  while (int(m_recentBaseScores.size()) > std::max(0, GetGlobalConfig().high_score_step)) {
    m_recentBaseScores.pop_front();
  }
  return score;
}

// Nobody is as lucky twice in a row.
int ChampionsClashRobotHandler::ApplyHighScoreGuard(int score) {
  const auto global = GetGlobalConfig();
  const int high = global.high_score_threshold;
  if (high < 1 || score < high) return score;
  // With a threshold of 20 and a ratio of 0.5, a 30 that follows a 25 still in the list becomes
  // 15.
  const bool hadOne = std::ranges::any_of(m_recentBaseScores, [high](int recent) { return recent >= high; });
  return hadOne ? RoundToInt(global.high_score_ratio * float(score)) : score;
}

// ---------------------------------------------------------------- between levels

void ChampionsClashRobotHandler::EnterLevelTransition() {
  const auto global = GetGlobalConfig();
  const float seconds = Draw(global.transition_wait_lo, global.transition_wait_hi);
  Robot().ExecuteData().Enter(Stage::LevelTransition, m_context.CurTime(), seconds);
}

void ChampionsClashRobotHandler::EnterStuckWait(float seconds) {
  ChampionsClashPlayer robot = Robot();
  robot.ExecuteData().Enter(Stage::StuckWait, m_context.CurTime(), seconds);
  robot.SetStall(true);
  // Comes last, so whoever reads the robot on this event finds the wait and the stall already set.
  core::EventDispatcher::Notify(event::OnChampionsClashOpponentStallChanged);
}

void ChampionsClashRobotHandler::EnterCompleted() {
  Robot().ExecuteData().Enter(Stage::Completed, m_context.CurTime());
}

// Reckons with the shortest time for each level still to win. With 2 levels of 30 seconds left,
// 120 seconds or more allow the long wait; with 80 left, a drawn wait of up to 20 passes and a
// longer one fails. seconds is written even when the answer is false.
bool ChampionsClashRobotHandler::TryCalcStuckTime(float& seconds) {
  constexpr float kLongWait = 60, kShortWait = 15;
  const float needed =
      float(GetAbilityConfig().level_time_lo * std::max(0, TargetLevel() - CompletedLevel()));
  const bool hasTime = RemainingSec() >= needed + kLongWait;
  seconds = hasTime ? kLongWait : Draw(kShortWait, 2 * kShortWait);
  return RemainingSec() >= seconds + needed;
}

float ChampionsClashRobotHandler::CalcGapRatio() const {
  // 120 against 100 gives 0.2. The 1 avoids a division by zero, so against a player without points
  // the ratio is the robot's whole score.
  const int player = PlayerScore();
  return float(RobotScore() - player) / float(std::max(player, 1));
}

// Counted back from the end of the round, so it is right only while activity_duration_sec matches
// the real length: 600 with 150 left gives 450.
float ChampionsClashRobotHandler::ElapsedSec() const {
  return float(GetGlobalConfig().activity_duration_sec) - RemainingSec();
}

// ---------------------------------------------------------------- two of them against each other

ChampionsClashRobotHandlerEscort::ChampionsClashRobotHandlerEscort(IChampionsClashRobotContext& context,
                                                                   std::string robotId,
                                                                   std::string pairedRobotId,
                                                                   bool isPresetWinner)
    : ChampionsClashRobotHandler(context, std::move(robotId)),
      m_pairedRobotId(std::move(pairedRobotId)),
      m_isPresetWinner(isPresetWinner) {
  const auto tier = GetTierConfig();
  // The two start in separate halves of the tier: with 0.8 to 1.2 the winner draws from 1.0 to
  // 1.2, the other from 0.8 to 1.0.
  const float middle = (tier.ability_lo + tier.ability_hi) / 2;
  m_currentAbility = isPresetWinner ? Draw(middle, tier.ability_hi) : Draw(tier.ability_lo, middle);
}

float ChampionsClashRobotHandlerEscort::GetActualInterval(float interval, float /*speedModifier*/) {
  const auto escort = GetEscortConfig();
  return Draw(escort.escort_interval_jitter_lo, escort.escort_interval_jitter_hi) * interval;
}

void ChampionsClashRobotHandlerEscort::OnLevelFinished() {
  // Must come first, as ShouldStop counts the completed levels.
  Robot().CompleteLevel(m_context.CurrentRound());
  if (ShouldStop()) return EnterCompleted();
  CheckGap();
  EnterLevelTransition();
}

// Neither runs away from the other, and late in the stage the right one is in front.
void ChampionsClashRobotHandlerEscort::CheckGap() {
  const auto escort = GetEscortConfig();
  const auto tier = GetTierConfig();
  const int own = RobotScore();
  const int other = m_context.GetPlayer(m_pairedRobotId).GetScore(m_context.CurrentRound());
  // Measured against the higher score, unlike CalcGapRatio: 300 and 200 give 0.33 for both robots,
  // so each handler judges the same gap.
  const float gap = float(std::abs(own - other)) / float(std::max({own, other, 1}));
  if (gap > escort.escort_gap_max) m_currentAbility = own > other ? tier.ability_lo : tier.ability_hi;

  const float endgame = escort.escort_endgame_start * float(GetGlobalConfig().activity_duration_sec);
  const bool isWrong = m_isPresetWinner ? own < other : own > other;
  // From here on the preset result outweighs the choice made above. It is left alone only while
  // the right one leads by at least the margin.
  if (ElapsedSec() < endgame || (!isWrong && gap >= escort.escort_endgame_margin)) return;
  m_currentAbility = m_isPresetWinner ? tier.ability_hi : tier.ability_lo;
}

bool ChampionsClashRobotHandlerEscort::ShouldStop() {
  if (RemainingSec() <= 0) return true;
  return CompletedLevel() >= TargetLevel() && RemainingSec() < float(GetGlobalConfig().idle_stop_threshold);
}

}  // namespace events

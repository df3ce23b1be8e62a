// The simulated players: they play while the game runs, and make up for the time in which it didn't.
#include "core/utils/Numbers.h"
#include "core/utils/Random.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/championsclash/ChampionsClashRobotHandlerOpponent.h"
#include "level/LevelManager.h"
#include "player/User.h"

namespace events {

using namespace ChampionsClashRobotConfig;
using core::Utils::RoundToInt;

// ChampionsClashPlayer stamps gains and stalls with this same clock in seconds, so those times can
// be compared with the ends of stages.
int64_t ChampionsClashActivityManager::CurTime() const {
  return player::User::Instance().LongAppTimeSeconds();
}

// ---------------------------------------------------------------- scores

int ChampionsClashActivityManager::GetCurrentMultiplier() const {
  return boosters::BuffSystemManager::GetFinalCollectCount(*this, 1).magnification;
}

void ChampionsClashActivityManager::AddSelfScore(int score) {
  // What comes in once the level is won is also summed in m_bonus, whether or not a stage takes
  // the score.
  if (level::LevelManager::Instance().State == board::CurLevelState::Win) m_bonus += score;
  if (ChampionsClashPlayer self = GetSelfAndOtherPlayer(CurStage()).self) self.AddScore(CurStage(), score);
}

void ChampionsClashActivityManager::AddRobotScore(const std::string& id, int score) {
  ChampionsClashPlayer robot = GetPlayer(id);
  if (score < 1 || !robot) return;
  // Callers pass the plain score; multiplying it before the call would count the multiplier twice.
  const int gain = score * GetRobotScoreMultiplier(robot);
  robot.AddScore(CurStage(), gain);
  if (robot.IsOpponent(CurStage())) m_scores.AddOtherScoreEntry(gain);
}

// What doubles the player's scores doubles his, too. Levels that count for more come to each in their own order.
int ChampionsClashActivityManager::GetRobotScoreMultiplier(const ChampionsClashPlayer& robot) const {
  // The last digit decides: level 25 counts threefold, level 29 fivefold. Past the last level
  // GetRunningLevel gives 3 or 4, which count once.
  const int level = robot.GetRunningLevel(CurStage()) % 10;
  const int ofLevel = level == 5 ? 3 : level == 9 ? 5 : 1;
  const int ofPlayersLevel = std::max(1, boosters::BuffSystemManager::MagnificationOfLevel());
  // The magnification of the player's own level is divided out, as the robot has that of its own
  // level. With a current multiplier of 6 and 3 from the player's level, 2 remains, and a robot at
  // level 25 gets 3 * 2 = 6.
  return ofLevel * (GetCurrentMultiplier() / ofPlayersLevel);
}

// ---------------------------------------------------------------- while the game runs

void ChampionsClashActivityManager::ExecuteRobots() {
  if (!IsActivityRunning()) return;
  // A new run begins at stage 1 like the one before, so the stage alone may not show the change;
  // the robots' new ids do.
  const auto isGone = [this](const auto& robot) { return !GetPlayer(robot->RobotId); };
  if (m_robotsStage != CurStage() || m_robots.empty() || std::ranges::any_of(m_robots, isGone))
    CreateRobots();
  for (const auto& robot : m_robots) engine::Guarded("a robot", [&] { robot->Execute(); });
}

// The player's pair gets one handler, for the opponent, and every other full pair gets two, which
// know each other's id. Stage 1 thus has up to 1 + 6 handlers, the last stage one.
void ChampionsClashActivityManager::CreateRobots() {
  m_robots.clear();
  m_robotsStage = CurStage();
  const auto [first, last] = GetStagePositions(CurStage());
  for (int position = first; position < last; position += 2) {
    const ChampionsClashPlayer a = GetPlayerAt(position), b = GetPlayerAt(position + 1);
    if (!a || !b) continue;
    if (a.IsSelf()) {
      m_robots.push_back(std::make_unique<ChampionsClashRobotHandlerOpponent>(*this, b.PlayerId()));
      continue;
    }
    // The two expectations are drawn separately and may agree. If both or neither are to win, b is
    // taken, so each pair has exactly one winner.
    const bool isFirstWinner = a.IsExpectWin(CurStage()) && !b.IsExpectWin(CurStage());
    const auto add = [this](const ChampionsClashPlayer& one, const ChampionsClashPlayer& other,
                            bool isWinner) {
      m_robots.push_back(std::make_unique<ChampionsClashRobotHandlerEscort>(*this, one.PlayerId(),
                                                                            other.PlayerId(), isWinner));
    };
    add(a, b, isFirstWinner);
    add(b, a, !isFirstWinner);
  }
}

// ---------------------------------------------------------------- while it was closed

void ChampionsClashActivityManager::CatchUp(int64_t until) {
  for (const auto& robot : Data().robots.List()) CatchUp(GetPlayer(robot->id), until);
}

// Scores what the steps that he would have made bring on average.
void ChampionsClashActivityManager::CatchUp(const ChampionsClashPlayer& robot, int64_t until) {
  const int stage = CurStage();
  // Robots that dropped out in an earlier stage have position 0 in this one and gain nothing more.
  if (!robot || robot.GetPosition(stage) == 0) return;
  const bool isOpponent = robot.IsOpponent(stage);
  // Before the final the player's opponent stops at its target level; in the final it goes on
  // scoring.
  if (isOpponent && stage < FinalStage && robot.GetCompletedLevel(stage) >= robot.GetTargetLevel(stage))
    return;

  ChampionsClashRobotExecuteData& state = robot.ExecuteData();
  const auto global = GetGlobalConfig();
  // Settle leaves lastExecuteTime at 0, and then the start of the stage counts: with an end at
  // 10000 and a duration of 3600 that is 6400.
  const int64_t from = std::max(state.lastExecuteTime.Get(), RoundEndTime() - global.activity_duration_sec);
  // Also keeps the divisor below above zero.
  if (from >= until || from >= RoundEndTime()) return;
  const auto attributes = GetLevelAttrConfig(state.levelAttrId);
  // The share of the remaining time that has passed: from 6400 until 8200 with an end at 10000
  // gives 1800 / 3600 = 0.5, so 10 of 20 steps are made.
  const float passed = std::min(float(until - from) / float(RoundEndTime() - from), 1.0f);
  const int steps = state.Stage() == ChampionsClashRobotStageType::PlayLevel
                        ? state.totalSteps - state.completedSteps
                        : core::Utils::RandomRange(attributes.step_lo, attributes.step_hi);
  const int made = RoundToInt(passed * float(steps));

  const auto tier = GetTierConfig();
  const float winRate = Data().analysisData->winRate, middle = (tier.ability_lo + tier.ability_hi) / 2;
  // The opponent follows the player's win rate, where 0 counts as 1. The others lie halfway
  // between the middle and one end of the tier: with 0.8 to 1.2 that is 1.1 for an expected winner
  // and 0.9 for the rest.
  const float ability = isOpponent
                            ? middle * (winRate > 0 ? winRate : 1)
                            : (middle + (robot.IsExpectWin(stage) ? tier.ability_hi : tier.ability_lo)) / 2;
  const int usualSteps = std::max(1, (attributes.step_lo + attributes.step_hi) / 2);
  const float each = float(attributes.expected_level_score) / float(usualSteps);
  // With 100 points expected for a level of 20 usual steps each step brings 5, so 10 steps at an
  // ability of 1.1 make 55.
  const int score = RoundToInt(ability * each * float(made));
  // Returns with the state untouched, so this stretch of time is counted again in the next call.
  if (score < 1) return;
  AddRobotScore(robot.PlayerId(), score);
  state.completedSteps += made;
  // Both sums take the plain score, before the multiplier of AddRobotScore, and grow alike, so the
  // part still to be settled stays the same.
  state.levelScore += score;
  state.settledScore += score;
  state.nextStepTime = until + 1;
  state.lastExecuteTime = until;
  // CompleteLevel isn't const, hence the copy; it shares the stored champion, so the level is
  // counted there.
  if (state.completedSteps >= state.totalSteps) ChampionsClashPlayer(robot).CompleteLevel(stage);
}

}  // namespace events

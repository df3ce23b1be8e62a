// How strong the opponent is: a level for each stage, adapted once each time that the event opens.
#include "events/tennisduel/TennisDuelManager.h"

namespace events {

using player::User;

namespace {

// There is one bound for each stage, so a higher MaxStage needs more entries in both lists.
constexpr int kStages = TennisDuelManager::MaxStage, kLowest[] = {0, 1, 2}, kHighest[] = {4, 5, 6};
constexpr int kLongAgo = 3;  // openings since the player's last duel

std::vector<int> Levels() {
  std::vector<int> levels = User::Instance().TennisDuel_StageDifficultyList.Get();
  // A short list is filled up with zeros, so the first three places can be read: {1} becomes {1,
  // 0, 0}. A longer one keeps its length.
  levels.resize(size_t(std::max(kStages, int(levels.size()))));
  return levels;
}

}  // namespace

// Each stage stops at its own bounds: {4, 4, 6} raised by 1 gives {4, 5, 6}.
void TennisDuelManager::ChangeAllDifficultyStages(int by) {
  std::vector<int> levels = Levels();
  for (size_t stage = 0; stage < size_t(kStages); ++stage)
    levels[stage] = std::clamp(levels[stage] + by, kLowest[stage], kHighest[stage]);
  User::Instance().TennisDuel_StageDifficultyList = levels;
}

void TennisDuelManager::InitDifficulty() {
  User& user = User::Instance();
  // Each duel comes through here, but only the first after OnNewRun changes the levels.
  if (user.TennisDuel_CurRoundDifficultyAlreadySet) return;
  user.TennisDuel_CurRoundDifficultyAlreadySet = true;
  const TennisDuelRuleConfig& rules = Data().rule_config;
  const int opened = user.TennisDuel_PersonalEventLoop;
  // Loop 10 after a last duel in loop 6 is long ago, after one in loop 7 it isn't.
  const bool isLongAgo = user.TennisDuel_EventLoop - user.TennisDuel_LastPlayEventLoop > kLongAgo;
  const bool isPerStage = rules.adjustment_scope == 1;
  if (!rules.enable_adjustment || (isPerStage && opened <= 1)) {
    user.TennisDuel_StageDifficultyList = std::vector<int>(kLowest, kLowest + kStages);
  } else if (isPerStage) {
    const int won = user.TennisDuel_LastWinStage;
    // The stage won counts from 0. Below 1 all levels go down by one, 1 leaves them as they are,
    // and 2 raises them.
    if (isLongAgo || won < 1) return ChangeAllDifficultyStages(-1);
    if (won == kStages - 1) ChangeAllDifficultyStages(1);
  } else {
    std::vector<int> levels = Levels();
    // Only the first place is used when one level serves all courts.
    levels[0] = rules.adjustment_scope != 0     ? 1
                : opened < 3 || isLongAgo       ? 0
                : user.TennisDuel_IsLastLoopWin ? 2
                                                : 1;
    user.TennisDuel_StageDifficultyList = levels;
  }
}

void TennisDuelManager::InitLeadingValue() {
  InitDifficulty();
  User& user = User::Instance();
  const TennisDuelRuleConfig& rules = Data().rule_config;
  const bool isOneForAll = rules.enable_adjustment && rules.adjustment_scope != 1;
  // Stage() counts from 1 and the list from 0. A duel alone reads the third place, unless one
  // level serves all.
  const int level = Levels()[isOneForAll ? 0 : size_t(Stage()) - 1];
  user.TennisDuel_CurrentLevel = level;

  TennisDuelRobotBaseInfo& robot = Robot();
  // Cleared before the search, so that a level without settings doesn't keep the pace of the duel
  // before. Begin stores the result through PlanNextGain.
  robot.RobotRefreshTimeRange.Clear();
  robot.RobotRefreshScoreRange.Clear();
  robot.RobotRefreshScoreScale.Clear();
  const TennisDuelRobotConfig* config =
      Data().difficulty_config->difficulty_levels.Find(std::to_string(level));
  // With -1 the share in PlanNextGain is 1, and the old ratios left in place are not read.
  user.TennisDuel_LeadingValue = config ? config->robot_leading_value.Get() : -1;
  if (!config) return;  // the usual pace
  user.TennisDuel_FastRatio = config->robot_adjust_ratio->fast_multiplier.Get();
  user.TennisDuel_SlowRatio = config->robot_adjust_ratio->slow_multiplier.Get();
  for (int seconds : config->robot_speed) robot.RobotRefreshTimeRange.Add(seconds);
  for (int score : config->robot_score_range) robot.RobotRefreshScoreRange.Add(score);
  for (float ratio : config->robot_score_ratio) robot.RobotRefreshScoreScale.Add(ratio);
}

}  // namespace events

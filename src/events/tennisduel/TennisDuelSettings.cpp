#include "events/tennisduel/TennisDuelSettings.h"

#include <algorithm>

namespace events {

std::shared_ptr<TennisDuelRestartStrategy> TennisDuelRestartStrategy::GetDefaultValue() {
  auto settings = std::make_shared<TennisDuelRestartStrategy>();
  settings->strategy_name = "strict_mode";
  return settings;
}

std::shared_ptr<TennisDuelPopupConfig> TennisDuelPopupConfig::GetDefaultValue() {
  auto settings = std::make_shared<TennisDuelPopupConfig>();
  settings->popup_id = settings->daily_popup_limit = 1;
  settings->enable_force_popup = true;
  settings->levels_passed_threshold = 2;
  settings->interval_levels = 20;
  return settings;
}

std::shared_ptr<TennisDuelRewardConfig> TennisDuelRewardConfig::GetDefaultValue() {
  constexpr int kOnlyPrize = 1213;
  auto settings = std::make_shared<TennisDuelRewardConfig>();
  settings->reward_level = 1;
  settings->reward_table_id.Add(kOnlyPrize);
  return settings;
}

std::shared_ptr<TennisDuelRuleConfig> TennisDuelRuleConfig::GetDefaultValue() {
  auto settings = std::make_shared<TennisDuelRuleConfig>();
  settings->rule_id = settings->daily_match_limit = 1;
  settings->enable_adjustment = true;
  return settings;
}

bool TennisDuelDifficultyConfig::IsValid() const {
  const auto& levels = difficulty_levels.Dict();
  return !levels.empty() && std::ranges::all_of(levels, [](const auto& level) {
    const TennisDuelRobotConfig& robot = *level.second;
    return robot.robot_score_range.Count() == 2 && robot.robot_score_ratio.Count() == 2 &&
           robot.robot_speed.Count() == 2;
  });
}

std::shared_ptr<TennisDuelDifficultyConfig> TennisDuelDifficultyConfig::GetDefaultValue() {
  constexpr struct {
    const char* level;
    int scores[2];
    float ratios[2];
  } kLevels[] = {{"0", {60, 120}, {0.8f, 1}}, {"1", {70, 150}, {0.8f, 1.1f}}, {"2", {90, 225}, {0.9f, 1.2f}}};
  auto settings = std::make_shared<TennisDuelDifficultyConfig>();
  for (const auto& level : kLevels) {
    TennisDuelRobotConfig& robot = settings->difficulty_levels.Add(level.level);
    for (int score : level.scores) robot.robot_score_range.Add(score);
    for (float ratio : level.ratios) robot.robot_score_ratio.Add(ratio);
    for (int seconds : {120, 600}) robot.robot_speed.Add(seconds);
    robot.robot_leading_value = -1;
    robot.robot_adjust_ratio->fast_multiplier = 1.3f;
    robot.robot_adjust_ratio->slow_multiplier = 0.5f;
  }
  return settings;
}

void TennisDuelPosterData::TakeSettings() {
  const Poster_TennisDuel& poster = Poster_TennisDuel::Instance();
  restart_strategy_config = poster.Get<TennisDuelRestartStrategy>("restart_strategy");
  popup_config = poster.Get<TennisDuelPopupConfig>("popup_config");
  difficulty_config = poster.Get<TennisDuelDifficultyConfig>("difficulty_config");
  rule_config = poster.Get<TennisDuelRuleConfig>("rule_config");
  reward_config = poster.Get<TennisDuelRewardConfig>("reward_config");
}

}  // namespace events

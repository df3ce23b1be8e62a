#include "events/supercards/ActivitySuperCardBuff.h"

namespace events {
namespace {

constexpr std::string_view kUsualRules = R"({
  "target_levels": 8,
  "activation_levels": [1, 3, 5],
  "average_passed_level_num": [20, 25, 30, 35, 40],
  "activity_open_num": [5, 10, 15, 20, 25, 30],
  "card_level": [1, 2, 3, 4, 5, 6]
})";

std::shared_ptr<ActivitySuperCardBuffConfig> Read(std::string_view rules) {
  auto config = std::make_shared<ActivitySuperCardBuffConfig>();
  config->FromJson(engine::Json::Parse(rules, "difficulty_config"));
  return config;
}

}  // namespace

void Poster_ActivitySuperCardBuff::InitDifficultyConfig() const {
  auto& today = ActivitySuperCardBuff::Instance().difficultyConf;
  try {
    const std::string rules = GetStringValue("difficulty_config", "");
    today = Read(rules.empty() ? kUsualRules : rules);
  } catch (const engine::JsonError&) {
    today = Read(kUsualRules);
  }
}

}  // namespace events

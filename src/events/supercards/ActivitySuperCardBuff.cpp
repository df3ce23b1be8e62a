/*
 * Fills the stored rules of the super cards from the poster's record "difficulty_config", with the
 * JSON text below as the default, for the manager to read later.
 */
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

}  // namespace

void Poster_ActivitySuperCardBuff::InitDifficultyConfig() const {
  ActivitySuperCardBuff::Instance().difficultyConf =
      GetRecord<ActivitySuperCardBuffConfig>("difficulty_config", kUsualRules);
}

}  // namespace events

/*
 * Reads the experiment's remote values into typed settings, each with a fallback given in the
 * code.
 */
#include "activities/buffs/BuffPosters.h"

#include <charconv>

#include "activities/buffs/LevelPace.h"
#include "config/ConvertorTool.h"

namespace activities {
namespace {

// " 45 "; what is no number leaves the value as it is.
void Read(std::string_view text, int& value) {
  const size_t start = std::min(text.find_first_not_of(' '), text.size());
  const char* const end = text.data() + text.find_last_not_of(' ') + 1;
  int number = 0;
  // The number has to reach the end of the text: "45x" stops at the x and changes nothing. An
  // empty text ends where it starts, which the second test refuses.
  if (std::from_chars(text.data() + start, end, number).ptr == end && start < text.size()) value = number;
}

}  // namespace

BuffDifficulty Poster_ActivityBuff::GetDifficulty() const {
  // The struct itself starts with zeros and empty lists, so usable numbers are given here: 10
  // levels to the target and 10 more to earn it.
  return GetJsonValue<BuffDifficulty>("difficulty_config", {.fixed_switch = true,
                                                            .target_levels = 10,
                                                            .average_passed_level_num = kPaceBounds,
                                                            .activity_open_num = kPaceLevels,
                                                            .buff_time = 30,
                                                            .activation_levels = 10,
                                                            .level_needed_again = {2, 3, 5, 5, 5, 5}});
}

Poster_ActivityBuff::CoinsBuffEffect Poster_ActivityBuff::ParseCoinsBuffEffect() const {
  CoinsBuffEffect effect;
  const auto parts = config::ConvertorTool::StringToList_String(GetStringValue("coins_buff_effect", ""), '|');
  // "45|200" gives 45 minutes and 200 percent; "45" alone keeps the 150 percent of the struct.
  if (parts.size() > 0) Read(parts[0], effect.minutes);
  if (parts.size() > 1) Read(parts[1], effect.percent);
  return effect;
}

}  // namespace activities

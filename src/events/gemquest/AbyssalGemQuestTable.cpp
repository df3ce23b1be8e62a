/*
 * Checks the rows of the rule table and reads the settings that can come from outside. A faulty
 * row is only told of, in a line of text, and stays in the table. Faulty or empty settings give
 * way to built-in ones, so callers get a usable strategy list and event ids.
 */
#include "events/gemquest/AbyssalGemQuestTable.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"

namespace events {

std::vector<std::string> FindGemQuestMistakes() {
  constexpr int kPillars = 7;
  std::vector<std::string> mistakes;
  for (const AbyssalGemQuestTableData& row : config::GameTable::AbyssalGemQuestTableAsset.Rows()) {
    for (const auto* shares : {&row.FirstRoundScaleList, &row.SecondRoundScaleList}) {
      // The last level needs no shares, as it leaves just the winners: 7 levels need 6 pairs in
      // both lists.
      const bool isSound = int(shares->size()) >= row.LevelRound - 1 &&
                           std::ranges::all_of(*shares, [](const auto& share) { return share.size() == 2; });
      if (!isSound) mistakes.push_back(engine::Format("row {}: a level without its two shares", row.ID));
    }
    if (row.LevelRound > kPillars)
      mistakes.push_back(engine::Format("row {}: more levels than there are pillars", row.ID));
    // The invitation divides by whole hours, so 5400 seconds would read as 1.
    if (row.GameTime % core::TimeUtils::Hour2Second != 0)
      mistakes.push_back(engine::Format("row {}: its page names whole hours", row.ID));
    // A GameTime of 0 passes the check for whole hours and is caught here.
    if (row.LevelRound < 1 || row.GameTime < 1 || row.RobotCount < 1)
      mistakes.push_back(engine::Format("row {}: it can't be won", row.ID));
  }
  return mistakes;
}

RewardStrategyConf RewardStrategyConf::Read(const std::string& text) {
  static constexpr auto kUsual = R"({"reward_strategies": [
    {"coins_consume_max": 1800, "reward_first_round_ratio": [0, 0, 50, 200, 250, 300, 150, 50],
     "reward_second_round_ratio": [0, 0, 1, 5, 20, 40, 80, 100, 100, 250, 250, 154]},
    {"coins_consume_max": 999999, "reward_first_round_ratio": [0, 0, 50, 200, 250, 300, 150, 50],
     "reward_second_round_ratio": [1, 5, 20, 40, 80, 100, 100, 250, 250, 154]}]})";
  try {
    RewardStrategyConf conf;
    config::PosterBase::ReadText(text.empty() ? kUsual : text, "reward_strategy",
                                 [&](const engine::Json& json) { engine::FromJson(json, conf); });
    if (!conf.reward_strategies.empty()) return conf;
  } catch (const engine::JsonError&) {}
  // The built-in text ends this recursion, so it must stay readable and hold at least one
  // strategy.
  return Read("");
}

std::string Poster_AbyssalGemQuest::GetEventTimeIds() const {
  constexpr auto kUsual = "2302,2303,2304,2305,2306,2307,2308";
  const std::string ids = GetStringValue("event_time_id", kUsual);
  return ids.empty() ? kUsual : ids;
}

}  // namespace events

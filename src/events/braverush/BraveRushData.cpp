#include "events/braverush/BraveRushData.h"

namespace events {

void BraveRushData::ResetMatchData() {
  currentRound = playerBoostMultiplier = 1;
  retryCount = -1;
  playerScore = totalPassedLevel = dailyPassedLevel = 0;
  playerScoreTimestamp = finishTime = matchStartTime = lastOnlineTime = 0;
  avgT = 0;
  smallRewardClaimed = isDailyPopped = false;
  robotInfoList.Clear();
  playerLevelTimes.Clear();
  playerBoostSegments.Clear();
}

std::shared_ptr<BraveRushRobotConfig> Poster_BraveRush::GetRobotConfig() const {
  auto config = std::make_shared<BraveRushRobotConfig>();
  const engine::Json settings = GetJsonValue("robot_config", engine::Json());
  if (settings.IsObject()) config->FromJson(settings);
  return config;
}

std::string Poster_BraveRush::AbyssalGemQuestGetEventTimeIds() const {
  constexpr auto kUsual = "2302,2303,2304,2305,2306,2307,2308";
  const std::string ids = GetStringValue("event_time_id", kUsual);
  return ids.empty() ? kUsual : ids;
}

std::string Poster_BraveRush::AbyssalGemQuestRewardStrategy() const {
  return GetStringValue("reward_strategy", R"({"reward_strategies": [
    {"coins_consume_max": 1800, "reward_first_round_ratio": [0, 0, 50, 200, 250, 300, 150, 50],
     "reward_second_round_ratio": [0, 0, 1, 5, 20, 40, 80, 100, 100, 250, 250, 154]},
    {"coins_consume_max": 999999, "reward_first_round_ratio": [0, 0, 50, 200, 250, 300, 150, 50],
     "reward_second_round_ratio": [1, 5, 20, 40, 80, 100, 100, 250, 250, 154]}]})");
}

}  // namespace events

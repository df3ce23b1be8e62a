/*
 * Puts the stored match back to its beginning and reads the robots' settings from the poster.
 */
#include "events/braverush/BraveRushData.h"

namespace events {

void BraveRushData::ResetMatchData() {
  currentRound = playerBoostMultiplier = 1;
  // Begin counts up before each match, so the first one has 0 retries.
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
  return GetRecord<BraveRushRobotConfig>("robot_config");
}

}  // namespace events

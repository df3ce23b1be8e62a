/*
 * Holds the rules by which the kept contest data changes: the player's places, the progress of a
 * simulated stretch, the end of a round and the search for a rival's row. Settle reads the final
 * place from the same record that SetRank writes, so the ranks must be up to date before it runs.
 */
#include "events/weeklycontest/WeeklyContestData.h"

#include <algorithm>

namespace events {

void WeeklyContestRankData::SetRank(int to, bool isSeen) {
  if (rank != to) rank = to;
  if ((isSeen || lastRank == 0) && lastRank != to) lastRank = to;
}

void WeeklyContestRankData::Reset() {
  score = 0;
  lastUpdateTime = 0;
  rank = 0;
  lastRank = 0;
}

int WeeklyContestRobotStageData::GetPassedLevel(int64_t now) const {
  if (!IsPlaying()) return 0;
  if (stageSettled) return stageFinishLevel;
  // An even pace, cut down to whole levels: 4 levels in 1200 seconds give 2 after 700.
  const float share = stageDurationTime < 1 ? 0 : float(now - stageStartTime) / float(stageDurationTime);
  return int(std::clamp(share, 0.0f, 1.0f) * float(stageFinishLevel));
}

void WeeklyContestData::Settle() {
  analysisData->lastDurationLevelNum = analysisData->durationLevelNum;
  analysisData->durationLevelNum = 0;
  analysisData->durationStartTime = 0;
  analysisData->durationClickStartTime = 0;
  analysisData->durationRobotGroupId = 0;
  const bool wasPlayed = serverPlayerRequested && !isDataCollecting;
  if (wasPlayed) {
    // Copied before Reset sets the rank to 0, as the history and the gear both need it.
    const int place = selfRankData->rankData->rank;
    auto& past = selfRankData->rankHistory.Add();
    past.rank = place;
    past.round = round;
    selfRankData->rankData->Reset();
    robotsRankData.Clear();
    playersRankData.Clear();
    // First place adds 2, second 1, third nothing; a lower or missing place takes 1. From gear 3 a
    // win stops at 4.
    gear = std::clamp(gear + (place >= 1 && place <= 3 ? 3 - place : -1), MIN_GEAR, MAX_GEAR);
  }
  for (auto* flag : {&serverLoopRequested, &serverPlayerRequested, &isDataCollecting, &isListRefreshed,
                     &showRedTip, &showGreenTip, &showHighLightTip, &isPrizeTaken})
    *flag = false;
}

const WeeklyContestRobotTableData* WeeklyContestRobotTable::Lookup(std::string_view type, int gear,
                                                                   int group) const {
  const auto row = std::ranges::find_if(Rows(), [&](const auto& each) {
    return each.type == type && each.gear == gear && each.group == group;
  });
  if (row != Rows().end()) return &*row;
  // The second call asks for group 1, so it can't go any deeper.
  return group == 1 ? nullptr : Lookup(type, gear, 1);
}

}  // namespace events

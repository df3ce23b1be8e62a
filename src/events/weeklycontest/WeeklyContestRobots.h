#pragma once
// How the simulated rivals of the weekly contest play. Each has a plan for the week; the best ones also look at the
// player: they wait for him when they lead, and catch up when they fall behind.
#include "events/weeklycontest/WeeklyContestData.h"

namespace events::WeeklyContestRobots {

// From the levels that the player has won in the last round. False, and nothing is planned: there is no such row.
bool Plan(WeeklyContestRobotRankData& robot, std::string_view type, int gear, int group, int playerLevels,
          int64_t start);

// All that has fallen due until `now`, at most until the round's end. True: its score has changed.
bool Play(WeeklyContestRobotRankData& robot, int64_t now, int64_t roundEnd, int playerLevels);

}  // namespace events::WeeklyContestRobots

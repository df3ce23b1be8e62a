#pragma once
// The levels that follow the last one, and what cups won there bring.
#include "config/Table.h"

namespace level {

// The way of gifts in a round. Each step takes so many cups more than the one before it.
struct InfiniteLevelProgressRewardTableData {
  int id = 0;      // from 1 on, without a gap
  int Score = 0;   // cups
  int Reward = 0;  // a bundle of the reward table; below 1: the next, finer cup
  FIELDS(id, Score, Reward)
};
using InfiniteLevelProgressRewardTable =
    config::Table<InfiniteLevelProgressRewardTableData, &InfiniteLevelProgressRewardTableData::id>;

// What a place in the group brings at a round's end, in the better groups and in the others.
struct InfiniteLevelContestRewardData {
  int Rank = 0;
  int RewardGroupA = 0, RewardGroupB = 0;
  FIELDS(Rank, RewardGroupA, RewardGroupB)
};
using InfiniteLevelContestRewardTable =
    config::Table<InfiniteLevelContestRewardData, &InfiniteLevelContestRewardData::Rank>;

// Which level is played in a round's first stage, its second, and on.
struct InfiniteLevelDefaultLevelData {
  int Stage = 0;
  int LevelNumber = 0;  // 400112 is level 112 once more
  FIELDS(Stage, LevelNumber)
};
using InfiniteLevelDefaultLevelTable =
    config::Table<InfiniteLevelDefaultLevelData, &InfiniteLevelDefaultLevelData::Stage>;

// From a round on, so many more of the ordinary levels open with each. Without a row all of them are open.
struct InfiniteLevelOpenLevelData {
  int Round = 0;  // from 1 on
  int Levels = 0;
  FIELDS(Round, Levels)
};
using InfiniteLevelOpenLevelTable =
    config::Table<InfiniteLevelOpenLevelData, &InfiniteLevelOpenLevelData::Round>;

// They are numbered from here on, up to where levels that are tried out begin.
constexpr int INFINITE_LEVEL_OFFSET = 400000;
constexpr bool IsInfiniteLevelNumber(int level) { return level > INFINITE_LEVEL_OFFSET && level < 500000; }

}  // namespace level

namespace config::GameTable {
inline level::InfiniteLevelProgressRewardTable InfiniteLevelProgressRewardTableAsset;
inline level::InfiniteLevelContestRewardTable InfiniteLevelContestRewardTableAsset;
inline level::InfiniteLevelDefaultLevelTable InfiniteLevelDefaultLevelTableAsset;
inline level::InfiniteLevelOpenLevelTable InfiniteLevelOpenLevelTableAsset;
}  // namespace config::GameTable

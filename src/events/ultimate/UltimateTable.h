#pragma once
// How much energy fills the bar of the ultimate race, and how often a full one strikes.
//
//   { "ID": 1, "Num": 8, "RewardGroups": [ { "UltimageRewardDataList": [
//     { "TargetBaseCount": 2, "TargetPriorityCount": 1 }, ... ] } ] }       // one entry for each ultimate level
#include "config/Table.h"

namespace events {

struct UltimateRewardData {
  int TargetBaseCount = 0, TargetPriorityCount = 0;  // together: the strikes
  FIELDS(TargetBaseCount, TargetPriorityCount)
};

struct RewardGroup {
  std::vector<UltimateRewardData> UltimageRewardDataList;
  FIELDS(UltimageRewardDataList)
};

struct PosterUltimateTableData {
  static constexpr int kDropsToNothing = 99;
  int ID = 0;
  int Num = 0;                            // energy that fills the bar
  int Stage = 0;                          // kDropsToNothing: a lost level takes the whole ultimate level
  std::vector<RewardGroup> RewardGroups;  // by GroupId of TimeSyntaxActivityConfigTable
  FIELDS(ID, Num, Stage, RewardGroups)

  // All groups have as many entries, so that their number is written once.
  void Load(config::BinaryHelper& in);
  void Save(config::BinaryHelper& out) const;
};
using PosterUltimateTable = config::Table<PosterUltimateTableData>;

}  // namespace events

namespace config::GameTable {
inline events::PosterUltimateTable PosterUltimateTableAsset;
}

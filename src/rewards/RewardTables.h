#pragma once
// What the bundles of rewards hold, which of them a draw gives, and what takes the place of an item whose
// event is off, or of a look that the player has already.
#include <vector>

#include "config/Table.h"
#include "rewards/RewardData.h"

namespace rewards {

struct RewardTableData {
  int ID = 0;
  std::vector<std::vector<RewardData>> RewardDatasGroup;  // who gives a bundle names one of them, from 1 on
  FIELDS(ID, RewardDatasGroup)
  static constexpr bool CountedLists = true;
};
using RewardTable = config::Table<RewardTableData>;

struct RandomStruct {
  int RewardTableID = 0;
  float Weight = 0;
  FIELDS(RewardTableID, Weight)
};
struct RandomRewardData {
  int ID = 0;
  std::vector<RandomStruct> Datas;
  float TotalWeight = 0;
  FIELDS(ID, Datas, TotalWeight)
  static constexpr bool CountedLists = true;
};
class RandomRewardTable : public config::Table<RandomRewardData> {
 public:
  // --- the game doesn't call these yet ---
  int GetRandomRewardID(int id) const;  // of a bundle; -1 when none is drawn
};

// Of several rows for an item, the first counts.
struct RewardReplaceTableData {
  int ID = 0;          // the item
  int ActivityID = 0;  // the event that it belongs to; 0: none
  RewardData ReplaceData;
  FIELDS(ID, ActivityID, ReplaceData)
  static constexpr bool CountedLists = true;
};
class RewardReplaceTable : public config::Table<RewardReplaceTableData, nullptr> {
 public:
  const RewardReplaceTableData* Lookup(int id) const;
};

}  // namespace rewards

namespace config::GameTable {
inline rewards::RewardTable RewardTableAsset;
inline rewards::RandomRewardTable RandomRewardTableAsset;
inline rewards::RewardReplaceTable RewardReplaceTableAsset;
}  // namespace config::GameTable

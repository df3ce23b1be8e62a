#pragma once
// The gifts on the way through the cup, in their order. Each takes points of its own.
#include "config/Table.h"

namespace events {

struct OneShotRewardTableData {
  int ID = 0;                  // its number, from 1
  int RewardId = 0;            // a bundle of the reward table
  int Score1 = 0, Score2 = 0;  // points; the second number isn't used
  FIELDS(ID, RewardId, Score1, Score2)
};
using OneShotRewardTable = config::Table<OneShotRewardTableData>;

std::vector<std::string> FindOneShotMistakes();

}  // namespace events

namespace config::GameTable {
inline events::OneShotRewardTable OneShotRewardTableAsset;
}

#include "config/TableFormat.h"
#include "rewards/RewardTables.h"

namespace rewards {

void RegisterTables(config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("RandomRewardTable", RandomRewardTableAsset);
  tables.Add("RewardReplaceTable", RewardReplaceTableAsset);
  tables.Add("RewardTable", RewardTableAsset);
}

}  // namespace rewards

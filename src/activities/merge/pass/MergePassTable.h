#pragma once
// The tasks of the merge pass: things to be made in the merging event, each with a prize for all and one for whoever
// has bought the paid side. Rows of one event, group and price step are one pass, in their order.
#include "config/Table.h"

namespace activities {

struct MergePassTableData {
  int id = 0;
  int groupId = 0;   // which prizes: remote settings choose
  int vipLevel = 0;  // the price step
  int activityId = 0;
  std::string unlockItemId;                // "7=1": the thing, and how often
  int freeReward = 0, freeReward_new = 0;  // bundles: of group 1, and of the others
  int vipReward = 0, vipReward_new = 0;
  int shopId = 0;  // the ware that opens the paid side
  FIELDS(id, groupId, vipLevel, activityId, unlockItemId, freeReward, freeReward_new, vipReward,
         vipReward_new, shopId)

  struct Target {
    int item = 0, count = 0;
  };
  Target GetTarget() const;  // nothing of a text that isn't like that
  int FreeRewardId() const { return groupId == 1 ? freeReward : freeReward_new; }
  int VipRewardId() const { return groupId == 1 ? vipReward : vipReward_new; }
};

class MergePassTable : public config::Table<MergePassTableData, &MergePassTableData::id> {
 public:
  // Of the nearest group and price step that there are.
  std::vector<const MergePassTableData*> GetConfigs(int activityId, int groupId, int vipLevel) const;
  int GetShopId(int activityId, int groupId, int vipLevel) const;  // 0: there is none
  std::pair<int, int> GetVipLevelRange() const;
};

}  // namespace activities

namespace config::GameTable {
inline activities::MergePassTable MergePassTableAsset;
}

/*
 * Answers what a reward is from its row of the catalogue, which is looked up anew by rewardId on
 * each call. An id without a row yields none, 0 or false, so callers needn't check first.
 */
#include "rewards/RewardData.h"

namespace rewards {

const BoostProductTableData* RewardData::GetBoostData() const {
  return config::GameTable::BoostProductTableAsset.Lookup(rewardId);
}

ItemType RewardData::GetItemType() const {
  const BoostProductTableData* row = GetBoostData();
  return row ? row->ItemType : ItemType::none;
}

int RewardData::SortId() const {
  const BoostProductTableData* row = GetBoostData();
  return row ? row->SortId : 0;
}

bool RewardData::IsMergeItem() const {
  switch (GetItemType()) {
    case ItemType::Merge2Item:
    case ItemType::Merge3Item:
    case ItemType::Merge4Item:
    case ItemType::Merge5Item:
      return true;
    default:
      return false;
  }
}

RewardDataWithMoreInfo::RewardDataWithMoreInfo(const RewardData& reward) {
  constexpr int kUnlimited = -1, kForEver = -1, kOneLevel = -2;
  const BoostProductTableData* row = reward.GetBoostData();
  // The members then keep their zeros.
  if (!row || row->LimitCondition == db::enUnknown) return;
  BoostProductID = reward.rewardId;
  Num = row->LimitCondition == db::enUnlimited ? kUnlimited : reward.rewardNum;
  // An unlimited item with an ExtParam of 30 gets Num -1 and TimeLimit 30, whatever its rewardNum
  // was.
  TimeLimit = row->LimitCondition == db::enNormal   ? kForEver
              : row->LimitCondition == db::enLvOnly ? kOneLevel
                                                    : row->ExtParam;
}

}  // namespace rewards

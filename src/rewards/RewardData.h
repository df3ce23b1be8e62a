#pragma once
// A reward: an item of the catalogue and how many of it.
//
//   RewardData reward{boosters::BoostProductId::Coin, 100};
//   if (reward.IsCoin()) ...
//
// One that was given may still wait to be seen. Then it carries its number, and whatever shows it pays it.
#include <string>
#include <vector>

#include "boosters/BoostProductTable.h"
#include "engine/base/Fields.h"
#include "player/GainFrom.h"

namespace rewards {

using boosters::BoostProductTableData;
using boosters::ItemType;
using player::GainFrom;
namespace BoostProductId = boosters::BoostProductId;

struct RewardData {
  int rewardId = 0;
  int rewardNum = 0;
  int parked = 0;  // its number in the DelayRewardManager; 0: the player has it. Neither stored nor compared
  FIELDS(rewardId, rewardNum)
  bool operator==(const RewardData& other) const {
    return rewardId == other.rewardId && rewardNum == other.rewardNum;
  }

  const BoostProductTableData* GetBoostData() const;  // null when the catalogue has no such item
  ItemType GetItemType() const;                       // none for such a one
  int SortId() const;
  bool IsCoin() const { return GetItemType() == ItemType::Coin; }
  bool IsBadge() const { return GetItemType() == ItemType::UserBadge; }
  bool IsCardPack() const { return GetItemType() == ItemType::CollectPack; }
  bool IsMergeItem() const;
};
using RewardList = std::vector<RewardData>;

// An item that is given to the player.
struct RewardParam {
  int RewardID = 0;
  int Count = 0;
  std::string FromWay;  // what gave it: see core/names/CommonSourceAlias.h
  player::GainFrom GainFrom = player::GainFrom::Reward;
};

// --- the game doesn't call these yet ---

// What a screen tells of a reward.
struct RewardDataWithMoreInfo {
  int BoostProductID = 0;
  int Num = 0;        // -1: as many as the player likes, for a while
  int TimeLimit = 0;  // minutes that each lasts; -1 for ever, -2 for one level
  explicit RewardDataWithMoreInfo(const RewardData& reward);
};

}  // namespace rewards

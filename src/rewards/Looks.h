#pragma once
// Rewards that change how the player looks to others: a frame, a badge or a style of his name. He has one or he hasn't.
#include "rewards/RewardData.h"

namespace rewards {

inline bool IsLook(const RewardData& reward) {
  const ItemType type = reward.GetItemType();
  return type == ItemType::HeadFrame || type == ItemType::UserBadge || type == ItemType::NameStyle;
}

}  // namespace rewards

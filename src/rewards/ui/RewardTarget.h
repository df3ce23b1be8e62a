#pragma once
// A place that shows the player's stock of something: rewards fly here, and it jumps a little as each lands.
// One without kinds takes what has no place of its own.
//
//   "RewardTarget": { "ItemTypes": ["Coin"] }
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "rewards/RewardData.h"

namespace rewards {

class RewardTarget : public engine::Component {
 public:
  std::vector<ItemType> ItemTypes;
  FIELDS(ItemTypes)

  // That can be seen, the newest first; null when there is none.
  static const RewardTarget* Find(ItemType type);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnRewardArrive(ItemType type);
  engine::Vec3 m_scale;  // at rest
};

}  // namespace rewards

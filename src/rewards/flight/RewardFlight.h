#pragma once
// One reward in the air, as one picture of it or several.
#include <memory>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "rewards/flight/RewardMoveManager.h"

namespace rewards {

class RewardFlight : public std::enable_shared_from_this<RewardFlight> {
 public:
  explicit RewardFlight(OneRewardMoveData data);
  void Start();
  void Stop();  // whatever still flies has landed
  int LandedOf(ItemType type) const;

 private:
  engine::Node* CreateItem(const char* templateName);
  void StartItem(int index);
  void ShowItem(engine::Node& place, bool hasNumber);
  void StartNormal(engine::Node& item, int index);
  void StartLives(engine::Node& item, int index);
  void StartCurve(engine::Node& item, int index);
  void StartRotate(engine::Node& item, int index);
  void FlyLast(engine::Node& item, int index, engine::Tween lastMove);
  void OnItemLanded(int index);
  void End();

  OneRewardMoveData m_data;
  ItemType m_type;
  engine::Vec3 m_target;          // in the world
  std::vector<bool> m_hasLanded;  // by picture
  int m_landed = 0;
  bool m_hasEnded = false;
  std::vector<engine::Ref<engine::Node>> m_items;
};

}  // namespace rewards

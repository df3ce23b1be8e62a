#pragma once
// A playing card on the floor, or two on top of each other. Magic rabbits lay them.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class MagicRabbitGroundBlocker final : public ObstacleBlocker {
 public:
  explicit MagicRabbitGroundBlocker(int id) : ObstacleBlocker(id) {}
  int GetCollectTargetId() const override { return BlockerID::magic_rabbit_ground_a_id; }
  bool IsSpecialMatchTarget(int targetId) const override {
    return targetId == BlockerID::magic_rabbit_ground_a_id;
  }
  bool CanReceiveGameplayDamage() const override { return !m_flyTimer; }
  bool UpgradeToTwoLayers();                 // whether there was only one
  float FlyFromOrigin(const Tiled& origin);  // out of the rabbit's hat; how long that takes

 protected:
  void OnShown() override;

 private:
  Timer m_flyTimer{*this};
};

}  // namespace board

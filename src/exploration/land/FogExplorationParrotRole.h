#pragma once
// The explorer's parrot. It flies wherever it is sent, over everything, and sings between.
#include "exploration/land/RoleBase.h"

namespace exploration {

class FogExplorationParrotRole : public RoleBase {
 public:
  float moveSpeed = 5;  // units a second
  FIELDS_AND(RoleBase, moveSpeed)

  bool IsTeleporting() const override { return false; }
  void MoveTo(engine::Vec3 targetPos, Done onComplete = {}, engine::Vec2 facePos = {}) override;
  void StopPath() override;
  bool TeleportToAndFace(engine::Vec3 dest, engine::Vec3 faceTarget) override;
  bool IsReachable(engine::Vec3) const override { return true; }
  void PlayAnimation(const std::string& animationName) override;
  void OnStarted() override;

 protected:
  bool IsIdle() const override { return !m_isFlying; }

 private:
  engine::Task<> Fly(engine::Vec3 targetPos, engine::Vec2 facePos, engine::CancelToken flight);
  void Land();

  bool m_isFlying = false;
  Done m_onComplete;
  engine::CancelSource m_flight;
};

}  // namespace exploration

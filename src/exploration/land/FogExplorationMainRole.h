#pragma once
// The explorer: walks round what stands there, fades to far places, and swings her axe.
#include "exploration/land/RoleBase.h"

namespace exploration {

enum class RoleState { None, Idle, Story, Unlock, Walk };

class FogExplorationMainRole : public RoleBase {
 public:
  float moveSpeed = 3.2f;              // units a second
  float teleportFadeDuration = 0.18f;  // seconds, to and from
  engine::Ref<engine::Node> tool;      // in her hand while she works
  FIELDS_AND(RoleBase, moveSpeed, teleportFadeDuration, tool)

  RoleState CurrentState() const { return m_state; }
  void SetState(RoleState state, const std::string& animationName = {});

  bool IsTeleporting() const override { return m_isTeleporting; }
  void MoveTo(engine::Vec3 targetPos, Done onComplete = {}, engine::Vec2 facePos = {}) override;
  void StopPath() override;
  bool TeleportToAndFace(engine::Vec3 dest, engine::Vec3 faceTarget) override;
  bool IsReachable(engine::Vec3 targetPos) const override;
  void PlayAnimation(const std::string& animationName) override;

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 protected:
  bool IsIdle() const override { return m_state == RoleState::Idle; }

 private:
  void StandAsBefore();
  void Arrive();
  void ShowAlpha(float alpha);
  engine::Task<> TeleportWithFade(engine::Vec3 dest, engine::Vec3 faceTarget, engine::CancelToken teleport);
  engine::Task<> Fade(float from, float to, engine::CancelToken teleport);

  RoleState m_state = RoleState::Idle;
  std::vector<engine::Vec2> m_way;  // corners still ahead
  Done m_onComplete;
  engine::Vec2 m_facePos;
  bool m_isTeleporting = false;
  engine::CancelSource m_teleport;
};

}  // namespace exploration

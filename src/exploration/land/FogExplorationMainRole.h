#pragma once
// The explorer: walks round what stands there, fades to far places, swings her axe, and looks about while nothing happens.
// A Skeleton whose skins are her front and her back; to the left she is mirrored.
#include "engine/base/Fields.h"
#include "engine/motion/Skeleton.h"
#include "exploration/land/IRoleBase.h"

namespace exploration {

enum class RoleState { None, Idle, Story, Unlock, Walk };

class FogExplorationMainRole : public engine::Component, public IRoleBase {
 public:
  engine::Ref<engine::Skeleton> roleSkinAnim;
  engine::Ref<engine::Node> bubbleAttachPoint;
  float moveSpeed = 3.2f;              // units a second
  float teleportFadeDuration = 0.18f;  // seconds, to and from
  engine::Rect bounds{-0.5f, 0, 1, 1.9f};
  FIELDS(roleSkinAnim, bubbleAttachPoint, moveSpeed, teleportFadeDuration, bounds)

  RoleState CurrentState() const { return m_state; }
  void SetState(RoleState state, const std::string& animationName = {});
  void AddIdleClipByName(std::string name);  // one more thing that she does when idle
  void SetFacingByDirection(engine::Vec2 direction);
  bool IsWalking() const { return !m_way.empty(); }

  int RoleId() const override { return m_roleId; }
  void SetRoleId(int id) override;
  bool IsTeleporting() const override { return m_isTeleporting; }
  engine::Rect Bounds() const override;
  engine::Vec3 GetFeetPosition() const override { return GetNode().Position(); }
  engine::Node* BubbleAttachPoint() const override { return bubbleAttachPoint.Get(); }
  void SetLocalEulerAngles(float angle) override;
  void MoveTo(engine::Vec3 targetPos, Done onComplete = {}, engine::Vec2 facePos = {}) override;
  void StopPath() override;
  bool TeleportToAndFace(engine::Vec3 dest, engine::Vec3 faceTarget) override;
  bool IsReachable(engine::Vec3 targetPos) const override;
  void PlayAnimation(const std::string& animationName) override;

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void Place(engine::Vec3 position);
  void Arrive();
  void PlayIdle();
  void OnTouched();
  std::string PickIdleClip() const;
  void ShowAlpha(float alpha);
  engine::Task<> TeleportWithFade(engine::Vec3 dest, engine::Vec3 faceTarget, engine::CancelToken teleport);
  engine::Task<> Fade(float from, float to, engine::CancelToken teleport);

  int m_roleId = 0;
  RoleState m_state = RoleState::Idle;
  std::vector<std::string> m_idleClips;
  std::vector<engine::Vec2> m_way;  // corners still ahead
  double m_restsFrom = 0;           // Time::Scaled: then she stands still, and nothing need be drawn
  Done m_onComplete;
  engine::Vec2 m_facePos;
  bool m_isTeleporting = false;
  engine::CancelSource m_teleport;
};

}  // namespace exploration

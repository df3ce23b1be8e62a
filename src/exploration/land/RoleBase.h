#pragma once
// What all who are on the land have in common: a Skeleton that is mirrored to the left, and shows its back where it has
// one; something to do while nothing happens; a place in the drawing order by their feet.
#include "engine/base/Fields.h"
#include "engine/motion/Skeleton.h"
#include "exploration/land/IRoleBase.h"

namespace exploration {

class RoleBase : public engine::Component, public IRoleBase {
 public:
  engine::Ref<engine::Skeleton> roleSkinAnim;
  engine::Ref<engine::Node> bubbleAttachPoint;
  engine::Rect bounds{-0.5f, 0, 1, 1.9f};  // around its feet
  FIELDS(roleSkinAnim, bubbleAttachPoint, bounds)

  void AddIdleClipByName(std::string name);  // one more thing that it does by itself
  void SetFacingByDirection(engine::Vec2 direction);

  int RoleId() const override { return m_roleId; }
  void SetRoleId(int id) override;
  engine::Rect Bounds() const override;
  engine::Vec3 GetFeetPosition() const override { return GetNode().Position(); }
  engine::Node* BubbleAttachPoint() const override { return bubbleAttachPoint.Get(); }
  void SetLocalEulerAngles(float angle) override;

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 protected:
  virtual bool IsIdle() const = 0;
  void Place(engine::Vec3 position);
  void PlayIdle();      // one after another, until nobody has touched the land for a while
  void TellPosition();  // it has come somewhere

 private:
  void OnTouched();
  std::string PickIdleClip() const;

  int m_roleId = 0;
  std::vector<std::string> m_idleClips;
  double m_restsFrom = 0;  // Time::Scaled: then it stands still, and nothing need be drawn
};

}  // namespace exploration

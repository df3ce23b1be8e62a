#pragma once
// Somebody who walks, or flies, over the land.
#include <functional>

#include "engine/base/Math.h"
#include "engine/scene/Node.h"

namespace exploration {

class IRoleBase {
 public:
  using Done = std::function<void()>;
  virtual ~IRoleBase() = default;

  virtual int RoleId() const = 0;
  virtual void SetRoleId(int id) = 0;  // and is known to RoleManager from then on
  virtual bool IsTeleporting() const = 0;
  virtual engine::Rect Bounds() const = 0;  // in which it is seen
  virtual engine::Vec3 GetFeetPosition() const = 0;
  virtual engine::Node* BubbleAttachPoint() const = 0;  // where it speaks; null: it doesn't

  virtual void SetLocalEulerAngles(float angle) = 0;  // 360: seen from behind; 450: looks to the right
  // `onComplete` is called once in any case. `facePos`: towards which it turns in the end, none when (0, 0).
  virtual void MoveTo(engine::Vec3 targetPos, Done onComplete = {}, engine::Vec2 facePos = {}) = 0;
  virtual void StopPath() = 0;
  virtual bool TeleportToAndFace(engine::Vec3 dest, engine::Vec3 faceTarget) = 0;
  virtual bool IsReachable(engine::Vec3 targetPos) const = 0;
  virtual void PlayAnimation(const std::string& animationName) = 0;
};

}  // namespace exploration

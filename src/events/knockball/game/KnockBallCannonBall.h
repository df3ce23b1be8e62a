#pragma once
// A ball on its way. It breaks glass before it reaches it, and wakes what it is about to hit, so that it meets things
// that can be moved.
#include "engine/physics/Space.h"
#include "engine/solid/ModelRenderer.h"

namespace events {

class KnockBallCannonBall : public engine::Component {
 public:
  static constexpr const char* TemplateName = "KnockBallCannonBall";
  static inline int FlyingCount = 0;
  engine::Ref<engine::ModelRenderer> scaleTarget;  // grows as it leaves the barrel
  float launchScale = 0.5f;
  FIELDS(scaleTarget, launchScale)

  void OnLaunch(engine::Vec3 velocity);
  static bool IsSolidHit(const engine::Hit& hit, engine::Vec3 origin, engine::Vec3 way, float radius);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void LookAhead();
  void OnStepped();

  engine::Ref<engine::Body> m_body;
  engine::Ref<engine::Space> m_space;
  float m_age = -1;  // seconds since the launch; below 0 before it
};

}  // namespace events

#pragma once
// Turns to where the player touches the field, and shoots there: in the low one of the two arcs that lead through that
// point.
#include <functional>

#include "engine/motion/Animation.h"
#include "engine/physics/Space.h"
#include "engine/solid/SolidCamera.h"
#include "engine/ui/TextGraphic.h"

namespace events {

class KnockBallCannon : public engine::Component {
 public:
  engine::Ref<engine::Node> CannonRotateYRootTrans, CannonRotateXRootTrans;  // turn sideways, and up and down
  engine::Ref<engine::Node> spawnPoint;                                      // where balls come out
  engine::Ref<engine::Node> countPlace;  // where the page says how many are left
  engine::Ref<engine::Animation> CannonRootAnim, CannonFireAnim;
  float force = 60;  // of a shot: an impulse
  FIELDS(CannonRotateYRootTrans, CannonRotateXRootTrans, spawnPoint, countPlace, CannonRootAnim,
         CannonFireAnim, force)
  engine::Ref<engine::TextGraphic> BallCountTMP;  // on the page, beside the cannon

  // Where every shot takes one of the player's own balls, whoever keeps them says how many there are.
  std::function<int()> ammoProvider;
  int Balls() const { return ammoProvider ? ammoProvider() : m_balls; }
  void SetBalls(int count);
  void AddBalls(int count);
  void RefreshBallCountText();

  float PlayEnterAnim();  // seconds; 0 without such a clip
  float PlayExitAnim();

  void SetAimDistance(float distance);  // of what is aimed at where nothing stands
  void SetExternalView(engine::SolidCamera* view) { m_externalView = view; }
  void SetSpace(engine::Space* space) { m_space = space; }  // into which it shoots

  void FireViewport(engine::Vec2 viewport);
  void AimAt(engine::Vec3 point);
  engine::Vec3 GetAimPoint(const engine::SolidCamera::Line& ray) const;
  void Fire(engine::Vec3 aimPoint);
  static engine::Vec3 BallisticAimDirection(engine::Vec3 origin, engine::Vec3 target, float speed,
                                            float gravity);

 private:
  float Play(const char* clip);
  void ShowBalls(int count);

  engine::Ref<engine::SolidCamera> m_externalView;
  engine::Ref<engine::Space> m_space;
  int m_balls = 0;
  float m_aimDistance = 15;
};

}  // namespace events

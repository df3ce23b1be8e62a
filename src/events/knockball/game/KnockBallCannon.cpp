#include "events/knockball/game/KnockBallCannon.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "events/knockball/game/KnockBallCannonBall.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "events/knockball/KnockBallEvents.h"

namespace events {

using core::EventDispatcher;
using engine::Quat;
using engine::Vec3;

namespace {

constexpr const char* EnterAnimName = "ui_anim_KnockBallCannon_in";
constexpr const char* ExitAnimName = "ui_anim_KnockBallCannon_out";
constexpr const char* FireAnimName = "ui_anim_KnockBallCannon_fire";
constexpr const char* FireEffectName = "KnockBallCannonFireTheHoleEffect";
constexpr int FireAudioId = 918;
constexpr float kFarthestAim = 500;
constexpr uint32_t kAimMask = 1u << KnockBallPanelLayer | 1u << KnockBallThings;

float Degrees(float radians) { return radians * 57.2957795f; }

}  // namespace

// ---------------------------------------------------------------- balls

void KnockBallCannon::SetBalls(int count) {
  m_balls = std::max(0, count);
  RefreshBallCountText();
}
void KnockBallCannon::AddBalls(int count) {
  if (count > 0) SetBalls(m_balls + count);
}
void KnockBallCannon::RefreshBallCountText() { ShowBalls(Balls()); }

void KnockBallCannon::ShowBalls(int count) {
  if (BallCountTMP) BallCountTMP->text = std::to_string(count);
  EventDispatcher::Notify(event::OnKnockBallRemainBallsChanged, count);
}

// ---------------------------------------------------------------- clips

float KnockBallCannon::Play(const char* clip) {
  if (!CannonRootAnim) return 0;
  const float seconds = CannonRootAnim->Play(clip);
  CannonRootAnim->Sample();
  return seconds;
}
float KnockBallCannon::PlayEnterAnim() { return Play(EnterAnimName); }
float KnockBallCannon::PlayExitAnim() { return Play(ExitAnimName); }

// ---------------------------------------------------------------- aiming

void KnockBallCannon::SetAimDistance(float distance) { m_aimDistance = std::max(1.f, distance); }

void KnockBallCannon::AimAt(Vec3 point) {
  if (!CannonRotateYRootTrans || !CannonRotateXRootTrans) return;
  const engine::Node* parent = CannonRotateYRootTrans->Parent();
  const Vec3 away = point - CannonRotateYRootTrans->Position();
  const Vec3 way = parent ? parent->Rotation().Inverse() * away : away;
  const float along = std::hypot(way.x, way.z);
  if (std::abs(way.y) < 0.0001f && along < 0.0001f) return;
  CannonRotateYRootTrans->SetLocalRotation(Quat::Euler({0, Degrees(std::atan2(way.x, way.z)), 0}));
  CannonRotateXRootTrans->SetLocalRotation(Quat::Euler({Degrees(std::atan2(way.y, along)), 0, 0}));
}

// Touched above a tower or in a gap, the ball passes there, too: aimed at the ground far behind, it would fly below
// the tables.
Vec3 KnockBallCannon::GetAimPoint(const engine::SolidCamera::Line& ray) const {
  const auto hits =
      m_space ? m_space->Ray(ray.from, ray.way * kFarthestAim, kAimMask) : std::vector<engine::Hit>();
  if (!hits.empty()) return hits.front().point;
  const Vec3 away = GetNode().Position() - ray.from;
  const float nearest = Dot(away, ray.way);  // of the line, to the cannon
  const float beyond = m_aimDistance * m_aimDistance - Dot(away, away) + nearest * nearest;
  return ray.from + ray.way * (nearest + std::sqrt(std::max(beyond, 0.f)));
}

Vec3 KnockBallCannon::BallisticAimDirection(Vec3 origin, Vec3 target, float speed, float gravity) {
  const Vec3 away = target - origin;
  const float along = std::hypot(away.x, away.z), v2 = speed * speed;
  if (along >= 0.001f && gravity < 0) {
    const float inside = v2 * v2 + gravity * (2 * away.y * v2 - gravity * along * along);
    if (inside >= 0) {
      const float steep = (v2 - std::sqrt(inside)) / (-gravity * along);
      return Vec3(away.x / along, steep, away.z / along).Normalized();
    }
  }
  return away.Normalized();
}

// ---------------------------------------------------------------- shots

void KnockBallCannon::FireViewport(engine::Vec2 viewport) {
  if (!m_externalView) return;
  const Vec3 point = GetAimPoint(m_externalView->Ray(viewport));
  AimAt(point);
  Fire(point);
}

void KnockBallCannon::Fire(Vec3 aimPoint) {
  if (!spawnPoint || !m_space) return;
  const int left = Balls() - 1;
  if (left < 0) return EventDispatcher::Notify(event::OnKnockBallFireNoBalls);
  engine::Node* node = KnockBallItemConfig::Spawn(KnockBallCannonBall::TemplateName, &m_space->GetNode());
  auto* ball = node ? node->Get<KnockBallCannonBall>() : nullptr;
  auto* body = node ? node->Get<engine::Body>() : nullptr;
  if (!ball || !body) return KnockBallItemConfig::Despawn(KnockBallCannonBall::TemplateName, node);
  m_balls = left;
  ShowBalls(left);
  EventDispatcher::Notify(event::OnKnockBallBallFired, left);  // who keeps the player's balls takes it

  const Vec3 muzzle = spawnPoint->Position();
  KnockBallItemConfig::SpawnEffect(FireEffectName, &m_space->GetNode(), muzzle);
  if (CannonFireAnim) CannonFireAnim->Play(FireAnimName);
  KnockBallItemConfig::PlayAudio(FireAudioId);
  KnockBallItemConfig::TriggerVibrate(app::VibrateScene::KnockBallCannonFire);

  const float speed = force * KnockBallItemConfig::GetBallMomentumScale() / std::max(body->mass, 0.01f);
  node->SetPosition(muzzle);
  node->SetRotation({});  // a used one has rolled
  ball->OnLaunch(BallisticAimDirection(muzzle, aimPoint, speed, m_space->Gravity().y) * speed);
}

}  // namespace events

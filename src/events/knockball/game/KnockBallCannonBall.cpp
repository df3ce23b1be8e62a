#include "events/knockball/game/KnockBallCannonBall.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "events/knockball/game/KnockBallItem.h"
#include "events/knockball/game/KnockBallItemConfig.h"

namespace events {

using engine::Vec3;

namespace {

constexpr float Lifetime = 2.6f, FadeDuration = 1, GrowDuration = 0.2f;  // seconds
constexpr float MinPreactivateSpeed = 2, kHitEffectSpeed = 10;           // metres a second
constexpr float kSplinterSize = 0.42f, kSplintersBounce = -0.3f;  // of what is hit, and of the ball's speed
constexpr int MaxPreactivatePerStep = 6;
constexpr float BreakImpactOffsetRatio = 0.5f;  // of its radius: what is hit further out is only grazed
constexpr float kBreakMargin = 0.05f;           // metres
constexpr const char* HitEffectName = "KnockBallCannonBallHitEffect";
constexpr const char* kTableSplinters = "KnockBallTableSplinters";

}  // namespace

void KnockBallCannonBall::OnEnabled() {
  m_body = GetNode().Get<engine::Body>();
  m_space = GetNode().GetInParent<engine::Space>();
  if (!m_space) return;
  m_space->BeforeStep.Add(engine::On<&KnockBallCannonBall::LookAhead>(this));
  m_space->AfterStep.Add(engine::On<&KnockBallCannonBall::OnStepped>(this));
}
void KnockBallCannonBall::OnDisabled() {
  if (m_age >= 0) --FlyingCount;
  m_age = -1;
  if (!m_space) return;
  m_space->BeforeStep.Remove(engine::On<&KnockBallCannonBall::LookAhead>(this));
  m_space->AfterStep.Remove(engine::On<&KnockBallCannonBall::OnStepped>(this));
  m_space = nullptr;
}

void KnockBallCannonBall::OnLaunch(Vec3 velocity) {
  if (m_age < 0) ++FlyingCount;
  m_age = 0;
  m_body->SetFrozen(false);
  m_body->SetVelocity(velocity);
  if (!scaleTarget) return;
  scaleTarget->GetNode().SetLocalScale(launchScale);
  scaleTarget->color.a = 1;
}

bool KnockBallCannonBall::IsSolidHit(const engine::Hit& hit, Vec3 origin, Vec3 way, float radius) {
  if (hit.distance <= 0) return true;
  const Vec3 to = hit.point - origin;
  return (to - way * Dot(to, way)).Length() <= radius * BreakImpactOffsetRatio;
}

void KnockBallCannonBall::LookAhead() {
  const Vec3 velocity = m_body->Velocity();
  const float speed = velocity.Length(), step = speed * engine::Time::StepLength();
  if (m_age < 0 || speed < MinPreactivateSpeed) return;
  const Vec3 origin = GetNode().Position(), way = velocity / speed;
  const float radius = m_body->size.x / 2;
  int prepared = 0;
  for (const engine::Hit& hit : m_space->Sweep(*m_body, way * (2 * step))) {
    auto* item = hit.body ? hit.body->GetNode().Get<KnockBallItem>() : nullptr;
    if (!item) continue;
    auto* fragile = dynamic_cast<KnockBallFragileItem*>(item);
    if (fragile && speed >= fragile->breakSpeed && hit.distance <= step + kBreakMargin &&
        IsSolidHit(hit, origin, way, radius)) {
      fragile->Break(hit.distance > 0 ? hit.point : item->GetNode().Position(), velocity);
    } else if (prepared < MaxPreactivatePerStep) {
      item->PrepareForHit();
      ++prepared;
    }
  }
}

void KnockBallCannonBall::OnStepped() {
  if (m_age < 0) return;
  const std::vector<engine::Contact> touches = m_body->Contacts();
  for (const engine::Contact& touch : touches) {
    if (!touch.isNew || touch.speed.Length() < kHitEffectSpeed) continue;
    KnockBallItemConfig::SpawnEffect(HitEffectName, GetNode().Parent(), touch.point);
    if (const auto* item = touch.other ? touch.other->GetNode().Get<KnockBallItem>() : nullptr) {
      KnockBallItemConfig::SpawnDebris(*item, touch.point, touch.speed * kSplintersBounce, kSplinterSize);
    } else if (touch.other && touch.other->layer == KnockBallPanelLayer) {
      KnockBallItemConfig::SpawnEffect(kTableSplinters, GetNode().Parent(), touch.point);
    }
  }
  m_age += engine::Time::StepLength();
  if (scaleTarget) {
    const float grown = engine::Clamp01(m_age / GrowDuration);
    scaleTarget->GetNode().SetLocalScale(engine::Lerp(launchScale, 1, grown));
    scaleTarget->color.a = engine::Clamp01((Lifetime - m_age) / FadeDuration);
  }
  if (m_age >= Lifetime) KnockBallItemConfig::Despawn(TemplateName, &GetNode());
}

}  // namespace events

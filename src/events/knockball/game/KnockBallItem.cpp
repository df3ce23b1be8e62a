#include "events/knockball/game/KnockBallItem.h"

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "events/knockball/game/KnockBallDebris.h"
#include "events/knockball/game/KnockBallItemConfig.h"

namespace events {

using engine::Body;
using engine::Contact;
using engine::Vec3;

namespace {

constexpr float SupportSlabHalf = 0.04f;                                // metres
constexpr float FreezeGuardLinear = 0.02f, FreezeGuardAngular = 0.05f;  // metres and radians a second
constexpr int QuietStepsToFreeze = 10;
constexpr float ActivationImpactSpeed = 0.08f, HitAudioMinImpactSpeed = 10;
constexpr float kTumbleAudioMinSpeed = 1.2f;
constexpr float GuardHoldSeconds = 0.25f;
constexpr float kCarries = 0.5f;  // how far up the other one's push goes

}  // namespace

void KnockBallItem::OnCreated() {
  m_body = GetNode().Get<Body>();
  if (m_body) return;
  KnockBallItemConfig::Assert("item prefab missing 'body' reference: " + GetNode().Name());
  m_body = GetNode().Add<Body>();
}

void KnockBallItem::OnEnabled() {
  ++AliveCount;
  m_space = GetNode().GetInParent<engine::Space>();
  if (m_space) m_space->AfterStep.Add(engine::On<&KnockBallItem::OnStepped>(this));
}
void KnockBallItem::OnDisabled() {
  --AliveCount;
  if (m_space) m_space->AfterStep.Remove(engine::On<&KnockBallItem::OnStepped>(this));
  m_space = nullptr;
}

void KnockBallItem::ResetForReuse() {
  m_activated = m_recycled = false;
  m_guardHold = 0;
  m_quietSteps = 0;
  m_preSolveVelocity = {};
  m_carrier = nullptr;
  m_body->SetFrozen(true);
}

// ---------------------------------------------------------------- it comes loose

void KnockBallItem::Activate() {
  if (std::exchange(m_activated, true)) return;
  m_guardHold = GuardHoldSeconds;
  m_carrier = GetNode().Parent() ? GetNode().Parent()->GetInParent<Body>() : nullptr;
  m_body->SetFrozen(false);
  ActivateSupportedItems();
}

void KnockBallItem::PrepareForHit() {
  Activate();
  m_guardHold = GuardHoldSeconds;
  m_body->Wake();
}

void KnockBallItem::ActivateSupportedItems() {
  if (!m_space) return;
  const engine::Box own = m_body->Bounds();
  const Vec3 middle = own.Center(), reach = own.Half() * 0.9f;
  const engine::Box slab{{middle.x - reach.x, own.high.y, middle.z - reach.z},
                         {middle.x + reach.x, own.high.y + 2 * SupportSlabHalf, middle.z + reach.z}};
  for (Body* body : m_space->Overlaps(slab)) {
    auto* item = body->GetNode().Get<KnockBallItem>();
    if (item && item != this) item->Activate();
  }
}

// ---------------------------------------------------------------- after each step

void KnockBallItem::OnStepped() {
  const std::vector<Contact> touches = m_body->Contacts();
  for (const Contact& touch : touches) {
    if (touch.other) HandleCollision(touch);
    if (m_recycled) return;
  }
  if (GetNode().Position().y < FallOutY) {
    if (TryBeginRecycle()) KnockBallItemConfig::DespawnItem(*this);
    return;
  }
  if (!IsPhysicsActive()) return;
  m_preSolveVelocity = m_body->Velocity();
  GuardFreeze();
}

// What lies on a moving table is at rest when it moves as the table does, and goes on with that one.
void KnockBallItem::GuardFreeze() {
  m_guardHold -= engine::Time::StepLength();
  const Vec3 place = GetNode().Position();
  const Vec3 drift = m_body->Velocity() - (m_carrier ? m_carrier->VelocityAt(place) : Vec3());
  const Vec3 spin = m_body->Spin() - (m_carrier ? m_carrier->Spin() : Vec3());
  const bool isQuiet =
      m_guardHold <= 0 && drift.Length() <= FreezeGuardLinear && spin.Length() <= FreezeGuardAngular;
  m_quietSteps = isQuiet ? m_quietSteps + 1 : 0;
  if (m_quietSteps < QuietStepsToFreeze) return;
  if (m_carrier) GetNode().SetParent(&m_carrier->GetNode());
  ResetForReuse();
}

// ---------------------------------------------------------------- what it meets

bool KnockBallItem::IsBall(const Body& body) { return body.GetNode().Tag() == BallTag; }

void KnockBallItem::HandleCollision(const Contact& touch) {
  if (HandleGround(touch)) return;
  const float speed = touch.speed.Length();
  const bool isBall = IsBall(*touch.other);
  if (isBall && speed >= HitAudioMinImpactSpeed) KnockBallItemConfig::PlayItemHitAudio(*this);
  if (!isBall && touch.isNew && speed >= kTumbleAudioMinSpeed) KnockBallItemConfig::PlayAudio(TumbleAudioId);
  if (m_activated) return FindCarrier(touch);
  if (touch.other->IsFrozen() || speed < ActivationImpactSpeed) return;
  Activate();
  ApplyFirstHitImpulse(touch);
}

void KnockBallItem::FindCarrier(const Contact& touch) {
  if (touch.normal.y < kCarries) return;
  if (const auto* below = touch.other->GetNode().Get<KnockBallItem>()) {
    m_carrier = below->m_activated ? below->m_carrier : below->GetNode().Parent()->GetInParent<Body>();
  } else if (touch.other->IsFrozen()) {
    m_carrier = touch.other;
  }
}

// Standing like a rock it took nothing of the other one's push.
void KnockBallItem::ApplyFirstHitImpulse(const Contact& touch) {
  const float own = m_body->mass, other = touch.other->mass;
  const float push = other * std::abs(Dot(touch.normal, touch.speed)) * own / (other + own);
  if (push >= 0.0001f) m_body->Push(touch.normal * push, touch.point);
}

bool KnockBallItem::HandleGround(const Contact& touch) {
  if (touch.other->layer != KnockGround) return false;
  if (!TryBeginRecycle()) return true;
  KnockBallItemConfig::SpawnDebris(*this, touch.point, m_preSolveVelocity);
  KnockBallItemConfig::SpawnDestroyEffect(*this, touch.point);
  KnockBallItemConfig::PlayItemDestroyAudio(*this);
  KnockBallItemConfig::DespawnItem(*this);
  return true;
}

// ---------------------------------------------------------------- glass

void KnockBallFragileItem::HandleCollision(const Contact& touch) {
  KnockBallItem::HandleCollision(touch);
  if (IsLeaving() || !touch.other || !IsBall(*touch.other)) return;
  const float speed = touch.speed.Length();
  if (speed >= breakSpeed) Break(touch.point, (GetNode().Position() - touch.point).Normalized() * speed);
}

void KnockBallFragileItem::Break(Vec3 point, Vec3 velocity) {
  if (!TryBeginRecycle()) return;
  KnockBallItemConfig::PlayItemHitAudio(*this);
  Activate();  // what stands on it falls
  KnockBallItemConfig::SpawnDebris(*this, point, velocity);
  KnockBallItemConfig::SpawnDestroyEffect(*this, point);
  KnockBallItemConfig::DespawnItem(*this);
}

void KnockBallFragileItem::ConfigureDebris(KnockBallDebris& debris) const { debris.ApplyColor(color); }

}  // namespace events

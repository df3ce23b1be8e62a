#include "events/knockball/game/KnockBallDebris.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "events/knockball/game/KnockBallItemConfig.h"

namespace events {

using engine::Vec3;

namespace {

constexpr float RecycleSafetyMargin = 0.2f;  // seconds

// The same each time: chance here would reach the things that still stand.
class Scatter {
 public:
  explicit Scatter(Vec3 point)
      : m_state(uint32_t(std::lround(point.x * 100) * 7919 + std::lround(point.y * 100))) {}
  Vec3 InBall() {
    for (;;) {
      const Vec3 point(Next(), Next(), Next());
      if (point.Length() <= 1) return point;
    }
  }

 private:
  float Next() {
    m_state = m_state * 1664525 + 1013904223;
    return float(m_state >> 8) / float(1 << 23) - 1;
  }
  uint32_t m_state;
};

}  // namespace

void KnockBallDebris::OnCreated() {
  const Vec3 each(size.x / pieces.x, size.y / pieces.y, size.z / pieces.z);
  for (int i = 0; i < int(pieces.x * pieces.y * pieces.z); ++i) {
    const int across = int(pieces.x), high = int(pieces.y);
    const Vec3 at(float(i % across), float(i / across % high), float(i / (across * high)));
    engine::Node* node = engine::Node::Create("Piece", &GetNode(), false);
    Piece& made = m_pieces.emplace_back();
    made.place = (at + Vec3(0.5f, 0.5f, 0.5f)) * each - size / 2;
    node->SetLocalPosition(made.place);
    node->SetLocalScale(each);
    made.renderer = node->Add<engine::ModelRenderer>();
    made.renderer->model = piece;
    made.renderer->color = colors.front();
    made.body = node->Add<engine::Body>();
    made.body->layer = KnockBallSplinters;
    made.body->mass = 0.05f;
    made.body->bounce = 0.35f;
    node->SetActive(true);
  }
}

void KnockBallDebris::BeginFromPool(std::string poolKey) {
  m_poolKey = std::move(poolKey);
  ResetForReuse();
}

void KnockBallDebris::ResetForReuse() {
  m_age = -1;
  for (const Piece& each : m_pieces) {
    if (!each.body) continue;
    each.body->SetFrozen(true);
    each.body->GetNode().SetLocalPosition(each.place);
    each.body->GetNode().SetLocalRotation({});
  }
  SetAlpha(1);
}

void KnockBallDebris::SetAlpha(float alpha) {
  for (const Piece& each : m_pieces) {
    if (each.renderer) each.renderer->color.a = alpha;
  }
}

void KnockBallDebris::ApplyColor(KnockBallFragileColor color) {
  if (size_t(color) >= colors.size()) return;
  for (const Piece& each : m_pieces) each.renderer->color = colors[size_t(color)];
}

float KnockBallDebris::AutoRadius() const {
  const Vec3 whole = size * GetNode().WorldScale();
  const float longest = std::max({whole.x, whole.y, whole.z});
  return longest > 0 ? longest : 1;
}

void KnockBallDebris::Burst(Vec3 point, Vec3 velocity) {
  m_age = 0;
  const float radius = burstRadius > 0 ? burstRadius : AutoRadius();
  const Vec3 middle = point - Vec3(0, upwardsModifier, 0);
  Scatter scatter(point);
  for (const Piece& each : m_pieces) {
    const Vec3 away = each.body->GetNode().Position() - middle;
    const float distance = away.Length(), strength = engine::Clamp01(1 - distance / radius);
    const Vec3 way = distance > 0.0001f ? away / distance : scatter.InBall().Normalized();
    each.body->SetFrozen(false);
    each.body->SetVelocity(velocity * inheritVelocity + way * (strength * burstSpeed),
                           scatter.InBall() * spinSpeed);
  }
}

void KnockBallDebris::OnEnabled() {
  m_space = GetNode().GetInParent<engine::Space>();
  if (m_space) m_space->AfterStep.Add(engine::On<&KnockBallDebris::OnStepped>(this));
}
void KnockBallDebris::OnDisabled() {
  if (m_space) m_space->AfterStep.Remove(engine::On<&KnockBallDebris::OnStepped>(this));
  m_space = nullptr;
  ResetForReuse();
}

void KnockBallDebris::OnStepped() {
  if (m_age < 0) return;
  m_age += engine::Time::StepLength();
  if (m_age > lifeSeconds) SetAlpha(1 - engine::Clamp01((m_age - lifeSeconds) / fadeSeconds));
  if (m_age < lifeSeconds + fadeSeconds + RecycleSafetyMargin) return;
  if (m_poolKey.empty()) return GetNode().Destroy();
  KnockBallItemConfig::Despawn(m_poolKey, &GetNode());
}

}  // namespace events

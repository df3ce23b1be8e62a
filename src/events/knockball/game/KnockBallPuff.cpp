/*
 * Makes its balls once and then moves them by age alone. Enabling sets the age back to 0, so one
 * node can be used again and again.
 */
#include "events/knockball/game/KnockBallPuff.h"

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace events {

using engine::Vec3;

void KnockBallPuff::OnCreated() {
  for (int i = 0; i < count; ++i) {
    auto* ball = engine::Node::Create("Ball", &GetNode())->Add<engine::ModelRenderer>();
    ball->model = model;
    ball->color = color;
    m_balls.push_back(ball);
  }
}

void KnockBallPuff::OnEnabled() {
  m_age = 0;
  // Sets the balls to their start at once, before anything old can be seen.
  OnFrame();
}

void KnockBallPuff::OnFrame() {
  // They leave fast and slow down: at half the time they have gone three quarters of the way.
  const float way = engine::Clamp01(m_age / seconds), out = 1 - (1 - way) * (1 - way);
  m_age += engine::Time::Delta();
  for (size_t i = 0; i < m_balls.size(); ++i) {
    constexpr float kGoldenAngle = 2.39996f;  // never two in a row
    const float angle = float(i) * kGoldenAngle, far = spread * (0.6f + 0.4f * float(i % 3));
    const Vec3 at(std::cos(angle) * far, rise * (0.5f + float(i % 2)), std::sin(angle) * far);
    engine::Node& node = m_balls[i]->GetNode();
    node.SetActive(way < 1);
    node.SetLocalPosition(at * out);
    // The factor starts at 1.4, swells to about 1.8 after a third of the time and ends at 0.
    node.SetLocalScale(size * (0.7f + 0.3f * float(i % 3)) * 4 * (1 - way) * (0.35f + way));
  }
}

}  // namespace events

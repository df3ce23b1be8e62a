// Tweens that stray from where a node stands and come back: punches and shakes.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/motion/Chance.h"
#include "engine/motion/TweenState.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// Which of the node's local values is offset.
enum class Part { Position, Turn, Scale };

// The core of motion drops a tween before its node is gone, so a plain pointer will do.
class OffsetChange : public TweenChange {
 public:
  OffsetChange(Node* node, Part part) : m_node(node), m_part(part) {}

  // Remembers where the node stands, in the one member that its part uses. Show adds the offset to
  // this and not to the current value, so offsets don't pile up.
  void Begin() override {
    if (m_part == Part::Turn)
      m_angle = m_node->LocalRotation();
    else
      m_start = m_part == Part::Position ? m_node->LocalPosition() : m_node->LocalScale();
  }
  void Show(float progress, int) override {
    // At both ends the offset is exactly zero, whatever At would give after rounding, so the node
    // comes back to where it stood.
    Vec3 offset = progress <= 0 || progress >= 1 ? Vec3() : At(progress);
    if (m_part == Part::Turn)
      m_node->SetLocalRotation(m_angle * Quat::Euler(offset));
    else if (m_part == Part::Position)
      m_node->SetLocalPosition(m_start + offset);
    else
      m_node->SetLocalScale(m_start + offset);
  }

 protected:
  // Called for progress strictly between 0 and 1.
  virtual Vec3 At(float progress) const = 0;

 private:
  Node* m_node;
  Part m_part;
  Vec3 m_start;
  Quat m_angle;
};

// Vibrato counts swings per second: 10 over 0.5 seconds makes 5. 3 over 0.2 seconds is 0.6,
// rounded to 1 and raised to 2, so that a shake has at least one point between its two ends.
int Swings(int vibrato, float seconds) { return std::max(2, int(std::lround(float(vibrato) * seconds))); }

class PunchChange final : public OffsetChange {
 public:
  PunchChange(Node* node, Part part, Vec3 punch, int swings, float elasticity)
      : OffsetChange(node, part), m_punch(punch), m_swings(swings), m_elasticity(Clamp01(elasticity)) {}

 private:
  Vec3 At(float t) const override {
    // Each swing is half a sine wave, dying away towards the end. With 2 swings, t = 0.25 gives 1
    // * 0.75 * 0.875, about 0.66, and t = 0.75 gives -1 * 0.25 * 0.625, about -0.16.
    float swing = std::sin(std::numbers::pi_v<float> * float(m_swings) * t) * (1 - t) * (1 - t / 2);
    // Elasticity scales the swings to the far side of the start: at 0 the node doesn't go past it,
    // at 1 they keep their full size.
    return m_punch * (swing > 0 ? swing : swing * m_elasticity);
  }
  Vec3 m_punch;
  int m_swings;
  float m_elasticity;
};

// Draws its random points once, on construction, so a restart or another loop shakes in the same
// way.
class ShakeChange final : public OffsetChange {
 public:
  ShakeChange(Node* node, Part part, Vec3 strength, int shakes, float randomness, bool fadeOut)
      : OffsetChange(node, part), m_points(size_t(shakes) + 1) {
    // From one side to the other, each time a little off the line.
    float angle = Chance(0, 360);
    // Skips the first and the last point, which keep their default.
    for (size_t i = 1; i + 1 < m_points.size(); ++i) {
      angle += 180 + Chance(-randomness, randomness);
      float radians = angle * std::numbers::pi_v<float> / 180;
      // With 4 shakes there are 5 points, and the three in the middle get 0.8, 0.6 and 0.4 of the
      // strength.
      float force = fadeOut ? 1 - float(i) / float(m_points.size()) : 1;
      // x and y follow the angle while z just changes sides. The strength scales each axis, so one
      // with strength 0 stays still.
      Vec3 way{std::cos(radians), std::sin(radians), i % 2 == 0 ? 1.0f : -1.0f};
      m_points[i] = way * strength * force;
    }
  }

 private:
  Vec3 At(float t) const override {
    float place = t * float(m_points.size() - 1);
    // Kept to the last but one, so that from + 1 is a valid index even if rounding brings place up
    // to the last point.
    size_t from = std::min(size_t(place), m_points.size() - 2);
    float part = place - float(from);
    // Smoothed, so the node slows down at each point: a part of 0.2 becomes 0.04 * 2.6 = 0.104.
    return Lerp(m_points[from], m_points[from + 1], part * part * (3 - 2 * part));
  }
  std::vector<Vec3> m_points;  // the first and the last are the start
};

Tween StartOffset(Node* node, float seconds, std::unique_ptr<TweenChange> change) {
  // Linear, because the default ease, OutQuad, would crowd the swings into the beginning; punch
  // and shake bring their own fading.
  return TweenState::Create(std::move(change), seconds, node).SetTarget(node).SetEase(Ease::Linear);
}

Tween Punch(Node* node, Part part, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return StartOffset(node, seconds,
                     std::make_unique<PunchChange>(node, part, punch, Swings(vibrato, seconds), elasticity));
}

Tween Shake(Node* node, Part part, Vec3 strength, float seconds, int vibrato, float randomness,
            bool fadeOut) {
  return StartOffset(
      node, seconds,
      std::make_unique<ShakeChange>(node, part, strength, Swings(vibrato, seconds), randomness, fadeOut));
}

}  // namespace

Tween TweenPunchMove(Node* node, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, Part::Position, punch, seconds, vibrato, elasticity);
}
Tween TweenPunchTurn(Node* node, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, Part::Turn, punch, seconds, vibrato, elasticity);
}
Tween TweenPunchScale(Node* node, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, Part::Scale, punch, seconds, vibrato, elasticity);
}
Tween TweenShakeMove(Node* node, Vec3 strength, float seconds, int vibrato, float randomness, bool fadeOut) {
  return Shake(node, Part::Position, strength, seconds, vibrato, randomness, fadeOut);
}
Tween TweenShakeTurn(Node* node, Vec3 strength, float seconds, int vibrato, float randomness, bool fadeOut) {
  return Shake(node, Part::Turn, strength, seconds, vibrato, randomness, fadeOut);
}
Tween TweenShakeScale(Node* node, Vec3 strength, float seconds, int vibrato, float randomness, bool fadeOut) {
  return Shake(node, Part::Scale, strength, seconds, vibrato, randomness, fadeOut);
}

}  // namespace engine

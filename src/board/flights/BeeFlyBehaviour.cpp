/*
 * Splits the flight into three timed parts, and the constructor settles in advance where the
 * circle is left and which way round is shorter. At then depends on nothing but those fields and
 * the time, so moments may be asked for in any order. Show uses this to look a little ahead.
 */
#include "board/flights/BeeFlyBehaviour.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"

namespace board {
namespace {

using engine::Vec3;

constexpr float kOut = 0.5f, kRound = 0.6f;  // seconds
constexpr float kFullTurn = 6.2831853f;
constexpr float kLargest = 1.3f;

float EaseOut(float part) { return 1 - (1 - part) * (1 - part); }
float EaseIn(float part) { return part * part; }

}  // namespace

// It leaves the circle where a straight line leads on to the target; from too near there is none.
BeeFlyBehaviour::BeeFlyBehaviour(Vec3 hive, Vec3 outside, Vec3 target)
    : m_hive(hive), m_outside(outside), m_target(target) {
  const Vec3 arm = outside - hive, way = target - hive;
  m_radius = arm.Length();
  m_startAngle = std::atan2(arm.y, arm.x);
  // Angle at the hive between the way to the target and the point where the tangent leaves: radius
  // 1 and distance 2 give 60 degrees. A target inside the circle gives 0.
  const float beside = std::acos(std::clamp(m_radius / std::max(way.Length(), m_radius), -1.0f, 1.0f));
  auto turnTo = [&](float angle, float sense) {
    // fmod keeps the sign, so a negative rest gets a full turn added.
    const float turn = std::fmod((angle - m_startAngle) * sense, kFullTurn);
    return turn < 0 ? turn + kFullTurn : turn;
  };
  const float towards = std::atan2(way.y, way.x);
  const float left = turnTo(towards - beside, 1), right = turnTo(towards + beside, -1);
  m_turn = left < right ? left : -right;
}

Vec3 BeeFlyBehaviour::At(float seconds) const {
  if (seconds < kOut) return m_hive + (m_outside - m_hive) * EaseOut(seconds / kOut);
  const float round = std::min((seconds - kOut) / kRound, 1.0f), angle = m_startAngle + m_turn * round;
  const Vec3 onCircle = m_hive + Vec3(std::cos(angle), std::sin(angle)) * m_radius;
  if (round < 1) return onCircle;
  // The last 0.6 seconds; later times stay at the target.
  const float part = std::min((seconds - kOut - kRound) / (kFlight - kOut - kRound), 1.0f);
  return onCircle + (m_target - onCircle) * EaseIn(part);
}

// It looks where it flies.
void BeeFlyBehaviour::Show(engine::Node& bee, float seconds) const {
  constexpr float kNext = 0.02f;
  const Vec3 at = At(seconds);
  const float size = 1 + (kLargest - 1) * std::min(seconds / kOut, 1.0f);
  const bool looksLeft = At(seconds + kNext).x < at.x;
  bee.SetLocalPosition(at);
  bee.SetLocalScale({looksLeft ? -size : size, size, 1});
}

}  // namespace board

/*
 * Moves energy and strikes by summing the seconds of each step. The views only follow: if one is
 * missing, the flight still takes its time and reports its end, so the game goes on the same.
 * Energy removes its own view on arrival, while a strike keeps its view until ShowBang is called.
 */
#include "events/ultimate/UltimateFlights.h"

#include <algorithm>
#include <cmath>

#include "board/cells/Tiled.h"
#include "board/effects/views/SquareBangBehaviour.h"
#include "board/map/BoardEvents.h"
#include "engine/motion/Easing.h"

namespace events {

using engine::Vec3;

namespace {

constexpr float kTrailFades = 0.5f, kBangFades = 0.3f;  // seconds

// Capped at 1, so that a long last step doesn't carry the view past its target.
float Share(float share) { return engine::Eased(engine::Ease::InOutQuad, std::min(share, 1.0f)); }

}  // namespace

// ---------------------------------------------------------------- energy

UltimateCollectFlyBehaviour::UltimateCollectFlyBehaviour(Vec3 start, Vec3 target, float amount)
    : amount(amount), m_startPos(start), m_targetPos(target) {
  m_view.Show("UltimateCollect", start);
}

// It leaves its cell to the side, and comes to the bar from behind.
bool UltimateCollectFlyBehaviour::StartMove(float seconds) {
  m_passed += seconds;
  if (engine::Node* node = m_view.Get()) {
    const Vec3 &from = m_startPos, &to = m_targetPos;
    // The two inner points of a cubic Bézier curve. From (0, 0) to (4, 8) they are (2, 0) and (4,
    // 12), so the path starts sideways and comes down on its target.
    const Vec3 leaving{(from.x + to.x) / 2, from.y}, coming{to.x, to.y + (to.y - from.y) / 2};
    const float t = Share(m_passed / flyTime), s = 1 - t;
    node->SetLocalPosition(from * (s * s * s) + leaving * (3 * s * s * t) + coming * (3 * s * t * t) +
                           to * (t * t * t));
  }
  if (m_passed < flyTime) return false;
  m_view.Recycle(kTrailFades);
  return true;
}

// ---------------------------------------------------------------- strikes

float UltimateCrushFlyBehaviour::FlyTime(float distance) {
  // A distance of 2 takes 0.2 seconds; 0.5 would take 0.05 and is raised to 0.1, and 8 would take
  // 0.8 and is cut to 0.4.
  return std::clamp(distance / flyVelocity, flyTime_Min, flyTime_Max);
}

UltimateCrushFlyBehaviour::UltimateCrushFlyBehaviour(Vec3 start, board::SquareTarget target, float way)
    : m_startPos(start),
      m_targetPos(target.tiled->LocalPosition()),
      m_seconds(FlyTime(way)),
      m_target(target) {
  if (engine::Node* node = m_view.Show("UltimateLine", start)) {
    const Vec3 ahead = m_targetPos - m_startPos;
    // The picture points up at angle 0: for a target straight above, atan2 gives 90 and the result
    // is 0.
    node->SetLocalAngle(std::atan2(ahead.y, ahead.x) * 180 / 3.14159265f - 90);
  }
  engine::Node* mark = m_mark.Show("SquareBang", m_targetPos);
  if (auto* view = mark ? mark->Get<board::SquareBangBehaviour>() : nullptr) {
    view->OnInitData(target.tiled->Guid());
  }
}

bool UltimateCrushFlyBehaviour::StartMove(float seconds) {
  m_passed += seconds;
  if (engine::Node* node = m_view.Get()) {
    node->SetLocalPosition(m_startPos + (m_targetPos - m_startPos) * Share(m_passed / m_seconds));
  }
  return m_passed >= m_seconds;
}

// Reads the target's cell, so it must be called before the target is released.
void UltimateCrushFlyBehaviour::ShowBang() {
  core::EventDispatcher::Notify(board::event::OnSquareBang, m_target.tiled->Guid());
  m_view.Recycle(kTrailFades);
  m_mark.Recycle(kBangFades);
}

}  // namespace events

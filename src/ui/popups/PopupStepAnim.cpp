/*
 * Moves a node along two curves, one for x and one for y. InitAnimation fits them to the flight
 * and starts it; OnFrame advances it until the progress reaches kArrived.
 */
#include "ui/popups/PopupStepAnim.h"

#include "engine/loop/Time.h"

namespace ui {
namespace {

constexpr float kArrived = 1.3f;  // the progress at which it ends

// Works on a copy, so the curves set on the component stay as they are. With fewer than two keys
// there is no shape to keep, and a straight line serves.
engine::Curve Between(engine::Curve curve, float start, float end) {
  if (curve.KeyCount() < 2) return engine::Curve::Line(0, start, 1, end);
  const int last = curve.KeyCount() - 1;
  engine::CurveKey first = curve.Key(0), final = curve.Key(last);
  first.time = 0, first.value = start;
  final.value = end;
  curve.MoveKey(0, first);
  curve.MoveKey(last, final);
  return curve;
}

}  // namespace

void PopupStepAnim::InitAnimation(engine::Vec2 startPos, engine::Vec2 endPos) {
  GetNode().SetPosition({startPos.x, startPos.y, 0});
  GetNode().SetLocalScale(1);
  m_x = Between(curveX, startPos.x, endPos.x);
  m_y = Between(curveY, startPos.y, endPos.y);
  m_seconds = m_progress = 0;
  m_isFlying = true;
}

// Fast at first, then slower and slower.
void PopupStepAnim::OnFrame() {
  if (!m_isFlying) return;
  m_seconds += engine::Time::Delta();
  // With short frames this comes near 3s / (1 + s): progress 1 after 0.5 seconds, 1.3 after about
  // 0.76.
  m_progress = m_seconds * (3 - m_progress);
  GetNode().SetPosition({m_x.Evaluate(m_progress), m_y.Evaluate(m_progress), 0});
  m_isFlying = m_progress < kArrived;
}

}  // namespace ui

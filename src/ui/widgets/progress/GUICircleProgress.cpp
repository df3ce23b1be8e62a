/*
 * Moves a ring's fill from one share to another and turns its head along with it. ProgressShow
 * takes the data and draws the start, or the target if nothing is to move. OnFixed then goes on
 * step by step, draws through SetAmount, runs the actions of the shares reached and lastly the end
 * action. These actions run from OnFixed alone, so a ring shown at once calls none.
 */
#include "ui/widgets/progress/GUICircleProgress.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/loop/Time.h"

namespace ui {

constexpr float kNear = 0.01f;  // to a share that is as good as reached

engine::Image* GUICircleProgress::Ring() const {
  auto* image = GetNode().Get<engine::Image>();
  if (image && image->type == engine::ImageType::Filled &&
      image->fillMethod == engine::FillMethod::Radial360) {
    return image;
  }
  engine::LogError("请保持有且有Filled类型且FillMethod是360度的Image");
  return nullptr;
}

void GUICircleProgress::ProgressShow(GUICircleProgressStruct data) {
  if (!Ring()) return;
  m_data = std::move(data);
  m_isMoving = m_data.HasProgress;
  m_current = m_isMoving ? m_data.OriValue : m_data.TarValue;
  SetAmount(m_current);
}

void GUICircleProgress::SetAmount(float percent) {
  auto* image = GetNode().Get<engine::Image>();
  if (!image) return;
  const bool isEmpty = percent <= kNear, isFull = percent >= 1 - kNear;
  // Near the ends the fill is exactly 0 or 1, whatever the two fill points are.
  image->fillAmount = isEmpty  ? 0
                      : isFull ? 1
                               : engine::Lerp(Origin_FillAmount, Destination_FillAmount, percent);
  if (!Head_rect) return;
  engine::Node& head = Head_rect->GetNode();
  head.SetActive(!isEmpty && !isFull);
  const float turn = engine::Lerp(Origin_Head_ZRotateValue, Destination_Head_ZRotateValue, percent);
  head.SetRotation(engine::Quat::Euler({0, image->fillClockwise ? 0.0f : 180.0f, turn}));
}

void GUICircleProgress::OnFixed() {
  if (!m_isMoving) return;
  const float left = m_data.TarValue - m_current, seconds = engine::Time::StepLength();
  // With 0.5 left, speed 5 and a step of 0.02 s it moves 0.05. The limit of 1 keeps a long step
  // from passing the target.
  float step = left * std::min(1.0f, seconds * ChangeSpeed);
  if (m_data.LinearChange) {
    const float way = m_data.TarValue - m_data.OriValue;
    // From 0.2 to 0.7 in 2 s, a step of 0.02 s moves 0.005. Without a time it arrives in this
    // step.
    step = m_data.LinearTotalTime > 0 ? way / m_data.LinearTotalTime * seconds : left;
  }
  m_isMoving = std::abs(left) - std::abs(step) > kNear;
  m_current = m_isMoving ? m_current + step : m_data.TarValue;
  SetAmount(m_current);
  CallReached();
  if (m_isMoving) return;
  // A copy, because the action may call ProgressShow, which replaces m_data.
  if (const auto action = m_data.EndAction) action();
}

void GUICircleProgress::CallReached() {
  auto& waiting = m_data.ProgressDoing;
  while (!waiting.empty() && waiting.begin()->first <= m_current) {
    // Taken out before it runs, so it can't run twice. Shares below the start are reached in the
    // first step.
    const auto action = waiting.extract(waiting.begin()).mapped();
    if (action) action();
  }
}

}  // namespace ui

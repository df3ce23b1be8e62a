/*
 * Fills a bar made of a tail and a head image, over several laps if the target is above 1.
 * ShowPercent and ShowMultiplePercent go through Start, which sets the range and the actions;
 * OnFixed then draws, reports the share and moves on. At the end of a lap it starts again from 0
 * with the target lowered by 1. CallNext runs one action per lap or arrival, in their order. Show
 * does the drawing and keeps no progress of its own.
 */
#include "ui/widgets/progress/GUIFillProgressBar.h"

#include <algorithm>

#include "engine/loop/Time.h"

namespace ui {

constexpr float kOverlap = 6;                         // of the two ends
constexpr float kLinearSpeed = 5, kLerpSpeed = 0.4f;  // at rate 1
constexpr float kLapNear = 10;                        // laps end earlier, or each would creep to its end

GUIFillProgressBar& GUIFillProgressBar::SetMoveType(ChangingType type) {
  m_type = type;
  return *this;
}
GUIFillProgressBar& GUIFillProgressBar::SetMoveRate(float rate) {
  m_rate = engine::Clamp01(rate);
  return *this;
}
GUIFillProgressBar& GUIFillProgressBar::SetPercentAction(std::function<void(float)> action) {
  m_percentAction = std::move(action);
  return *this;
}
GUIFillProgressBar& GUIFillProgressBar::SetFloatZeroThresholdValue(float value) {
  m_near = value;
  return *this;
}
GUIFillProgressBar& GUIFillProgressBar::ResetDefaultSetting() {
  return SetMoveType(ChangingType::Lerp).SetMoveRate(0.5f);
}

void GUIFillProgressBar::Show(float share) {
  if (!ProgressHandleGroupRect || !ProgressTailHandle || !ProgressHeadHandle) return;
  share = engine::Clamp01(share);
  const engine::Vec2 head = ProgressHeadHandle->NativeSize();
  const float ends = std::max(0.0f, 2 * head.x - kOverlap), whole = BGWidth / ProgressMaskScaleRate;
  // A head 23 wide gives ends of 40; in a whole of 400 that is a share of 0.1. Up to there both
  // ends slide in, so 0.05 puts the group at -20. Beyond it the head stretches: 0.55 is halfway,
  // and without an edge offset it adds 180 of 360.
  const float allIn = ends / whole;  // the share at which both ends are in the bar
  const float slid = share <= m_near ? 0 : share < allIn ? share / allIn : 1;
  const float stretch = share > allIn ? (share - allIn) / (1 - allIn) : 0;

  ProgressHandleGroupRect->SetAnchoredPosition(
      {ends * (slid - 1), ProgressHandleGroupRect->GetAnchoredPosition().y});
  ProgressTailHandle->SetNativeSize();
  ProgressTailHandle->Rectangle().SetAnchoredPosition({});
  const float room = std::max(0.0f, whole - ends - SliderEdgeOffset);
  ProgressHeadHandle->Rectangle().SetSize({head.x + room * stretch, head.y});
  ProgressHeadHandle->Rectangle().SetAnchoredPosition({head.x - kOverlap, 0});
}

void GUIFillProgressBar::ShowPercentDirectly(float tarP) {
  m_isMoving = false;
  m_percentAction = nullptr;
  Show(tarP);
}

void GUIFillProgressBar::ShowPercent(float tarP, float oriP, Action act) {
  // The limit of 1 keeps this to a single lap.
  Start(oriP, std::min(tarP, 1.0f), {std::move(act)});
}

void GUIFillProgressBar::ShowMultiplePercent(float tarP, float oriP, std::vector<Action> acts) {
  // From 0.5 to 2.3 it fills to 1, again from 0 to 1, and then to 0.3, which uses three actions.
  Start(oriP, tarP, std::move(acts));
}

void GUIFillProgressBar::Start(float from, float to, std::vector<Action> actions) {
  m_actions = std::move(actions);
  m_current = engine::Clamp01(from);
  // The bar doesn't run backwards: with a lower target it stays at its start and arrives in the
  // first step.
  m_target = std::max(to, m_current);
  m_isMoving = true;
}

void GUIFillProgressBar::CallNext() {
  if (m_actions.empty()) return;
  // Moved out and erased before the call, because the action may start the bar again and replace
  // the list.
  const Action action = std::move(m_actions.front());
  m_actions.erase(m_actions.begin());
  if (action) action();
}

void GUIFillProgressBar::OnFixed() {
  if (!m_isMoving) return;
  const bool isLap = m_target > 1;
  const float left = std::min(m_target, 1.0f) - m_current;
  const bool arrives = left <= m_near * (isLap ? kLapNear : 1);
  // Lands exactly on the end, also when a linear step has gone past it and left is negative.
  if (arrives) m_current += left;
  Show(m_current);
  if (m_percentAction) m_percentAction(m_current);
  if (!arrives) {
    // At rate 0.5 and a step of 0.02 s, linear moves 0.05. Lerp moves a fifth of what is left at
    // each step, whatever the step's length.
    m_current += m_type == ChangingType::Linear ? m_rate * kLinearSpeed * engine::Time::StepLength()
                                                : left * m_rate * kLerpSpeed;
  } else if (isLap) {
    m_current = 0;
    // Lowered before the action runs, so that a new start from there keeps its own target.
    m_target -= 1;
    CallNext();
  } else {
    m_isMoving = false;
    // The share's listener serves one movement. It is cleared before the action, which can then
    // set another.
    m_percentAction = nullptr;
    CallNext();
  }
}

}  // namespace ui

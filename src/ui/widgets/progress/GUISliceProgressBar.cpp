/*
 * Fills a picture in fixed steps, either way within the whole and upwards through laps beyond it.
 * ShowPercent sets the start, target and step, and OnFixed does the rest.
 */
#include "ui/widgets/progress/GUISliceProgressBar.h"

namespace ui {

constexpr float kMoveSteps = 60;   // of a move within the whole
constexpr float kLapStep = 0.03f;  // of one with laps

GUISliceProgressBar& GUISliceProgressBar::SetPercentAction(std::function<void(float)> action) {
  m_percentAction = std::move(action);
  return *this;
}

void GUISliceProgressBar::ShowPercentDirectly(float tarP) {
  if (FillProgressImg) FillProgressImg->fillAmount = engine::Clamp01(tarP);
}

void GUISliceProgressBar::UpdateAmount(float share) {
  m_current = share;
  ShowPercentDirectly(share);
  if (m_percentAction) m_percentAction(share);
}

void GUISliceProgressBar::ShowPercent(float tarP, float oriP, Action act, Action multiAction) {
  m_completeAction = std::move(act);
  m_multiFillAction = std::move(multiAction);
  m_current = engine::Clamp01(oriP);
  m_target = tarP;
  // From 0.2 to 0.8 gives 0.01 a step. A lower target gives a negative step, which turns the
  // comparison in OnFixed round.
  m_step = tarP > 1 ? kLapStep : (tarP - m_current) / kMoveSteps;
  m_isMoving = true;
}

void GUISliceProgressBar::ShowMultipleProgress(float tar, float ori, Action fillAct) {
  if (tar > 1) {
    ShowPercent(tar, ori, {}, std::move(fillAct));
  } else {
    ShowPercent(tar, ori, std::move(fillAct));
  }
}

void GUISliceProgressBar::OnFixed() {
  if (!m_isMoving) return;
  if (m_step > 0 ? m_current >= m_target : m_current <= m_target) {
    m_isMoving = false;
    UpdateAmount(m_target);
    // Called through a copy, since the action may call ShowPercent and replace the member while it
    // runs.
    if (const Action action = m_completeAction) action();
  } else if (m_current >= 1) {
    // Each lap takes 1 off the target: 2.5 becomes 1.5, then 0.5, where the move ends.
    m_current = 0;
    m_target -= 1;
    if (const Action action = m_multiFillAction) action();
  } else {
    UpdateAmount(m_current + m_step);
  }
}

}  // namespace ui

/*
 * Shows a count as a bar that grows from an old value to a new one, waits a moment and hides.
 * ShowPercent sets the shares and the speed; Tick moves the fill and the text, and after arrival
 * counts the time until the bar goes and the action runs. m_isMoving and m_isLeaving mark these
 * two phases, and ShowPercentDirectly does nothing during either.
 */
#include "ui/widgets/progress/GUICurveHeadProgress.h"

#include "engine/loop/Time.h"

namespace ui {
namespace {

constexpr float kLeastShare = 0.01f;  // shares up to it have the least width
constexpr float kStaysFor = 0.5f;     // seconds

float ShareOf(int count, int total) { return total > 0 ? engine::Clamp01(float(count) / float(total)) : 0; }

}  // namespace

float GUICurveHeadProgress::MapProgressToWidth(float actualProgress) const {
  // A share of 0.505 gives 0.495 / 0.99 = 0.5, so widths of 20 and 220 give 120. Shares below the
  // least one come out negative and are raised to 0.
  const float beyond = (engine::Clamp01(actualProgress) - kLeastShare) / (1 - kLeastShare);
  return engine::Lerp(MinWidth, MaxWidth, std::max(0.0f, beyond));
}

void GUICurveHeadProgress::UpdateAmount(float share) {
  m_current = share;
  if (FillProgressImg) FillProgressImg->Rectangle().SetWidth(MapProgressToWidth(share));
}

void GUICurveHeadProgress::SetProgressText(std::string content) {
  if (ProgressTxt_simple) ProgressTxt_simple->SetString(std::move(content));
}
void GUICurveHeadProgress::SetProgressText(int tarCount, int totalCount) {
  SetProgressText(std::to_string(tarCount) + "/" + std::to_string(totalCount));
}

void GUICurveHeadProgress::ShowPercent(int oriCount, int tarCount, int totalCount,
                                       std::function<void()> act) {
  Show();
  m_completeAction = std::move(act);
  m_totalCount = totalCount;
  // 12 of 10 ends as 10/10.
  m_targetCount = std::min(tarCount, totalCount);
  FillProgressImg.SetActive(tarCount > 0);
  SetProgressText(oriCount, totalCount);
  UpdateAmount(ShareOf(oriCount, totalCount));
  m_target = ShareOf(m_targetCount, totalCount);
  // From 3 to 5 of 10 the speed is 0.2 a second.
  m_speed = m_target - m_current;  // there in a second
  m_isMoving = true;
  m_isLeaving = false;
}

void GUICurveHeadProgress::ShowPercentDirectly(int oriCount, int totalCount) {
  if (m_isMoving || m_isLeaving) return;
  Show();
  SetProgressText(oriCount, totalCount);
  FillProgressImg.SetActive(oriCount > 0);
  if (oriCount > 0) UpdateAmount(ShareOf(oriCount, totalCount));
}

void GUICurveHeadProgress::Tick() {
  const float seconds = engine::Time::Delta();
  if (m_isMoving) {
    // Can't pass the target. If the target lies below the start, the bar is there on the first
    // tick.
    UpdateAmount(std::min(m_target, m_current + m_speed * seconds));
    m_isMoving = m_current < m_target;
    // The moving share is cut to a whole number, which could end one too low, so the arrival shows
    // the stored count.
    SetProgressText(m_isMoving ? int(m_current * float(m_totalCount)) : m_targetCount, m_totalCount);
    m_isLeaving = !m_isMoving;
    m_hideTimer = 0;
  } else if (m_isLeaving && (m_hideTimer += seconds) >= kStaysFor) {
    m_isLeaving = false;
    Hide();
    // Emptied first, so the action can show the bar again with a new action.
    if (const auto action = std::exchange(m_completeAction, nullptr)) action();
  }
}

void GUICurveHeadProgress::Recycle(float delay) {
  m_isMoving = m_isLeaving = false;
  m_completeAction = nullptr;
  UIItemBase::Recycle(delay);
}

}  // namespace ui

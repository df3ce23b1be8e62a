/*
 * Holds a value and draws it as a share of its range. Direct changes and steps of a move both go
 * through SetValueInternal, which limits the value, tells the listeners and redraws through
 * UpdateVisual. SetValueByTween starts m_effect and OnFrame feeds its steps in; a move that is
 * still running is first brought to its target, so its listeners and its onFinish hear the end.
 * m_tween numbers the running move, which lets a waiting task recognise its own. A second
 * component turns a head by the bar's share.
 */
#include "ui/widgets/progress/ProgressBar.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/ui/Row.h"

namespace ui {

using engine::Vec2;

// A picture with round ends is at least as long as it is wide: shorter, they would be squeezed.
static float LeastShare(const engine::RectTransform& fill, bool isUpright) {
  // The fill's length is share * room.x + beyond.x and its thickness room.y + beyond.y; this
  // solves for the share at which both are equal. A track of 200 by 20 with no size delta gives
  // 0.1. Upright bars swap the axes first.
  const auto* track = engine::RectTransform::Of(*fill.GetNode().Parent());
  if (!track) return 0;
  Vec2 room = track->Size(), beyond = fill.SizeDelta();
  if (isUpright) std::swap(room.x, room.y), std::swap(beyond.x, beyond.y);
  return room.x > 0 ? engine::Clamp01((room.y + beyond.y - beyond.x) / room.x) : 0;
}

void ProgressBar::OnCreated() {
  if (!m_fillRect) return;
  // Only LeftToRight follows the reading direction; the other three stay as they were set. PlaceOf
  // reads the same member, so places along the bar turn with it.
  if (m_direction == Direction::LeftToRight && engine::Row::Onwards(1) < 0)
    m_direction = Direction::RightToLeft;
  m_effectSetting.valueRange = GetAdjustedValueRange();
  const auto* image = m_fillRect->GetNode().Get<engine::Image>();
  // UpdateVisual shows a circle through fillAmount alone, which needs a filled image.
  if (m_type == ProgressBarType::Circle && (!image || *image->type != engine::ImageType::Filled)) {
    throw std::invalid_argument(
        "m_fillImage is not a filled image, circle progressbar only supports filled image");
  }
}

// ---------------------------------------------------------------- its value

Vec2 ProgressBar::GetAdjustedValueRange() const {
  return {m_enableMinStartValue ? 0 : m_valueRange.x, m_valueRange.y};
}

void ProgressBar::SetValueRange(Vec2 range) {
  m_valueRange = range;
  // The effect keeps its own copy of the range, so both must change together. The stored value
  // stays as it is; only what is shown is clamped to the new range.
  m_effectSetting.valueRange = GetAdjustedValueRange();
  UpdateVisual();
}

float ProgressBar::NormalizeValue(float value) const {
  const auto [min, max] = GetAdjustedValueRange();
  // An empty or reversed range shows as 0 and never reaches the division below.
  if (max - min <= 1e-6f * std::max(std::abs(min), std::abs(max))) return 0;
  value = std::clamp(value, min, max);
  // With valueRange {5, 100} and the minimum start on, a value of 2 shows as 5, a share of 0.05,
  // while 0 stays empty.
  if (m_enableMinStartValue && value > 0) value = std::max(value, m_valueRange.x);
  return (value - min) / (max - min);
}

void ProgressBar::SetValueInternal(float value, bool notify) {
  const auto [min, max] = GetAdjustedValueRange();
  // 0 is let through as it is, so a bar can be empty even if its range starts higher.
  if (value > 0) value = std::min(std::max(value, min), max);
  // Rounded before the comparison: a move from 3.2 to 3.4 stays at 3 and tells nobody.
  if (m_enableWholeNumber) value = std::nearbyint(value);
  if (value == m_value) return;
  // Stored before the listeners are told, so Value() already gives them the new one.
  m_value = value;
  if (notify) onValueChanged.Notify("onValueChanged", value);
  UpdateVisual();
}

void ProgressBar::UpdateVisual() {
  if (!m_fillRect) return;
  float share = NormalizeValue(m_effectSetting.Modify(m_value));
  auto* image = m_fillRect->GetNode().Get<engine::Image>();
  if (m_type == ProgressBarType::Circle) {
    // With degrees {45, 315}, a share of 0.5 gives 180 degrees, a fill of 0.5.
    if (image) image->fillAmount = (m_degreeRange.x + share * (m_degreeRange.y - m_degreeRange.x)) / 360;
    return;
  }
  const bool isUpright = m_direction == Direction::BottomToTop || m_direction == Direction::TopToBottom;
  // Only above 0, so that an empty bar stays empty.
  if (share > 0 && image && *image->type == engine::ImageType::Sliced)
    share = std::max(share, LeastShare(*m_fillRect, isUpright));
  Vec2 low, high{1, 1};
  // A filled image keeps its full size and changes its fill; others are resized by their anchors.
  // RightToLeft at 0.3 spans 0.7 to 1.
  if (image && *image->type == engine::ImageType::Filled) {
    image->fillAmount = share;
  } else {
    switch (m_direction) {
      case Direction::LeftToRight:
        high.x = share;
        break;
      case Direction::RightToLeft:
        low.x = 1 - share;
        break;
      case Direction::BottomToTop:
        high.y = share;
        break;
      case Direction::TopToBottom:
        low.y = 1 - share;
        break;
    }
  }
  m_fillRect->SetAnchors(low, high);
}

float ProgressBar::PlaceOf(float value) const {
  // Measured from the middle: on a width of 200, a share of 0.75 lies at 50, or at -50 from right
  // to left.
  const float along = NormalizeValue(value) - 0.5f;
  const float width = engine::RectTransform::Ensure(GetNode()).Size().x;
  return width * (m_direction == Direction::RightToLeft ? -along : along);
}

// ---------------------------------------------------------------- moving

void ProgressBar::SetValue(float value, bool notify) {
  FinishTween();
  CancelTween();  // whoever heard of that end may have begun another
  SetValueInternal(value, notify);
}

void ProgressBar::SetValueByTween(float targetValue, bool notify, std::function<void()> onFinish) {
  FinishTween();
  const auto [min, max] = GetAdjustedValueRange();
  m_effect.Start(m_effectSetting, m_value, std::min(std::max(targetValue, min), max));
  m_tween = ++m_lastTween;
  m_notifies = notify;
  m_onFinish = std::move(onFinish);
}

engine::Task<> ProgressBar::SetValueByTweenAsync(float targetValue, bool notify) {
  SetValueByTween(targetValue, notify);
  // Ends when m_tween no longer holds this move's number, be it 0 or that of a later move. The Ref
  // notices when the bar has gone.
  const auto isOver = [bar = engine::Ref<ProgressBar>(this), tween = m_tween] {
    if (!bar || bar->m_tween != tween) return true;
    if (bar->GetNode().IsActiveInHierarchy()) return false;
    bar->FinishTween();  // hidden, it stands still
    return true;
  };
  co_await engine::Until(isOver);
}

// The end is told one frame after it was shown.
void ProgressBar::OnFrame() {
  if (m_tween == 0) return;
  if (m_effect.HasArrived()) return EndTween();
  SetValueInternal(m_effect.Advance(engine::Time::Delta()), m_notifies);
}

void ProgressBar::FinishTween() {
  if (m_tween == 0) return;
  SetValueInternal(m_effect.TargetValue(), m_notifies);
  EndTween();
}

void ProgressBar::EndTween() {
  // The number and the callback are cleared before the call, so onFinish may start another move
  // without losing it.
  m_tween = 0;
  if (const auto onFinish = std::exchange(m_onFinish, nullptr)) onFinish();
}

bool ProgressBar::CancelTween() {
  m_onFinish = nullptr;
  return std::exchange(m_tween, 0) != 0;
}

void CircleProgressBarHeadFollewer::OnLate() {
  if (!m_progressBar) return;
  const float degrees =
      m_originDegree - m_progressBar->NormalizedValue() * (m_degreeRange.y - m_degreeRange.x);
  // m_degree is empty at first, so the first pass sets the rotation; later ones do so only when
  // the angle changes. From origin 0 with the full circle, a share of 0.25 gives -90.
  if (std::exchange(m_degree, degrees) != degrees) GetNode().SetRotation(engine::Quat::Turn(degrees));
}

}  // namespace ui

/*
 * Counts down to a moment on the real-time clock and writes what is left into a label. InitTime
 * and RefreshTime set that moment in m_end, and Tick compares it with the present, so slow or
 * missed frames add no error. m_switch says whether the countdown runs; SetText, the end of the
 * time and Recycle turn it off. The end action lies in m_endAct and is taken out before it runs.
 * Moved parts are noted in m_places, so that Recycle can put them back.
 */
#include "ui/widgets/progress/CommonActivityClock.h"

#include <algorithm>

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/loop/Time.h"

namespace ui {

std::string TimeOrFinished(double seconds) {
  constexpr int kFinished = 20190;
  return seconds > 0 ? core::TimeUtils::GetFormatCountDownStr(seconds) : config::GameTable::GetStr(kFinished);
}

void CommonActivityClock::InitClock(engine::Node* parent) {
  if (parent) SetParent(parent);
}

void CommonActivityClock::ResetAnchorTime(double remain) {
  m_end = engine::Time::Real() + remain;
  m_switch = remain > 0;
  // No remaining time above 0 has this second, so the next Tick writes the label again.
  m_lastDisplayedSecond = -1;
}

double CommonActivityClock::Remaining() const { return m_end - engine::Time::Real(); }

void CommonActivityClock::InitTime(double remainSeconds, std::function<void()> endAction) {
  m_endAct = std::move(endAction);
  ResetAnchorTime(remainSeconds);
  ShowTime(remainSeconds);
  if (m_switch) {
    m_switch = bool(TimeText());
  } else if (auto action = std::exchange(m_endAct, nullptr)) {
    action();
  }
}

// Also restarts a clock that SetText has stopped. With 0 or less it shows the end text and stops,
// but doesn't run the action.
void CommonActivityClock::RefreshTime(double remainSeconds) {
  ResetAnchorTime(remainSeconds);
  ShowTime(remainSeconds);
}

void CommonActivityClock::Tick() {
  RefreshPointerSpeed();
  if (!m_switch) return;
  const double remain = Remaining();
  // Writes once a second: after 5.9 has been shown, 5.1 is skipped and 4.9 is written. Both 0.4
  // and -0.1 cut to 0, so without the second condition the end would come up to a second late.
  if (int(remain) == m_lastDisplayedSecond && remain > 0) return;
  m_lastDisplayedSecond = int(remain);
  ShowTime(remain);
  if (remain > 0) return;
  // Turned off before the action, which may start the clock again.
  m_switch = false;
  if (auto action = std::exchange(m_endAct, nullptr)) action();
}

void CommonActivityClock::ShowTime(double remain) {
  const bool isFull = m_timeFormat == ClockTimeFormat::FullHms && remain > 0;
  SetTime(isFull ? core::TimeUtils::GetCountDownStrAs_FullHMS(remain) : TimeOrFinished(remain));
}

void CommonActivityClock::SetTime(std::string text) {
  if (const auto label = TimeText()) label->SetString(std::move(text));
}

void CommonActivityClock::SetText(std::string text) {
  if (text.empty()) return;
  // Otherwise the next Tick could write the time over this text.
  m_switch = false;
  SetTime(std::move(text));
}

engine::Ref<SimpleTextMeshPro> CommonActivityClock::TimeText() const {
  return TimeTxtProSimple ? TimeTxtProSimple : m_attachedText;
}

CommonActivityClock& CommonActivityClock::AttachTxtComponent(engine::Ref<SimpleTextMeshPro> text) {
  m_attachedText = text;
  return *this;
}

// The pointer turns at its own speed however fast the game runs.
void CommonActivityClock::RefreshPointerSpeed() {
  const float scale = engine::Time::Scale();
  // A paused game has scale 0, which can't be divided by; the pointer keeps its last speed
  // setting.
  if (!PointerRotateAnim || scale <= 0.0001f) return;
  if (auto* state = PointerRotateAnim->State(PointerRotateAnim->clip)) state->speed = 1 / scale;
}

void CommonActivityClock::SetCanvasSorting(bool overrideSorting, int sortingLayerID, int sortingOrder) {
  // A canvas is added just for an order of its own; to go back to the window's order, an existing
  // one is enough.
  auto* canvas = overrideSorting ? GetNode().GetOrAdd<engine::Canvas>() : GetNode().Get<engine::Canvas>();
  if (!canvas) return;
  canvas->overrideSorting = overrideSorting;
  if (!overrideSorting) return;
  GetNode().GetOrAdd<engine::GraphicRaycaster>();
  canvas->sortingLayer = engine::SortingLayer::FromValue(sortingLayerID);
  canvas->sortingOrder = sortingOrder;
}

void CommonActivityClock::RemoveCanvas() {
  if (auto* canvas = GetNode().Get<engine::Canvas>()) canvas->Destroy();
}

void CommonActivityClock::SetClockBgScale(float scale) {
  if (ClockBg_tra) ClockBg_tra->SetLocalScale(scale);
}

void CommonActivityClock::SetClockTextScale(float scale) {
  if (const auto label = TimeText()) label->GetNode().SetLocalScale(scale);
}

void CommonActivityClock::UpdateClockLayout(engine::Ref<engine::Node> clockTarget, float clockScale,
                                            engine::Ref<engine::Node> textTarget, float textScale) {
  if (clockTarget && ClockBg_tra) {
    MoveTo(*ClockBg_tra, *clockTarget);
    SetClockBgScale(clockScale);
  }
  if (const auto label = TimeText(); label && textTarget) {
    MoveTo(label->GetNode(), *textTarget);
    SetClockTextScale(textScale);
  }
}

void CommonActivityClock::MoveTo(engine::Node& part, const engine::Node& target) {
  const bool wasMoved = std::any_of(m_places.begin(), m_places.end(),
                                    [&](const auto& one) { return one.first.Get() == &part; });
  // Just the first place is noted. A part that is moved twice still returns to where it was before
  // the first move.
  if (!wasMoved) m_places.push_back({&part, part.LocalPosition()});
  part.SetPosition(target.Position());
}

void CommonActivityClock::Recycle(float delay) {
  for (const auto& [part, place] : std::exchange(m_places, {})) {  // the next window wants it as it was drawn
    if (part) part->SetLocalPosition(place);
  }
  SetClockBgScale(1);
  // Has to come before m_attachedText is cleared, or an attached label would keep its scale.
  SetClockTextScale(1);
  SetClockRootScale(1);
  m_endAct = nullptr;
  m_switch = false;
  m_attachedText = nullptr;
  m_timeFormat = ClockTimeFormat::Auto;
  RemoveUIClickEvent(InfoBtn);
  TabBg.SetActive(true);
  CardMainRoot.SetActive(false);
  UIItemBase::Recycle(delay);
}

}  // namespace ui

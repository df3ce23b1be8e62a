/*
 * Counts down to a moment on the real clock, shows what is left and runs an end action once.
 * InitTime sets the time and the action, RefreshTime only the time; Tick then works from m_end
 * while m_switch is on. Recycle brings the clock back to its defaults for the next use.
 */
#include "ui/widgets/CommonActivityClock.h"

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/loop/Time.h"

namespace ui {

void CommonActivityClock::InitClock(engine::Node* parent) {
  if (parent) SetParent(parent);
}

void CommonActivityClock::ResetAnchorTime(double remain) {
  // The end is kept instead of the rest, so late or skipped ticks add no error.
  m_end = engine::Time::Real() + remain;
  m_switch = remain > 0;
  // No second that is left matches -1, so the next tick draws.
  m_lastDisplayedSecond = -1;
  if (!m_text) m_text = TimeTxtProSimple;
}

double CommonActivityClock::Remaining() const { return m_end - engine::Time::Real(); }

void CommonActivityClock::InitTime(double remainSeconds, std::function<void()> endAction) {
  m_endAct = std::move(endAction);
  ResetAnchorTime(remainSeconds);
  ShowTime(remainSeconds);
  // A clock runs on only with a text to show; one that starts at zero or less runs its action at
  // once.
  if (m_switch) {
    m_switch = bool(m_text);
  } else if (auto action = std::exchange(m_endAct, nullptr)) {
    action();
  }
}

void CommonActivityClock::RefreshTime(double remainSeconds) {
  ResetAnchorTime(remainSeconds);
  ShowTime(remainSeconds);
}

void CommonActivityClock::Tick() {
  if (!m_switch) return;
  RefreshPointerSpeed();
  const double remain = Remaining();
  // 59.9 and 59.1 both count as 59, so the text is set once a second. The test of remain lets the
  // end through: 0.4 and -0.1 both become 0.
  if (int(remain) == m_lastDisplayedSecond && remain > 0) return;
  m_lastDisplayedSecond = int(remain);
  ShowTime(remain);
  if (remain > 0) return;
  // Switched off and emptied before the call, since the action may start this clock anew with
  // InitTime.
  m_switch = false;
  if (auto action = std::exchange(m_endAct, nullptr)) action();
}

void CommonActivityClock::ShowTime(double remain) {
  using namespace core::TimeUtils;
  if (remain <= 0) {
    SetTime(config::GameTable::GetStr(FinishTextId));
    if (m_text) m_text->DictionaryTableID = FinishTextId;  // read again when the language changes
  } else {
    SetTime(m_timeFormat == ClockTimeFormat::FullHms ? GetCountDownStrAs_FullHMS(remain)
                                                     : GetFormatCountDownStr(remain));
  }
}

void CommonActivityClock::SetTime(std::string text) {
  if (m_text) m_text->SetString(std::move(text));
}

void CommonActivityClock::SetText(std::string text) {
  if (text.empty()) return;
  // A fixed text ends the countdown without running the end action.
  m_switch = false;
  if (!m_text) m_text = TimeTxtProSimple;
  SetTime(std::move(text));
}

CommonActivityClock& CommonActivityClock::AttachTxtComponent(engine::Ref<SimpleTextMeshPro> text) {
  if (!TimeTxtProSimple) m_text = text;
  return *this;
}

// The pointer turns at its own speed however fast the game runs.
void CommonActivityClock::RefreshPointerSpeed() {
  const float scale = engine::Time::Scale();
  if (!PointerRotateAnim || scale <= 0.0001f) return;
  // At twice the game's speed the pointer's is 0.5; a scale near zero has been left out above, as
  // it can't be divided by.
  if (auto* state = PointerRotateAnim->State(PointerRotateAnim->clip)) state->speed = 1 / scale;
}

void CommonActivityClock::SetCanvasSorting(bool overrideSorting, int sortingLayerID, int sortingOrder) {
  // A canvas is added only to override; to switch that off, one that exists is enough.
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
  if (m_text) m_text->GetNode().SetLocalScale(scale);
}

void CommonActivityClock::UpdateClockLayout(engine::Ref<engine::Node> clockTarget, float clockScale,
                                            engine::Ref<engine::Node> textTarget, float textScale) {
  if (clockTarget && ClockBg_tra) {
    ClockBg_tra->SetPosition(clockTarget->Position());
    SetClockBgScale(clockScale);
  }
  if (textTarget && m_text) {
    m_text->GetNode().SetPosition(textTarget->Position());
    SetClockTextScale(textScale);
  }
}

void CommonActivityClock::Recycle(float delay) {
  SetClockBgScale(1);
  // Must come before m_text is emptied, or the text would keep its scale.
  SetClockTextScale(1);
  SetClockRootScale(1);
  m_endAct = nullptr;
  m_switch = false;
  m_text = nullptr;
  m_timeFormat = ClockTimeFormat::Auto;
  RemoveUIClickEvent(InfoBtn);
  TabBg.SetActive(true);
  CardMainRoot.SetActive(false);
  UIItemBase::Recycle(delay);
}

}  // namespace ui

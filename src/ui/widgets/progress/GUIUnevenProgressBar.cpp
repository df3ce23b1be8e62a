/*
 * Turns a count or a share into a width for FillL_rect, set at once or approached in fixed steps.
 * A move goes through MoveTo, which takes the start from the rect's present size, then OnFixed,
 * which steps through SetWidth, and at the end CheckEnd. Laps are not a loop: CheckEnd empties the
 * bar and calls ShowPercentMove again with what is left, and that works out the remaining laps
 * anew. SetWidth and MoveTo use FillL_rect unchecked, so their callers ask HasFill first.
 */
#include "ui/widgets/progress/GUIUnevenProgressBar.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/DebugView.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"

namespace ui {
namespace {

constexpr float kWidthLerpSpeed = 2, kWidthLinearSpeed = 1000;  // at rate 1
constexpr float kArrived = 1;                                   // so near is there

// The width at a count when the first `minCount` counts share `first`, and `max` counts fill `full`.
float Between(int count, int minCount, int max, float first, float full) {
  if (count <= minCount || max <= minCount) return first;
  return first + float(count - minCount) / float(max - minCount) * (full - first);
}

}  // namespace

GUIUnevenProgressBar& GUIUnevenProgressBar::SetMoveType(ChangingType type) {
  m_type = type;
  return *this;
}

GUIUnevenProgressBar& GUIUnevenProgressBar::SetMoveRate(float rate) {
  CurChangeRate = std::clamp(rate, 0.0f, 5.0f);
  return *this;
}

// Ends the move as well, so that OnFixed does not report the same missing fill at every step.
bool GUIUnevenProgressBar::HasFill(const char* where) {
  if (FillL_rect) return true;
  core::DebugView::Assert(std::string("[GUIUnevenProgressBar] ") + where + ": FillL_rect is null");
  m_isMoving = false;
  return false;
}

// With widths 20 to 200, an end offset of 10 and MinProCount 1, out of 10: count 1 gives 20, as
// its even part of 190 would be only 19; count 5 gives about 95.6, count 9 about 171, and count 10
// the full 200.
float GUIUnevenProgressBar::WidthOf(int count, int max) const {
  if (count <= 0 || max <= 0) return 0;
  if (count >= max) return MaxProWidth;
  const float full = MaxProWidth - EndOffsetWidth;
  const float first = std::max(MinProWidth, float(MinProCount) / float(max) * full);
  return Between(count, MinProCount, max, first, full);
}

void GUIUnevenProgressBar::SetWidth(float width) {
  m_width = std::min(width, MaxProWidth);
  FillL_rect->SetWidth(m_width);
  // With IsSeenEmpty off, this node needs an Image of its own.
  if (!IsSeenEmpty) GetNode().Get<engine::Image>()->SetEnabled(m_width > 0);
}

void GUIUnevenProgressBar::Stop() {
  m_isMoving = false;
  m_laps = 1;
}

// ---------------------------------------------------------------- at once

void GUIUnevenProgressBar::ShowPercentDirectly(int tarCount, int proMaxCount) {
  Stop();
  if (HasFill("SetPercent")) SetWidth(WidthOf(tarCount, proMaxCount));
}

void GUIUnevenProgressBar::ShowPercentDirectly(float tarPre) {
  Stop();
  // Any share above 0 shows at least MinProWidth; the end offset plays no part here.
  if (HasFill("UpdateFillSize")) SetWidth(tarPre > 0 ? std::max(MinProWidth, MaxProWidth * tarPre) : 0);
}

void GUIUnevenProgressBar::ShowMultiUnevenPercentDirectly(int tarCount,
                                                          const std::vector<int>& proMaxCounts) {
  if (!HasFill("ShowMultiUnevenPercentDirectly")) return;
  Stop();
  if (proMaxCounts.size() != UnevenInfos.size() || proMaxCounts.empty()) {
    return SetWidth(WidthOf(tarCount, std::accumulate(proMaxCounts.begin(), proMaxCounts.end(), 0)));
  }
  // The counts are running totals and must ascend. With {10, 30}, count 10 still belongs to the
  // first segment and 11 to the second.
  const auto at = std::lower_bound(proMaxCounts.begin(), proMaxCounts.end(), tarCount);
  if (at == proMaxCounts.end()) return;
  if (tarCount <= 0) return SetWidth(0);
  const size_t i = size_t(at - proMaxCounts.begin());
  const UnevenProgressInfos& segment = UnevenInfos[i];
  const float start = i > 0 ? UnevenInfos[i - 1].MaxProWidth : 0;
  const int before = i > 0 ? proMaxCounts[i - 1] : 0;
  // Above 0 here, because lower_bound picked the first total that reaches tarCount. Example for
  // totals {10, 30}, with the first segment ending at 100 and the second having MinProWidth 120,
  // MaxProWidth 300, EndOffsetWidth 10 and MinProCount 1: count 20 is 10 of 20 in the second, full
  // is 190 and first is 20, so the width is 100 + 100.5.
  const int max = proMaxCounts[i] - before;
  const float full = segment.MaxProWidth - start - (tarCount < proMaxCounts[i] ? segment.EndOffsetWidth : 0);
  const float whole = i > 0 ? segment.MaxProWidth - start : full;
  const float first = std::max(segment.MinProWidth - start, whole * float(segment.MinProCount) / float(max));
  SetWidth(start + Between(tarCount - before, segment.MinProCount, max, first, full));
}

// ---------------------------------------------------------------- moving

void GUIUnevenProgressBar::MoveTo(float endWidth) {
  m_width = FillL_rect->Size().x;
  m_endWidth = endWidth;
  m_isMoving = std::abs(m_endWidth - m_width) > 0;
}

void GUIUnevenProgressBar::ShowPercentMove(int tarCount, int proMaxCount, int oriCount,
                                           std::function<void()> act) {
  if (!HasFill("ShowPercentMove(int)")) return;
  m_endAction = std::move(act);
  m_isByShare = false;
  m_maxCount = proMaxCount;
  m_laps = 1;
  if (tarCount > proMaxCount && proMaxCount > 0) {
    // 25 of 10 makes 3 laps: this one runs to 10 and leaves 15, the next leaves 5, and the last
    // shows 5 of 10.
    m_laps = (tarCount + proMaxCount - 1) / proMaxCount;
    m_countLeft = tarCount - proMaxCount;
    tarCount = proMaxCount;
  }
  // Adds the growth from oriCount to tarCount to the width on screen, so it ends at tarCount's
  // width only if the bar already shows oriCount.
  MoveTo(FillL_rect->Size().x + WidthOf(tarCount, proMaxCount) - WidthOf(oriCount, proMaxCount));
  // Without any way to go, OnFixed never reaches CheckEnd, so the action is called here.
  if (!m_isMoving && m_endAction) m_endAction();
}

void GUIUnevenProgressBar::ShowPercentMove(int tarCount, int proMaxCount) {
  if (!HasFill("ShowPercentMove(int)")) return;
  m_isByShare = false;
  m_laps = 1;
  const float share = proMaxCount > 0 ? float(tarCount) / float(proMaxCount) : 0;
  MoveTo(std::max(MinProWidth, share * (MaxProWidth - EndOffsetWidth)));
}

void GUIUnevenProgressBar::ShowPercentMove(float tarPer, std::function<void()> endact) {
  if (!HasFill("ShowPercentMove(float)")) return;
  m_endAction = std::move(endact);
  m_isByShare = true;
  // A share of 2.5 makes 3 laps and leaves 1.5; exactly 2 makes 2 and leaves 1, so no empty lap
  // follows.
  m_laps = std::max(1, int(std::ceil(tarPer)));
  m_shareLeft = tarPer - 1;
  MoveTo(std::max(MinProWidth, MaxProWidth * std::min(tarPer, 1.0f)));
  if (!m_isMoving && m_endAction) m_endAction();
}

void GUIUnevenProgressBar::OnFixed() {
  if (!m_isMoving || !HasFill("FixedUpdate")) return;
  // Signed, so the bar can shrink too. At rate 0.2, Lerp covers 0.4 of the remaining way each
  // step, and Linear 200 units a second.
  const float way = m_endWidth - m_width;
  const float step = m_type == ChangingType::Linear
                         ? std::copysign(CurChangeRate * kWidthLinearSpeed * engine::Time::StepLength(), way)
                         : way * std::min(1.0f, CurChangeRate * kWidthLerpSpeed);
  // Linear counts the coming step in, so it cannot run past the end: with 3 to go and a step of
  // 3.3, it has arrived.
  const bool arrives = std::abs(way) <= kArrived ||
                       (m_type == ChangingType::Linear && std::abs(way) - std::abs(step) <= kArrived);
  SetWidth(arrives ? m_endWidth : m_width + step);
  if (!arrives) return;
  // Cleared before CheckEnd, which may start the next lap and set it again.
  m_isMoving = false;
  CheckEnd();
}

void GUIUnevenProgressBar::CheckEnd() {
  // A copy, because the next ShowPercentMove replaces m_endAction, and the action has to be handed
  // on to that lap.
  const auto action = m_endAction;
  if (--m_laps <= 0) {
    m_laps = 1;
    if (action) action();
    return;
  }
  SetWidth(0);
  if (m_isByShare) {
    if (action) action();
    ShowPercentMove(m_shareLeft, action);
  } else {
    ShowPercentMove(m_countLeft, m_maxCount, 0, action);
  }
}

}  // namespace ui

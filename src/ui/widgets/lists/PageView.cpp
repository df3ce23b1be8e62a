/*
 * Keeps a list of resting positions and leads each movement to one of them. StartMove sets up a
 * turn and OnFrame carries it out; the end of a drag picks a page through Swipe or Settle, which
 * also go through StartMove. In loop mode m_pageIndex counts the real pages while the view jumps
 * back to the middle one after each turn. Init has to run once the pages are there, as without
 * positions nothing turns.
 */
#include "ui/widgets/lists/PageView.h"

#include <algorithm>
#include <cmath>

#include "core/DebugView.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"

namespace ui {

constexpr float kShortDrag = 0.2f;  // seconds; a swipe or a touch
constexpr float kTouchWay = 20;     // pixels; more is a swipe

void PageView::Init(int pageCount) {
  m_pageCount = pageCount;
  m_posList.clear();
  if (!rect || !rect->content) return;
  // The layout has to be settled before the sizes are read.
  engine::Layout::Settle();
  const float width = rect->ViewRect().Size().x, hidden = rect->content->Size().x - width;
  const int pages = rect->content->GetNode().ChildCount();
  for (int i = 0; i < pages; ++i) {
    // Four pages of 500 hide 1500, which gives 0, 1/3, 2/3 and 1. If nothing is hidden, all lie at
    // 0.
    m_posList.push_back(i == 0 || hidden <= 0 ? 0 : i == pages - 1 ? 1 : width * float(i) / hidden);
  }
}

void PageView::SetPosition(float position) {
  rect->StopMovement();
  rect->SetNormalizedPosition({position, rect->NormalizedPosition().y});
}

// ---------------------------------------------------------------- turning

void PageView::SetPageIndex(int index) {
  m_currentPageIndex = index;
  if (OnPageChanged) OnPageChanged(index);
}

void PageView::StartMove(int index) {
  if (m_posList.empty()) return;
  index = std::clamp(index, 0, LastIndex());
  // Must come before SetPageIndex, which overwrites the old index. It may leave the range for now;
  // LoopPageTo wraps it.
  m_pageIndex += index - m_currentPageIndex;
  m_targethorizontal = m_posList[size_t(index)];
  m_startHorizontal = Position();
  m_startTime = 0;
  m_isDrag = m_stopMove = false;
  SetPageIndex(index);
}

void PageView::OnFrame() {
  if (!IsMoving() || !rect) return;
  m_startTime += engine::Time::Delta();
  const float share = smooting > 0 ? engine::Clamp01(m_startTime / smooting) : 1;
  SetPosition(engine::Lerp(m_startHorizontal, m_targethorizontal, share));
  if (share < 1) return;
  m_stopMove = true;
  Reset();
}

// An index past the end goes to the last page at once, even when a turn was asked for; loop mode
// always jumps.
void PageView::pageTo(int index, bool isForce) {
  if (isLoop) return LoopPageTo(index);
  if (index < 0) return core::DebugView::warning("页码不存在");
  if (m_posList.empty()) return;
  if (index <= LastIndex() && !isForce) return StartMove(index);
  index = std::min(index, LastIndex());
  m_stopMove = true;
  SetPosition(m_posList[size_t(index)]);
  SetPageIndex(index);
}

void PageView::Turn(int from, int by) {
  if (IsMoving()) return;
  // In loop mode the given index doesn't count, since the view is at the middle page.
  StartMove((isLoop ? m_currentPageIndex : from) + by);
}
void PageView::NextPage(int index) { Turn(index, 1); }
void PageView::LastPage(int index) { Turn(index, -1); }

void PageView::LoopPageTo(int index) {
  if (m_posList.size() < 2) return;
  // With 5 pages, 5 becomes 0 and -1 becomes 4.
  m_pageIndex = index >= m_pageCount ? 0 : index < 0 ? m_pageCount - 1 : index;
  m_currentPageIndex = 1;
  SetPosition(m_posList[1]);
  if (OnLoopPageChanged) OnLoopPageChanged(m_pageIndex);
}

void PageView::Reset() {
  if (isLoop) LoopPageTo(m_pageIndex);
}

// ---------------------------------------------------------------- the finger

void PageView::AddBtnRect(engine::Ref<engine::RectTransform> area, std::function<void()> action) {
  m_tapAreas.push_back({area, std::move(action)});
}

void PageView::OnBeginDrag(engine::PointerEvent&) {
  // Also halts a turn under way, which stays where the finger caught it.
  m_isDrag = m_stopMove = true;
  m_startDragHorizontal = Position();
  m_dragTime = engine::Time::Scaled();
  if (OnDragBegin) OnDragBegin(m_currentPageIndex);
}

void PageView::OnEndDrag(engine::PointerEvent& event) {
  m_isDrag = false;
  // A cancelled drag goes back without a turn.
  if (event.isCancelled) return SetPosition(m_startDragHorizontal);
  if (engine::Time::Scaled() - m_dragTime > kShortDrag) return Settle();
  if ((event.position - event.pressPosition).Length() >= kTouchWay) return Swipe();
  // A touch outside the tap areas still starts a move to the current page, which undoes the little
  // it was dragged.
  if (!TapAt(event)) StartMove(m_currentPageIndex);
}

// One page on, the finger's way; also from one that is only coming.
void PageView::Swipe() {
  const float way = Position() - m_startDragHorizontal;
  StartMove(m_currentPageIndex + (way > 0 ? 1 : way < 0 ? -1 : 0));
}

// To the nearest one, after a little momentum.
void PageView::Settle() {
  if (m_posList.size() < 2) return;
  const float position = Position();
  // With four pages, a drag from 0.333 to 0.48 glides on by 0.3 of its way to 0.524 and so ends on
  // page 2; without that, page 1 would be nearer.
  const float to = engine::Clamp01(position + (position - m_startDragHorizontal) * sensitivity);
  const auto nearest = std::min_element(m_posList.begin(), m_posList.end(), [to](float a, float b) {
    return std::abs(a - to) < std::abs(b - to);
  });
  StartMove(int(nearest - m_posList.begin()));
}

bool PageView::TapAt(const engine::PointerEvent& event) const {
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  if (!canvas) return false;
  const engine::Vec2 point = canvas->ScreenToWorld(event.position);
  // Areas are tried in the order they were added, and the first hit wins, even one without an
  // action.
  for (const TapArea& tap : m_tapAreas) {
    const auto local = tap.area ? tap.area->ToLocal(point) : std::nullopt;
    if (!local || !tap.area->LocalRect().Contains(*local)) continue;
    if (tap.action) tap.action();
    return true;
  }
  return false;
}

void PageView::OnPointerUp(engine::PointerEvent& event) {
  // A release while a drag is on isn't a click.
  if (!event.isCancelled && !m_isDrag && OnPageClick) OnPageClick(event);
}

}  // namespace ui

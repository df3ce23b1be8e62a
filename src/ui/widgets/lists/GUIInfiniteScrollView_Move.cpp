// How the list moves: at once, by itself, and when cells make room for another.
#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/loop/Time.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"

namespace ui {

// Puts the content at this place along the list's axis at once; both the steps of a scroll and the
// jumps end up here.
void GUIInfiniteScrollView::MoveContentTo(float pos) { ContentRect().SetAnchoredPosition(OnAxis(pos)); }

// Turns a distance from the list's start into a content position, which runs against CellSign().
// The distance is held between 0 and what the view can't show: with 1000 of content in a view of
// 600, a distance of 500 becomes 400. Content shorter than the view gives 0.
float GUIInfiniteScrollView::ToScrollPos(float distance) {
  return -CellSign() * std::clamp(distance, 0.0f, std::max(0.0f, RefreshContentSize() - ViewSize()));
}

// A focus value of 0 lines up the near edges, 1 the middles and 2 the far edges. For a row of 100
// at distance 1000 in a view of 600, the value 1 gives 1000 + 0.5 * (100 - 600) = 750, so the
// row's middle at 1050 is also the view's.
float GUIInfiniteScrollView::IndexToScrollPos(int index, ScrollFocusPosition focusPosition) {
  const float focus = float(focusPosition) / 2;
  return ToScrollPos(Index2Distance(index) + focus * (GetItemSize(index) - ViewSize()));
}

void GUIInfiniteScrollView::JumpToIndex(int index, ScrollFocusPosition focusPosition) {
  m_scrollRect->StopMovement();
  m_scrolling = false;
  // The cells go back before the content moves, so RefreshAllItem fills the view from nothing at
  // the new place.
  RecycleAll();
  if (m_itemDataCount > 0) {
    MoveContentTo(IndexToScrollPos(index, focusPosition));
    RefreshAllItem();
  } else {
    RefreshContentSize();
  }
}

// ---------------------------------------------------------------- by itself

void GUIInfiniteScrollView::ScrollToIndex(int index, Callback cb, float time,
                                          ScrollFocusPosition focusPosition) {
  ScrollToTargetPos(IndexToScrollPos(index, focusPosition), std::move(cb), time);
}

// Returns the seconds that the scroll will take. When the list is already there it returns 0 and
// drops `cb` uncalled, so a caller has to go on by itself then.
float GUIInfiniteScrollView::ScrollToIndexIfNeeded(int index, Callback cb, float time,
                                                   ScrollFocusPosition focusPosition) {
  const float target = IndexToScrollPos(index, focusPosition), way = std::abs(target - CurPos());
  // The tolerance grows with the positions, as float rounding does: around 1000 it is 0.001.
  if (way <= 1e-6f * std::max(std::abs(target), std::abs(CurPos()))) return 0;
  ScrollToTargetPos(target, std::move(cb), time);
  // Set after ScrollToTargetPos, which takes it from the callback: the caller waits out the
  // returned time, so a touch may not stop this scroll even without a callback.
  m_isAwaited = true;
  return time;
}

void GUIInfiniteScrollView::ScrollToDistance(float distance, Callback cb, float time) {
  ScrollToTargetPos(ToScrollPos(distance), std::move(cb), time);
}

// Begins a scroll at even speed that StepToTarget carries out; a callback still waiting from an
// earlier one is replaced, not called. A way of 1500 in 0.5 seconds gives 3000 units a second.
// With no time the speed is the largest float, so the next step covers the whole way.
void GUIInfiniteScrollView::ScrollToTargetPos(float pos, Callback cb, float time) {
  m_scrollRect->StopMovement();
  m_scrolling = true;
  m_isAwaited = bool(cb);
  m_scrollTarget = pos;
  m_scrollSpeed = time > 0 ? std::abs(pos - CurPos()) / time : std::numeric_limits<float>::max();
  m_onScrollEnd = std::move(cb);
}

// A touch stops a scroll to a target only if nobody waits for its end and no row is climbing.
void GUIInfiniteScrollView::OnTouched() {
  const bool isRowOnItsWay = RankAnim && RankAnim->IsOnItsWay();
  if (!m_isAwaited && !isRowOnItsWay) m_scrolling = false;
}

// `scrollUpdate` gets the seconds since it began, 0 at first, and is called in each fixed step
// until it returns true.
void GUIInfiniteScrollView::ScrollByFunc(std::function<bool(float)> scrollUpdate, Callback cb) {
  m_scrollUpdate = std::move(scrollUpdate);
  m_scrollTime = 0;
  m_onScrollEnd = std::move(cb);
}

void GUIInfiniteScrollView::StepToTarget() {
  const float way = m_scrollTarget - CurPos(), step = m_scrollSpeed * engine::Time::Delta();
  // Only a way longer than one step is cut to it; the last step lands on the target exactly
  // instead of swinging around it.
  if (std::abs(way) > step) return MoveContentTo(CurPos() + std::copysign(step, way));
  m_scrolling = false;
  MoveContentTo(m_scrollTarget);
  RefreshAllItem();  // who waits for the end finds the cells there
}

void GUIInfiniteScrollView::OnFixed() {
  if (m_scrolling) StepToTarget();
  if (!m_scrollUpdate) return;
  const auto update = m_scrollUpdate;  // it may begin another
  // The clock moves on before the call, so a ScrollByFunc made inside it can set it back to 0 and
  // keep that.
  const float time = std::exchange(m_scrollTime, m_scrollTime + engine::Time::Delta());
  if (update(time)) m_scrollUpdate = nullptr;
}

void GUIInfiniteScrollView::CallScrollEnd() {
  // The callback is taken out before it runs: it is called once, and may begin a scroll with a
  // callback of its own.
  if (const Callback call = std::exchange(m_onScrollEnd, nullptr)) call();
}

void GUIInfiniteScrollView::OnLate() {
  if (!IsScrolling()) CallScrollEnd();
}

void GUIInfiniteScrollView::FinishScroll(bool invokeCallback) {
  m_scrollRect->StopMovement();
  if (std::exchange(m_scrolling, false)) MoveContentTo(m_scrollTarget);
  // The largest float stands for the end of time, so the function can pose its final state; its
  // answer no longer matters.
  if (const auto update = std::exchange(m_scrollUpdate, nullptr)) update(std::numeric_limits<float>::max());
  RefreshAllItem();
  // Dropped here, or OnLate would still call it later.
  if (!invokeCallback) m_onScrollEnd = nullptr;
  CallScrollEnd();
}

void GUIInfiniteScrollView::OnDisabled() {
  m_scrolling = false;
  m_onScrollEnd = nullptr;
}

// ---------------------------------------------------------------- cells that make room

void GUIInfiniteScrollView::DoInsertItemAnimation(Cell& item, float duration, const engine::Curve* curve,
                                                  Callback onComplete) {
  DoItemAnimation(item, 1, duration, curve, std::move(onComplete));
}

void GUIInfiniteScrollView::DoRemoveItemAnimation(Cell& item, float duration, const engine::Curve* curve,
                                                  Callback onComplete) {
  DoItemAnimation(item, -1, duration, curve, std::move(onComplete));
}

void GUIInfiniteScrollView::DoItemAnimation(Cell& item, float sign, float duration,
                                            const engine::Curve* curve, Callback onComplete) {
  // Copied first, because FinishAnimation clears m_ways. It also calls the earlier animation's
  // callback before the new one is stored.
  const std::vector<Way> before = m_ways;  // those on their way go on from there
  if (m_isAnimating) FinishAnimation();
  const float size = getItemSizeForAnim ? getItemSizeForAnim(item) : GetItemSize(item.Index);
  // The cells behind the item move by its size and one gap: 100 and 10 make 110, forward for an
  // insertion and back for a removal.
  const float way = sign * CellSign() * (size + EachItemOffset);
  for (const Cell* cell : m_items) {
    if (cell == &item || !cell->Rect()) continue;
    const float from = PositionOf(*cell);
    const auto last = std::ranges::find(before, cell->Index, &Way::index);
    // A cell that was still moving counts from its old goal, not from where it is: bound for 110
    // when another 110 comes in before it, it now aims at 220.
    const float end = last == before.end() ? from : last->to;
    m_ways.push_back({cell->Index, from, cell->Index > item.Index ? end + way : end});
  }
  m_animationDuration = duration;
  m_animationCurve = curve ? *curve : engine::Curve();
  m_onAnimationComplete = std::move(onComplete);
  m_animationTimer = 0;
  m_isAnimating = true;
}

void GUIInfiniteScrollView::OnFrame() {
  if (!m_isAnimating) return;
  // Cells can't make room while the list scrolls to a target, so they go to their ends at once.
  if (m_scrolling) return ForceFinishAnimation();
  m_animationTimer += engine::Time::Delta();
  // Without a duration the first frame is also the last.
  const float share = m_animationDuration > 0 ? engine::Clamp01(m_animationTimer / m_animationDuration) : 1;
  const float eased =
      m_animationCurve.KeyCount() > 0 ? m_animationCurve.Evaluate(share) : share * share * (3 - 2 * share);
  bool haveArrived = true;
  for (const Way& way : m_ways) {
    Cell* cell = GetItemByDataIndex(way.index);
    // Ways are kept by index, since a cell may have been handed to another row meanwhile; an index
    // without a cell is passed over.
    if (!cell) continue;
    const float pos = engine::Lerp(way.from, way.to, engine::Clamp01(eased));
    Place(*cell, pos);
    // Ends the animation early when nothing has any way left, also when there was no cell to move.
    haveArrived &= std::abs(way.to - pos) < 0.01f;
  }
  RefreshAllItem();
  if (share >= 1 || haveArrived) FinishAnimation();
}

void GUIInfiniteScrollView::FinishAnimation() {
  RefreshContentSize();
  RefreshAllItem();
  m_isAnimating = false;
  m_ways.clear();
  // Called last, with the state already cleared, so that it may start the next animation.
  if (const Callback call = std::exchange(m_onAnimationComplete, nullptr)) call();
}

// Puts each moving cell at its goal and tells onAnimationForceFinish before the completion
// callback. With no animation under way it still refreshes the content size and the cells.
void GUIInfiniteScrollView::ForceFinishAnimation() {
  if (m_isAnimating) {
    for (const Way& way : m_ways) {
      if (Cell* cell = GetItemByDataIndex(way.index)) Place(*cell, way.to);
    }
    if (onAnimationForceFinish) onAnimationForceFinish();
  }
  FinishAnimation();
}

}  // namespace ui

/*
 * Moves home's pages as one strip whose position is counted in pages. Tabs and released drags both
 * go through StartTurn, OnFrame carries the turn out, and SetPosition is the one place that moves
 * the content and reports it to the listener. m_curTag is the page being left and m_tarTag the one
 * coming; they are equal at rest and during a drag. m_arrivedAt keeps leaving and arriving in
 * pairs.
 */
#include "home/GUITabScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"

namespace home {
namespace {

constexpr float kTurnTime = 0.36f;
constexpr float kLongDrag = 0.5f, kShortDrag = 0.08f;  // in pages
constexpr float kQuickDrag = 0.25f;                    // seconds in which a short one counts
constexpr float kGive = 0.3f;                          // how much of a drag beyond the last page is seen

}  // namespace

// The listener is set first because LeavePage may call it, and the tags before SetPosition, which
// reports them.
void GUITabScrollRect::InitScroll(PagerListener* listener, EnTabTag first) {
  m_listener = listener;
  if (m_arrivedAt != first) LeavePage();
  m_arrivedAt = first;
  inertia = false;
  movement = engine::ScrollMovement::Free;
  m_curTag = m_tarTag = first;
  SetPosition(float(first));
}

float GUITabScrollRect::PageWidth() const { return ViewRect().Size().x; }

void GUITabScrollRect::SetPosition(float position) {
  m_position = position;
  // The content is anchored in the middle. If there were 5 pages, position 1 would shift it by 2 -
  // 1 = 1 page width to the right.
  const float fromMiddle = float(kPageCount - 1) / 2 - position;
  if (content) content->SetAnchoredPosition({fromMiddle * PageWidth(), 0});
  if (!m_listener) return;
  const bool isAwayFromBoth = m_curTag == m_tarTag;  // dragged aside, or on its way back
  const EnTabTag to = isAwayFromBoth ? Neighbour(m_curTag, position < float(m_curTag) ? -1 : 1) : m_tarTag;
  m_listener->OnPagesMoved(position, m_curTag, to);
}

// The position is in pages, so setting it again is enough to fit a new width.
void GUITabScrollRect::RefreshLayout() { SetPosition(m_position); }

void GUITabScrollRect::SetTabScrollEffective(bool on) { m_isSwipeOn = on; }

void GUITabScrollRect::TakeListsOf(const engine::Node& page) {
  for (ui::GUIScrollRect* list : page.AllInChildren<ui::GUIScrollRect>(true)) {
    // A list that already hands its drags to a parent keeps it.
    if (!list->Parent) list->SetParentGUIScrollRect(this);
  }
}

// ---------------------------------------------------------------- turning

void GUITabScrollRect::LeavePage() {
  // Emptying the field first means that a second call reports nothing.
  if (const auto left = std::exchange(m_arrivedAt, std::nullopt)) m_listener->OnLeavePage(*left);
}

void GUITabScrollRect::ArriveAt(EnTabTag tag) {
  // After sliding back to a page that wasn't left, the listener hears nothing, but the end event
  // is still sent.
  if (m_arrivedAt != tag) {
    m_arrivedAt = tag;
    m_listener->OnArrivePage(tag);
  }
  core::EventDispatcher::Notify(event::OnTabPageEndChange, tag);
}

void GUITabScrollRect::Leave() {
  // Stops the turn first, or a later frame would arrive at a page again.
  StandStill();
  LeavePage();
}

void GUITabScrollRect::Jump2Page(EnTabTag tag) { StartTurn(tag, engine::Ease::InOutCubic); }

void GUITabScrollRect::StartTurn(EnTabTag tag, engine::Ease ease) {
  if (tag != m_arrivedAt) LeavePage();
  core::EventDispatcher::Notify(event::OnTabPageStartChange, m_curTag, tag);
  m_tarTag = tag;
  // Starts from wherever the strip lies, and takes the same time for any distance.
  m_turnStart = m_position;
  m_turnTime = 0;
  m_turnEase = ease;
  m_isTurning = true;
}

void GUITabScrollRect::Jump2PageRightNow(EnTabTag tag) {
  core::EventDispatcher::Notify(event::OnTabPageStartChange, m_curTag, tag);
  m_isTurning = m_isHeld = false;
  m_curTag = m_tarTag = tag;
  if (tag != m_arrivedAt) LeavePage();
  SetPosition(float(tag));
  ArriveAt(tag);
}

void GUITabScrollRect::OnFrame() {
  if (!m_isTurning) return;
  m_turnTime += engine::Time::Delta();
  const float share = engine::Clamp01(m_turnTime / kTurnTime);
  const bool hasArrived = share >= 1;
  if (hasArrived) {
    // State is settled before the calls below, so the last report names the page reached, and a
    // turn started by a listener on arrival isn't overwritten.
    m_isTurning = false;
    m_curTag = m_tarTag;
  }
  SetPosition(engine::Lerp(m_turnStart, float(m_tarTag), engine::Eased(m_turnEase, share)));
  if (hasArrived) ArriveAt(m_tarTag);
}

// ---------------------------------------------------------------- the finger

EnTabTag GUITabScrollRect::Neighbour(EnTabTag tag, int way) const {
  const int next = int(tag) + way;
  const bool isThere = next >= 0 && next < kPageCount && m_listener->HasPage(EnTabTag(next));
  return isThere ? EnTabTag(next) : tag;
}

float GUITabScrollRect::PageAt(const engine::PointerEvent& event) const {
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  // A finger moving right brings the page on the left. With a scale of 2 and pages 500 wide, 250
  // pixels to the right make -0.25 pages.
  const float pixels = event.position.x - event.dragPosition.x;
  return PageWidth() > 0 ? -pixels / canvas->ScaleFactor() / PageWidth() : 0;
}

// A turn that is caught goes on from the page that is the nearest by then; after a quick swipe, from the one that was
// coming.
void GUITabScrollRect::OnBeginDrag(engine::PointerEvent&) {
  // A second finger doesn't restart a drag in progress.
  if (!m_isSwipeOn || m_isHeld) return;
  m_isHeld = true;
  m_comingTag = m_isTurning ? m_tarTag : m_curTag;
  if (std::exchange(m_isTurning, false)) {
    // Caught at 1.6 on the way from 1 to 3, the strip goes on from page 2, or from the target if
    // page 2 isn't there. The clamp covers positions beyond the ends.
    const EnTabTag nearest = EnTabTag(std::clamp(int(std::lround(m_position)), 0, kPageCount - 1));
    m_curTag = m_listener->HasPage(nearest) ? nearest : m_tarTag;
  }
  m_tarTag = m_curTag;
  m_dragStart = m_position;
  m_dragTime = engine::Time::Scaled();
}

// Where there is no next page, the strip gives only a little.
void GUITabScrollRect::OnDrag(engine::PointerEvent& event) {
  if (!m_isHeld) return;
  const float wanted = m_dragStart + PageAt(event);
  const float first = float(Neighbour(m_curTag, -1)), last = float(Neighbour(m_curTag, 1));
  // The limits include the starting point, so a strip caught beyond them doesn't jump. With no
  // page after 4, a drag from 4 to 4.5 shows 4 + 0.5 * 0.3 = 4.15.
  const float inside = std::clamp(wanted, std::min(first, m_dragStart), std::max(last, m_dragStart));
  SetPosition(inside + (wanted - inside) * kGive);
}

// A quick swipe goes by its own way, a slow one by where the strip lies.
EnTabTag GUITabScrollRect::PageAfterDrag() const {
  // From rest on page 2, reaching 2.1 within 0.2 s turns to page 3, while the same distance in 0.4
  // s falls short of half a page and slides back.
  const bool isQuick = engine::Time::Scaled() - m_dragTime <= double(kQuickDrag);
  const EnTabTag from = isQuick ? m_comingTag : m_curTag;
  const float way = m_position - (isQuick ? m_dragStart : float(from));
  return std::abs(way) < (isQuick ? kShortDrag : kLongDrag) ? from : Neighbour(from, way > 0 ? 1 : -1);
}

// The strip is moving already.
void GUITabScrollRect::OnEndDrag(engine::PointerEvent& event) {
  if (!std::exchange(m_isHeld, false)) return;
  // A cancelled drag returns to the page it started from, however far it went.
  const EnTabTag next = event.isCancelled ? m_curTag : PageAfterDrag();
  StartTurn(next, engine::Ease::OutCubic);
}

void GUITabScrollRect::OnDisabled() {
  GUIScrollRect::OnDisabled();
  // Ends a turn or drag at its target at once, so the pager isn't left halfway and the listener
  // still gets its arrival.
  if (m_isHeld || m_isTurning) Jump2PageRightNow(m_tarTag);
}

}  // namespace home

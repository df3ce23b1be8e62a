/*
 * Two helpers that stand on the list's node. One slides the cells in use in or out along a curve,
 * one after another: Play sets them at their start and OnFixed moves them until the last is done.
 * It needs InitWithDefaultItemAnim before Play. The other scrolls to either end by button and
 * shows each button only while entries lie beyond that end.
 */
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"

#include <algorithm>

#include "core/utils/Objects.h"
#include "engine/loop/Time.h"
#include "ui/widgets/GUIButton.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace ui {

// ---------------------------------------------------------------- coming in

void GUIInfiniteScrollViewItemAnim::OnCreated() {
  m_scrollView = GetNode().Get<GUIInfiniteScrollView>();
  if (m_scrollView) m_scrollView->ItemAnim = this;
}

void GUIInfiniteScrollViewItemAnim::InitWithDefaultItemAnim() {
  m_itemAnimUpdate = [this](IInfiniteScrollViewItem& cell, float seconds) {
    if (ItemAnimCurves.empty() || ItemAnimCurves[0].KeyCount() == 0) return true;
    engine::RectTransform& rect = *cell.Rect();
    const float length = ItemAnimCurves[0].Length();
    // Leaving runs the curve backwards: with a length of 0.4, second 0.1 reads it at 0.3.
    const float beside = ItemAnimCurves[0].Evaluate(m_isLeaving ? std::max(0.0f, length - seconds) : seconds);
    rect.SetAnchoredPosition({beside, rect.GetAnchoredPosition().y});
    return seconds >= length;
  };
}

void GUIInfiniteScrollViewItemAnim::Play(bool isLeaving, float interval, std::function<void()> onFinish) {
  m_isLeaving = isLeaving;
  m_activeAnimItem.clear();
  if (!m_scrollView || !m_itemAnimUpdate) return;
  for (IInfiniteScrollViewItem* cell : m_scrollView->Items()) {
    if (!cell->Rect()) continue;
    // Sets the cell at its starting place at once, so that it doesn't stand in the list while it
    // waits its turn.
    m_itemAnimUpdate(*cell, 0);
    // Time starts below zero to stagger them: with an interval of 0.1 the third cell begins at
    // -0.2 and moves once it reaches 0.
    m_activeAnimItem.push_back({cell->Rect(), cell, -interval * float(m_activeAnimItem.size())});
  }
  m_onAnimFinish = std::move(onFinish);
  if (!m_activeAnimItem.empty()) return;
  if (const auto call = std::exchange(m_onAnimFinish, nullptr)) call();
}

void GUIInfiniteScrollViewItemAnim::OnFixed() {
  if (m_activeAnimItem.empty()) return;
  std::erase_if(m_activeAnimItem, [this](Entry& entry) {
    entry.seconds += engine::Time::Delta();
    // The rectangle is checked first, as the cell is a bare pointer; an entry whose rectangle is
    // gone is dropped unmoved.
    return !entry.rect || (entry.seconds >= 0 && m_itemAnimUpdate(*entry.cell, entry.seconds));
  });
  if (!m_activeAnimItem.empty()) return;
  // Cleared before the call, so a callback that starts another Play doesn't lose the new one's
  // callback.
  if (const auto call = std::exchange(m_onAnimFinish, nullptr)) call();
}

// Nobody is left beside its place.
void GUIInfiniteScrollViewItemAnim::OnDisabled() {
  m_onAnimFinish = nullptr;
  // Must come before the loop: cells that were leaving are then also put at the arriving end of
  // the curve.
  m_isLeaving = false;
  for (const Entry& entry : std::exchange(m_activeAnimItem, {})) {
    if (entry.rect) m_itemAnimUpdate(*entry.cell, std::numeric_limits<float>::max());
  }
}

// ---------------------------------------------------------------- to either end

void GUIInfiniteScrollViewExtraButton::OnCreated() {
  m_scrollView = GetNode().Get<GUIInfiniteScrollView>();
  if (!m_scrollView) return;
  if (TopBtn) TopBtn->Add([list = m_scrollView](engine::Node*) { list->ScrollToDistance(0); });
  if (!BottomBtn) return;
  // The count is read at the click, so the button follows later changes.
  BottomBtn->Add([list = m_scrollView](engine::Node*) { list->ScrollToIndex(list->ItemDataCount() - 1); });
}

void GUIInfiniteScrollViewExtraButton::OnLate() {
  if (!m_scrollView) return;
  const auto show = [](engine::Ref<GUIButton> button, bool isShown) {
    if (button) core::Utils::SetObjActive(&button->GetNode(), isShown);
  };
  show(TopBtn, m_scrollView->FirstItemIndexInView() > 0);
  show(BottomBtn, m_scrollView->LastItemIndexInView() < m_scrollView->ItemDataCount() - 1);
}

}  // namespace ui

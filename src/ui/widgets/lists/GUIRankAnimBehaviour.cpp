/*
 * Plays a climb in rank on top of a list whose data already hold the new order. PrepareSwitch
 * jumps to the old place, lifts out a floating row, and lets OnRefreshItem cover the overtaken
 * rows with copies at their former places. Switch starts Climb, which moves the floating row and
 * scrolls the list, while OnFixed compares heights and has Pass slide each copy down as it is
 * overtaken. The two share m_from, which falls with each passed row and so parts the rows still in
 * old order from those in the new. OnHide clears up after an ending of any kind.
 */
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"

#include <algorithm>
#include <cmath>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "core/utils/Objects.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace ui {

using engine::Vec2;
using engine::Vec3;

constexpr float kScrollSpeed = 1300, kFastScrollSpeed = 1950;  // units a second
constexpr int kFarClimb = 11;                                  // places
constexpr float kPauseBeforeDrop = 0.3f;                       // seconds

// Cells that don't implement IGUIRankAnimItem are left as they are.
static void ShowOldPlace(IInfiniteScrollViewItem& cell, int index) {
  if (auto* row = dynamic_cast<IGUIRankAnimItem*>(&cell)) row->RefreshWithOldIndex(index);
}

// Accepts no cell, and one whose view is gone.
static void SetShown(IInfiniteScrollViewItem* cell, bool isShown) {
  if (cell && cell->Rect()) cell->Rect()->GetNode().SetActive(isShown);
}

void GUIRankAnimBehaviour::OnCreated() {
  m_scrollView = GetNode().Get<GUIInfiniteScrollView>();
  if (!m_scrollView) return;
  m_scrollView->RankAnim = this;
  m_scrollView->onRefreshItem.Add(engine::On<&GUIRankAnimBehaviour::OnRefreshItem>(this));
}

void GUIRankAnimBehaviour::Init(CellAnim up, CellAnim down, std::function<int(int)> getFormerIndex) {
  m_onPlayUpAnim = std::move(up);
  m_onPlayDownAnim = std::move(down);
  m_getFormerIndex = std::move(getFormerIndex);
}

engine::Node& GUIRankAnimBehaviour::FloatNode() const { return m_floatRect->GetNode(); }

// Holds only until the content moves next, so it is asked for again after each scroll.
Vec3 GUIRankAnimBehaviour::PlaceOf(int index) const {
  return m_scrollView->ContentRect().GetNode().ToWorld({0, m_scrollView->Index2Pos(index), 0});
}

float GUIRankAnimBehaviour::SecondsTo(Vec3 place) const {
  const engine::Node& content = m_scrollView->ContentRect().GetNode();
  // Both points are measured inside the content, because m_scrollSpeed is in its units and not the
  // world's: 650 units at 1300 take 0.5 seconds.
  return std::abs(content.ToLocal(FloatNode().Position()).y - content.ToLocal(place).y) / m_scrollSpeed;
}

// ---------------------------------------------------------------- the old order

bool GUIRankAnimBehaviour::PrepareSwitch(int from, int to, std::function<void()> cb) {
  // Ends a switch that is still running, without calling its callback.
  OnHide();
  if (!m_scrollView || !FloatCellParent) return false;
  if (!m_floatRect) {
    // The floating cell is requested once and kept, hidden, for later switches.
    m_floatItem = m_scrollView->RequestItemByIndex(to, false);
    if (!m_floatItem) return false;
    m_floatRect = m_floatItem->Rect();
    const Vec2 size = m_floatRect->Size();
    FloatNode().SetParent(&FloatCellParent->GetNode(), false);
    m_floatRect->SetPivot({0.5f, 1});
    m_floatRect->SetAnchors({0.5f, 1});
    // Set again after the new parent and anchors, so the row stays as large as it was in the list.
    m_floatRect->SetSize(size);
  }
  m_from = from;
  m_to = to;
  // A climb of 10 places runs at the lower speed, one of 11 at the higher.
  m_scrollSpeed = from - to < kFarClimb ? kScrollSpeed : kFastScrollSpeed;
  m_onSwitchEnd = std::move(cb);
  // Has to come before JumpToIndex, along with m_from and m_to: OnRefreshItem ignores the cells
  // filled there unless a switch is on.
  m_switching = true;
  m_hasSettled = false;
  m_scrollView->JumpToIndex(from);
  // The row's data lie at its new index, so it is filled from there and then shows its old place
  // over them.
  m_floatItem->Refresh(to);
  ShowOldPlace(*m_floatItem, from);
  FloatNode().SetPosition(PlaceOf(from));
  FloatNode().SetLocalScale(1);
  FloatNode().SetActive(true);
  m_lastItemPos = m_scrollView->Index2Pos(from);
  return true;
}

// Rows that were overtaken are seen where they stood before. The player may scroll away from one and back to it.
void GUIRankAnimBehaviour::OnRefreshItem(int index, Cell* cell) {
  // In a climb from 8 to 5, row 5 is the floating one and its cell is hidden. Rows 6 to 8 stood at
  // 5 to 7 and get copies there. Once row 8 is passed m_from is 7, and its own cell is left
  // visible.
  if (!m_switching) return;
  const bool hasCopy =
      std::ranges::any_of(m_items, [index](const Cell* copy) { return copy->Index == index; });
  if (index == m_to || hasCopy) SetShown(cell, false);
  if (hasCopy || index <= m_to || index > m_from || cell->ItemType != m_floatItem->ItemType) return;
  SetShown(cell, false);
  Cell* copy = m_scrollView->RequestItemByIndex(index, false);
  if (!copy) return;
  const int former = GetFormerIndex(index);
  copy->Rect()->SetAnchoredPosition({0, m_scrollView->Index2Pos(former)});
  ShowOldPlace(*copy, former);
  m_items.push_back(copy);
}

// ---------------------------------------------------------------- the climb

void GUIRankAnimBehaviour::Switch() {
  // Needs a successful PrepareSwitch first. Without an animation for the lift-off, the new order
  // is shown at once and the callback still comes.
  if (!m_switching) return;
  if (m_onPlayUpAnim) {
    Climb(m_running.Token()).Start();
  } else {
    Finish();
  }
}

engine::Task<> GUIRankAnimBehaviour::Climb([[maybe_unused]] engine::CancelToken running) {
  co_await engine::Seconds(m_onPlayUpAnim(*m_floatItem));

  // Up to the middle of the view, where it stays while the list moves on below it.
  const engine::RectTransform& view = m_scrollView->ViewPortRect();
  const Vec2 center = view.LocalRect().Center();
  const Vec3 middle = view.GetNode().ToWorld(center);
  // Only when the new place lies above the middle and the row below it; otherwise the row goes
  // straight to its place further down.
  if (PlaceOf(m_to).y > middle.y && middle.y > FloatNode().Position().y) {
    const auto rise = engine::TweenMoveWorld(&FloatNode(), middle, SecondsTo(middle));
    m_tweens.push_back(rise.SetEase(engine::Ease::Linear));
    co_await rise;
  }
  const float target = m_scrollView->IndexToScrollPos(m_to, ScrollFocusPosition::Center);
  // The time is chosen so that the list moves at m_scrollSpeed: 3900 units at 1300 take 3 seconds.
  // No callback is given, yet a touch won't stop it, as OnTouched asks IsOnItsWay.
  m_scrollView->ScrollToTargetPos(target, {}, std::abs(target - m_scrollView->CurPos()) / m_scrollSpeed);
  const auto rests = [this] { return !m_scrollView->IsScrolling(); };  // a tap may have sent it elsewhere
  co_await engine::Until(rests);

  // Read only now that the list rests, since the scroll has moved the place in the world.
  const Vec3 place = PlaceOf(m_to);
  const auto settle = engine::TweenMoveWorld(&FloatNode(), place, SecondsTo(place));
  m_tweens.push_back(settle.SetEase(engine::Ease::Linear));
  co_await settle;
  // From here on OnFixed keeps the row on its place.
  m_hasSettled = true;
  co_await engine::Seconds(kPauseBeforeDrop);
  app::AudiosManager::Instance().PlayOneShot(ItemDownAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::CommonScrollViewRankDown);
  if (m_onPlayDownAnim) co_await engine::Seconds(m_onPlayDownAnim(*m_floatItem));
  Finish();
}

void GUIRankAnimBehaviour::OnFixed() {
  if (!m_switching) return;
  if (m_hasSettled) FloatNode().SetPosition(PlaceOf(m_to));  // a finger may move the list
  const float top = FloatNode().Position().y;
  // Goes from the newest copy back. Where rows came in rising order, 8 is passed before 7; the
  // other way round, passing 7 would set m_from to 6 and row 8 would count as passed without
  // having moved.
  for (size_t i = m_items.size(); i-- > 0;) {
    Cell& cell = *m_items[i];
    const bool isPassed = cell.Index > m_from;
    // The floating row's pivot is at its top, so its position is its upper edge.
    if (!isPassed && cell.Rect()->WorldCorners()[0].y < top) Pass(cell);
  }
}

void GUIRankAnimBehaviour::Pass(Cell& cell) {
  const int index = cell.Index;
  m_from = index - 1;
  // Each row slides into the free place and leaves its own to the next. If 8 is free at -800 and
  // the copy of row 8 stands at -700, it moves to -800 and -700 becomes free; at 1300 units a
  // second that takes 0.077 seconds.
  const float before = cell.Rect()->GetAnchoredPosition().y, after = std::exchange(m_lastItemPos, before);
  const float seconds = std::abs(before - after) / m_scrollSpeed;
  const auto slide = engine::TweenAnchored(&cell.Rect()->GetNode(), {0, after}, seconds);
  m_tweens.push_back(slide.SetEase(engine::Ease::Linear).OnComplete([this, &cell, index] {
    // The list's own cell appears before the copy goes, so the row doesn't blink. The copy leaves
    // m_items before it is recycled, or OnHide would hand it back a second time.
    SetShown(m_scrollView->GetItemByDataIndex(index), true);
    std::erase(m_items, &cell);
    m_scrollView->RecycleItem(&cell);
  }));
  // A quarter into the slide both rows change their numbers: after row 8 is passed it shows 8, and
  // by default the floating one shows 7.
  m_tweens.push_back(engine::TweenDelay(seconds / 4, [this, &cell, index] {
    ShowOldPlace(cell, index);
    ShowOldPlace(*m_floatItem, GetFormerIndex(index));
    app::AudiosManager::Instance().PlayOneShot(ItemUpAudio);
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::CommonScrollViewRankUp);
  }));
}

// ---------------------------------------------------------------- the end

void GUIRankAnimBehaviour::Finish() {
  // Taken out first, because OnHide clears it; called last, so that it may prepare another switch.
  const auto onSwitchEnd = std::exchange(m_onSwitchEnd, nullptr);
  OnHide();
  if (onSwitchEnd) onSwitchEnd();
}

void GUIRankAnimBehaviour::AbortSwitch() { Finish(); }

void GUIRankAnimBehaviour::OnHide() {
  m_onSwitchEnd = nullptr;
  // A second call ends here, so Finish, OnDisabled and PrepareSwitch can all come through without
  // harm to a switch already ended.
  if (!std::exchange(m_switching, false)) return;
  m_running.Cancel();
  // The tweens die before the copies are recycled, as their callbacks hold references to these
  // cells.
  for (const engine::Tween& tween : std::exchange(m_tweens, {})) tween.Kill();
  if (m_floatRect) FloatNode().SetActive(false);
  if (!m_scrollView) return;
  for (Cell* cell : std::exchange(m_items, {})) m_scrollView->RecycleItem(cell);
  for (Cell* cell : m_scrollView->Items()) SetShown(cell, true);
}

}  // namespace ui

#pragma once
// What can stand beside an endless list, on its node.
#include <functional>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/ui/RectTransform.h"

namespace engine {
class Animation;
class CanvasGroup;
}  // namespace engine

namespace ui {

class GUIButton;
class GUIInfiniteScrollView;
class IInfiniteScrollViewItem;

// Lets the rows in sight come in one after another, and leave.
//
//   list->ItemAnim->PlayItemAnim(0.035f);
//   list->ItemAnim->PlayItemsAway(0.035f, [this] { ShowOthers(); });
class GUIInfiniteScrollViewItemAnim : public engine::Component {
 public:
  // Poses a cell for so many seconds since it began; true when it is done.
  using ItemAnimUpdate = std::function<bool(IInfiniteScrollViewItem& cell, float seconds)>;

  std::vector<engine::Curve> ItemAnimCurves;  // the first: how far beside its place a cell is, over time
  FIELDS(ItemAnimCurves)

  void InitWithDefaultItemAnim();
  void Init(ItemAnimUpdate itemAnimUpdate) { m_itemAnimUpdate = std::move(itemAnimUpdate); }
  // `interval` seconds from one row to the next. Calls back when all are there, at once when there are none.
  void PlayItemAnim(float interval, std::function<void()> onFinish = {}) { Play(false, interval, onFinish); }
  void PlayItemsAway(float interval, std::function<void()> onFinish) { Play(true, interval, onFinish); }
  bool IsPlaying() const { return !m_activeAnimItem.empty(); }

  void OnCreated() override;
  void OnFixed() override;
  void OnDisabled() override;

 private:
  struct Entry {
    engine::Ref<engine::RectTransform> rect;  // empty once the cell has gone
    IInfiniteScrollViewItem* cell;
    float seconds;  // since it began; less than 0 while it waits
  };
  void Play(bool isLeaving, float interval, std::function<void()> onFinish);
  engine::Ref<GUIInfiniteScrollView> m_scrollView;
  bool m_isLeaving = false;
  ItemAnimUpdate m_itemAnimUpdate;
  std::function<void()> m_onAnimFinish;
  std::vector<Entry> m_activeAnimItem;
};

// The game doesn't use this yet.
// Buttons that lead to either end, seen while there is somewhere to go.
class GUIInfiniteScrollViewExtraButton : public engine::Component {
 public:
  engine::Ref<GUIButton> TopBtn, BottomBtn;
  FIELDS(TopBtn, BottomBtn)

  void OnCreated() override;
  void OnLate() override;

 private:
  engine::Ref<GUIInfiniteScrollView> m_scrollView;
};

// The game doesn't use this yet.
// On cells that their screens move.
class GUIInfiniteScrollMoveAniHelper : public engine::Component {
 public:
  engine::Ref<engine::Animation> MoveAni;
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  FIELDS(MoveAni, CanvasGroup)
};

}  // namespace ui

#pragma once
// Cells of an endless list that are windows' controllers of their own, with handlers, timers and, in the
// second form, a clock. The list hands the same few cells from one index to the next.
#include "ui/core/UICtrlBaseClock.h"

namespace ui {

class IInfiniteScrollViewItem {
 public:
  virtual ~IInfiniteScrollViewItem() = default;
  virtual engine::RectTransform* Rect() const = 0;  // null once the view is gone
  virtual void OnRefresh() {}                       // fills itself with what belongs to Index
  virtual void RefreshSize(int /*index*/) {}        // takes the size it would have there
  virtual void OnDestroy() {}                       // by the list, before it drops the cell

  int Index = -1;
  int ItemType = 0;  // the kind of cell, set by the list
  void Refresh(int index) {
    Index = index;
    OnRefresh();
  }
};

template <class TView, class Base = UICtrlBase<TView>>
class GUIInfiniteScrollViewItemBase : public Base, public IInfiniteScrollViewItem {
 public:
  engine::RectTransform* Rect() const override {
    return this->uiview ? engine::RectTransform::Of(this->uiview->GetNode()) : nullptr;
  }
};
template <class TView>
using GUIInfiniteScrollViewItemBaseClock = GUIInfiniteScrollViewItemBase<TView, UICtrlBaseClock<TView>>;

}  // namespace ui

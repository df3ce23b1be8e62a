#pragma once
// Cells of an endless list that are windows' controllers of their own, with handlers, timers and, in the
// second form, a clock. The list hands the same few cells from one index to the next.
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/IInfiniteScrollViewItem.h"

namespace ui {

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

#pragma once
// Cells of an endless list that are windows' controllers of their own, with handlers and timers. The list
// hands the same few cells from one index to the next.
//
//   class UICtrlPlayerRow
//       : public UICtrlBase<UICtrlPlayerRow, UIViewPlayerRow, GUIInfiniteScrollViewItemBase<>>
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/lists/IInfiniteScrollViewItem.h"

namespace ui {

// With a clock: GUIInfiniteScrollViewItemBase<UICtrlBaseClock>.
template <class TBase = IUICtrlBase>
class GUIInfiniteScrollViewItemBase : public TBase, public IInfiniteScrollViewItem {
 public:
  engine::RectTransform* Rect() const override {
    return this->View() ? engine::RectTransform::Of(this->View()->GetNode()) : nullptr;
  }
  void OnDestroy() override { this->Destroy(); }
};

}  // namespace ui

#pragma once
// A cell of an endless list. The list hands the same few cells from one index to the next, so a cell fills
// itself anew each time.
#include "engine/ui/RectTransform.h"

namespace ui {

class GUIInfiniteScrollView;

class IInfiniteScrollViewItem {
 public:
  IInfiniteScrollViewItem() = default;
  virtual ~IInfiniteScrollViewItem();
  IInfiniteScrollViewItem(const IInfiniteScrollViewItem&) = delete;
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
  // A tap on the copy that is held at the list's edge: it scrolls to the entry itself. False: this is that one.
  bool LeadsToItsEntry();

 private:
  friend class GUIInfiniteScrollView;
  GUIInfiniteScrollView* m_list = nullptr;
};

}  // namespace ui

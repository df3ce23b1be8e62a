#pragma once
// The icon of a timed event at home: its countdown, a dot when something waits there, and away with the
// event.
//
//   class UICtrlIconPinata : public UICtrlActivityIcon<UICtrlIconPinata, PinataManager> {
//     void Refresh() override { ... }                       // what only it shows
//     void OnClickBtn() override { ... }
//   };
//
// with a template that uses "EventIcon", and rows in UICtrlConfig and HomePageIconTable.
#include "home/icons/UICtrlIconBase.h"

namespace activities {

template <class TIcon, class TManager, class TView = home::UIViewIcon>
class UICtrlActivityIcon : public home::UICtrlIconBase<TIcon, TView> {
 public:
  virtual void Refresh() {}
  void SpanTick() final {
    TManager& manager = TManager::Instance();
    if (!manager.CheckIconActive()) return this->DynamicDestroy();
    this->ShowCountDown(manager.RemainTime());
    this->ShowRedPoint(manager.RedPointCount());
    Refresh();
  }
};

}  // namespace activities

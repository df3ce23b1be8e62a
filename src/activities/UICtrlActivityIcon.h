#pragma once
// The icon of a timed event at home: its countdown, a mark when something waits there, away with the event, and
// a tap opens the event's page.
//
//   class UICtrlIconPinata : public UICtrlActivityIcon<UICtrlIconPinata, PinataManager> {
//     void Refresh() override { ... }                       // what only it shows
//   };
//
// with a template that uses "EventIcon", and rows in UICtrlConfig and HomePageIconTable. Into that of a
// CollectingEvent flies what a won level has brought: UICtrlCollectingIcon.
#include <algorithm>

#include "home/icons/UICtrlIconBase.h"

namespace activities {

template <class TIcon, class TManager, class TView = home::UIViewIcon, class TBase = home::HomeIcon>
class UICtrlActivityIcon : public ui::UICtrlBase<TIcon, TView, TBase> {
 public:
  virtual void Refresh() {}
  void SpanTick() final {
    TManager& manager = TManager::Instance();
    if (!manager.CheckIconActive()) return this->DynamicDestroy();
    this->ShowCountDown(manager.RemainTime());
    const int waiting = manager.RedPointCount();
    this->ShowRedPoint(TManager::kIsSold ? std::max(waiting, 0) : waiting, manager.HasPrizeToTake());
    Refresh();
  }
  void OnClickBtn() override { TManager::Instance().OpenPageOnTap(); }
};

template <class TIcon, class TManager, class TView = home::UIViewIcon>
class UICtrlCollectingIcon : public UICtrlActivityIcon<TIcon, TManager, TView, home::CollectIcon> {
  std::string IconCollectItemImgName() const override { return TManager::Instance().BuffIcon(); }
  void OnCollected() override { this->SpanTick(); }
};

}  // namespace activities

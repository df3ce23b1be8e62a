#pragma once
// The bases of the event icons on the home page. One that only leads to its event:
//
//   class UICtrlIconPinata : public UICtrlIconBase<UICtrlIconPinata> {
//     void SpanTick() override { ShowCountDown(PinataManager::Instance().RemainTime()); }
//     void OnClickBtn() override { UICtrlPinataMain::OpenUI(); }
//   };
//
// with a template that uses "EventIcon", and a row of PopType -1 and DestroyType 2 in UICtrlConfig. One that
// gathers what a level has brought also names the picture that flies into it:
//
//   class UICtrlIconSeason : public UICtrlCollectIconBase<UICtrlIconSeason> {
//     std::string IconCollectItemImgName() const override { return "ui_season_key"; }
//     ...
#include "home/icons/CollectIcon.h"

namespace home {

template <class TCtrl, class TView = UIViewIcon>
using UICtrlIconBase = ui::UICtrlBase<TCtrl, TView, HomeIcon>;

template <class TCtrl, class TView = UIViewIcon>
using UICtrlCollectIconBase = ui::UICtrlBase<TCtrl, TView, CollectIcon>;

}  // namespace home

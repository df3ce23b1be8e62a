#pragma once
// The base of every window's controller. A new window is a pair of files like popups/UICtrlCommonConfirmTip:
//
//   struct UIViewShop : UIViewBase {
//     Part<GUIButton> CloseBtn{this, "CloseBtn"};
//     Part<GUIButton> BuyBtn{this, "BuyBtn", 10106};
//   };
//   class UICtrlShop : public UICtrlBase<UIViewShop> {
//     void InitCtrl() override { UICtrlBase::InitCtrl(), Show(), PlayOpenAnim(); }
//     void RegisterEvent() override { AddUIClickEvent(uiview->CloseBtn, On<&UICtrlShop::Destroy>(this)); }
//   };
//
// with a line in its folder's Register.cpp and one in content/tables/UICtrlConfig.json. It opens by
//
//   GUIManager::Instance().OpenUI<UICtrlShop>();
#include "ui/core/GUIManager.h"
#include "ui/core/IUICtrlBase.h"
#include "ui/core/UIViewBase.h"

namespace ui {

using engine::On;

// Windows that have more in common put it into a class of their own, derived from IUICtrlBase, and name it as
// TBase.
template <class TView, class TBase = IUICtrlBase>
class UICtrlBase : public TBase {
 public:
  using TBase::TBase;
  using ViewType = TView;
  TView* View() const override { return uiview.Get(); }

 protected:
  engine::Ref<TView> uiview;

 private:
  void BindView(engine::Node& node) override { uiview = node.Add<TView>(); }
  void DropView() override { uiview = {}; }
};

}  // namespace ui

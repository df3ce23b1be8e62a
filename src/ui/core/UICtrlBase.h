#pragma once
// The base of every window's controller. A new window is a pair of files that hold what is its own:
//
//   struct ShopData { int discount = 0; };
//   struct UIViewShop : UIViewBase {
//     CLOSE_BUTTONS(CloseBtn, BlackBackBtn);
//     BUTTONS(PayBtn);
//     TEXTS(TitleText, PriceText);
//   };
//   class UICtrlShop : public UICtrlBase<UICtrlShop, UIViewShop, Shows<ShopData>> {
//     void RegisterEvent() override { AddUIClickEvent(uiview->PayBtn, [this] { OnPay(); }); }
//     void OnShow() override { uiview->PriceText->SetString(PriceAfter(m_data.discount)); }
//     void OnPay() { Answer([] { ... }); }
//   };
//
// with a line in its folder's Register.cpp and one in content/tables/UICtrlConfig. It opens by
//
//   UICtrlShop::OpenUI({.discount = 20});
//
// IUICtrlBase.h lists what else a window may override, and what it can do.
#include "ui/core/GUIManager.h"
#include "ui/core/IUICtrlBase.h"
#include "ui/core/UIViewBase.h"

namespace ui {

using engine::On;

// For windows that are opened with data.
template <class TData, class TBase = IUICtrlBase>
class Shows : public TBase {
 public:
  using TBase::TBase;
  using Data = TData;

 protected:
  Data m_data{};  // of this showing
};

// Windows that have more in common put it into a class of their own, derived from IUICtrlBase, and name it as
// TBase; with data as Shows<ShopData, TBase>.
template <class TCtrl, class TView, class TBase = IUICtrlBase>
class UICtrlBase : public TBase {
 public:
  using TBase::TBase;
  using ViewType = TView;
  using typename TBase::Data;

  // Null when its template can't be had. One that is shown already keeps what it shows.
  static TCtrl* OpenUI(Data data = {}, std::function<void()> onClose = {}) {
    return GUIManager::Instance().OpenUI<TCtrl>(With(std::move(data), std::move(onClose)));
  }
  // Inside another window; it belongs to whoever opened it.
  static TCtrl* OpenChildUI(engine::Node* parent, Data data = {}) {
    return GUIManager::Instance().OpenChildUI<TCtrl>(parent, With(std::move(data), {}));
  }
  static TCtrl* UICtrl() { return GUIManager::Instance().GetUI<TCtrl>(); }  // null when it isn't there
  static void CloseUI() {
    if (IUICtrlBase* window = UICtrl()) window->Close();
  }
  TView* View() const override { return uiview.Get(); }

 protected:
  engine::Ref<TView> uiview;

 private:
  static Opening With(Data data, std::function<void()> onClose) {
    Opening opening{.onClose = std::move(onClose)};
    if constexpr (!std::is_same_v<Data, IUICtrlBase::NoData>) {
      opening.prepare = [data = std::move(data)](IUICtrlBase& window) {
        static_cast<UICtrlBase&>(window).m_data = data;
      };
    }
    return opening;
  }
  void BindView(engine::Node& node) override { uiview = node.Add<TView>(); }
  void DropView() override { uiview = {}; }
};

}  // namespace ui

#include "core/Answers.h"
#include "shop/purchase/PurchaseWindows.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "ui/core/WindowList.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace shop {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlPurchaseFailed>();
  windows.Add<UICtrlPurchaseLoading>();
  windows.Add<UICtrlPurchaseSuccess>();
});

namespace {

struct ForPurchases : PurchaseWindows {
  void ShowLoading(std::function<void()> start) override {
    if (!UICtrlPurchaseLoading::OpenUI({.start = start})) start();
  }
  void ShowFailed(PurchaseFailureReason reason, const std::string& from) override {
    UICtrlPurchaseFailed::OpenUI({.reason = reason, .from = from});
  }
  ui::IUICtrlBase* ShowSuccess(ui::UIPopDefinitionEnum, std::function<void()> closed) override {
    ui::IUICtrlBase* window = UICtrlPurchaseSuccess::OpenUI({}, closed);
    if (!window) closed();
    return window;
  }
  void ShowOffline() override {
    constexpr int kTitle = 914814, kText = 914815, kOk = 10108;
    ui::UICtrlCommonConfirmTip::OpenUI(
        {.Title = kTitle, .Content = kText, .YesStrId = kOk, .IsHideNoBtn = true});
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ForPurchases>();
});

}  // namespace shop

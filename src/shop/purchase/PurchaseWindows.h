#pragma once
// The windows around a purchase: one that waits for the store, "Thank you", and why it came to nothing.
#include <functional>

#include "core/ServiceBase.h"
#include "shop/purchase/PhoneStore.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {
class IUICtrlBase;
}

namespace shop {

class PurchaseWindows : public core::ServiceBase<PurchaseWindows> {
 public:
  // Covers the screen until event::OnColsePurchaseLoading; `start` asks the store for the payment. When it has
  // waited too long, it calls IAPManager::OnWaitTimedOut.
  virtual void ShowLoading(std::function<void()> start) { start(); }
  virtual void ShowFailed(PurchaseFailureReason /*reason*/, const std::string& /*from*/) {}
  virtual ui::IUICtrlBase* ShowSuccess(ui::UIPopDefinitionEnum /*popId*/, std::function<void()> closed) {
    closed();
    return nullptr;
  }
  virtual void ShowOffline() {}  // nothing can be bought without a connection
};

}  // namespace shop

/*
 * Adds the failure, waiting and thank-you windows of a purchase to the game's list of windows, by
 * static registration.
 */
#include "core/Registration.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "ui/core/WindowList.h"

namespace shop {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlPurchaseFailed>();
  windows.Add<UICtrlPurchaseLoading>();
  windows.Add<UICtrlPurchaseSuccess>();
});

}  // namespace shop

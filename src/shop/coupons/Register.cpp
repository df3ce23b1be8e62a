#include "core/Registration.h"
#include "shop/coupons/ShopCouponWindows.h"
#include "ui/core/WindowList.h"

namespace shop {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlShopCouponBanner>();
  windows.Add<UICtrlShopCouponGemSlot>();
  windows.Add<UICtrlShopCouponMain>();
});

}  // namespace shop

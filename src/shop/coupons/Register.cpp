#include "core/Answers.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/coupons/ShopCouponWindows.h"
#include "shop/purchase/ShopCoupon.h"
#include "ui/core/WindowList.h"

namespace shop {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlShopCouponBanner>();
  windows.Add<UICtrlShopCouponGemSlot>();
  windows.Add<UICtrlShopCouponMain>();
});

namespace {

struct ForPurchases : ShopCoupon {
  bool ShouldApplyCouponBonus(const StoreWaresInfo& ware) override {
    return ShopCouponManager::Instance().ShouldApplyCouponBonus(ware);
  }
  void OnPurchaseSuccess(const StoreWaresInfo& ware) override {
    ShopCouponManager::Instance().OnPurchaseSuccess(ware);
  }
  void OnAnyPurchaseSuccess() override { ShopCouponManager::Instance().OnAnyPurchaseSuccess(); }
  std::string GetCouponUseParamForES(const StoreWaresInfo& ware) override {
    return ShopCouponManager::Instance().GetCouponUseParamForES(ware);
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ForPurchases>();
});

}  // namespace shop

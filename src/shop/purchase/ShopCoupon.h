#pragma once
// A coupon doubles what is in a ware. Whoever hands coupons out answers here; until then nobody has one.
#include <string>

#include "core/ServiceBase.h"

namespace shop {

struct StoreWaresInfo;

class ShopCoupon : public core::ServiceBase<ShopCoupon> {
 public:
  virtual bool ShouldApplyCouponBonus(const StoreWaresInfo&) { return false; }  // it would, with a tap now
  virtual void OnPurchaseSuccess(const StoreWaresInfo&) {}                      // it was used on this one
  virtual void OnAnyPurchaseSuccess() {}
  virtual std::string GetCouponUseParamForES(const StoreWaresInfo&) { return "-1"; }  // for reports
};

}  // namespace shop

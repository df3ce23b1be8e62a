#pragma once
// What is kept of the player's coupon, and what may be changed from outside. Times are seconds of the game's own
// clock since 1970; 0: never.
#include "config/posters/PosterBase.h"
#include "storage/StorageModule.h"

namespace shop {

enum class CouponState { None = 0, Granted = 1, Used = 2 };

struct ShopCouponData : storage::StorageModule<ShopCouponData> {
  static constexpr auto ModuleKey = "ShopCouponData";
  static constexpr auto Cloud = storage::UserDataType::shop_coupon;
  storage::StorageField<int> couponState{this, "couponState", 1};
  storage::StorageField<int> couponType{this, "couponType", 2};  // 1: given to somebody who had bought before
  storage::StorageField<int64_t> grantTime{this, "grantTime", 3};
  storage::StorageField<int64_t> expireTime{this, "expireTime", 4};
  storage::StorageField<int64_t> cooldownEndTime{this, "cooldownEndTime", 5};  // no new one before
  storage::StorageField<int> todayEnterLevelCount{this, "todayEnterLevelCount", 6};
  storage::StorageField<std::string> lastDailyResetDate{this, "lastDailyResetDate", 7};  // "yyyy-MM-dd"
  // -1: while the clock couldn't be trusted.
  storage::StorageField<int64_t> lastPurchaseTime{this, "lastPurchaseTime", 8};
  storage::StorageField<bool> gemSlotRedPointRead{this, "gemSlotRedPointRead", 9};  // the player has seen it
};

class Poster_ShopCoupon : public config::PosterOf<Poster_ShopCoupon, config::PosterBaseForRemoteListener> {
 public:
  Poster_ShopCoupon() : PosterOf("poster-a0g7tuw6u", "mistrel_shop_coupon") {}
  bool UnpurchaseCouponSwitch() const { return GetBoolValue("unpurchase_coupon_switch", false); }
  bool PurchaseCouponSwitch() const { return GetBoolValue("purchase_coupon_switch", false); }
  int UnlockLevel() const { return GetIntValue("unlock_level", 450); }
  int LastPurchaseDays() const { return GetIntValue("last_purchase_days", 14); }
  int UnpurchaseCooldownDays() const { return GetIntValue("unpurchase_cooldown_days", 7); }
  int PurchaseCooldownDays() const { return GetIntValue("purchase_cooldown_days", 7); }
  void RemoteValueGet() override;
  void InitSuccessUseLocalValue() override;
};

}  // namespace shop

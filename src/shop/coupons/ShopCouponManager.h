#pragma once
// Now and then, with the third level of a day, the player is given a coupon: for 24 hours one purchase holds twice as
// much. It flies to the coins at the top, where it counts down; the shop's tiles show what they hold with it. Used or
// not, it is some days until the next one.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/scene/Node.h"
#include "shop/coupons/ShopCouponData.h"
#include "shop/wares/StoreWaresInfo.h"

namespace shop {

class UICtrlShopCouponGemSlot;

class ShopCouponManager : public core::SingletonBase<ShopCouponManager> {
 public:
  static constexpr int ENTER_LEVEL_THRESHOLD = 3;
  static constexpr int COUPON_DURATION_SECONDS = 86400;

  void OnEnterLevel();

  // --- the coupon ---
  bool HasValidCoupon() const;
  double GetCouponRemainSeconds() const;
  static std::string FormatCountdown(double seconds);  // "23:59:07", "59:07"; empty when it is over
  void CheckCouponExpiry();                            // ends one whose time is up

  // --- purchases ---
  static bool IsItemCouponEligible(const StoreWaresInfo& ware) { return ware.CouponEnable == 1; }
  bool ShouldApplyCouponBonus(const StoreWaresInfo& ware) const {
    return HasValidCoupon() && IsItemCouponEligible(ware);
  }
  void OnPurchaseSuccess(const StoreWaresInfo& ware);  // it was used on this one
  void OnAnyPurchaseSuccess();
  std::string GetCouponUseParamForES(const StoreWaresInfo& ware) const;
  static bool IsPurchasedUser();

  // --- its icon beside the coins ---
  struct GemSlotPlace {
    engine::Ref<engine::Node> anchor, redPoint;  // the second while the player hasn't seen the shop with it
  };
  void SetGemSlotPlace(GemSlotPlace place);  // whenever the coins are shown
  const GemSlotPlace& Place() const { return m_place; }
  void ShowGemSlot();
  void HideGemSlot();

  void OnFeatureConfigUpdated(bool isRemote);  // by the server, or as this phone has it

 private:
  friend class core::SingletonBase<ShopCouponManager>;
  ShopCouponManager();
  static bool IsCouponTypeEnabled(int type);
  static bool IsLevelUnlocked();
  void CheckDailyReset();
  bool CanGrantCoupon() const;
  void GrantCoupon();
  bool TryDiscardCouponWhenFeatureDisabled();
  void ShowPopup();
  void OnAppTimeUpdateSuccess();
  void OnShopOpen();
  void TryRestoreGemSlot();

  GemSlotPlace m_place;
  engine::Ref<UICtrlShopCouponGemSlot> m_gemSlotCtrl;
  bool m_isRemoteFeatureConfigReady = false;
};

namespace event {
inline constexpr core::Event<> OnShopCouponStateChanged{"OnShopCouponStateChanged"};
}

}  // namespace shop

#pragma once
// What the player sees of his coupon: how it is given, an icon beside the coins, and a banner among the shop's wares.
#include "ui/core/UICtrlBase.h"

namespace shop {

struct UIViewShopCouponMain : ui::UIViewBase {
  CLOSE_BUTTONS(GreenBtn, CloseBtn, CloseMaskBtn);
  TEXTS(TimeLeft_txt);
  PARTS(engine::RectTransform, CouponIcon_rect);
};

// Flies to the coins when it is closed, however that is.
class UICtrlShopCouponMain : public ui::UICtrlBase<UICtrlShopCouponMain, UIViewShopCouponMain> {
 public:
  void OnShow() override;
  void OnClickClose() override;

 private:
  void ShowTimeLeft();
};

struct UIViewShopCouponTime : ui::UIViewBase {
  TEXTS(TimeLeft_txt);
};

// Counts down; at the end the coupon goes, and takes it along.
class ShopCouponTime : public ui::IUICtrlBase {
 public:
  void OnShow() override { RefreshCountdown(); }

 private:
  void RefreshCountdown();
};

struct UIViewShopCouponGemSlot : UIViewShopCouponTime {
  BUTTONS(ShopBtn);
};

// A tap on it leads to the shop, as one on the coins does.
class UICtrlShopCouponGemSlot
    : public ui::UICtrlBase<UICtrlShopCouponGemSlot, UIViewShopCouponGemSlot, ShopCouponTime> {
  void RegisterEvent() override;
};

class UICtrlShopCouponBanner
    : public ui::UICtrlBase<UICtrlShopCouponBanner, UIViewShopCouponTime, ShopCouponTime> {
 public:
  void PrepareOpenAnimation();  // out of sight, until it is its turn
  void PlayOpenAnimation();
};

}  // namespace shop

#include "shop/coupons/ShopCouponWindows.h"

#include "analytics/Report.h"
#include "rewards/flight/CopyFlight.h"
#include "rewards/flight/RewardMoveManager.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/Shop.h"

namespace shop {

void UICtrlShopCouponMain::OnShow() {
  ShowTimeLeft();
  analytics::Report("coupon_page_show", {{"coupon_from", ShopCouponManager::IsPurchasedUser() ? "1" : "0"}});
}

void UICtrlShopCouponMain::ShowTimeLeft() {
  const double left = ShopCouponManager::Instance().GetCouponRemainSeconds();
  if (uiview->TimeLeft_txt) uiview->TimeLeft_txt->SetString(ShopCouponManager::FormatCountdown(left));
  RegisterTimer(1, [this] { ShowTimeLeft(); });
}

// To the coins, where it stays.
static void PlayCouponFlyAnimation(const engine::Node& icon) {
  constexpr float HOLD_DURATION = 0.3f;
  const auto arrive = [] {
    core::EventDispatcher::Notify(rewards::event::OnOneRewardArriveHaveTrail, rewards::ItemType::Coin);
    ShopCouponManager::Instance().ShowGemSlot();
  };
  rewards::FlyCopy(
      icon, {.place = ShopCouponManager::Instance().Place().anchor, .hold = HOLD_DURATION, .then = arrive});
}

void UICtrlShopCouponMain::OnClickClose() {
  Answer([this] {
    ShopCouponManager::Instance().HideGemSlot();
    PlayCouponFlyAnimation(uiview->CouponIcon_rect->GetNode());
  });
}

// ---------------------------------------------------------------- it counts down

void ShopCouponTime::RefreshCountdown() {
  ShopCouponManager& coupons = ShopCouponManager::Instance();
  const double left = coupons.GetCouponRemainSeconds();
  RegisterTimer(1, [this] { RefreshCountdown(); });
  if (left <= 0) return coupons.CheckCouponExpiry();
  static_cast<UIViewShopCouponTime&>(*View()).TimeLeft_txt->SetString(
      ShopCouponManager::FormatCountdown(left));
}

void UICtrlShopCouponGemSlot::RegisterEvent() {
  AddUIClickEvent(uiview->ShopBtn, [] { Shop::Open(PurchaseFrom::NormalWayToShop); });
}

void UICtrlShopCouponBanner::PrepareOpenAnimation() { uiview->RootAnim->GetNode().SetActive(false); }

void UICtrlShopCouponBanner::PlayOpenAnimation() {
  uiview->RootAnim->GetNode().SetActive(true);
  PlayRootAnimation("ui_anim_storewarestemplate_open");
}

}  // namespace shop

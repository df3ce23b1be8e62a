#include "shop/coupons/ShopCouponWindows.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "rewards/flight/RewardMoveManager.h"
#include "shop/coupons/ShopCouponManager.h"

namespace shop {

using engine::Vec3;

// ---------------------------------------------------------------- it flies to the coins

namespace {

constexpr int kStartAudio = 222, kLandAudio = 414;

// Bends towards the middle of the screen, and never beyond its ends.
Vec3 GetParabolaControlPoint(Vec3 start, Vec3 end, Vec3 screenCenter) {
  constexpr float PARABOLA_CENTER_BLEND = 0.35f, PARABOLA_CENTER_RIGHT_OFFSET = 0.8f;
  const Vec3 middle = (start + end) * 0.5f;
  const auto between = [](float value, float one, float other) {
    return std::clamp(value, std::min(one, other), std::max(one, other));
  };
  const float x =
      middle.x + (screenCenter.x + PARABOLA_CENTER_RIGHT_OFFSET - middle.x) * PARABOLA_CENTER_BLEND;
  const float y = middle.y + (screenCenter.y - middle.y) * PARABOLA_CENTER_BLEND;
  return {between(x, start.x, end.x), between(y, start.y, end.y), middle.z};
}

engine::Node* CreateFlyIcon(const engine::RectTransform& original) {
  engine::Node* canvas = rewards::RewardMoveManager::MoveCanvas();
  if (!canvas) return nullptr;
  engine::Node* copy = engine::CopyNode(original.GetNode(), canvas);
  copy->SetName("shop_coupon_fly_icon");
  copy->SetPosition(original.GetNode().Position());
  return copy;
}

engine::Task<> PlayCouponFlyAnimation(engine::Ref<engine::Node> icon) {
  constexpr float POP_DURATION = 0.12f, HOLD_DURATION = 0.3f, FLY_DURATION = 0.4f;
  app::AudiosManager::Instance().PlayOneShot(kStartAudio);
  icon->SetLocalScale(0.9f);
  co_await engine::TweenScale(icon.Get(), 1, POP_DURATION).SetEase(engine::Ease::OutBack);
  co_await engine::Seconds(HOLD_DURATION);
  const engine::Ref<engine::Node> place = ShopCouponManager::Instance().Place().anchor;
  if (icon && place) {
    const Vec3 start = icon->Position(), end = place->Position();
    const Vec3 control = GetParabolaControlPoint(start, end, icon->Parent()->Position());
    engine::TweenScale(icon.Get(), 0.4f, FLY_DURATION).SetEase(engine::Ease::InSine);
    const auto moveTo = [=](float t) {
      const float left = 1 - t;
      if (icon) icon->SetPosition(start * (left * left) + control * (2 * left * t) + end * (t * t));
    };
    co_await engine::TweenFloat(0, 1, FLY_DURATION, moveTo).SetEase(engine::Ease::InSine);
    app::AudiosManager::Instance().PlayOneShot(kLandAudio);
    app::EventDispatcher::Notify(rewards::event::OnOneRewardArriveHaveTrail, rewards::ItemType::Coin);
  }
  if (icon) icon->Destroy();
  ShopCouponManager::Instance().ShowGemSlot();
}

}  // namespace

void UICtrlShopCouponMain::OnShow() {
  ShowTimeLeft();
  analytics::Report("coupon_page_show", {{"coupon_from", ShopCouponManager::IsPurchasedUser() ? "1" : "0"}});
}

void UICtrlShopCouponMain::ShowTimeLeft() {
  const double left = ShopCouponManager::Instance().GetCouponRemainSeconds();
  if (uiview->TimeLeft_txt) uiview->TimeLeft_txt->SetString(ShopCouponManager::FormatCountdown(left));
  RegisterTimer(1, [this] { ShowTimeLeft(); });
}

void UICtrlShopCouponMain::OnClickClose() {
  Answer([this] {
    ShopCouponManager& coupons = ShopCouponManager::Instance();
    coupons.HideGemSlot();
    engine::Node* icon = uiview->CouponIcon_rect ? CreateFlyIcon(*uiview->CouponIcon_rect) : nullptr;
    if (icon) {
      PlayCouponFlyAnimation(icon).Start();
    } else {
      coupons.ShowGemSlot();
    }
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

void UICtrlShopCouponBanner::PrepareOpenAnimation() { uiview->RootAnim->GetNode().SetActive(false); }

void UICtrlShopCouponBanner::PlayOpenAnimation() {
  uiview->RootAnim->GetNode().SetActive(true);
  PlayRootAnimation("ui_anim_storewarestemplate_open");
}

}  // namespace shop

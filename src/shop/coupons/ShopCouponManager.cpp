#include "shop/coupons/ShopCouponManager.h"

#include <algorithm>

#include "core/time/Countdown.h"
#include "core/time/TimeUtils.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "shop/coupons/ShopCouponWindows.h"
#include "shop/page/UICtrlStore.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/PaymentData.h"
#include "ui/popups/AutoPopUIManager.h"

namespace shop {

using core::EventDispatcher;
using core::TimeUtils::Day2Second;
using engine::On;
using player::User;

namespace {

constexpr int kOfPayer = 1;  // its type

ShopCouponData& Data() { return ShopCouponData::Instance(); }
int64_t Now() { return core::TimeUtils::GetTotalSecondsFromTargetTime(User::Instance().AppTime); }

bool IsState(CouponState state) { return Data().couponState == int(state); }

}  // namespace

void Poster_ShopCoupon::RemoteValueGet() { ShopCouponManager::Instance().OnFeatureConfigUpdated(true); }
void Poster_ShopCoupon::InitSuccessUseLocalValue() {
  ShopCouponManager::Instance().OnFeatureConfigUpdated(false);
}

ShopCouponManager::ShopCouponManager() {
  EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess,
                               On<&ShopCouponManager::OnAppTimeUpdateSuccess>(this));
  EventDispatcher::AddListener(event::ShopOpen, On<&ShopCouponManager::OnShopOpen>(this));
}

// ---------------------------------------------------------------- who gets one

bool ShopCouponManager::IsPurchasedUser() { return User::Instance().IsPurchaseGood; }

bool ShopCouponManager::IsCouponTypeEnabled(int type) {
  const Poster_ShopCoupon& settings = Poster_ShopCoupon::Instance();
  return type == kOfPayer ? settings.PurchaseCouponSwitch() : settings.UnpurchaseCouponSwitch();
}

bool ShopCouponManager::IsLevelUnlocked() {
  return IsPurchasedUser() || User::Instance().MaxLevel >= Poster_ShopCoupon::Instance().UnlockLevel();
}

void ShopCouponManager::OnEnterLevel() {
  if (!IsCouponTypeEnabled(IsPurchasedUser() ? kOfPayer : 0) || !IsLevelUnlocked()) return;
  CheckCouponExpiry();
  CheckDailyReset();
  ++Data().todayEnterLevelCount;
  if (Data().todayEnterLevelCount >= ENTER_LEVEL_THRESHOLD && CanGrantCoupon()) GrantCoupon();
}

void ShopCouponManager::CheckDailyReset() {
  const core::DateTime now = User::Instance().AppTime;
  const std::string today = now.ToString("yyyy-MM-dd");
  if (today == std::string(Data().lastDailyResetDate)) return;
  Data().todayEnterLevelCount = 0;
  Data().lastDailyResetDate = today;
}

bool ShopCouponManager::CanGrantCoupon() const {
  if (!User::Instance().AppTimeIsValid || !IsState(CouponState::None) || Now() < Data().cooldownEndTime)
    return false;
  if (!IsPurchasedUser()) return true;
  const int64_t last = Data().lastPurchaseTime;
  const int days = last > 0    ? int(std::max<int64_t>(0, Now() - last) / Day2Second)
                   : last == 0 ? GoodsPurchaseInfoManager::Instance().GetLastPurchaseIntervalDays()
                               : -1;
  return days >= Poster_ShopCoupon::Instance().LastPurchaseDays();
}

void ShopCouponManager::GrantCoupon() {
  ShopCouponData& data = Data();
  data.couponState = int(CouponState::Granted);
  data.couponType = IsPurchasedUser() ? kOfPayer : 0;
  data.grantTime = Now();
  data.expireTime = Now() + COUPON_DURATION_SECONDS;
  data.gemSlotRedPointRead = false;
  EventDispatcher::Notify(event::OnShopCouponStateChanged);
  ShowGemSlot();
  ShowPopup();
}

// It waits until the player is home, and perhaps some visits longer. Meanwhile the icon is there.
void ShopCouponManager::ShowPopup() {
  ui::AutoPopConfig popup =
      ui::AutoPopUIManager::CreateConfig<UICtrlShopCouponMain>(ui::UIPopDefinitionEnum::SHOP_COUPON_MAIN);
  popup.Condition = [this] { return HasValidCoupon(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(popup));
}

// ---------------------------------------------------------------- how long it holds

double ShopCouponManager::GetCouponRemainSeconds() const {
  const int64_t end = Data().expireTime;
  return end < 1 ? 0 : double(std::clamp<int64_t>(end - Now(), 0, COUPON_DURATION_SECONDS));
}

bool ShopCouponManager::HasValidCoupon() const {
  return IsState(CouponState::Granted) && IsCouponTypeEnabled(Data().couponType) &&
         GetCouponRemainSeconds() > 0 && !PaymentData::Instance().HoldsCoupon(Data().grantTime);
}

std::string ShopCouponManager::FormatCountdown(double seconds) {
  return seconds <= 0 ? std::string() : core::TimeUtils::GetCountDownStrAs_HMS(seconds);
}

void ShopCouponManager::CheckCouponExpiry() {
  ShopCouponData& data = Data();
  if (IsState(CouponState::None)) return;
  // The clock was set back.
  if (User::Instance().AppTimeIsValid && data.expireTime - Now() > COUPON_DURATION_SECONDS) {
    data.grantTime = Now();
    data.expireTime = Now() + COUPON_DURATION_SECONDS;
  }
  if (data.expireTime <= 0 || Now() < data.expireTime) return;
  if (User::Instance().AppTimeIsValid) {  // the phone's date may be ahead: then it is his again
    const Poster_ShopCoupon& settings = Poster_ShopCoupon::Instance();
    const int days =
        data.couponType == kOfPayer ? settings.PurchaseCooldownDays() : settings.UnpurchaseCooldownDays();
    data.couponState = int(CouponState::None);
    data.cooldownEndTime = data.expireTime + int64_t(days) * Day2Second;
  }
  HideGemSlot();
  EventDispatcher::Notify(event::OnShopCouponStateChanged);
}

// ---------------------------------------------------------------- purchases

void ShopCouponManager::OnPurchaseSuccess(const StoreWaresInfo& ware) {
  if (!ShouldApplyCouponBonus(ware)) return;
  Data().couponState = int(CouponState::Used);
  HideGemSlot();
  EventDispatcher::Notify(event::OnShopCouponStateChanged);
}

void ShopCouponManager::OnAnyPurchaseSuccess() {
  Data().lastPurchaseTime = User::Instance().AppTimeIsValid ? Now() : -1;
}

void ShopCouponManager::OnAppTimeUpdateSuccess() {
  if (Data().lastPurchaseTime < 0) Data().lastPurchaseTime = Now();
  TryRestoreGemSlot();
}

std::string ShopCouponManager::GetCouponUseParamForES(const StoreWaresInfo& ware) const {
  if (!IsItemCouponEligible(ware) || IsState(CouponState::None)) return "-1";
  return Data().couponType == kOfPayer ? "1" : "0";
}

// ---------------------------------------------------------------- switched off and on

void ShopCouponManager::OnFeatureConfigUpdated(bool isRemote) {
  if (isRemote) m_isRemoteFeatureConfigReady = true;
  if (TryDiscardCouponWhenFeatureDisabled()) return;
  EventDispatcher::Notify(event::OnShopCouponStateChanged);
  TryRestoreGemSlot();
}

bool ShopCouponManager::TryDiscardCouponWhenFeatureDisabled() {
  ShopCouponData& data = Data();
  if (!m_isRemoteFeatureConfigReady || !IsState(CouponState::Granted) ||
      IsCouponTypeEnabled(data.couponType)) {
    return false;
  }
  data.couponState = int(CouponState::None);
  data.couponType = 0;
  data.grantTime = data.expireTime = 0;
  ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::SHOP_COUPON_MAIN);
  UICtrlShopCouponMain::CloseUI();
  HideGemSlot();
  EventDispatcher::Notify(event::OnShopCouponStateChanged);
  return true;
}

// ---------------------------------------------------------------- the icon

void ShopCouponManager::SetGemSlotPlace(GemSlotPlace place) {
  if (m_gemSlotCtrl && place.anchor != m_place.anchor) HideGemSlot();
  m_place = std::move(place);
  TryRestoreGemSlot();
}

void ShopCouponManager::TryRestoreGemSlot() {
  if (TryDiscardCouponWhenFeatureDisabled()) return;
  CheckCouponExpiry();
  ShowGemSlot();
}

void ShopCouponManager::ShowGemSlot() {
  if (!HasValidCoupon()) return HideGemSlot();
  if (!m_place.anchor) return;
  if (!m_gemSlotCtrl) m_gemSlotCtrl = UICtrlShopCouponGemSlot::OpenChildUI(m_place.anchor.Get());
  if (m_place.redPoint) m_place.redPoint->SetActive(m_gemSlotCtrl && !Data().gemSlotRedPointRead);
}

void ShopCouponManager::HideGemSlot() {
  if (m_gemSlotCtrl) m_gemSlotCtrl->DestroyImmediately();
  m_gemSlotCtrl = nullptr;
  if (m_place.redPoint) m_place.redPoint->SetActive(false);
}

void ShopCouponManager::OnShopOpen() {
  if (!HasValidCoupon() || Data().gemSlotRedPointRead) return;
  Data().gemSlotRedPointRead = true;
  if (m_gemSlotCtrl) ShowGemSlot();
}

}  // namespace shop

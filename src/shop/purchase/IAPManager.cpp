#include "shop/purchase/IAPManager.h"

#include <algorithm>

#include "analytics/FBController.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "app/LevelRecord.h"
#include "app/UILoading.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "net/cloud/QNDataSyncManager.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/PaidGoods.h"
#include "shop/purchase/PaymentData.h"
#include "shop/purchase/PlayGamesRewardManager.h"
#include "shop/purchase/PurchaseDelivery.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"
#include "storage/StorageManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace shop {

using app::SdkInitState;
using app::SdkManager;
using app::SdkType;
using core::DebugView;
using core::EventDispatcher;
using engine::Format;
using storage::StorageManager;

// ---------------------------------------------------------------- the store

IAPManager::IAPManager() {
  EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                               engine::On<&IAPManager::OnConnectivityChanged>(this));
}

// The start of the game begins it, once the player is read: before, what an order brings would go over what is parked
// for him, and its moves wouldn't find the level that was cut off.
void IAPManager::OnConnectivityChanged(bool isConnected) {
  if (isConnected && m_purchasing) TryInitializePurchasing();
}

void IAPManager::TryInitializePurchasing() {
  if (m_inited) return;
  if (!m_purchasing) m_purchasing = std::make_unique<GoogleStore>(static_cast<PurchasingListener&>(*this));
  if (app::Platform::Instance().NetworkState()) m_purchasing->Initalize();
}

bool IAPManager::IsInitialized() {
  if (!m_inited) TryInitializePurchasing();
  return m_inited;
}

bool IAPManager::IsInitalizedAndDoSomething(bool isShowNetError) {
  analytics::Report("purchase_button_click");
  analytics::ReportToAttribution("purchase_button_click");
  analytics::FBController::Instance().LogEvent("purchase_button_click");
  if (IsInitialized() || app::Platform::Instance().NetworkState())
    return true;  // the tap waits for the store
  if (isShowNetError) ShopManager::Instance().OnShopNetError();
  return false;
}

void IAPManager::OnIAPInitialized(const std::vector<IAPProductInfo>& products) {
  m_inited = true;
  m_prices.clear();
  for (const IAPProductInfo& product : products) {
    for (const SalesSKUTableData& row : config::GameTable::SalesSKUTableAsset.Rows()) {
      if (!product.AvailableToPurchase || row.SKU != product.Sku) continue;
      const std::string& price = product.LocalizedPriceString;
      m_prices.push_back({row.ID, product.Sku, price.starts_with("US$") ? price.substr(2) : price,
                          product.LocalizedPrice, product.IsoCurrencyCode});
      break;
    }
  }
  EventDispatcher::Notify(event::OnIAPInitialized);
  m_purchasing->FetchPendingPurchases();
  SdkManager::Instance().UpdateSdkState(SdkType::IAP, SdkInitState::InitSuccess);
}

void IAPManager::OnIAPInitFailed(const std::string& error, const std::string& message) {
  m_inited = false;
  SdkManager::Instance().UpdateSdkState(SdkType::IAP, SdkInitState::InitFailed,
                                        "error:" + error + ", message:" + message);
}

const IAPPriceStruct& IAPManager::GetIAPPriceInfo(int skuID) const {
  static const IAPPriceStruct none;
  const auto price = std::find_if(m_prices.begin(), m_prices.end(),
                                  [&](const IAPPriceStruct& each) { return each.SKUID == skuID; });
  return price == m_prices.end() ? none : *price;
}

// What was agreed to or given meanwhile, outside of the game.
void IAPManager::OnPause(bool isPause) {
  if (!isPause && m_inited && m_purchasingSku.empty()) m_purchasing->FetchPendingPurchases();
}

void IAPManager::TryFetchPendingPlayGamesRewards() {
  if (PlayGamesRewardManager::HasEnabledProducts()) OnPause(false);
}

void IAPManager::OnDestroy() {
  m_life.Cancel();
  m_purchasing.reset();
  m_inited = false;
}

// ---------------------------------------------------------------- a tap

bool IAPManager::IsSold(const StoreWaresInfo& ware) const {
  return PurchaseKinds::Find(ware.Type) && ware.SKUIndex > 0 &&
         (!m_inited || GetIAPPriceInfo(ware.SKUIndex).SKUID > 0);
}

static std::string RunOf(const StoreWaresInfo& ware) {
  const PurchaseKind* kind = PurchaseKinds::Find(ware.Type);
  return kind && kind->Run ? kind->Run(ware) : std::string();
}

static rewards::RewardList ContentsOf(const StoreWaresInfo& ware) {
  const PurchaseKind* kind = PurchaseKinds::Find(ware.Type);
  return kind && kind->Contents ? kind->Contents(ware) : ware.Contents;
}

// What is sold once is paid once, though the first payment is still to come.
static bool IsPutOff(const StoreWaresInfo& ware) {
  const std::string run = RunOf(ware);
  const bool isSoldOnce = !run.empty() || PurchaseKinds::Find(ware.Type)->isSoldOnce;
  return isSoldOnce && PaymentData::Instance().IsPutOff(ware.ID, run);
}

static void ShowPutOff() {
  UICtrlPurchaseFailed::OpenUI(
      {.reason = PurchaseFailureReason::ExistingPurchasePending, .from = "deferred"});
}

// What the tile says now: an offer may change while the waiting opens, and a coupon end.
static std::shared_ptr<Payment> PromiseOf(const StoreWaresInfo& ware, PurchaseFrom from) {
  const auto payment = std::make_shared<Payment>();
  payment->shopId = ware.ID;
  payment->from = int(from);
  payment->offer = RunOf(ware);
  payment->hasCoupon = ShopCouponManager::Instance().ShouldApplyCouponBonus(ware);
  PromiseMoves(*payment, ware, from);
  const rewards::RewardList contents = ContentsOf(ware);
  payment->Promise(payment->hasCoupon ? rewards::RewardManager::BuildBoostedContents(contents) : contents);
  return payment;
}

void IAPManager::BuyIAPItem(const Ware& ware, PurchaseFrom from) {
  if (!ware || !m_purchasingSku.empty()) return;
  if (!IsSold(*ware)) return ShowPurchaseFailed(ware, from, PurchaseFailureReason::ProductUnavailable);
  if (IsPutOff(*ware)) return ShowPutOff();
  IsPurchaseOutTime = false;
  const auto start = [this, ware, tap = PromiseOf(*ware, from)] { StartPurchase(ware, tap).Start(); };
  if (!UICtrlPurchaseLoading::OpenUI({.start = start})) start();
}

// It may have been out of reach until now.
engine::Task<bool> IAPManager::IsStoreThere(engine::CancelToken) {
  if (IsInitialized()) co_return true;
  co_await engine::Until([this] { return m_inited || !m_purchasing || !m_purchasing->IsInitializing(); });
  co_return m_inited;
}

// Nobody pays for what can't be kept: what the tile says is on the disk before the store is asked.
engine::Task<> IAPManager::StartPurchase(Ware ware, std::shared_ptr<Payment> tap) {
  const bool isThere = co_await IsStoreThere(m_life.Token());
  if (!m_purchasingSku.empty() || IsPurchaseOutTime) co_return;
  if (!isThere || !IsSold(*ware)) {
    IsPurchaseOutTime = true;
    EventDispatcher::Notify(event::OnColsePurchaseLoading, "normal");
    co_return ShowPurchaseFailed(
        ware, PurchaseFrom(int(tap->from)),
        isThere ? PurchaseFailureReason::ProductUnavailable : PurchaseFailureReason::StoreNotConnected);
  }
  const std::string sku = GetIAPPriceInfo(ware->SKUIndex).SKUStr;
  tap->sku = m_purchasingSku = sku;
  PaymentData::Instance().Keep(tap);
  co_await engine::NextFrame(m_life.Token());
  if (!StorageManager::Instance().Commit()) {
    co_return OnPurchaseFailed({.Sku = sku}, PurchaseFailureReason::PurchasingUnavailable);
  }
  LastPaymentProductSnapshot = Format("SKU:{0} | Price:{1} | Currency:{2}", sku, ware->IAPStruct.PriceString,
                                      ware->IAPStruct.IsoCurrencyCode);
  if (m_purchasing) m_purchasing->OnPayment(sku);
}

void IAPManager::OnWaitTimedOut() {
  IsPurchaseOutTime = true;
  m_purchasingSku.clear();
}

// ---------------------------------------------------------------- its answer

// Its number, or what it can be told by.
static std::string IdOf(const IAPPurchaseInfo& order) {
  if (!order.TransactionId.empty()) return "ID-" + order.TransactionId;
  return order.Receipt.empty() ? std::string() : "receipt-" + HashString(order.Receipt);
}

static Payment* FindOrMake(const IAPPurchaseInfo& order) {
  PaymentData& data = PaymentData::Instance();
  const std::string id = IdOf(order);
  if (id.empty()) return nullptr;
  Payment* payment = data.Find(order.Sku, id);
  if (!payment) {
    const Payment* last = data.FindLast(order.Sku);
    const Ware ware = WareOf(last ? int(last->shopId) : 0, order.Sku);
    if (!ware) return nullptr;
    payment = &data.Begin(order.Sku, ware->ID);
    payment->offer = RunOf(*ware);
    payment->Promise(ContentsOf(*ware));
  }
  payment->order = id;
  payment->putOffAt = 0;
  data.DropTapsBefore(*payment);
  return payment;
}

void IAPManager::OnPurchaseSucceed(const IAPPurchaseInfo& order) {
  const bool isAwaited = order.Sku == m_purchasingSku && !IsPurchaseOutTime;
  if (order.Sku == m_purchasingSku) m_purchasingSku.clear();
  if (isAwaited) EventDispatcher::Notify(event::OnColsePurchaseLoading, "normal");
  const bool isTappedHere = PaymentData::Instance().Find(order.Sku, IdOf(order));
  if (isTappedHere || net::QNDataSyncManager::Instance().IsAccountReady()) return Give(order, isAwaited);
  GiveOnceInStep(order, m_life.Token()).Start();
}

// What an offer holds depends on how far the player has come, and he has bought it on another phone.
engine::Task<> IAPManager::GiveOnceInStep(IAPPurchaseInfo order, engine::CancelToken) {
  constexpr float kPatience = 30;  // seconds
  co_await engine::Until([] { return net::QNDataSyncManager::Instance().IsAccountReady(); }, kPatience);
  Give(order, false);
}

// Or the start leads there. On any other page, and in a level, he may need at once what has come.
static bool IsHomeInFront() {
  const app::ENState place = app::AppStateManager::Instance().CurrentStateType();
  const bool leadsHome = place < app::ENState::enMain && !app::LevelRecord::Current().Interrupted();
  return (place == app::ENState::enMain || leadsHome) &&
         (app::UILoading::IsStarting() || ui::AutoPopUIManager::IsGroundFree());
}

// What can't be given, or not be kept, stays with the store and comes again.
void IAPManager::Give(const IAPPurchaseInfo& order, bool isAwaited) {
  if (StorageManager::Instance().IsClosed() || player::User::Instance().IsClearingUserData) return;
  if (PlayGamesRewardManager::FindConfig(order.Sku)) {
    const std::string id = IdOf(order);
    if (!id.empty() && PlayGamesRewardManager::Instance().TryProcessPendingOrder(order.Sku, id))
      ConfirmOnceKept(order);
    return;
  }
  Payment* payment = FindOrMake(order);
  const Ware ware = payment ? WareOf(payment->shopId, order.Sku) : nullptr;
  if (!ware) {
    return DebugView::Assert(
        Format("IAP order stays with the store, sku:{0}, transaction:{1}: nobody knows its ware", order.Sku,
               order.TransactionId));
  }
  // His other phone may have given it, and been switched off before the store heard of that.
  if (PaidGoods::Instance().HasOrder(payment->order)) payment->isDelivered = true;
  if (!payment->isDelivered) {
    Purchase purchase{.ware = ware,
                      .from = PurchaseFrom(int(payment->from)),
                      .offer = payment->offer,
                      .contents = payment->Contents(),
                      .order = payment->order,
                      .receipt = order.Receipt,
                      .gemsBefore = player::User::Instance().Gems,
                      .isLate = !isAwaited,
                      .isParked = isAwaited || IsHomeInFront()};
    if (!DeliverPurchase(*payment, purchase)) return;
    purchase.contents = payment->Contents();
    engine::Guarded("showing a purchase", [&] { ShowPurchase(purchase); });
  }
  ConfirmOnceKept(order);
}

void IAPManager::ConfirmOnceKept(const IAPPurchaseInfo& order) {
  const auto isSame = [&](const IAPPurchaseInfo& each) { return IdOf(each) == IdOf(order); };
  if (std::any_of(m_toConfirm.begin(), m_toConfirm.end(), isSame)) return;
  m_toConfirm.push_back(order);
  if (m_toConfirm.size() == 1) Confirm(m_life.Token()).Start();
}

engine::Task<> IAPManager::Confirm(engine::CancelToken) {
  constexpr float kNextTry = 2;  // seconds, while the disk refuses
  while (!m_toConfirm.empty()) {
    co_await engine::NextFrame();
    if (!StorageManager::Instance().CommitToDisk()) {
      co_await engine::Seconds(kNextTry);
      continue;
    }
    for (const IAPPurchaseInfo& order : std::exchange(m_toConfirm, {})) m_purchasing->Confirm(order);
  }
}

void IAPManager::OnPurchaseConfirmed(const IAPPurchaseInfo& order) {
  Payment* payment = PaymentData::Instance().Find(order.Sku, IdOf(order));
  if (payment && payment->isDelivered) payment->isConfirmed = true;
}

// The store may have taken the money all the same, so what was tapped stays promised; its coupon is free again.
static void KeepWithoutCoupon(Payment& payment, const StoreWaresInfo& ware) {
  payment.putOffAt = 0;
  payment.failedAt = core::TimeUtils::GetTotalSecondsFromAppTime();
  if (!payment.hasCoupon) return;
  payment.hasCoupon = false;
  payment.heldCoupon = 0;
  payment.Promise(ContentsOf(ware));
}

// The store's next order of this product belongs to that one.
static bool HasEarlierPutOff(const Payment& payment) {
  return std::ranges::any_of(PaymentData::Instance().payments.List(), [&](const auto& each) {
    return each.get() != &payment && each->sku == payment.sku && each->IsOpen() && each->putOffAt > 0;
  });
}

void IAPManager::OnPurchaseFailed(const IAPPurchaseInfo& order, PurchaseFailureReason reason) {
  using Reason = PurchaseFailureReason;
  const bool isAwaited = order.Sku == m_purchasingSku;
  if (isAwaited) m_purchasingSku.clear();
  const bool isEarlierOpen =
      reason == Reason::ExistingPurchasePending || reason == Reason::DuplicateTransaction;
  PaymentData& data = PaymentData::Instance();
  // The number may be that of the earlier one.
  Payment* payment = isEarlierOpen ? data.FindOpen(order.Sku) : data.Find(order.Sku, IdOf(order));
  if (payment && payment->IsPaid()) payment = nullptr;
  const Ware ware = payment ? WareOf(payment->shopId, order.Sku) : nullptr;
  const PurchaseFrom from = payment ? PurchaseFrom(int(payment->from)) : PurchaseFrom::None;
  if (ware && reason != Reason::UserCancelled && !isEarlierOpen && !HasEarlierPutOff(*payment)) {
    KeepWithoutCoupon(*payment, *ware);
  } else if (payment) {
    data.Drop(*payment);
  }
  EventDispatcher::Notify(event::OnShopCouponStateChanged);  // it may have held the coupon
  // What was paid all the same, now or before, comes now.
  if (m_purchasing && reason != Reason::UserCancelled) m_purchasing->FetchPendingPurchases();
  if (!isAwaited) return;
  EventDispatcher::Notify(event::OnColsePurchaseLoading, "normal");
  ShowPurchaseFailed(ware, from, reason);
}

// Somebody else has to agree first, which may take days. Who no longer waits may be buying something else by then.
void IAPManager::OnPurchaseDeferred(const IAPPurchaseInfo& order) {
  const std::string id = IdOf(order);
  if (Payment* payment = PaymentData::Instance().Find(order.Sku, id); payment && !payment->IsPaid()) {
    payment->order = id;
    payment->putOffAt = core::TimeUtils::GetTotalSecondsFromAppTime();
    if (payment->hasCoupon && payment->heldCoupon == 0) {
      payment->heldCoupon = ShopCouponData::Instance().grantTime;
      EventDispatcher::Notify(event::OnShopCouponStateChanged);
    }
  }
  if (order.Sku != m_purchasingSku) return;
  OnWaitTimedOut();
  EventDispatcher::Notify(event::OnColsePurchaseLoading, "normal");
  ShowPutOff();
}

}  // namespace shop

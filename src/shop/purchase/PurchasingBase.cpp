/*
 * Leads the connection to the phone's store from Idle through Initializing to Initialized, and
 * passes orders between the store and the listener. Once connected, the store is asked for the
 * products of the SKU table, and only their arrival opens the way for payments and for fetching
 * pending orders. A start that fails goes back to Idle, from where Initalize can be called again.
 * GoogleStore adds who the player is before the products are fetched.
 */
#include "shop/purchase/PurchasingBase.h"

#include <algorithm>
#include <cctype>

#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "core/utils/Digests.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "shop/purchase/PlayGamesRewardManager.h"
#include "shop/wares/ShopTable.h"

namespace shop {

using app::SdkInitState;
using app::SdkManager;
using app::SdkType;
using core::DebugView;
using engine::Format;

// The timer's coroutine and the store both refer to this object, so both are let go before it is
// gone.
PurchasingBase::~PurchasingBase() {
  m_attempt.Cancel();
  PhoneStore::Current().Disconnect();
}

// ---------------------------------------------------------------- start

void PurchasingBase::Initalize() {
  if (m_state != State::Idle) return;
  m_state = State::Initializing;
  m_productFetchStarted = false;
  SdkManager::Instance().UpdateSdkState(SdkType::IAP, SdkInitState::Initializing);
  // A timer left from a failed start would cut the next one short: after a failure at 3 seconds
  // and a new start at 4, it would end that one after 6 seconds instead of 10.
  m_attempt.Cancel();
  GiveUpLater(m_attempt.Token()).Start();
  // Comes last, as an answer from the store counts only while the state is Initializing.
  PhoneStore::Current().Connect(*this);
}

engine::Task<> PurchasingBase::GiveUpLater(engine::CancelToken) {
  constexpr float kLongestWait = 10;  // seconds
  co_await engine::RealSeconds(kLongestWait);
  // The timer isn't cancelled when a start succeeds; this call then finds another state and does
  // nothing.
  ReportInitializeFailed("NoAnswer", "The store is silent.");
}

// Only the first of a start counts; the next one tries again.
void PurchasingBase::ReportInitializeFailed(const std::string& error, const std::string& message) {
  if (m_state != State::Initializing) return;
  // Idle before the listener hears of it, so that it can call Initalize from within the callback.
  m_state = State::Idle;
  m_listener.OnIAPInitFailed(error, message);
}

void PurchasingBase::OnStoreConnected() {
  // The flag is read and set in one step, so a second signal in the same start doesn't fetch
  // again. Outside a start it isn't touched.
  if (m_state != State::Initializing || std::exchange(m_productFetchStarted, true)) return;
  PhoneStore& store = PhoneStore::Current();
  ConfigureStore(store);
  std::vector<ProductDefinition> products;
  for (const SalesSKUTableData& row : config::GameTable::SalesSKUTableAsset.Rows()) {
    if (!row.SKU.empty()) products.push_back({row.SKU, ProductType(row.Type)});
  }
  PlayGamesRewardManager::AppendProductDefinitions(products);
  store.FetchProducts(products);
}

void PurchasingBase::OnStoreDisconnected(const std::string& description) {
  ReportInitializeFailed("StoreDisconnected", description);
}

void PurchasingBase::OnProductsFetched(const std::vector<IAPProductInfo>& products) {
  if (products.empty()) return OnProductsFetchFailed("There are none.");
  // Set whatever the state was: products that arrive after the time-out was reported still make
  // the store ready.
  m_state = State::Initialized;
  m_products = products;
  m_listener.OnIAPInitialized(products);
}

void PurchasingBase::OnProductsFetchFailed(const std::string& reason) {
  m_productFetchStarted = false;
  ReportInitializeFailed("ProductsFetchFailed", reason);
}

// ---------------------------------------------------------------- payments

void PurchasingBase::OnPayment(const std::string& sku) {
  const auto product = std::find_if(m_products.begin(), m_products.end(),
                                    [&](const IAPProductInfo& each) { return each.Sku == sku; });
  // Both refusals reach the listener as a failed purchase that holds nothing but the sku. The
  // state is tested first, so without a connection an unknown sku gives StoreNotConnected too.
  if (m_state != State::Initialized) {
    m_listener.OnPurchaseFailed({.Sku = sku}, PurchaseFailureReason::StoreNotConnected);
  } else if (product == m_products.end() || !product->AvailableToPurchase) {
    m_listener.OnPurchaseFailed({.Sku = sku}, PurchaseFailureReason::ProductUnavailable);
  } else {
    PhoneStore::Current().PurchaseProduct(sku);
  }
}

void PurchasingBase::FetchPendingPurchases() {
  if (m_state == State::Initialized) PhoneStore::Current().FetchPurchases();
}

void PurchasingBase::Confirm(const IAPPurchaseInfo& order) { PhoneStore::Current().ConfirmPurchase(order); }

// Pending means paid but not yet confirmed, hence a success for the listener. Fetched orders take
// the same way, so it may meet an order that it has seen before.
void PurchasingBase::OnPurchasePending(const IAPPurchaseInfo& order) { m_listener.OnPurchaseSucceed(order); }

void PurchasingBase::OnPurchasesFetched(const std::vector<IAPPurchaseInfo>& pending) {
  for (const IAPPurchaseInfo& order : pending) OnPurchasePending(order);
}
void PurchasingBase::OnPurchasesFetchFailed(const std::string& reason) {
  DebugView::assertSampled("IAP purchases fetch failed, reason:" + reason);
}

void PurchasingBase::OnPurchaseFailed(const IAPPurchaseInfo& order, PurchaseFailureReason reason) {
  m_listener.OnPurchaseFailed(order, reason);
}
void PurchasingBase::OnPurchaseDeferred(const IAPPurchaseInfo& order) {
  m_listener.OnPurchaseDeferred(order);
}
void PurchasingBase::OnPurchaseConfirmed(const IAPPurchaseInfo& order) {
  m_listener.OnPurchaseConfirmed(order);
}
void PurchasingBase::OnConfirmFailed(const IAPPurchaseInfo& order, const std::string& reason) {
  DebugView::assertSampled(Format("IAP confirm failed, sku:{0}, transaction:{1}, reason:{2}", order.Sku,
                                  order.TransactionId, reason));
}

// ---------------------------------------------------------------- who pays

std::string HashString(std::string_view text) {
  std::string digits = core::Utility::GenerateSHA256(text);
  std::transform(digits.begin(), digits.end(), digits.begin(),
                 [](unsigned char c) { return std::toupper(c); });
  return digits;
}

std::string GoogleStore::StoreAccountID() {
  const app::Platform& phone = app::Platform::Instance();
  const std::string token = player::User::Instance().Token;
  constexpr std::string_view kSignedOut = "1";
  const std::string account = phone.GAID() + ":" + phone.CurrentCountry;
  // Signed out it is GAID:country; a session adds its hash as a third part.
  return token.empty() || token == kSignedOut ? account : account + ":" + HashString(token);
}

void GoogleStore::ConfigureStore(PhoneStore& store) {
  store.SetAccount(StoreAccountID(), HashString(player::User::Instance().PseudoID()));
}

}  // namespace shop

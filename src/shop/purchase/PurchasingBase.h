#pragma once
// The connection to the phone's store: it connects, fetches the products that the game sells, and passes on what
// becomes of orders.
#include <memory>

#include "engine/loop/Task.h"
#include "shop/purchase/PhoneStore.h"

namespace shop {

// Who sells.
class PurchasingListener {
 public:
  virtual ~PurchasingListener() = default;
  virtual void OnIAPInitialized(const std::vector<IAPProductInfo>& products) = 0;
  virtual void OnIAPInitFailed(const std::string& error, const std::string& message) = 0;
  // It is paid; who has given it confirms it.
  virtual void OnPurchaseSucceed(const IAPPurchaseInfo& order) = 0;
  virtual void OnPurchaseFailed(const IAPPurchaseInfo& order, PurchaseFailureReason reason) = 0;
  virtual void OnPurchaseDeferred(const IAPPurchaseInfo& order) = 0;
  virtual void OnPurchaseConfirmed(const IAPPurchaseInfo& order) = 0;
};

class PurchasingBase : private PhoneStoreListener {
 public:
  explicit PurchasingBase(PurchasingListener& listener) : m_listener(listener) {}
  ~PurchasingBase() override;

  void Initalize();  // nothing while it is under way, or done
  bool IsInitializing() const { return m_state == State::Initializing; }
  void OnPayment(const std::string& sku);
  void FetchPendingPurchases();
  void Confirm(const IAPPurchaseInfo& order);

 protected:
  virtual void ConfigureStore(PhoneStore&) {}  // once it is connected

 private:
  enum class State { Idle, Initializing, Initialized };
  engine::Task<> GiveUpLater(engine::CancelToken attempt);
  void ReportInitializeFailed(const std::string& error, const std::string& message);

  void OnStoreConnected() override;
  void OnStoreDisconnected(const std::string& description) override;
  void OnProductsFetched(const std::vector<IAPProductInfo>& products) override;
  void OnProductsFetchFailed(const std::string& reason) override;
  void OnPurchasePending(const IAPPurchaseInfo& order) override;
  void OnPurchaseFailed(const IAPPurchaseInfo& order, PurchaseFailureReason reason) override;
  void OnPurchaseDeferred(const IAPPurchaseInfo& order) override;
  void OnPurchaseConfirmed(const IAPPurchaseInfo& order) override;
  void OnConfirmFailed(const IAPPurchaseInfo& order, const std::string& reason) override;
  void OnPurchasesFetched(const std::vector<IAPPurchaseInfo>& pending) override;
  void OnPurchasesFetchFailed(const std::string& reason) override;

  PurchasingListener& m_listener;
  State m_state = State::Idle;
  bool m_productFetchStarted = false;
  engine::CancelSource m_attempt;
  std::vector<IAPProductInfo> m_products;
};

// Its store is told who pays: the phone's advertising id and country as they are, the player's session and id hashed. It looks
// for stolen cards by that.
class GoogleStore : public PurchasingBase {
 public:
  using PurchasingBase::PurchasingBase;
  static std::string StoreAccountID();

 private:
  void ConfigureStore(PhoneStore& store) override;
};

// 64 upper-case digits, the same for the same text.
std::string HashString(std::string_view text);

}  // namespace shop

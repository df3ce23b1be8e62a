#pragma once
// The store of the phone, which takes the money: its products, payments and orders. The phone's own layer hands
// one in before the game starts; on a desktop a trial store stands in for it (trial/TrialStore.h). The game asks
// IAPManager, not this.
//
// An order that was paid stays with the store until it is confirmed, and comes again at every start: so nothing
// that was paid is lost. All answers come on the main thread.
#include <string>
#include <vector>

#include "core/NamedEnum.h"
#include "core/OutsideService.h"

namespace shop {

enum class ProductType { Consumable, NonConsumable, Subscription, Unknown };

NAMED_ENUM(PurchaseFailureReason, int, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
           SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, ValidationFailure,
           StoreNotConnected, PurchaseMissing, Unknown)

struct ProductDefinition {
  std::string Sku;
  ProductType Type = ProductType::Consumable;
};

struct IAPProductInfo {
  std::string Sku;
  std::string LocalizedPriceString;  // "$4.99"
  double LocalizedPrice = 0;
  std::string IsoCurrencyCode;
  bool AvailableToPurchase = true;
};

// An order.
struct IAPPurchaseInfo {
  std::string Sku;            // of the product
  std::string TransactionId;  // may be empty: then the receipt tells it from others
  std::string Receipt;
};

class PhoneStoreListener {
 public:
  virtual ~PhoneStoreListener() = default;
  virtual void OnStoreConnected() = 0;
  virtual void OnStoreDisconnected(const std::string& description) = 0;
  virtual void OnProductsFetched(const std::vector<IAPProductInfo>& products) = 0;
  virtual void OnProductsFetchFailed(const std::string& reason) = 0;
  virtual void OnPurchasePending(const IAPPurchaseInfo& order) = 0;  // it is paid, and waits to be confirmed
  virtual void OnPurchaseFailed(const IAPPurchaseInfo& order, PurchaseFailureReason reason) = 0;
  virtual void OnPurchaseDeferred(const IAPPurchaseInfo& order) = 0;  // somebody else has to agree first
  virtual void OnPurchaseConfirmed(const IAPPurchaseInfo& order) = 0;
  virtual void OnConfirmFailed(const IAPPurchaseInfo& order, const std::string& reason) = 0;
  virtual void OnPurchasesFetched(const std::vector<IAPPurchaseInfo>& pending) = 0;
  virtual void OnPurchasesFetchFailed(const std::string& reason) = 0;
};

class PhoneStore : public core::OutsideService<PhoneStore, class NoStore> {
 public:
  virtual void Connect(PhoneStoreListener& listener) = 0;
  virtual void Disconnect() = 0;  // its listener goes
  virtual void SetAccount(const std::string& accountId, const std::string& profileId) = 0;
  virtual void FetchProducts(const std::vector<ProductDefinition>& products) = 0;
  virtual void PurchaseProduct(const std::string& sku) = 0;
  virtual void ConfirmPurchase(const IAPPurchaseInfo& order) = 0;
  virtual void FetchPurchases() = 0;  // all that were paid and not confirmed
};

class NoStore : public PhoneStore {
 public:
  void Connect(PhoneStoreListener& listener) override { listener.OnStoreDisconnected("There is no store."); }
  void Disconnect() override {}
  void SetAccount(const std::string&, const std::string&) override {}
  void FetchProducts(const std::vector<ProductDefinition>&) override {}
  void PurchaseProduct(const std::string&) override {}
  void ConfirmPurchase(const IAPPurchaseInfo&) override {}
  void FetchPurchases() override {}
};

}  // namespace shop

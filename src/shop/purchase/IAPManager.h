#pragma once
// Sells wares for real money. A buy button does this:
//
//   IAPManager& store = IAPManager::Instance();
//   if (store.IsInitalizedAndDoSomething(true)) store.BuyIAPItem(ware, PurchaseFrom::ShowClick);
//
// What follows - the waiting, the goods, "Thank you" - comes by itself, by the kind of the ware (PurchaseKinds.h).
// Each payment is kept from the tap on (PaymentData.h). Its goods reach the disk before the store hears that they
// were given: what was paid is had once, whenever the game ends.
#include <memory>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/purchase/PurchasingBase.h"

namespace shop {

struct Payment;

class IAPManager : public core::SingletonBase<IAPManager>, private PurchasingListener {
 public:
  void TryInitializePurchasing();  // nothing when it is there, or without a connection
  bool IsInitialized();            // starts it otherwise
  // For every buy button. False without a connection; with the flag, the player is told so.
  bool IsInitalizedAndDoSomething(bool isShowNetError);
  bool IsSold(const StoreWaresInfo& ware) const;  // its kind has a line, and the store knows the product
  void BuyIAPItem(const Ware& ware, PurchaseFrom from);
  void OnWaitTimedOut();  // the player no longer waits; others can be bought meanwhile
  const IAPPriceStruct& GetIAPPriceInfo(int skuID) const;

  bool IsPurchaseOutTime = true;  // nobody waits for an answer
  std::string LastPaymentProductSnapshot;

  void TryFetchPendingPlayGamesRewards();  // the player has just signed in, and may have some
  void OnPause(bool isPause);              // into the background, and back
  void OnDestroy();                        // the game ends

 private:
  friend class core::SingletonBase<IAPManager>;
  IAPManager();
  void OnConnectivityChanged(bool isConnected);
  engine::Task<bool> IsStoreThere(engine::CancelToken life);
  engine::Task<> StartPurchase(Ware ware, std::shared_ptr<Payment> tap);
  void OnIAPInitialized(const std::vector<IAPProductInfo>& products) override;
  void OnIAPInitFailed(const std::string& error, const std::string& message) override;
  void OnPurchaseSucceed(const IAPPurchaseInfo& order) override;
  void OnPurchaseFailed(const IAPPurchaseInfo& order, PurchaseFailureReason reason) override;
  void OnPurchaseDeferred(const IAPPurchaseInfo& order) override;
  void OnPurchaseConfirmed(const IAPPurchaseInfo& order) override;

  void Give(const IAPPurchaseInfo& order, bool isAwaited);
  engine::Task<> GiveOnceInStep(IAPPurchaseInfo order, engine::CancelToken life);
  void ConfirmOnceKept(const IAPPurchaseInfo& order);
  engine::Task<> Confirm(engine::CancelToken life);

  std::unique_ptr<PurchasingBase> m_purchasing;
  bool m_inited = false;
  std::string m_purchasingSku;  // handed to the store and not answered; empty: none
  std::vector<IAPPriceStruct> m_prices;
  std::vector<IAPPurchaseInfo> m_toConfirm;  // given; the store doesn't know yet
  engine::CancelSource m_life;
};

}  // namespace shop

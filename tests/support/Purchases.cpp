/*
 * Lets a test buy through the real purchase code, with a scripted store in place of the phone's.
 * Answer sets up store, shop and purchasing anew, Buy only begins a purchase, and Wait runs the
 * loop so that the answer can come. PayFor goes past the store and delivers at once.
 */
#include "support/Purchases.h"

#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "rewards/DelayRewardManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/purchase/PaidGoods.h"
#include "shop/purchase/PaymentData.h"
#include "shop/purchase/PurchaseDelivery.h"
#include "shop/wares/ShopManager.h"
#include "support/Player.h"

namespace tests {

using shop::IAPManager;
using shop::PhoneStore;
using shop::ShopManager;

void PayFor(int shopId) {
  const shop::Ware ware = shop::WareOf(shopId);
  shop::Payment& payment = shop::PaymentData::Instance().Begin("", shopId);
  payment.Promise(ware->Contents);
  ASSERT_TRUE(shop::DeliverPurchase(payment, {.ware = ware, .isParked = false}));
}

Purchases::Purchases() {
  shop::PaymentData::Instance().Clear(), shop::PaidGoods::Instance().Clear();  // of another player
  LoadTables({"ShopTable", "SalesSKUTable"});
}

Purchases::~Purchases() {
  IAPManager::Instance().OnDestroy();
  PhoneStore::SetCurrent(nullptr);
}

void Purchases::Answer(const std::string& script) {
  shop::PaymentData::Instance().Clear();
  // The manager lets go before emplace destroys the store that it has used so far.
  IAPManager::Instance().OnDestroy();
  PhoneStore::SetCurrent(&m_store.emplace(script));
  ShopManager::Instance().Init();
  IAPManager::Instance().TryInitializePurchasing();
  Wait(1.5f);
}

void Purchases::Buy(int shopId) {
  IAPManager::Instance().BuyIAPItem(ShopManager::Instance().LookUpById(shopId),
                                    shop::PurchaseFrom::ShowClick);
}

// Rounded down, plus one: with steps of 0.016 s, 1.5 s make 93 + 1 = 94 steps, and 0 s still make
// one.
void Purchases::Wait(float seconds) { engine::Loop::RunSteps(int(seconds / engine::Time::StepLength()) + 1); }

void Purchases::Land() { rewards::DelayRewardManager::Instance().CheckSettle(); }

}  // namespace tests

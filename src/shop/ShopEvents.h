#pragma once
// What the shop tells.
#include "core/EventDispatcher.h"
#include "shop/purchase/PhoneStore.h"
#include "shop/wares/StoreWaresInfo.h"

namespace shop::event {

using core::Event;

// --- the store ---
inline constexpr Event<> OnIAPInitialized{"OnIAPInitialized"};            // it can be bought in
inline constexpr Event<> RefreshStorePrices{"RefreshStorePrices"};        // prices have changed
inline constexpr Event<> OnWaresRefreshSuccess{"OnWaresRefreshSuccess"};  // the list was made anew

// --- a purchase ---
inline constexpr Event<std::string> OnColsePurchaseLoading{"OnColsePurchaseLoading"};  // why: "normal"
inline constexpr Event<> OnColsePurchaseFail{"OnColsePurchaseFail"};  // it went well after all
inline constexpr Event<> OnAnyPurchase{"OnAnyPurchase"};  // in one go with the goods: opens no window
// Goods were bought and shown, with the coins that the player had before: the shop's page closes.
inline constexpr Event<Ware, int> OnWaresPurchaseOnStore{"OnWaresPurchaseOnStore"};
// The same of a payment that came when nobody waited for it any more. Its goods are shown later, at home.
inline constexpr Event<Ware, int> OnLatePurchase{"OnLatePurchase"};
inline constexpr Event<Ware, PurchaseFailureReason> OnWaresPurchaseOnStoreFail{
    "OnWaresPurchaseOnStoreFail"};  // nobody listens
// The same of a gift bag, whether it was bought or not.
inline constexpr Event<bool, Ware, int, PurchaseFailureReason> OnGiftBagPurchaseOnStore{
    "OnGiftBagPurchaseOnStore"};

}  // namespace shop::event

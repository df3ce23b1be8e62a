#pragma once
// What a button does whose price the player can't pay.
//
//   if (!user.SpendGems(price, from)) return OfferCoins(PurchaseFrom::BoostItemPurchase);
#include "shop/Shop.h"

namespace shop {

// Opens the shop. False where it can't open now: then he is told what is missing.
bool OfferCoins(PurchaseFrom from, Shop::Left left = {});
void TellTooFewCoins();

}  // namespace shop

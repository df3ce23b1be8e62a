#pragma once
// Gives what was paid, and shows it.
#include "rewards/RewardManager.h"
#include "shop/purchase/PurchaseKinds.h"

namespace shop {

struct Payment;

// Offers beside "out of moves" bring some, and so do gift bags in the shop on the way from there.
void PromiseMoves(Payment& payment, const StoreWaresInfo& ware, PurchaseFrom from);

// One by one, so that a failure in the middle gives nothing twice. False when something is left.
bool GiveContents(Payment& payment, const std::string& fromWay, const rewards::SendOptions& options);

// Goods, the offer's progress, the history and the mark that all is given: in one go. False when something failed;
// what the player has by then isn't given again, the rest comes with the next try.
bool DeliverPurchase(Payment& payment, const Purchase& purchase);

// To a progress that doesn't know of them. The player has been thanked for them already.
void GiveAgain(const Payment& payment);

// By the product when this phone knows nothing of the tap.
Ware WareOf(int shopId, const std::string& sku = {});

// "Thank you", the goods, and back to where the player came from.
void ShowPurchase(const Purchase& purchase);

void ShowPurchaseFailed(const Ware& ware, PurchaseFrom from, PurchaseFailureReason reason);

}  // namespace shop

#pragma once
// What becomes of each kind of ware. Who sells one says it in the Register.cpp of its folder; a kind without a line
// isn't sold.
//
//   const core::Registration<PurchaseKinds> s_kinds([](PurchaseKinds& kinds) {
//     kinds.Add(EnStoreWaresType::AddFiveActivity, {.Deliver = &AddFiveGiftBagNewManager::OnBought});
//   });
//
// Deliver changes what the offer itself keeps. It runs in one go with the goods, which the player has by then, so
// it waits for nothing and opens no window; one that throws is tried again when the order comes again. What there
// is to see comes in Show.
#include <functional>
#include <vector>

#include "core/Registration.h"
#include "shop/purchase/PhoneStore.h"
#include "shop/Shop.h"
#include "shop/wares/StoreWaresInfo.h"

namespace shop {

// What was paid, as it had been promised with the tap.
struct Purchase {
  Ware ware;
  PurchaseFrom from = PurchaseFrom::None;  // None: the tap was on another phone
  std::string offer;                       // which run, step or day of it
  rewards::RewardList contents;
  std::string order;  // the store's number
  std::string receipt;
  int gemsBefore = 0;
  bool isLate = false;   // nobody waits for it any more: it was paid in an earlier run, or long ago
  bool isParked = true;  // the player has the goods when they land on the counters
};

struct PurchaseKind {
  void (*Deliver)(const Purchase&) = nullptr;
  void (*Show)(const Purchase&) = nullptr;  // after "Thank you", in place of the goods
  // Now, as a tap promises it; asked as well for an order whose tap was on another phone.
  std::string (*Run)(const StoreWaresInfo&) =
      nullptr;  // which one, or which step or day of it, the ware is for
  rewards::RewardList (*Contents)(const StoreWaresInfo&) = nullptr;  // where an offer decides them
  // For reports.
  void (*Tapped)(const StoreWaresInfo&, PurchaseFrom) = nullptr;  // its tile's price
  void (*Failed)(const StoreWaresInfo&, PurchaseFrom, PurchaseFailureReason) = nullptr;
  bool isSoldOnce = false;  // though it has no runs; with them, once in each
};

class PurchaseKinds {
 public:
  static const PurchaseKind* Find(EnStoreWaresType type);  // null: it isn't sold
  void Add(EnStoreWaresType type, PurchaseKind kind) { m_kinds.push_back({type, kind}); }

 private:
  std::vector<std::pair<EnStoreWaresType, PurchaseKind>> m_kinds;
};

}  // namespace shop

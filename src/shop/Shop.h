#pragma once
// All that the game asks of the shop. Until there is one, nothing can be bought and nothing ever was.
//
//   if (!Shop::Current().Open(PurchaseFrom::AddLife, [](const std::string&) { ... })) ShowThatCoinsAreMissing();
#include <functional>
#include <string>

#include "core/ServiceBase.h"

namespace shop {

// From where it is opened. Reports carry the number.
enum class PurchaseFrom {
  NormalWayToShop = 1,
  AddFive = 2,
  AddLife = 3,
  BeforeAddFive = 4,
  Addsteps_Coins_Plus = 12,
  BoostItemPurchase = 14,
  ActivityBuffPurchase = 17,
  DoubleBoostPurchase = 20
};

struct PurchaseHistory {
  int daysSinceLast = -1;  // -1: nothing was bought
  int count = 0;           // in the last days
  float highestPrice = 0;  // in the last days
};

class Shop : public core::ServiceBase<Shop> {
 public:
  // Calls back when it was left, with the name of the gift bag that was bought there for its moves, or none.
  // False: there is no shop.
  using Left = std::function<void(const std::string& giftBag)>;
  virtual bool Open(PurchaseFrom, Left) { return false; }
  virtual void SetHitBottomAddSteps(bool) {}  // coins are missing for more moves: purchases are told with it

  virtual PurchaseHistory RecentPurchases() { return {}; }
  virtual bool ArePurchaseGroupsOpen() { return false; }  // they count the coins spent in a day
};

}  // namespace shop

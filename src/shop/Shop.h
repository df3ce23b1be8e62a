#pragma once
// All that the game asks of the shop. Until there is one, nothing can be bought and nothing ever was.
//
//   if (!Shop::Current().Open(PurchaseFrom::AddLife, [](const std::string&) { ... })) ShowThatCoinsAreMissing();
#include <functional>
#include <string>

#include "core/ServiceBase.h"

namespace shop {

// From where it is opened, or a ware is bought. Reports carry the number, or NameOfSource.
enum class PurchaseFrom {
  None = 0,
  NormalWayToShop = 1,
  AddFive = 2,
  AddLife = 3,
  BeforeAddFive = 4,
  Purchase_Not_Sufficient = 5,
  Lucky_Draw = 6,
  EscapeResurrect = 7,
  IconClick = 8,
  ShowClick = 9,
  AddstepsBanner = 10,
  OutPage = 11,
  Addsteps_Coins_Plus = 12,
  AddLifeBanner = 13,
  BoostItemPurchase = 14,
  MergeActivityBubbleUnlocked = 15,
  FogExplorationBuyEnergy = 16,
  ActivityBuffPurchase = 17,
  GemDashUnlockRound = 18,
  MergeBubble = 19,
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

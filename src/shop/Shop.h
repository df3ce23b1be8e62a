#pragma once
// All that the game asks of the shop.
//
//   if (!Shop::Open(PurchaseFrom::AddLife, [](const std::string&) { ... })) ShowThatCoinsAreMissing();
#include <functional>
#include <string>

namespace shop {

// From where it is opened, or a ware is bought. Reports carry the name that ShopManager::GetPurchaseFrom gives it.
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

struct Shop {
  // Calls back when it was left, with the name of the gift bag that was bought there for its moves, or none.
  // False: its page can't open now.
  using Left = std::function<void(const std::string& giftBag)>;
  static bool Open(PurchaseFrom from, Left left = {});
  // Coins are missing for more moves: purchases are told with it.
  static void SetHitBottomAddSteps(bool isHit);
  static PurchaseHistory RecentPurchases();
};

}  // namespace shop

#pragma once
// A ware as it is sold now: its row, what is in it, and its price in the phone's store. Whoever shows one keeps
// the pointer: it holds what it says even when the list is made anew.
#include <memory>

#include "rewards/RewardCheckManager.h"
#include "shop/wares/ShopTable.h"

namespace shop {

// A price in the player's own money.
struct IAPPriceStruct {
  int SKUID = -1;           // -1: the store has told none
  std::string SKUStr;       // the product, as the store names it
  std::string PriceString;  // "$4.99"
  double RealLocalPrice = 0;
  std::string IsoCurrencyCode;
};

struct StoreWaresInfo : ShopTableData {
  StoreWaresInfo() = default;
  explicit StoreWaresInfo(const ShopTableData& row);
  void RefreshIAP();  // the store has told its prices

  rewards::RewardList Contents;  // empty where an offer decides it by itself
  IAPPriceStruct IAPStruct;
};
using Ware = std::shared_ptr<const StoreWaresInfo>;

}  // namespace shop

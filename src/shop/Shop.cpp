#include "shop/Shop.h"

#include <memory>

#include "player/User.h"
#include "shop/page/UICtrlStore.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"

namespace shop {

// The plus beside the coins shows everything.
bool Shop::Open(PurchaseFrom from, Left left) {
  player::User& user = player::User::Instance();
  if (user.IsForecastUser) ++user.OpenStoreCount;
  const bool isFold = from != PurchaseFrom::NormalWayToShop && user.IsPurchaseMode();
  auto bag = std::make_shared<std::string>();
  return UICtrlStore::OpenUI({.Ways = from, .isFoldOpen = isFold, .boughtBag = bag},
                             [bag, left = std::move(left)] {
                               if (left) left(*bag);
                             });
}

void Shop::SetHitBottomAddSteps(bool isHit) {
  GoodsPurchaseInfoManager::Instance().IsHitBottomAddStepsPurchaseState = isHit;
}

PurchaseHistory Shop::RecentPurchases() {
  const GoodsPurchaseInfoManager& history = GoodsPurchaseInfoManager::Instance();
  const int days = history.PassedDaysNum;
  return {history.GetLastPurchaseIntervalDays(), history.GetLastNDaysTotalPurchaseCount(days),
          history.GetLastNDaysHighestConsumeMoney(days, false)};
}

}  // namespace shop

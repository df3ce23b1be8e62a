#include "shop/OfferCoins.h"

#include "config/GameTable.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace shop {

bool OfferCoins(PurchaseFrom from, Shop::Left left) {
  if (Shop::Open(from, std::move(left))) return true;
  TellTooFewCoins();
  return false;
}

void TellTooFewCoins() {
  constexpr int kText = 910730;
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kText));
}

}  // namespace shop

#pragma once
// Offers a pack of the booster that was tapped on a card, for coins. The card steps aside meanwhile, and the
// booster is chosen when it comes back.
#include "boosters/BoostProductTable.h"
#include "ui/core/UICtrlBase.h"

namespace boosters {

struct UIBoostItemPurchaseData {
  const BoostProductTableData* data = nullptr;
};

struct UIViewBoostItemPurchase : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BlackBackBtn);
  BUTTONS(PurchaseBtn);
  BUTTONS(Coins);  // how many there are; to the shop
  TEXTS(BoostName, BoostCount, BoostPrice, BoostDesc);
  IMAGES(Icon);
};

class UICtrlBoostItemPurchase : public ui::UICtrlBase<UICtrlBoostItemPurchase, UIViewBoostItemPurchase,
                                                      ui::Shows<UIBoostItemPurchaseData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnClickClose() override;
  std::string GetESShopFrom() const;  // how reports call a shop that is opened from here

 private:
  void OnClickPurchaseBtn();
  void Leave(bool isPurchaseSuccess);
  bool m_isClickPurchaseBtn = false;
};

}  // namespace boosters

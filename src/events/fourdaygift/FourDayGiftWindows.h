#pragma once
// The parcel of the day that is chosen, and what waits for who has all four.
#include "events/fourdaygift/FourDayGiftManager.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UIList.h"

namespace events {

class UIItemFourDayGiftTab : public ui::UIItemBase {
 public:
  void Refresh(int day, bool isSelected);
  TEXTS(DayTxt);
  BUTTONS(TabBtn);
  NODES(TabSelected_obj, Check_obj, LockRoot_obj);
  IMAGES(Parcel);
};

struct UIViewFourDayGift : shop::UIViewOfferPage {
  TEXTS(ProTxt, GoldTxt, PriceTxt, LaterPriceTxt, UnlockTxt);
  PARTS(ui::UIList, TabGroups);
  LIST_OF(rewards::PrizeBox, RewardItemAnchors);
  BUTTONS(PurchaseBtn, InfoBtn);
  NODES(WildCardGroup_obj, GoldGroup_obj);  // the grand prize, or coins alone in its place
  IMAGES(WildCardImg);
  NODES(PurchaseCheck_obj);
};
class UICtrlFourDayGift : public shop::OfferPageOf<UICtrlFourDayGift, FourDayGiftManager, UIViewFourDayGift> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnSold() override;
  void OnPricesKnown() override { Select(m_selectedDay); }
  void Tick() override;
  void Select(int day);
  void ShowWhenItOpens();
  void ShowGrandPrize();
  void PresentNewDays();
  int m_selectedDay = 1, m_lastOpen = 0;  // days
};

class UICtrlIconFourDayGift : public UICtrlActivityIcon<UICtrlIconFourDayGift, FourDayGiftManager> {};

}  // namespace events

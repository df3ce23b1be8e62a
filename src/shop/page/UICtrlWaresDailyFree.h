#pragma once
// The game doesn't use this yet.
// A gift a day, for a tap; then it says how long it is until the next one.
#include "rewards/RewardData.h"
#include "shop/page/UICtrlWares.h"

namespace shop {

struct UIViewWaresDailyFree : UIViewWares {
  BUTTONS(PurchaseAdBtn);  // once more, for an advert
  NODES(ClaimedObj);
  IMAGES(FreeGoodsContent);
  TEXTS(FreeGoodsTopCount_simple, RemindUpdateTime);
};

class UICtrlWaresDailyFree
    : public ui::UICtrlBase<UICtrlWaresDailyFree, UIViewWaresDailyFree, UICtrlWaresBase> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void OnRefresh();
  void ShowTimeLeft();
  void OnClickClaim();
  void OnClickAdvert();
  void ShowGiven(const rewards::RewardList& given);
};

}  // namespace shop

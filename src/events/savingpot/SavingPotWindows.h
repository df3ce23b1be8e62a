#pragma once
// What the player sees of the piggy bank.
#include "activities/EventPrize.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/savingpot/SavingPotActivityManager.h"
#include "rewards/ui/RewardWindow.h"
#include "ui/widgets/progress/GUIUnevenProgressBar.h"

namespace events {

struct UIViewSavingPot : shop::UIViewOfferPage {
  BUTTONS(BuyBtn);
  IMAGES(PigCoinImg);
  TEXTS(GatherCoinTxt_simple, CoinTxt0_simple, CoinTxt1_simple);  // in it; from which on, and up to which
  TEXTS(ContentTxt, PriceTxt_txt_simple, DiscountTxt_simple, OriginPrice_txt);
  NODES(DiscountObj, OKTxtObj, PriceTxt_obj);
  PARTS(engine::RectTransform, MiddleCoin_obj);  // marks on the bar from which on it can be bought
  PARTS(ui::GUIUnevenProgressBar, Progress);
};

class UICtrlSavingPot : public shop::OfferPageOf<UICtrlSavingPot, SavingPotActivityManager, UIViewSavingPot> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnSold() override { Render(); }
  void OnPricesKnown() override { Render(); }
  std::string OpenedBy() const override;
  void Render();
  void OnBuyBtnClick();
  bool m_IsFirstPop = false;  // it explains itself, and the button closes it
};

// It bursts, and the coins fly.
class UICtrlSavingPotBuyCoinSuccess : public rewards::RewardWindowOf<UICtrlSavingPotBuyCoinSuccess> {
  engine::Task<> OpenBox(engine::CancelToken shown) override;
};

class UICtrlIconSavingPot : public UICtrlCollectingIcon<UICtrlIconSavingPot, SavingPotActivityManager> {
  void Refresh() override;
  std::string IconCollectItemImgName() const override { return "ui_icon_collect_item_saving_pot"; }
};

}  // namespace events

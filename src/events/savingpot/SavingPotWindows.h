#pragma once
// What the player sees of the piggy bank.
#include "activities/EventPrize.h"
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/savingpot/SavingPotActivityManager.h"
#include "rewards/ui/RewardWindow.h"
#include "ui/widgets/progress/GUIUnevenProgressBar.h"

namespace events {

struct UIViewSavingPot : UIViewEventWindow {
  CLOSE_BUTTONS(BlackBackBtn);
  BUTTONS(BuyBtn);
  IMAGES(PigCoinImg);
  TEXTS(GatherCoinTxt_simple, CoinTxt0_simple, CoinTxt1_simple);  // in it; from which on, and up to which
  TEXTS(ContentTxt, PriceTxt_txt_simple, DiscountTxt_simple, OriginPrice_txt);
  NODES(DiscountObj, OKTxtObj, PriceTxt_obj, RemoveADTag_obj);
  PARTS(engine::RectTransform, MiddleCoin_obj);  // marks on the bar from which on it can be bought
  PARTS(ui::GUIUnevenProgressBar, Progress);
};

class UICtrlSavingPot : public EventWindowOf<UICtrlSavingPot, SavingPotActivityManager, UIViewSavingPot>,
                        public ui::ICollectStandingTimeUI {
 public:
  std::string EventName() const override { return "PiggyBankPage_Close"; }
  std::string PageFrom() const override;

 private:
  void RegisterEvent() override;
  void OnShow() override;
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
  void OnClickBtn() override;
  std::string IconCollectItemImgName() const override { return "ui_icon_collect_item_saving_pot"; }
};

}  // namespace events

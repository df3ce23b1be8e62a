#pragma once
// What the player sees of the ladder of coins.
#include "activities/EventPrize.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/coinbonanza/CoinBonanzaActivityManager.h"
#include "ui/core/UIList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// A rung: how far it is, its coins, and the button that takes them.
class UICoinBonanzaItem : public ui::UIItemBase {
 public:
  void Refresh(const CoinBonanzaItemData& data, bool isNext);
  IMAGES(CoinIcon);
  TEXTS(CoinNum_simple, ProgressNum_simple);
  PARTS(ui::ProgressBar, Progress);
  NODES(LockObj, Geted, Reached);  // not bought, taken, reached without being bought
  NODES(Normal, Next);             // on the way, and the first of these
  BUTTONS(BtnGet, InfoBtn);
  void Explain(const CoinBonanzaItemData& data);  // why it can't be taken
};

struct UIViewCoinBonanza : shop::UIViewOfferPage {
  PARTS(ui::UIList, Rungs);
  TEXTS(TotalCoinNumText_simple, DiscountText_simple);
  NODES(NeedBuyObj, AlreadyBuyObj);
  NODES(Says, SaysAtEnd, Discount);
};

class UICtrlCoinBonanza
    : public shop::OfferPageOf<UICtrlCoinBonanza, CoinBonanzaActivityManager, UIViewCoinBonanza> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnSold() override { Refresh(); }  // now its coins can be taken
  std::string OpenedBy() const override;
  void OnClickClose() override;

 private:
  void ShowWhatIsSold();
  void Refresh();
  void OnGet(const CoinBonanzaItemData& item, UICoinBonanzaItem& rung);
  bool m_isLast = false;  // its time was over as it was shown: one that is open by then closes, and comes once more
};

class UICtrlIconCoinBonanza : public UICtrlCollectingIcon<UICtrlIconCoinBonanza, CoinBonanzaActivityManager> {
  std::string IconCollectItemImgName() const override { return "ui_icon_collect_item_saving_pot"; }
};

}  // namespace events

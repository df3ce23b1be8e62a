#pragma once
// The path of gifts, from the next one on.
#include "activities/EventPrize.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/chaingift/NewChainGiftManager.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "ui/core/UIList.h"

namespace events {

class UIItemNewChainGift : public ui::UIItemBase {
 public:
  void Show(const NewChainGiftTierTableData& gift);
  PARTS(rewards::GUIRewardsDisplay, Rewards);
  BUTTONS(ReceiveBtn);
  TEXTS(DollarCostTxt, MushroomCostTxt);
  NODES(MushroomCostNode_obj, LockRoot_obj);
  NODES(Current, Special);  // the next one; the last one
};

struct UIViewNewChainGiftMain : shop::UIViewOfferPage {
  TEXTS(CountTxt);  // mushrooms
  PARTS(ui::UIList, Gifts);
};
class UICtrlNewChainGiftMain
    : public shop::OfferPageOf<UICtrlNewChainGiftMain, NewChainGiftManager, UIViewNewChainGiftMain> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void Refresh();
  static void Take(int rank);
};

class UICtrlIconNewChainGift : public UICtrlCollectingIcon<UICtrlIconNewChainGift, NewChainGiftManager> {
  std::string IconCollectItemImgName() const override { return "ui_icon_collect_item_new_chain_gift"; }
};

}  // namespace events

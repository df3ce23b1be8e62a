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
  NODES(Check_obj);         // taken
  engine::Task<> PlayClaimCheckAnimAsync(engine::CancelToken);
  void PlayUnlockAnim();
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
  void OnSold() override { OnChanged(); }
  void OnChanged();
  void Refresh();
  engine::Task<> GoOn(engine::CancelToken owner);
  static void Take(int rank);
  int m_shownRank = 0;       // the next gift, as it is shown
  bool m_isGoingOn = false;  // to the one after it
};

class UICtrlIconNewChainGift : public UICtrlCollectingIcon<UICtrlIconNewChainGift, NewChainGiftManager> {
  std::string IconCollectItemImgName() const override { return "ui_icon_collect_item_new_chain_gift"; }
};

}  // namespace events

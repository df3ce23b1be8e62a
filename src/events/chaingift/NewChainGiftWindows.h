#pragma once
// The path of gifts through the wood: the next one in front, six more behind it, and at its end the grand box.
#include "activities/EventPrize.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/chaingift/NewChainGiftManager.h"
#include "rewards/ui/PrizeBox.h"
#include "shop/offers/PriceToRead.h"
#include "ui/core/UIList.h"

namespace events {

// A gift on its mushroom, with what it costs.
class UIItemNewChainGift : public ui::UIItemBase {
 public:
  void Refresh(const NewChainGiftTierTableData& gift);
  IMAGES(Mushroom);
  PARTS(rewards::PrizeBox, BoxRoot_obj);
  BUTTONS(ReceiveBtn);
  NODES(BtnImgGreen_obj, BtnImgGray_obj);
  TEXTS(DollarCostTxt, MushroomCostTxt);
  NODES(MushroomCostNode_obj, LockRoot_obj);
  NODES(Check_obj, RewardBackLightEffect_obj);  // taken; can be had
  engine::Task<> PlayClaimCheckAnimAsync(engine::CancelToken);
  void PlayUnlockAnim();
  void TryPlayLockAnimation();
};

struct UIViewNewChainGiftMain : shop::UIViewOfferPage {
  TEXTS(CountTxt, TipsTxt);  // mushrooms, and what they are for
  PARTS(ui::UIList, Gifts);
  LIST_OF(engine::RectTransform, RewardPoints);  // their places, from the next one on
  PARTS(rewards::PrizeBox, FinalPrize);
  NODES(FinalPrizeRoot_rect);
};
class UICtrlNewChainGiftMain
    : public shop::OfferPageOf<UICtrlNewChainGiftMain, NewChainGiftManager, UIViewNewChainGiftMain> {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 private:
  void OnSold() override { OnChanged(); }
  void OnPricesKnown() override { OnChanged(); }
  void OnChanged();
  void Refresh();
  UIItemNewChainGift& First() const { return *uiview->Gifts->GetComponent<UIItemNewChainGift>(0); }
  engine::Task<> GoOn(rewards::RewardList given, engine::CancelToken owner);
  engine::Task<> MoveForward(engine::CancelToken owner);
  void ShowEnd(rewards::RewardList given);
  void ShowBalance();
  void Take(int rank);
  int m_shownRank = 0;       // the next gift, as it is shown
  bool m_isGoingOn = false;  // to the one after it
  shop::PriceToRead m_price;
  int m_wanted = 0;          // tapped meanwhile; 0: none
};

class UICtrlIconNewChainGift : public UICtrlCollectingIcon<UICtrlIconNewChainGift, NewChainGiftManager> {
};

}  // namespace events

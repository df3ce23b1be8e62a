#pragma once
// What is sold, and below it what comes for nothing, with a lock on each until its turn.
#include "events/oneplusn/OnePlusNGiftManger.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "ui/core/UIList.h"

namespace events {

class UIItemOnePlusNGiftReward : public ui::UIItemBase {
 public:
  void Bind(const OnePlusNGiftRewardStage& stage, const shop::StoreWaresInfo& ware);
  void SetProgress(int index, int progress);
  PARTS(rewards::GUIRewardsDisplay, Rewards);
  TEXTS(OriginPriceText);
  BUTTONS(ActionButton, UnlockAnim);  // to take it; grey, with a lock, until its turn
  NODES(CompleteTick);
};

struct UIViewOnePlusNGift : shop::UIViewOfferPage {
  TEXTS(TitleTxt);
  NODES(BoughtTick);  // over what was sold
  PARTS(ui::UIList, RewardItems);
};

class OnePlusNGiftPage : public shop::OfferPage {
 public:
  void OnShow() override;
  void OnEnd() override;
  void OnClickClose() override;
  std::string PageFrom() const override { return "icon"; }

 private:
  void OnSold() override { RefreshRewardItems(); }
  void OnPricesKnown() override { ShowRewardItems(); }
  void ShowRewardItems();
  void RefreshRewardItems();
  void OnActionButtonClick(int index);
  UIViewOnePlusNGift& Parts() const { return static_cast<UIViewOnePlusNGift&>(*View()); }
};
template <class TCtrl>
using OnePlusNGiftPageOf = shop::OfferPageOf<TCtrl, OnePlusNGiftManger, UIViewOnePlusNGift, OnePlusNGiftPage>;

class UICtrlOnePlusNGift : public OnePlusNGiftPageOf<UICtrlOnePlusNGift> {};
class UICtrlOnePlusNHundredGift : public OnePlusNGiftPageOf<UICtrlOnePlusNHundredGift> {};

// Whether to leave it; it comes but once.
struct UIViewSaveDialogGift : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, ReturnBtn);
  BUTTONS(GiveUpBtn);
};
class UICtrlSaveDialogGift
    : public ui::UICtrlBase<UICtrlSaveDialogGift, UIViewSaveDialogGift, ui::Shows<std::function<void()>>> {
  void RegisterEvent() override;
  void OnClickClose() override;
};

}  // namespace events

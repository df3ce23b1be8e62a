/*
 * Shows what is sold with a cell below it for each free stage, and lets the player take those in
 * turn. Progress is kept only in the manager's RewardState: the page reads it again after a sale
 * or a claim and hands it to the cells, which count from 1. When the page ends, OnEnd calls the
 * manager's Close, so leaving needs no claim code of its own.
 */
#include "events/oneplusn/OnePlusNGiftWindows.h"

#include "config/GameTable.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/CommonAnimationManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

static OnePlusNGiftManger& Gift() { return OnePlusNGiftManger::Instance(); }

void UIItemOnePlusNGiftReward::Bind(const OnePlusNGiftRewardStage& stage, const shop::StoreWaresInfo& ware) {
  constexpr float kEdges = 195, kThing = 67;
  const size_t things = rewards::RewardManager::Instance().GetRewardBundle(stage.RewardId).size();
  // A bundle of two things makes the cell 195 + 67 * 2 = 329 wide.
  GetNode().Get<engine::RectTransform>()->SetWidth(kEdges + kThing * float(things));
  Rewards->Config({.ItemAdjustScale = 0.66f, .Places = 1.8f, .ShowPlusTag = false}).Show(stage.RewardId);
  OriginPriceText->SetString(shop::ShopManager::GetGoodsOriginalPriceStr(ware, stage.OriginPrice));
}

void UIItemOnePlusNGiftReward::SetProgress(int index, int progress) {
  // Must be read before the next line hides the lock. A cell whose lock is already off doesn't
  // play the animation again on a refresh.
  const bool opens = progress == index && UnlockAnim->GetNode().IsActive();
  UnlockAnim.SetActive(progress < index);
  OriginPriceText.SetActive(progress <= index);
  ActionButton.SetActive(progress == index);
  CompleteTick.SetActive(progress > index);
  if (opens) ui::CommonAnimationManager::Instance().AnimationCollect(&GetNode());
}

// ---------------------------------------------------------------- the page

void OnePlusNGiftPage::OnShow() {
  OfferPage::OnShow();
  Parts().TitleTxt->SetString(Gift().Title());
  ShowRewardItems();
}

void OnePlusNGiftPage::ShowRewardItems() {
  const std::vector<int> ids = Gift().ShopIds();
  const shop::Ware ware = ids.empty() ? nullptr : shop::ShopManager::Instance().LookUpById(ids[0]);
  // The cells need the ware for their prices. Without it none are made, and OnPricesKnown comes
  // here again.
  if (!ware) return;
  const auto stages = Gift().FreeStages();
  Parts().RewardItems->CreateCells(int(stages.size()), [&](int i, engine::Node& cell) {
    auto* item = cell.Get<UIItemOnePlusNGiftReward>();
    item->Bind(stages[i], *ware);
    // The lock gets the same handler as the button, so that a tap on a locked cell is answered by
    // a toast.
    const auto onClick = [this, index = i + 1] { OnActionButtonClick(index); };
    AddUIClickEvent(item->ActionButton, onClick);
    AddUIClickEvent(item->UnlockAnim, onClick);
  });
  RefreshRewardItems();
}

void OnePlusNGiftPage::RefreshRewardItems() {
  const int progress = Gift().RewardState();
  Parts().BoughtTick.SetActive(progress > 0);
  for (int i = 0; i < int(Gift().FreeStages().size()); ++i)
    Parts().RewardItems->GetComponent<UIItemOnePlusNGiftReward>(i)->SetProgress(i + 1, progress);
}

void OnePlusNGiftPage::OnActionButtonClick(int index) {
  constexpr int kBuyFirst = 21789, kOneAfterTheOther = 20741;
  const int progress = Gift().RewardState();
  // With state 1, a tap on cell 3 says that they come one after the other; with state 0 each cell
  // asks to buy first.
  if (index > progress)
    return void(ui::UICtrlCommonToast::OpenUI(
        std::string(config::GameTable::GetStr(progress < 1 ? kBuyFirst : kOneAfterTheOther))));
  const rewards::RewardList given = Gift().TryClaimReward(index);
  if (given.empty()) return;
  RefreshRewardItems();
  rewards::UICtrlCommonHarvestNew::OpenUI({.RewardDataList = given});
}

void OnePlusNGiftPage::OnClickClose() {
  if (Gift().RewardState() > 0) return Destroy();
  // The dialog may be answered after the page has gone, hence the Ref that is tested first.
  UICtrlSaveDialogGift::OpenUI([page = engine::Ref(this)] {
    if (page) page->Destroy();
  });
}

// However it was closed.
void OnePlusNGiftPage::OnEnd() { Gift().Close(); }

// ---------------------------------------------------------------- stay or leave

void UICtrlSaveDialogGift::RegisterEvent() {
  AddUIClickEvent(uiview->GiveUpBtn, [this] {
    OnePlusNGiftManger::EsOneTimeOffer_Click("close_confirm");
    Answer(m_data);
  });
}

void UICtrlSaveDialogGift::OnClickClose() {
  OnePlusNGiftManger::EsOneTimeOffer_Click("close_return");
  Destroy();
}

}  // namespace events

#include "events/chaingift/NewChainGiftWindows.h"

#include <algorithm>

#include "rewards/ui/RewardWindows.h"
#include "shop/wares/ShopManager.h"

namespace events {

static NewChainGiftManager& Chain() { return NewChainGiftManager::Instance(); }

void UIItemNewChainGift::Show(const NewChainGiftTierTableData& gift) {
  const bool isNext = gift.rank == Chain().GetCurrentRank();
  const shop::Ware ware = gift.is_paid ? shop::ShopManager::Instance().LookUpById(gift.shop_id) : nullptr;
  Rewards->Config({.ItemAdjustScale = 0.68f, .ShowPlusTag = false}).Show(gift.reward_id);
  DollarCostTxt->SetString(ware ? shop::ShopManager::GetGoodsCurPriceStr(*ware) : "");
  DollarCostTxt.SetActive(gift.is_paid);
  MushroomCostNode_obj.SetActive(!gift.is_paid);
  MushroomCostTxt->SetString(std::to_string(gift.mushroom_cost));
  ReceiveBtn->interactable = isNext && (gift.is_paid || gift.mushroom_cost <= Chain().GetMushroomBalance());
  LockRoot_obj.SetActive(!isNext);
  Current.SetActive(isNext);
  Special.SetActive(gift.is_special);
}

void UICtrlNewChainGiftMain::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddEvent(event::RefreshNewChainGiftUI, engine::On<&UICtrlNewChainGiftMain::Refresh>(this));
}

void UICtrlNewChainGiftMain::OnShow() {
  OfferPage::OnShow();
  Refresh();
}

// The next ones, and the last one below them.
void UICtrlNewChainGiftMain::Refresh() {
  constexpr int kShown = 6;
  const int first = Chain().GetCurrentRank(), last = NewChainGiftManager::GetMaxRank();
  if (first > last) return Destroy();
  uiview->CountTxt->SetString(std::to_string(Chain().GetMushroomBalance()));
  const int count = std::min(kShown, last - first + 1);
  uiview->Gifts->CreateCells(count, [&](int i, engine::Node& cell) {
    const int rank = i == count - 1 ? last : first + i;
    auto* item = cell.Get<UIItemNewChainGift>();
    if (const auto* gift = Chain().GetTierConfigByRank(rank)) item->Show(*gift);
    AddUIClickEvent(item->ReceiveBtn, [rank] { Take(rank); });
  });
}

void UICtrlNewChainGiftMain::Take(int rank) {
  const auto* gift = Chain().GetTierConfigByRank(rank);
  if (!gift) return;
  const int reward = gift->reward_id;
  if (gift->is_paid) {
    Chain().TryPurchaseRank(rank);
  } else if (Chain().TryClaimRank(rank)) {
    rewards::UICtrlCommonHarvestNew::OpenUI({.RewardId = reward, .DelayRenderFromWayStr = "NewChainGift"});
  }
}

}  // namespace events

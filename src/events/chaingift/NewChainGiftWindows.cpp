#include "events/chaingift/NewChainGiftWindows.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"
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
  Check_obj.SetActive(false);
  ReceiveBtn->GetNode().SetLocalScale(1);
}

// The button shrinks, and a tick takes its place.
engine::Task<> UIItemNewChainGift::PlayClaimCheckAnimAsync(engine::CancelToken) {
  constexpr float CLAIM_CHECK_SCALE_DURATION = 0.33f;
  Check_obj.SetActive(true);
  Check_obj->SetLocalScale(0);
  engine::TweenScale(&ReceiveBtn->GetNode(), 0, CLAIM_CHECK_SCALE_DURATION).SetEase(engine::Ease::Linear);
  co_await engine::TweenScale(Check_obj.Get(), 1, CLAIM_CHECK_SCALE_DURATION).SetEase(engine::Ease::OutBack);
}

void UIItemNewChainGift::PlayUnlockAnim() {
  constexpr int kUnlockAudio = 187;
  constexpr float kHop = 0.15f, kSeconds = 0.6f;
  LockRoot_obj.SetActive(true);
  engine::TweenScale(LockRoot_obj.Get(), 0, kSeconds).SetEase(engine::Ease::InBack).OnComplete([this] {
    LockRoot_obj.SetActive(false);
    LockRoot_obj->SetLocalScale(1);
  });
  engine::TweenPunchScale(&ReceiveBtn->GetNode(), {kHop, kHop, 0}, kSeconds, 3);
  app::AudiosManager::Instance().PlayOneShot(kUnlockAudio);
}

void UICtrlNewChainGiftMain::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddEvent(event::RefreshNewChainGiftUI, engine::On<&UICtrlNewChainGiftMain::OnChanged>(this));
}

void UICtrlNewChainGiftMain::OnShow() {
  OfferPage::OnShow();
  m_isGoingOn = false;
  Refresh();
}

void UICtrlNewChainGiftMain::OnChanged() {
  if (m_isGoingOn) return;
  Chain().GetCurrentRank() == m_shownRank ? Refresh() : GoOn(Alive()).Start();
}

// The gift that was taken gets its tick; then the next one opens.
engine::Task<> UICtrlNewChainGiftMain::GoOn(engine::CancelToken owner) {
  m_isGoingOn = true;
  co_await uiview->Gifts->GetComponent<UIItemNewChainGift>(0)->PlayClaimCheckAnimAsync(owner);
  m_isGoingOn = false;
  Refresh();
  if (!IsClosing && uiview) uiview->Gifts->GetComponent<UIItemNewChainGift>(0)->PlayUnlockAnim();
}

// The next ones, and the last one below them.
void UICtrlNewChainGiftMain::Refresh() {
  constexpr int kShown = 6;
  const int first = Chain().GetCurrentRank(), last = NewChainGiftManager::GetMaxRank();
  if (first > last) return Destroy();
  m_shownRank = first;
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
  if (gift->is_paid) {
    Chain().TryPurchaseRank(rank);
  } else if (const rewards::RewardList given = Chain().TryClaimRank(rank); !given.empty()) {
    rewards::UICtrlCommonHarvestNew::OpenUI({.RewardDataList = given});
  }
}

}  // namespace events

/*
 * Shows a row of gifts of which only the front one can be taken, and moves the row up once it has
 * been. A tap goes to Take, which refuses it, starts a purchase, or claims at once and hands the
 * rewards to GoOn; a finished purchase reaches GoOn through OnChanged instead. GoOn plays its
 * steps in order, then Refresh rebuilds the row from the manager. m_shownRank is the rank in cell
 * 0, and m_isGoingOn keeps redraws and takes out while the row moves.
 */
#include "events/chaingift/NewChainGiftWindows.h"

#include <algorithm>

#include "activities/LastPrize.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "rewards/flight/CoinPictures.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

static NewChainGiftManager& Chain() { return NewChainGiftManager::Instance(); }

// ---------------------------------------------------------------- a gift

static const char* MushroomOf(const NewChainGiftTierTableData& gift) {
  // Paid is asked first, so a paid gift at the highest rank is gold as well.
  return gift.is_paid                                     ? "mushroom_gold"
         : gift.rank == NewChainGiftManager::GetMaxRank() ? "mushroom_grand"
                                                          : "mushroom_red";
}

void UIItemNewChainGift::Refresh(const NewChainGiftTierTableData& gift) {
  const bool isNext = gift.rank == Chain().GetCurrentRank();
  // Mushrooms count only for an unpaid gift, and an exact match is enough: a cost of 30 is met by
  // a balance of 30, not by 29.
  const bool canBeHad = isNext && (gift.is_paid || gift.mushroom_cost <= Chain().GetMushroomBalance());
  const shop::Ware ware = gift.is_paid ? shop::ShopManager::Instance().LookUpById(gift.shop_id) : nullptr;
  core::Utils::SetSprite(Mushroom, MushroomOf(gift));
  BoxRoot_obj->Set({.bundleId = gift.reward_id, .look = rewards::PrizeBox::LookOf(gift.special_icon_id)});
  constexpr float kApart = 1.25f;  // the hours of a heart cover no number beside them
  for (rewards::GUIItemNum* item : BoxRoot_obj->GetNode().AllInChildren<rewards::GUIItemNum>()) {
    // This scales where the item stands now: 40 becomes 50, and a second pass without a new layout
    // would make it 62.5.
    item->GetNode().SetLocalPosition(item->GetNode().LocalPosition() * kApart);
    if (item->GetData().IsCoin())
      core::Utils::SetSprite(item->Icon_img,
                             rewards::CoinHeapSprite(item->GetData().rewardNum, {1000, 3000, 7000}));
  }
  DollarCostTxt->SetString(ware ? shop::ShopManager::GetGoodsCurPriceStr(*ware) : "");
  DollarCostTxt.SetActive(gift.is_paid);
  MushroomCostNode_obj.SetActive(!gift.is_paid);
  MushroomCostTxt->SetString(std::to_string(gift.mushroom_cost));
  BtnImgGreen_obj.SetActive(canBeHad);
  // The next gift, when it costs too much, is gray without a lock; those behind it are gray with
  // one.
  BtnImgGray_obj.SetActive(!canBeHad);
  RewardBackLightEffect_obj.SetActive(canBeHad);
  LockRoot_obj.SetActive(!isNext);
  // PlayClaimCheckAnimAsync ends with the tick shown and the button at scale 0, so both are put
  // back for a cell that is used again.
  Check_obj.SetActive(false);
  ReceiveBtn->GetNode().SetLocalScale(1);
}

// The button shrinks, and a tick takes its place.
engine::Task<> UIItemNewChainGift::PlayClaimCheckAnimAsync(engine::CancelToken) {
  constexpr float CLAIM_CHECK_SCALE_DURATION = 0.33f;
  Check_obj.SetActive(true);
  Check_obj->SetLocalScale(0);
  // Not awaited: it lasts as long as the tick's tween, so waiting for that one covers both.
  engine::TweenScale(&ReceiveBtn->GetNode(), 0, CLAIM_CHECK_SCALE_DURATION).SetEase(engine::Ease::Linear);
  co_await engine::TweenScale(Check_obj.Get(), 1, CLAIM_CHECK_SCALE_DURATION).SetEase(engine::Ease::OutBack);
}

void UIItemNewChainGift::PlayUnlockAnim() {
  constexpr int kUnlockAudio = 187;
  constexpr float kHop = 0.15f, kSeconds = 0.6f;
  // Refresh has just hidden the lock of the gift in front, so it must be shown again to be seen
  // shrinking.
  LockRoot_obj.SetActive(true);
  engine::TweenScale(LockRoot_obj.Get(), 0, kSeconds).SetEase(engine::Ease::InBack).OnComplete([this] {
    LockRoot_obj.SetActive(false);
    // Refresh only switches the lock on and off; left at scale 0, it would stay unseen the next
    // time.
    LockRoot_obj->SetLocalScale(1);
  });
  engine::TweenPunchScale(&ReceiveBtn->GetNode(), {kHop, kHop, 0}, kSeconds, 3);
  app::AudiosManager::Instance().PlayOneShot(kUnlockAudio);
}

void UIItemNewChainGift::TryPlayLockAnimation() {
  constexpr float kDegrees = 24, kSeconds = 0.4f;
  engine::KillTweens(LockRoot_obj.Get(), true);  // it begins upright
  engine::TweenPunchTurn(LockRoot_obj.Get(), {0, 0, kDegrees}, kSeconds, 8);
}

// ---------------------------------------------------------------- the path

void UICtrlNewChainGiftMain::RegisterEvent() {
  OfferPage::RegisterEvent();
  AddEvent(event::RefreshNewChainGiftUI, engine::On<&UICtrlNewChainGiftMain::OnChanged>(this));
}

void UICtrlNewChainGiftMain::OnShow() {
  OfferPage::OnShow();
  // A page left in the middle of a move still has this set, and Take would then turn away each
  // tap.
  m_isGoingOn = false;
  Refresh();
}

void UICtrlNewChainGiftMain::OnChanged() {
  // Nothing is lost by ignoring a change here, as GoOn reads everything anew in Refresh when the
  // row has moved.
  if (m_isGoingOn) return;
  // Another rank means that the front gift was taken, for instance by a purchase. There are no
  // rewards at hand then, so GoOn gets an empty list and opens no box.
  Chain().GetCurrentRank() == m_shownRank ? Refresh() : GoOn({}, Alive()).Start();
}

// What was in the gift rises out of it, while the others come a place nearer, and the next one opens.
engine::Task<> UICtrlNewChainGiftMain::GoOn(rewards::RewardList given, engine::CancelToken owner) {
  m_isGoingOn = true;
  co_await First().PlayClaimCheckAnimAsync(owner);
  // Past the highest rank there is nothing to move up. m_isGoingOn stays set, so taps do nothing
  // until the page is gone.
  if (Chain().GetCurrentRank() > NewChainGiftManager::GetMaxRank()) co_return ShowEnd(std::move(given));
  if (!given.empty()) First().BoxRoot_obj->OpenWith(std::move(given), owner).Start();
  co_await MoveForward(owner);
  // Cleared before Take below, which would otherwise just store the tap again.
  m_isGoingOn = false;
  Refresh();
  m_price.Comes();
  First().PlayUnlockAnim();
  // While the row moves from 5 to 6, a tap on 6 is carried out here, and one on 7 is forgotten.
  if (std::exchange(m_wanted, 0) == m_shownRank) Take(m_shownRank);
}

void UICtrlNewChainGiftMain::ShowEnd(rewards::RewardList given) {
  constexpr int kGrandPrizeText = 910736;
  constexpr engine::Color kWood = engine::Color::Hex(0x2C7A66);
  if (given.empty()) return Destroy();
  const auto& last = *Chain().GetTierConfigByRank(NewChainGiftManager::GetMaxRank());
  const std::string look = rewards::PrizeBox::LookOf(last.special_icon_id);
  First().BoxRoot_obj->Set({.bundleId = last.reward_id, .look = look, .state = rewards::PrizeBoxState::Open});
  // The page may be gone before the prize window closes, hence the Ref and the check.
  activities::ShowLastPrize(std::move(given), kGrandPrizeText, kWood, look, [page = engine::Ref(this)] {
    if (page) page->Destroy();
  });
}

engine::Task<> UICtrlNewChainGiftMain::MoveForward(engine::CancelToken) {
  constexpr float ClaimFadeDuration = 1 / 3.0f, ClaimMoveDuration = 0.5f;
  const auto& places = uiview->RewardPoints;
  std::vector<engine::Tween> moves;
  co_await engine::TweenFade(uiview->Gifts->GetItem(0), 0, ClaimFadeDuration);
  for (int i = 1; i < uiview->Gifts->GetItemCount(); ++i) {
    engine::Node* gift = uiview->Gifts->GetItem(i);
    if (!gift->IsActive()) continue;
    // Each gift takes the place before its own: cell 3 goes to places[2].
    const engine::RectTransform& place = *places[size_t(i) - 1];
    moves.push_back(engine::TweenAnchored(gift, place.GetAnchoredPosition(), ClaimMoveDuration));
    moves.push_back(engine::TweenScale(gift, place.GetNode().LocalScale(), ClaimMoveDuration));
    // The one from the farthest place was dim and brightens as it leaves it.
    moves.push_back(engine::TweenFade(gift, 1, ClaimMoveDuration));
  }
  // They all run at once, so awaiting them in turn takes as long as the longest, not their sum.
  for (const engine::Tween& move : moves) co_await move;
}

// The last gift waits at the end of the path, until it is the next one.
void UICtrlNewChainGiftMain::Refresh() {
  constexpr float LastMovePointCanvasGroupAlpha = 0.65f;
  const int first = Chain().GetCurrentRank(), last = NewChainGiftManager::GetMaxRank();
  m_shownRank = first;
  ShowBalance();
  constexpr int kCollectText = 914946, kBuyFirstText = 914947;
  const auto* next = Chain().GetTierConfigByRank(first);
  uiview->TipsTxt->SetString(next && next->is_paid ? kBuyFirstText : kCollectText);
  const auto& places = uiview->RewardPoints;
  // With seven places and a last rank of 40, rank 5 gives seven cells. Rank 38 gives two, for 38
  // and 39, as 40 is drawn apart as the final prize. At rank 40 the difference is 0, and the clamp
  // leaves one cell for the last gift itself.
  const int count = std::clamp(last - first, 1, int(places.size()));
  uiview->Gifts->CreateCells(count, [&](int i, engine::Node& cell) {
    const engine::RectTransform& place = *places[size_t(i)];
    engine::RectTransform::Ensure(cell).SetAnchoredPosition(place.GetAnchoredPosition());
    cell.SetLocalScale(place.GetNode().LocalScale());
    cell.SetAsFirstSibling();  // those that are nearer cover it
    cell.Get<engine::CanvasGroup>()->alpha = i + 1 == int(places.size()) ? LastMovePointCanvasGroupAlpha : 1;
    auto* item = cell.Get<UIItemNewChainGift>();
    if (const auto* gift = Chain().GetTierConfigByRank(first + i)) item->Refresh(*gift);
    AddUIClickEvent(item->ReceiveBtn, [this, rank = first + i] { Take(rank); });
  });
  uiview->FinalPrizeRoot_rect.SetActive(first < last);
  if (const auto* gift = Chain().GetTierConfigByRank(last))
    uiview->FinalPrize->Set(
        {.bundleId = gift->reward_id, .look = rewards::PrizeBox::LookOf(gift->special_icon_id)});
}

void UICtrlNewChainGiftMain::ShowBalance() {
  uiview->CountTxt->SetString(std::to_string(Chain().GetMushroomBalance()));
}

void UICtrlNewChainGiftMain::Take(int rank) {
  constexpr int LOCK_TOAST_DIC_ID = 20741, MUSHROOM_TOAST_DIC_ID = 24379;
  const auto* gift = Chain().GetTierConfigByRank(rank);
  if (!gift) return;
  // This also silences a tap on a paid gift that is still locked.
  if (gift->is_paid && !m_price.IsRead()) return;
  if (m_isGoingOn) {  // nobody buys by a hasty tap
    if (!gift->is_paid) m_wanted = rank;
    return;
  }
  const auto say = [](int text) { ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(text)); };
  if (rank != Chain().GetCurrentRank()) {
    // Cells count from the rank last drawn: with 5 in front, gift 8 is cell 3.
    uiview->Gifts->GetComponent<UIItemNewChainGift>(rank - m_shownRank)->TryPlayLockAnimation();
    return say(LOCK_TOAST_DIC_ID);
  }
  if (gift->is_paid) return void(Chain().TryPurchaseRank(rank, int(GetStandingSeconds())));
  if (gift->mushroom_cost > Chain().GetMushroomBalance()) return say(MUSHROOM_TOAST_DIC_ID);
  // A refresh event raised during the claim would find a new rank, and OnChanged would start a
  // second GoOn without the rewards.
  m_isGoingOn = true;
  rewards::RewardList given = Chain().TryClaimRank(rank);
  m_isGoingOn = false;
  ShowBalance();
  if (!given.empty()) GoOn(std::move(given), Alive()).Start();
}

}  // namespace events

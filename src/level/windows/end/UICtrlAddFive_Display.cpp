// What the offer shows: targets that are missing, rewards on one board or on two cards, and the additional
// moves of those who fail often, which fly to the others.
#include "adverts/Adverts.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Sequence.h"
#include "level/LevelManager.h"
#include "level/LevelTargets.h"
#include "level/windows/end/AddMovesPosters.h"
#include "level/windows/end/LossCosts.h"
#include "level/windows/end/SaveDialogManager.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"

namespace level {
using adverts::Adverts;

namespace {

constexpr int kOfferText = 21500, kAdvertsLeftText = 40036;
constexpr int kKeepGoingText = 40029;
constexpr int kFlyStartAudio = 10040, kFlyAudio = 10041, kFlyEndAudio = 10042;
constexpr float kHop = 40;  // up, before they drop
constexpr int kGivingUpText = 40040, kFilmText = 40039;
constexpr engine::Vec2 kSingle{300, 340}, kRow{820, 180};  // room for what is given
constexpr char kFlyClip[] = "ui_anim_AddNum_start";

// A count of zero or less hides the group and leaves its label untouched; a count of 5 shows it
// reading "+5".
void ShowBadge(const ui::Part<engine::Node>& group, const ui::Part<ui::SimpleTextMeshPro>& label, int moves) {
  group.SetActive(moves > 0);
  if (moves > 0 && label) label->SetString("+" + std::to_string(moves));
}

// Its moves are as many as the player gets now; an advert's card shows nothing else.
std::vector<AddFiveRewardData> WithMoves(std::vector<AddFiveRewardData> deal, int moves,
                                         bool onlyMoves = false) {
  // Filtering comes first, so an advert's card ends up with its moves alone, or with nothing at
  // all if its deal holds none.
  if (onlyMoves) {
    std::erase_if(deal, [](const auto& reward) { return reward.rewardId != AddMovesManager::kMovesReward; });
  }
  // The deal came in by value, so the new number stays in this copy and the caller's list keeps
  // its own. A deal of 5 moves and one other reward, called with 8, comes back as 8 moves and that
  // reward unchanged.
  for (AddFiveRewardData& reward : deal) {
    if (reward.rewardId == AddMovesManager::kMovesReward) reward.rewardNum = moves;
  }
  return deal;
}

}  // namespace

void AddFiveBtnGroup::ShowBadges(int coinSteps, int adSteps) const {
  ShowBadge(CoinBadgeGroup, CoinBadgeCount_simple, coinSteps);
  ShowBadge(AdBadgeGroup, AdBadgeCount_simple, adSteps);
}

// Both descriptions come from one text, filled in once with the moves for coins and once with
// those for an advert. Each label is optional and is skipped when the layout lacks it.
void AddFiveDoubleCardView::Refresh(int coinPrice, int coinSteps, int adSteps) const {
  const std::string text = config::GameTable::GetStr(DESC_STR_ID);
  if (Price_txt_simple) Price_txt_simple->SetString(core::Utility::Number2Thousand(coinPrice));
  if (CoinDesc_txt) CoinDesc_txt->SetString(engine::FormatText(text, coinSteps));
  if (AdDesc_txt) AdDesc_txt->SetString(engine::FormatText(text, adSteps));
}

// ---------------------------------------------------------------- the offer

// The offer as one board or two cards. Who wants to leave sees what it would cost in place of it, and a button to
// do so where the one to go on has been: who taps there again means it.
void UICtrlAddFive::ShowOffer() {
  // The two flags give three states: what would be lost, one board, or two cards. The card style
  // counts only while the offer itself is on view, so in the first state showsCards is false and
  // the ordinary buttons stay.
  const bool showsOffer = !m_isSaveDialogShowing;
  const bool showsCards = showsOffer && m_useNewDoubleCardStyle;
  uiview->Missing.SetActive(showsOffer);
  uiview->OfferRoot.SetActive(showsOffer);
  uiview->SaveDialogTargetBoard.SetActive(!showsOffer);
  uiview->LeaveBtn.SetActive(!showsOffer);
  uiview->LostLife.SetActive(!showsOffer && rewards::LifeManager::Instance().HasTryCostLife());
  uiview->Title->SetString(
      config::GameTable::GetStr(showsOffer ? kKeepGoingText : SaveDialogManager::kLeaveAnywayText));
  uiview->RewardRoot_rect.SetActive(showsOffer && !showsCards);
  uiview->AddFiveDescriptText_obj.SetActive(!showsCards);
  if (uiview->DoubleCardView) uiview->DoubleCardView.SetActive(showsCards);
  // A flight begun by FlyMoreMoves may still be under way when the page changes. Its tweens are
  // stopped here, and hiding the node makes its pending timer give up, since that looks at whether
  // the node is active.
  if (uiview->AddStepNum) engine::KillTweens(&uiview->AddStepNum->GetNode());
  uiview->AddStepNum.SetActive(false);
  // Called even when the buttons are to be hidden, because it also fills in the loss text, the
  // coin panel and the count of adverts left.
  ShowButtons(!showsCards);  // the cards have their own
  // The old groups have to go before new ones are opened: ShowRewards and ShowCards overwrite the
  // pointers, and the former groups could then no longer be destroyed from here. While the losses
  // are on view nothing takes their place.
  CloseRewards();
  if (showsOffer) showsCards ? ShowCards() : ShowRewards();
  // Comes last, when it is settled which parts are active and which rewards stand in them.
  LayOut();
}

void UICtrlAddFive::ShowButtons(bool isShown) {
  // Without the switch or a second deal both counts stay 0, which ShowBadge turns into hidden
  // badges.
  const bool hasBadges = Poster_AddstepsOptimization::Instance().GetStepMarkerSwitch() || HasTwoDeals();
  const int coinBadge = hasBadges ? MovesFor(AddFiveType::Coins) : 0,
            adBadge = hasBadges ? MovesFor(AddFiveType::Ads) : 0;
  // Each way is ruled out only by the other one's type, so a type that is neither Coins nor Ads
  // offers both.
  const bool hasCoins = m_addFiveShowType != AddFiveType::Ads,
             hasAdvert = m_addFiveShowType != AddFiveType::Coins;
  // The order of Btns matters: index 0 is for coins alone, 1 for both ways, 2 for an advert alone.
  // At most one group shows its buttons; the loop turns off both in the others.
  const size_t shown = !hasAdvert ? 0 : hasCoins ? 1 : 2;
  for (size_t i = 0; i < uiview->Btns.size(); ++i) {
    const AddFiveBtnGroup& group = *uiview->Btns[i];
    group.Show(i == shown && hasCoins, i == shown && hasAdvert);
    group.ShowBadges(coinBadge, adBadge);
    if (group.Price_txt_simple) {
      group.Price_txt_simple->SetString(core::Utility::Number2Thousand(m_curAddMovesData.Coin_Count));
    }
    if (group.FilmSays) {
      group.FilmSays->SetString(
          engine::FormatText(config::GameTable::GetStr(kFilmText), MovesFor(AddFiveType::Ads)));
    }
  }
  uiview->BtnsRoot.SetActive(isShown);
  // An empty text means that giving up costs nothing worth telling, and the line is hidden.
  const std::string loss = WhatLosingCosts();
  uiview->LossText.SetActive(!loss.empty());
  uiview->LossText->SetString(engine::FormatText(config::GameTable::GetStr(kGivingUpText), loss));

  const player::User& user = player::User::Instance();
  uiview->CoinPanel.SetActive(hasCoins);
  if (uiview->CoinText) uiview->CoinText->SetString(core::Utility::Number2Thousand(user.Gems));
  // Zero stands for "do not show" here: the advert is not offered, IsPurchaseGood is false, or
  // none is left today. All of them hide the tip in the same way.
  const int adverts = hasAdvert && user.IsPurchaseGood ? Adverts::LeftToday(adverts::place::AddSteps) : 0;
  uiview->AdTipsGroup.SetActive(adverts > 0);
  if (uiview->AdTipsCount) {
    uiview->AdTipsCount->SetString(engine::FormatText(config::GameTable::GetStr(kAdvertsLeftText), adverts));
  }
}

void UICtrlAddFive::ShowTargets() {
  // The slots of the previous showing are handed back before others are taken, so ShowTargets can
  // run again on the same page.
  UICtrlTarget::PushUICtrlTarget(m_targets);
  for (const config::TargetData& target : TargetsOfBoard()) {
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather_rect.Get(), target);
    if (!slot) continue;
    slot->SetStatus(target, -1);
    m_targets.push_back(slot);
  }
  // The row is fitted to the slots held, not to the targets of the board: a target for which no
  // slot came was skipped above and takes no room.
  UICtrlTarget::FitRow(*uiview->TargetFather_rect, m_targets.size());
}

// A single reward stands beside the host, over the card's edge; several take a row of their own.
void UICtrlAddFive::PlaceRewards(bool isSingle) {
  // One and the same node serves both layouts and moves between two parents, so parent, size and
  // sibling index are set anew on each call.
  engine::Node& rewards = uiview->RewardRoot_rect->GetNode();
  rewards.SetParent(isSingle ? uiview->RewardPlace.Get() : uiview->OfferRoot.Get(), false);
  rewards.SetSiblingIndex(0);
  uiview->RewardRoot_rect->SetSize(isSingle ? kSingle : kRow);
  if (isSingle) uiview->RewardRoot_rect->SetAnchoredPosition({0, 0});
}

std::vector<AddFiveRewardData> UICtrlAddFive::ShownRewards() const {
  const AddMovesManager& moves = AddMovesManager::Instance();
  const AddMovesOffer& offer = m_curAddMovesData;
  // With one deal the whole of it is shown, its moves replaced by the number that the player gets
  // now. A type other than Coins falls to the advert's deal.
  if (!HasTwoDeals()) {
    const int deal = m_addFiveShowType == AddFiveType::Coins ? offer.Coin_Deal : offer.AD_Deal;
    return WithMoves(moves.GetDeal(deal), MovesFor(m_addFiveShowType));
  }
  std::vector<AddFiveRewardData> shown;
  // With two deals only the first reward of each is shown, unchanged, in the order that
  // Coin_IsOnLeft gives: true puts coins first, false the advert. An empty deal is left out, so
  // the result may hold fewer than two.
  const int left = offer.Coin_IsOnLeft ? offer.Coin_Deal : offer.AD_Deal;
  const int right = offer.Coin_IsOnLeft ? offer.AD_Deal : offer.Coin_Deal;
  for (int deal : {left, right}) {
    if (!moves.GetDeal(deal).empty()) shown.push_back(moves.GetDeal(deal).front());
  }
  return shown;
}

void UICtrlAddFive::ShowRewards() {
  const auto rewards = ShownRewards();
  // An empty list counts as single too.
  PlaceRewards(rewards.size() < 2);
  m_rewards = UICtrlAddFiveRewardsGroup::OpenChildUI(&uiview->RewardRoot_rect->GetNode(), rewards);
  // Needs m_rewards to be set already, as it looks there for the item whose number it lowers.
  PrepareMoreMoves();
  uiview->AddFiveDescriptText_obj->SetString(
      engine::FormatText(config::GameTable::GetStr(kOfferText), MovesFor(m_addFiveShowType)));
}

void UICtrlAddFive::ShowCards() {
  PlaceRewards(false);
  const AddMovesManager& moves = AddMovesManager::Instance();
  const int coinSteps = MovesFor(AddFiveType::Coins), adSteps = MovesFor(AddFiveType::Ads);
  const bool hasBadges = Poster_AddstepsOptimization::Instance().GetStepMarkerSwitch();
  const AddFiveDoubleCardView& cards = *uiview->DoubleCardView;
  cards.Refresh(m_curAddMovesData.Coin_Count, coinSteps, adSteps);
  // The cards always state their moves in the description; the badges repeat them only when the
  // switch is on, and 0 hides them.
  cards.ShowBadges(hasBadges ? coinSteps : 0, hasBadges ? adSteps : 0);
  m_coinCard = UICtrlAddFiveRewardsVerticalGroup::OpenChildUI(
      cards.CoinRewardRoot.Get(), WithMoves(moves.GetDeal(m_curAddMovesData.Coin_Deal), coinSteps));
  // The last argument strips the advert's deal down to its moves, while the card for coins above
  // keeps all its rewards.
  m_adCard = UICtrlAddFiveRewardsVerticalGroup::OpenChildUI(
      cards.AdRewardRoot.Get(), WithMoves(moves.GetDeal(m_curAddMovesData.AD_Deal), adSteps, true));
  // Runs after the cards are opened, for it takes its item from m_coinCard.
  PrepareMoreMoves();
}

// The pointers are cleared as well as the groups destroyed: PrepareMoreMoves tells by them whether
// cards or a board are on view, and a leftover one would lead it to a group that is gone.
void UICtrlAddFive::CloseRewards() {
  const auto close = [](auto& group) {
    if (group) group->DestroyImmediately();
    group = nullptr;
  };
  close(m_rewards);
  close(m_coinCard);
  close(m_adCard);
}

// ---------------------------------------------------------------- more moves than usual

// They are seen to arrive, once: until then their reward shows the usual number. Null when there are none.
AddFiveRewardItem* UICtrlAddFive::PrepareMoreMoves() {
  // Nothing is held back once the flight has been played, while the feature is closed, with two
  // deals, or when the moves do not exceed the usual number.
  if (m_IsPlayedAddStep || !Poster_AddSteps::Instance().IsOpen() || HasTwoDeals() ||
      MovesFor(m_addFiveShowType) <= AddMovesManager::BaseAddSteps) {
    return nullptr;
  }
  // The coin card is asked first; m_rewards is set only when the offer is a single board.
  AddFiveRewardItem* item = m_coinCard  ? m_coinCard->GetAddFiveRewardItem()
                            : m_rewards ? m_rewards->GetAddFiveRewardItem()
                                        : nullptr;
  if (item) item->SetAddStep(AddMovesManager::BaseAddSteps);
  return item;
}

// The additional ones appear above the card, grow and drop onto the others.
void UICtrlAddFive::FlyMoreMoves() {
  AddFiveRewardItem* target = PrepareMoreMoves();
  // Checked before the flag is set, so a flight that cannot start now stays due for a later call.
  if (!target || !uiview->AddStepNum || !uiview->BoardAdapterRect) return;
  // From here on PrepareMoreMoves returns null, so an offer that is rebuilt shows the full number
  // at once and nothing flies again.
  m_IsPlayedAddStep = true;
  const int moves = MovesFor(m_addFiveShowType);
  AddFiveRewardItem& flying = *uiview->AddStepNum;
  engine::Node* node = &flying.GetNode();
  const engine::RectTransform& card = *uiview->BoardAdapterRect;
  const float view = engine::RectTransform::Ensure(uiview->GetNode()).Size().y;
  // The start is 110 above the card's top edge, but at least 200 below the top of the view. With
  // the card at 0 and a view 1600 high, a card of 900 gives 450 + 110 = 560; one of 1200 gives
  // 710, which is cut to 800 - 200 = 600.
  const float above = card.GetNode().LocalPosition().y + card.Size().y / 2 + 110;
  node->SetLocalPosition({node->LocalPosition().x, std::min(above, view / 2 - 200), 0});
  node->SetLocalScale(1);
  node->SetActive(true);
  // Only the surplus flies: with a usual number of 5 and 8 moves in all, it shows 3 and the reward
  // below goes from 5 to 8.
  flying.SetAddStep(moves - AddMovesManager::BaseAddSteps);
  if (flying.EndAnimation) flying.EndAnimation->Play(kFlyClip);
  app::AudiosManager::Instance().PlayOneShot(kFlyStartAudio);
  // The item is kept as a Ref because CloseRewards may destroy it before the timer or the tweens
  // are done; each later use asks whether it is still there.
  RegisterTimer(0.517f, [=, item = engine::Ref<AddFiveRewardItem>(target)] {
    if (!node->IsActive()) return;  // what would be lost is shown instead
    app::AudiosManager::Instance().PlayOneShot(kFlyAudio);
    // Scale and movement run side by side and end together: 0.167 to grow, 0.25 of waiting and
    // 0.083 to shrink make 0.5 seconds, against 0.167 up and 0.33 down. Changing one of these
    // times calls for changing its counterpart.
    engine::TweenScale(node, 1.2f, 0.167f).OnComplete([=] {
      engine::TweenScale(node, 0.55f, 0.083f).SetDelay(0.25f);
    });
    engine::TweenMove(node, node->LocalPosition() + engine::Vec3{0, kHop, 0}, 0.167f).OnComplete([=] {
      // If the reward has gone, the target is the node's own place, so the tween still completes
      // and hides the node.
      engine::TweenMoveWorld(node, item ? item->GetNode().Position() : node->Position(), 0.33f)
          .SetEase(engine::Ease::InCubic)
          .OnComplete([=] {
            node->SetActive(false);
            app::AudiosManager::Instance().PlayOneShot(kFlyEndAudio);
            if (item) item->PlayStepChange(moves);
          });
    });
  });
}

}  // namespace level

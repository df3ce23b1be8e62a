// What the offer shows: targets that are missing, rewards on one board or on two cards, and the additional
// moves of those who fail often, which fly to the others.
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Sequence.h"
#include "level/LevelManager.h"
#include "level/windows/AddMovesPosters.h"
#include "level/windows/UICtrlAddFive.h"
#include "player/User.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

constexpr int kOfferText = 21500;
constexpr int kFlyStartAudio = 10040, kFlyAudio = 10041, kFlyEndAudio = 10042;
constexpr char kFlyClip[] = "ui_anim_AddNum_start";

// A number of 0 or less hides the badge and leaves its old text alone; 5 reads "+5". The label may
// be missing from a layout.
void ShowBadge(const ui::Part<engine::Node>& group, const ui::Part<ui::SimpleTextMeshPro>& label, int moves) {
  group.SetActive(moves > 0);
  if (moves > 0 && label) label->SetString("+" + std::to_string(moves));
}

// Its moves are as many as the player gets now; an advert's card shows nothing else.
std::vector<AddFiveRewardData> WithMoves(std::vector<AddFiveRewardData> deal, int moves,
                                         bool onlyMoves = false) {
  // The deal comes in by value, so dropping and renumbering leave the manager's list as it is. A
  // deal of 5 moves and a rocket, with 8 moves due and onlyMoves set, comes back as a single
  // reward of 8.
  if (onlyMoves) {
    std::erase_if(deal, [](const auto& reward) { return reward.rewardId != AddMovesManager::kMovesReward; });
  }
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

void AddFiveDoubleCardView::Refresh(int coinPrice, int coinSteps, int adSteps) const {
  // One text serves both cards, each filled with its own number of moves.
  const std::string text = config::GameTable::GetStr(DESC_STR_ID);
  if (Price_txt_simple) Price_txt_simple->SetString(std::to_string(coinPrice));
  if (CoinDesc_txt) CoinDesc_txt->SetString(engine::FormatText(text, coinSteps));
  if (AdDesc_txt) AdDesc_txt->SetString(engine::FormatText(text, adSteps));
}

// ---------------------------------------------------------------- the offer

void UICtrlAddFive::ShowOffer() {
  const AddMovesManager& moves = AddMovesManager::Instance();
  const bool hasBadges = Poster_AddstepsOptimization::Instance().GetStepMarkerSwitch();
  const int coinBadge = hasBadges ? moves.GetCoinAddSteps() : 0,
            adBadge = hasBadges ? moves.GetAdAddSteps() : 0;
  const bool hasCoins = m_addFiveShowType != AddFiveType::Ads,
             hasAdvert = m_addFiveShowType != AddFiveType::Coins;
  // Picks the group by what it holds: 0 for coins, 1 for both, 2 for an advert alone.
  const size_t shown = !hasAdvert ? 0 : hasCoins ? 1 : 2;
  const std::string price = std::to_string(m_curAddMovesData.Coin_Count);
  for (size_t i = 0; i < uiview->Btns.size(); ++i) {
    const AddFiveBtnGroup& group = *uiview->Btns[i];
    // With the two cards no index passes, so all three groups hide their buttons.
    const bool isShown = i == shown && !m_useNewDoubleCardStyle;
    group.Show(isShown && hasCoins, isShown && hasAdvert);
    group.ShowBadges(coinBadge, adBadge);
    if (group.Price_txt_simple) group.Price_txt_simple->SetString(price);
  }
  if (uiview->CoinText) uiview->CoinText->SetString(std::to_string(player::User::Instance().Gems.Get()));
  // These two lines undo ShowGiveUp, so drawing the offer again also brings it back from the view
  // of the losses.
  uiview->OfferRoot.SetActive(true);
  uiview->SaveDialogTargetBoard.SetActive(false);
  uiview->BtnsRoot.SetActive(!m_useNewDoubleCardStyle);  // the cards have their own
  uiview->RewardRoot_rect.SetActive(!m_useNewDoubleCardStyle);
  uiview->AddFiveDescriptText_obj.SetActive(!m_useNewDoubleCardStyle);
  if (uiview->DoubleCardView) uiview->DoubleCardView.SetActive(m_useNewDoubleCardStyle);
  // Both styles are cleared, not just the current one, because the style may have changed since
  // the last drawing.
  CloseRewards();
  m_useNewDoubleCardStyle ? ShowCards() : ShowRewards();
  LayOut();
}

void UICtrlAddFive::ShowTargets() {
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const auto* targets = LevelManager::Instance().TargetDataList;
  if (!targets) return;
  // Works on copies, so the level's list keeps its own flag.
  for (board::TargetData target : *targets) {
    target.insteadCollectNumToImage = false;  // how little is missing is the best reason to go on
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather_rect.Get(), target);
    if (!slot) continue;
    slot->SetStatus(target, -1);
    m_targets.push_back(slot);
  }
  UICtrlTarget::FitRow(*uiview->TargetFather_rect, m_targets.size());
}

std::vector<AddFiveRewardData> UICtrlAddFive::ShownRewards() const {
  const AddMovesManager& moves = AddMovesManager::Instance();
  const AddMovesOffer& offer = m_curAddMovesData;
  // One deal is shown whole, its moves set to the number due now. Two deals give only their first
  // reward each, with the number written in the deal.
  if (!HasTwoDeals()) {
    const int deal = m_addFiveShowType == AddFiveType::Coins ? offer.Coin_Deal : offer.AD_Deal;
    return WithMoves(moves.GetDeal(deal), moves.GetCoinAddSteps());
  }
  std::vector<AddFiveRewardData> shown;
  const int left = offer.Coin_IsOnLeft ? offer.Coin_Deal : offer.AD_Deal;
  const int right = offer.Coin_IsOnLeft ? offer.AD_Deal : offer.Coin_Deal;
  for (int deal : {left, right}) {
    if (!moves.GetDeal(deal).empty()) shown.push_back(moves.GetDeal(deal).front());
  }
  return shown;
}

void UICtrlAddFive::ShowRewards() {
  m_rewards = UICtrlAddFiveRewardsGroup::OpenUI(uiview->RewardRoot_rect.Get(), ShownRewards());
  // Needs m_rewards from the line above, where it looks for the reward to set back to the usual
  // number. The result isn't needed here; FlyMoreMoves asks again.
  PrepareMoreMoves();
  uiview->AddFiveDescriptText_obj->SetString(engine::FormatText(
      config::GameTable::GetStr(kOfferText), AddMovesManager::Instance().GetCoinAddSteps()));
}

void UICtrlAddFive::ShowCards() {
  const AddMovesManager& moves = AddMovesManager::Instance();
  const int coinSteps = moves.GetCoinAddSteps(), adSteps = moves.GetAdAddSteps();
  const bool hasBadges = Poster_AddstepsOptimization::Instance().GetStepMarkerSwitch();
  const AddFiveDoubleCardView& cards = *uiview->DoubleCardView;
  cards.Refresh(m_curAddMovesData.Coin_Count, coinSteps, adSteps);
  cards.ShowBadges(hasBadges ? coinSteps : 0, hasBadges ? adSteps : 0);
  m_coinCard = UICtrlAddFiveRewardsVerticalGroup::OpenChildUI(
      cards.CoinRewardRoot.Get(), WithMoves(moves.GetDeal(m_curAddMovesData.Coin_Deal), coinSteps));
  // The last argument drops all but the moves from the advert's card, while the coin card lists
  // its entire deal.
  m_adCard = UICtrlAddFiveRewardsVerticalGroup::OpenChildUI(
      cards.AdRewardRoot.Get(), WithMoves(moves.GetDeal(m_curAddMovesData.AD_Deal), adSteps, true));
  PrepareMoreMoves();
}

// What would be lost takes the place of the offer; the buttons stay.
void UICtrlAddFive::ShowGiveUp() {
  // The cards have no place beside the losses, so the offer is first drawn again in the board
  // style, which brings the common buttons back. This must come before the next two lines, as
  // ShowOffer turns OfferRoot on and the losses off.
  if (std::exchange(m_useNewDoubleCardStyle, false)) ShowOffer();
  uiview->OfferRoot.SetActive(false);
  uiview->SaveDialogTargetBoard.SetActive(true);
  LayOut();
}

void UICtrlAddFive::CloseRewards() {
  // Can be called with nothing open. Setting each to null matters because PrepareMoreMoves chooses
  // its group by which of them is set.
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
  // Besides finding the reward this sets it back to the base number, so it is called after each
  // drawing until the flight has been seen. Two separate deals, or no more moves than the base,
  // leave the numbers as drawn.
  if (m_IsPlayedAddStep || !Poster_AddSteps::Instance().IsOpen() || HasTwoDeals() ||
      AddMovesManager::Instance().GetCoinAddSteps() <= AddMovesManager::BaseAddSteps) {
    return nullptr;
  }
  AddFiveRewardItem* item = m_coinCard  ? m_coinCard->GetAddFiveRewardItem()
                            : m_rewards ? m_rewards->GetAddFiveRewardItem()
                                        : nullptr;
  if (item) item->SetAddStep(AddMovesManager::BaseAddSteps);
  return item;
}

// The additional ones appear above the card, grow and drop onto the others.
void UICtrlAddFive::FlyMoreMoves() {
  AddFiveRewardItem* target = PrepareMoreMoves();
  if (!target || !uiview->AddStepNum || !uiview->BoardAdapterRect) return;
  // Set only once there is something to fly and a place to fly to, so a call without them doesn't
  // use up the single flight.
  m_IsPlayedAddStep = true;
  const int moves = AddMovesManager::Instance().GetCoinAddSteps();
  AddFiveRewardItem& flying = *uiview->AddStepNum;
  engine::Node* node = &flying.GetNode();
  const engine::RectTransform& card = *uiview->BoardAdapterRect;
  const float view = engine::RectTransform::Ensure(uiview->GetNode()).Size().y;
  // The start lies 110 above the card's upper edge, but at least 200 below the top of the view. A
  // card of height 1000 at y 0 gives 610; one of 1400 gives 810, which a view of 1920 cuts to 760.
  const float above = card.GetNode().LocalPosition().y + card.Size().y / 2 + 110;
  node->SetLocalPosition({node->LocalPosition().x, std::min(above, view / 2 - 200), 0});
  node->SetLocalScale(1);
  node->SetActive(true);
  // Shows just the surplus: with a base of 5 and 8 moves due, 3 fly.
  flying.SetAddStep(moves - AddMovesManager::BaseAddSteps);
  if (flying.EndAnimation) flying.EndAnimation->Play(kFlyClip);
  ui::UIServices::Current().PlaySound(kFlyStartAudio);
  // The clip has 0.517 seconds to itself. Then the node grows for 0.167, and moving and shrinking
  // end almost together: 0.167 + 0.33 = 0.497 against 0.167 + 0.25 + 0.083 = 0.5.
  RegisterTimer(0.517f, [=, item = engine::Ref<AddFiveRewardItem>(target)] {
    ui::UIServices::Current().PlaySound(kFlyAudio);
    engine::TweenScale(node, 1.2f, 0.167f).OnComplete([=] {
      engine::TweenScale(node, 0.55f, 0.083f).SetDelay(0.25f);
    });
    // The reward may be gone by the time this runs, hence the Ref. Without it the node stays where
    // it is and only the sound is left.
    engine::TweenMoveWorld(node, item ? item->GetNode().Position() : node->Position(), 0.33f)
        .SetDelay(0.167f)
        .SetEase(engine::Ease::InCubic)
        .OnComplete([=] {
          node->SetActive(false);
          ui::UIServices::Current().PlaySound(kFlyEndAudio);
          // The reward gets the full number, not the surplus that flew.
          if (item) item->PlayStepChange(moves);
        });
  });
}

}  // namespace level

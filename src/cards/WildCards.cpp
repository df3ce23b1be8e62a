/*
 * Keeps won wild cards in a stored queue until each has been turned into a card of the player's
 * choice. Enqueue adds a claim, OfferChoice opens the selection, and Choose spends one use;
 * TryResolveNoChooseableCard pays out the fallback instead. They work on the claim at index 0, so
 * claims are used in the order they were won. When the window is done, CheckPendingRecovery offers
 * what is left.
 */
#include "cards/WildCards.h"

#include "cards/CollectCardsMgr.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"
#include "core/names/CommonSourceAlias.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace cards::WildCardRewardFlow {

using enum ui::UIPopDefinitionEnum;

static storage::StorageList<WildCardClaim>& Claims() { return NativeWildCardRewardData::Instance().claims; }

static void UseUp(WildCardClaim& claim) {
  // The claim has to be the first one, since removal goes by place, and mustn't be used
  // afterwards. A count of 3 becomes 2 and stays; a count of 1 becomes 0 and the claim goes.
  if (--claim.remainingCount; claim.remainingCount < 1) Claims().RemoveAt(0);
}

// What is left at the end of a season waits for the next one.
static bool CanChoose() { return !Claims().IsEmpty() && CollectCardsMgr::Instance().GetActivitySwitch(); }

static void OfferChoice(const char* pageFrom) {
  if (!CanChoose()) return;
  auto choice =
      ui::AutoPopUIManager::CreateConfig<UICtrlCollectCardsWildCardSelection>(MAIN_WILD_CARD_CHOOSE_CARD);
  // Asked again when the window's turn comes, as the claim may be used up or the season over by
  // then.
  choice.Condition = &CanChoose;
  // Only the pointer is kept, so pageFrom has to outlive the wait; both callers pass literals.
  choice.OpenCallback = [pageFrom] { CollectCardsMgr::Instance().Es_WildCardPopShow(pageFrom); };
  choice.CompleteCallback = &CheckPendingRecovery;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(choice));
}

void Enqueue(const WonWildCards& won) {
  if (won.cards.Count < 1) return;
  const auto claim = std::make_shared<WildCardClaim>();
  claim->source = won.cards.FromWay.empty() ? "WildCardReward" : won.cards.FromWay;
  claim->rewardId = won.cards.RewardID;
  claim->gainFrom = int(won.cards.GainFrom);
  claim->remainingCount = won.cards.Count;
  claim->fallbackRewardId = won.fallback.rewardId;
  claim->fallbackRewardNum = won.fallback.rewardNum;
  // Has to come before OfferChoice, which does nothing while the queue is empty.
  Claims().Add(claim);
  const int type = CollectCardConfigExtend::GetWildCardType(claim->rewardId);
  // Three cards won together make one claim but three reports.
  for (int i = 0; i < won.cards.Count; ++i) {
    CollectCardsMgr::Instance().Es_WildCardClaim(claim->source, type);
  }
  if (won.isChosenNow) OfferChoice("wildcard");
}

int WildCardType() {
  return CollectCardConfigExtend::GetWildCardType(Claims().IsEmpty() ? 0 : Claims()[0].rewardId.Get());
}

void CheckPendingRecovery() { OfferChoice("restart"); }

bool Choose(int cardId) {
  // Read before UseUp, after which the first claim may be one of another type.
  const int type = WildCardType();
  if (!CanChoose() || !CollectCardsMgr::Instance().IsChooseableCard(cardId, type)) return false;
  CollectCardsData& data = CollectCardsData::Instance();
  constexpr int kSilverLevel = 6, kGoldLevel = 7;  // as what reports count them
  WildCardClaim& claim = Claims()[0];
  const bool isSilver = type == CollectCardConfigExtend::WildCardTypeSilver;
  CollectCardsMgr::Instance().Es_WildCardClick(cardId);
  // Comes before UseUp, which may remove the claim whose source is read here.
  data.UpdateData({true, cardId}, claim.source, isSilver ? kSilverLevel : kGoldLevel);
  UseUp(claim);
  data.UpdateRedPoint(false);
  data.TryGrantBadgeAfterPick();
  core::EventDispatcher::Notify(event::CollectCardsDataChanged);
  return true;
}

// What can become nothing, and has nothing in its place, goes; else it would be offered again and again.
void TryResolveNoChooseableCard() {
  if (Claims().IsEmpty()) return;
  const WildCardClaim& claim = Claims()[0];
  // Covers all that is left of the claim: 3 uses with a fallback of 2 each give 6.
  const rewards::RewardData instead{claim.fallbackRewardId,
                                    claim.fallbackRewardNum * std::max(claim.remainingCount.Get(), 1)};
  const auto gainFrom = player::GainFrom(claim.gainFrom.Get());
  if (instead.rewardNum < 1 || instead.GetItemType() == boosters::ItemType::WildCard)
    return Claims().RemoveAt(0);
  const rewards::RewardList given = rewards::RewardManager::Instance().SendRewardByNum(
      instead.rewardId, instead.rewardNum, core::CommonSourceAlias::WildCard,
      {.gainFrom = gainFrom, .delay = true});
  // The whole claim goes and not just one use, because the amount given stood for all of them.
  Claims().RemoveAt(0);
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(MAIN_WILD_CARD_REWARD,
                                                                       {.RewardDataList = given});
}

}  // namespace cards::WildCardRewardFlow

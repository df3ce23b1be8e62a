/*
 * Lets the player turn a wild card into a card of choice. CardChoice runs the page and calls back
 * here for the cards of each book, for a selection and for the final use. The kind of wild card
 * isn't kept here but asked from WildCardRewardFlow, which also takes the choice. The chosen card
 * is then shown by the page that opens packs.
 */
#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "ui/guides/CommonGuideHelper.h"

namespace cards {

using enum ui::EnGuideType;

static bool IsSilver() {
  // Two kinds are told apart: whatever isn't silver gets the golden picture and text.
  return WildCardRewardFlow::WildCardType() == CollectCardConfigExtend::WildCardTypeSilver;
}

void UICtrlCollectCardsWildCardSelection::RegisterEvent() {
  CardChoice::RegisterEvent();
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlCollectCardsWildCardInstruction::OpenUI(); });
  AddUIClickEvent(uiview->ContinueBtn, [this] { Answer(&WildCardRewardFlow::TryResolveNoChooseableCard); });
}

void UICtrlCollectCardsWildCardSelection::OnShow() {
  uiview->WildCard->sprite = assets::AssetManager::LoadSprite(IsSilver() ? "ui_collectcards_wild_silver"
                                                                         : "ui_collectcards_wild_gold");
  CardChoice::OnShow();
}

void UICtrlCollectCardsWildCardSelection::FindCards() {
  CardChoice::FindCards();
  // The base class must have searched first, as its hint that there are no cards decides whether
  // this button is offered.
  uiview->ContinueBtn.SetActive(uiview->NoCardTipsRoot->IsActive());
}

// The first time, a hand points at a card, and then at what this one may become.
void UICtrlCollectCardsWildCardSelection::OnOpenAnimationEnd() {
  constexpr int kSilverText = 930377, kGoldText = 930378;
  auto& isExplained = NativeWildCardRewardData::Instance().WildCardGuideStarted;
  engine::Node* card = FirstCard();
  // Leaving here doesn't mark the guide as seen. The flag is set only when its first step starts,
  // so a guide that was blocked or had no card to point at gets another chance.
  if (isExplained || ui::CommonGuideHelper::IsGuiding() || !card) return;
  ui::CommonGuideGroupData guide;
  guide.AddGuideData({.Type = enCollectionWildCardSelect,
                      .ResponseArea = engine::RectTransform::Of(*card),
                      .HasCorner = true,
                      .StartAct = [&isExplained] { isExplained = true; }});
  guide.AddGuideData({.Type = enCollectionWildCardTips,
                      .ResponseArea = engine::RectTransform::Of(uiview->WildCard->GetNode()),
                      .ContentTxt = config::GameTable::GetStr(IsSilver() ? kSilverText : kGoldText),
                      .FullScreenSkip = true,
                      .ShowContinue = true});  // a tap doesn't choose another card
  ui::CommonGuideHelper::StartGuide(std::move(guide));
}

std::vector<int> UICtrlCollectCardsWildCardSelection::CardsOf(const CollectCardBookTableData& book) const {
  return CollectCardsMgr::Instance().GetChooseableCardIds(book, WildCardRewardFlow::WildCardType());
}

void UICtrlCollectCardsWildCardSelection::OnSelected(int) {
  // Selecting any card ends the first step and brings the second. Outside that step a selection
  // does nothing here.
  if (ui::CommonGuideHelper::IsType(enCollectionWildCardSelect))
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
}

bool UICtrlCollectCardsWildCardSelection::Use(int cardId) {
  // When the choice is refused the page doesn't answer, and the caller learns it from false.
  if (!WildCardRewardFlow::Choose(cardId)) return false;
  // Passed as a loose card, not as a pack, so the page deals it without opening anything.
  Answer([cardId] { UICtrlCollectCardsOpenBag::OpenUI({.cards = {cardId}}); });
  return true;
}

}  // namespace cards

#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace cards {

using assets::AssetManager;

void UICtrlCollectCardsWildCardSelection::RegisterEvent() {
  AddUIClickEvent(uiview->UseBtn, [this] { Use(); });
  AddUIClickEvent(uiview->ContinueBtn, [this] { Answer(&WildCardRewardFlow::TryResolveNoChooseableCard); });
  AddUIClickEvent(uiview->LastPageBtn, [this] { ShowPage(m_page - 1); });
  AddUIClickEvent(uiview->NextPageBtn, [this] { ShowPage(m_page + 1); });
  // The last missing card may have come from a team mate.
  AddEvent(event::CollectCardsDataChanged, ui::On<&UICtrlCollectCardsWildCardSelection::FindCards>(this));
}

void UICtrlCollectCardsWildCardSelection::OnShow() {
  const bool isSilver = WildCardRewardFlow::WildCardType() == CollectCardConfigExtend::WildCardTypeSilver;
  uiview->WildCard->sprite =
      AssetManager::LoadSprite(isSilver ? "ui_collectcards_wild_silver" : "ui_collectcards_wild_gold");
  m_page = 0;
  FindCards();
}

void UICtrlCollectCardsWildCardSelection::FindCards() {
  std::vector<const CollectCardBookTableData*> books;
  for (const auto& book : config::GameTable::CollectCardBookTableAsset.Rows()) books.push_back(&book);
  std::ranges::stable_sort(books, std::greater(), [](const auto* book) {
    return CollectCardsData::Instance().GetBookActiveCardNumber(*book);
  });
  m_ids.clear();
  for (const auto* book : books) {
    const int type = WildCardRewardFlow::WildCardType();
    for (int id : CollectCardsMgr::Instance().GetChooseableCardIds(*book, type)) m_ids.push_back(id);
  }
  const bool hasAny = !m_ids.empty();
  uiview->CardContent.SetActive(hasAny);
  uiview->UseBtn.SetActive(hasAny);
  uiview->NoCardTipsRoot.SetActive(!hasAny);
  uiview->ContinueBtn.SetActive(!hasAny);
  if (hasAny) ShowPage(m_page);
}

void UICtrlCollectCardsWildCardSelection::ShowPage(int page) {
  const int size = int(uiview->Cards.size()), pages = (int(m_ids.size()) + size - 1) / size;
  m_page = (page % pages + pages) % pages;
  uiview->LastPageBtn.SetActive(pages > 1);
  uiview->NextPageBtn.SetActive(pages > 1);
  uiview->CurrentPageTxt->SetString(engine::Format("{0}/{1}", m_page + 1, pages));
  for (int i = 0; i < size; ++i) {
    const size_t at = size_t(m_page * size + i);
    UICtrlCollectCardsCardItem& card = *uiview->Cards[size_t(i)];
    card.GetNode().SetActive(at < m_ids.size());
    if (at >= m_ids.size()) continue;
    card.InitSimpleCardData(m_ids[at]);
    card.OnClickCard = [this](int id) { Select(id); };
  }
  Select(0);
}

void UICtrlCollectCardsWildCardSelection::Select(int cardId) {
  m_selected = cardId == m_selected ? 0 : cardId;
  for (const auto& card : uiview->Cards)
    card->Chosen.SetActive(m_selected > 0 && card->CardId() == m_selected);
}

void UICtrlCollectCardsWildCardSelection::Use() {
  constexpr int kChooseFirstText = 24168;
  const int id = m_selected;
  if (id == 0 || !WildCardRewardFlow::Choose(id)) {
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kChooseFirstText));
    return;
  }
  Answer([id] { UICtrlCollectCardsOpenBag::OpenUI({.cards = {id}}); });
}

}  // namespace cards

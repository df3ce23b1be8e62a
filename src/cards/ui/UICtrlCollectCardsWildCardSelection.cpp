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
  AddUIClickEvent(uiview->LastPageBtn, [this] { ShowBook(m_index - 1); });
  AddUIClickEvent(uiview->NextPageBtn, [this] { ShowBook(m_index + 1); });
  // The last missing card may have come from a team mate.
  AddEvent(event::CollectCardsDataChanged, ui::On<&UICtrlCollectCardsWildCardSelection::FindBooks>(this));
}

void UICtrlCollectCardsWildCardSelection::OnShow() {
  const bool isSilver = WildCardRewardFlow::WildCardType() == CollectCardConfigExtend::WildCardTypeSilver;
  uiview->WildCard->sprite =
      AssetManager::LoadSprite(isSilver ? "ui_collectcards_wild_silver" : "ui_collectcards_wild_gold");
  m_index = 0;
  FindBooks();
}

void UICtrlCollectCardsWildCardSelection::FindBooks() {
  const CollectCardsMgr& manager = CollectCardsMgr::Instance();
  const int type = WildCardRewardFlow::WildCardType();
  m_books.clear();
  for (const auto& book : config::GameTable::CollectCardBookTableAsset.Rows()) {
    if (!manager.GetChooseableCardIds(book, type).empty()) m_books.push_back(&book);
  }
  std::ranges::stable_sort(m_books, std::greater(), [](const auto* book) {
    return CollectCardsData::Instance().GetBookActiveCardNumber(*book);
  });
  const bool hasAny = !m_books.empty();
  uiview->CardContent.SetActive(hasAny);
  uiview->UseBtn.SetActive(hasAny);
  uiview->NoCardTipsRoot.SetActive(!hasAny);
  uiview->ContinueBtn.SetActive(!hasAny);
  if (hasAny) ShowBook(m_index);
}

void UICtrlCollectCardsWildCardSelection::ShowBook(int index) {
  const int count = int(m_books.size());
  m_index = (index % count + count) % count;
  const CollectCardBookTableData& book = *m_books[size_t(m_index)];
  const CollectCardsMgr& manager = CollectCardsMgr::Instance();
  uiview->TitleBg->sprite = AssetManager::LoadSprite(manager.GetCardBgName(book));
  uiview->BookTxt->SetString(manager.GetSkinBookNameID(book));
  uiview->CurrentPageTxt->SetString(engine::Format("{0}/{1}", m_index + 1, count));
  const std::vector<int> ids = manager.GetChooseableCardIds(book, WildCardRewardFlow::WildCardType());
  for (size_t i = 0; i < uiview->Cards.size(); ++i) {
    auto& card = *uiview->Cards[i];
    card.GetNode().SetActive(i < ids.size());
    if (i >= ids.size()) continue;
    card.InitSimpleCardData(ids[i]);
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

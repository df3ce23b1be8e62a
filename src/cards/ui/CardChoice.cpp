#include "cards/ui/CardChoice.h"

#include <algorithm>

#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace cards {

void CardChoice::RegisterEvent() {
  AddUIClickEvent(Parts().UseBtn, [this] {
    constexpr int kChooseFirstText = 24168;
    if (m_selected == 0 || !Use(m_selected))
      ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kChooseFirstText));
  });
  AddUIClickEvent(Parts().LastPageBtn, [this] { ShowPage(m_page - 1); });
  AddUIClickEvent(Parts().NextPageBtn, [this] { ShowPage(m_page + 1); });
  // A missing card may come from a team mate.
  AddEvent(event::CollectCardsDataChanged, ui::On<&CardChoice::FindCards>(this));
}

void CardChoice::OnShow() {
  m_page = 0;
  FindCards();
}

void CardChoice::FindCards() {
  std::vector<const CollectCardBookTableData*> books;
  for (const auto& book : config::GameTable::CollectCardBookTableAsset.Rows()) books.push_back(&book);
  std::ranges::stable_sort(books, std::greater(), [](const auto* book) {
    return CollectCardsData::Instance().GetBookActiveCardNumber(*book);
  });
  m_ids.clear();
  for (const auto* book : books) {
    for (int id : CardsOf(*book)) m_ids.push_back(id);
  }
  const bool hasAny = !m_ids.empty();
  Parts().CardContent.SetActive(hasAny);
  Parts().UseBtn.SetActive(hasAny);
  Parts().NoCardTipsRoot.SetActive(!hasAny);
  if (hasAny) ShowPage(m_page);
}

void CardChoice::ShowPage(int page) {
  const int size = int(Parts().Cards.size()), pages = (int(m_ids.size()) + size - 1) / size;
  m_page = (page % pages + pages) % pages;
  Parts().LastPageBtn.SetActive(pages > 1);
  Parts().NextPageBtn.SetActive(pages > 1);
  Parts().CurrentPageTxt->SetString(engine::Format("{0}/{1}", m_page + 1, pages));
  for (int i = 0; i < size; ++i) {
    const size_t at = size_t(m_page * size + i);
    UICtrlCollectCardsCardItem& card = *Parts().Cards[size_t(i)];
    card.GetNode().SetActive(at < m_ids.size());
    if (at >= m_ids.size()) continue;
    card.InitSimpleCardData(m_ids[at]);
    card.OnClickCard = [this](int id) { Select(id); };
  }
  Select(0);
}

void CardChoice::Select(int cardId) {
  m_selected = cardId == m_selected ? 0 : cardId;
  for (const auto& card : Parts().Cards)
    card->Chosen.SetActive(m_selected > 0 && card->CardId() == m_selected);
  if (m_selected > 0) OnSelected(m_selected);
}

}  // namespace cards

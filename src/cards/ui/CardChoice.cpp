/*
 * Lists the books that still offer a card, one row each, and keeps one selected card for the whole
 * window. A derived window decides through CardsOf() what is offered and through Use() what a
 * choice does. The rows share a pointer to m_choice, so FindCards() rebuilds it in place and then
 * has the list shown anew. A selected id of 0 means that nothing is chosen.
 */
#include "cards/ui/CardChoice.h"

#include <algorithm>

#include "activities/LeavesWithItsEvent.h"
#include "app/device/AudiosManager.h"
#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace cards {

void CardChoice::RegisterEvent() {
  m_choice.onClick = [this](int cardId) { Select(cardId); };
  Parts().Books->getItemSize = [this](int index) {
    return UICollectCardsRequestCardItem::HeightFor(m_choice.books[size_t(index)]);
  };
  AddUIClickEvent(Parts().UseBtn, [this] {
    constexpr int kChooseFirstText = 24168;
    // With nothing selected Use() isn't called at all; if it refuses the card, the player sees the
    // same toast.
    if (m_choice.selected == 0 || !Use(m_choice.selected))
      ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kChooseFirstText));
  });
  // A missing card may come from a team mate.
  AddEvent(event::CollectCardsDataChanged, ui::On<&CardChoice::FindCards>(this));
  AddEvent(event::CollectionFuncitonStateUpdate, ui::On<&CardChoice::OnSeasonChanged>(this));
}

void CardChoice::OnSeasonChanged() {
  const auto leave = activities::LeavesWithItsEvent(*this);
  if (!CollectCardsMgr::Instance().GetActivitySwitch()) leave();
}

void CardChoice::OnShow() {
  m_choice.selected = 0;
  Parts().Books->Init(
      0, [this](engine::Node* root) { return UICollectCardsRequestCardItem::OpenChildUI(root, &m_choice); });
  FindCards();
  Parts().Books->JumpToIndex(0);
}

void CardChoice::FindCards() {
  // The selection outlives a rebuild only if some book still offers that card.
  bool isSelectedThere = false;
  m_choice.books.clear();
  for (const auto& book : config::GameTable::CollectCardBookTableAsset.Rows()) {
    std::vector<int> cards = CardsOf(book);
    isSelectedThere |= std::ranges::count(cards, m_choice.selected) > 0;
    if (!cards.empty()) m_choice.books.push_back({&book, std::move(cards)});
  }
  if (!isSelectedThere) m_choice.selected = 0;
  // Stable, so books with equal counts keep the order of the table: counts of 3, 7 and 7 put the
  // second book first, then the third.
  std::ranges::stable_sort(m_choice.books, std::greater(), [](const CardsToChoose::Book& book) {
    return CollectCardsData::Instance().GetBookActiveCardNumber(*book.row);
  });
  const bool hasAny = !m_choice.books.empty();
  Parts().CardContent.SetActive(hasAny);
  Parts().UseBtn.SetActive(hasAny);
  Parts().NoCardTipsRoot.SetActive(!hasAny);
  Parts().Books->ShowAnew(int(m_choice.books.size()));
}

void CardChoice::Select(int cardId) {
  constexpr int kChosenSound = 829;
  // A second tap on the chosen card clears the choice, without sound or OnSelected().
  m_choice.selected = cardId == m_choice.selected ? 0 : cardId;
  // Each row is told, since the card chosen before may be in another one and has to lose its mark.
  for (auto* row : Parts().Books->Items()) static_cast<UICollectCardsRequestCardItem*>(row)->ShowChosen();
  if (m_choice.selected == 0) return;
  app::AudiosManager::Instance().PlayOneShot(kChosenSound);
  OnSelected(m_choice.selected);
}

engine::Node* CardChoice::FirstCard() const {
  auto* row = static_cast<UICollectCardsRequestCardItem*>(Parts().Books->GetItemByDataIndex(0));
  return row ? &row->View()->Cards[0]->GetNode() : nullptr;
}

}  // namespace cards

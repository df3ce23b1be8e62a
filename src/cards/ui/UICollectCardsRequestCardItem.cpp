/*
 * Fills one row of a scrolling list of books. The row's Index picks a book from the CardsToChoose
 * that m_data points at, OnRefresh draws its head, prize and cards, and a tap on a card goes back
 * through that struct's onClick. When nothing but the selection changes, ShowChosen alone moves
 * the mark, without loading the pictures again.
 */
#include "cards/ui/UICollectCardsRequestCardItem.h"

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"

namespace cards {

using assets::AssetManager;

// Needs no row, so a height can be had before one exists. Lines are rounded up: 4 cards take (4 +
// 2) / 3 = 2 lines, so 130 + 2 * 376 = 882.
float UICollectCardsRequestCardItem::HeightFor(const CardsToChoose::Book& book) {
  constexpr float kHead = 130, kLine = 376;
  constexpr size_t kInLine = 3;
  return kHead + kLine * float((book.cards.size() + kInLine - 1) / kInLine);
}

void UICollectCardsRequestCardItem::OnRefresh() {
  if (Index < 0 || size_t(Index) >= m_data->books.size()) return;
  const CardsToChoose::Book& book = m_data->books[size_t(Index)];
  Rect()->SetSize({Rect()->Size().x, HeightFor(book)});
  const CollectCardsMgr& album = CollectCardsMgr::Instance();
  const CollectCardsData& data = CollectCardsData::Instance();
  uiview->TitleBg->sprite = AssetManager::LoadSprite(album.GetCardBgName(*book.row));
  uiview->BookIcon->sprite = AssetManager::LoadSprite(album.GetBookIconName(*book.row));
  uiview->TitleTxt->SetString(album.GetSkinBookNameID(*book.row));
  uiview->ProgressNum->SetString(engine::Format("{0}/{1}", data.GetBookActiveCardNumber(*book.row),
                                                data.GetBookMaxCardNumber(*book.row)));
  const auto prize = rewards::RewardManager::Instance().GetRewardBundle(album.GetSkinBookRewardID(*book.row));
  uiview->RewardRoot.SetActive(!prize.empty());
  if (!prize.empty()) {
    // A row is refreshed again for other books, so the prize item is made once and then refilled.
    if (!m_reward) m_reward = rewards::GUIItemNum::Create(uiview->RewardRoot.Get(), prize.front());
    if (m_reward) m_reward->RefreshUI(prize.front());
  }
  ShowCards(book.cards);
}

void UICollectCardsRequestCardItem::ShowCards(const std::vector<int>& ids) {
  for (size_t i = 0; i < uiview->Cards.size(); ++i) {
    UICtrlCollectCardsCardItem& card = *uiview->Cards[i];
    card.GetNode().SetActive(i < ids.size());
    if (i >= ids.size()) continue;
    card.InitSimpleCardData(ids[i]);
    card.OnClickCard = [this](int id) { m_data->onClick(id); };
  }
  // Comes last, because InitSimpleCardData switches the mark off on each card it fills.
  ShowChosen();
}

void UICollectCardsRequestCardItem::ShowChosen() {
  for (const auto& card : uiview->Cards)
    card->Chosen.SetActive(m_data->selected > 0 && card->CardId() == m_data->selected);
}

}  // namespace cards

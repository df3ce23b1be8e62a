#include "cards/ui/UICtrlCollectCardsCardBook.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"

namespace cards {

using assets::AssetManager;
using engine::Format;

static std::vector<const CollectCardBookTableData*> BooksOfRound() {
  std::vector<const CollectCardBookTableData*> books;
  for (const auto& book : config::GameTable::CollectCardBookTableAsset.Rows()) {
    const int round = CollectCardsMgr::Instance().GetCurrentRound();
    if (CollectCardConfigExtend::IsAvailableInRound(book, round)) books.push_back(&book);
  }
  return books;
}

void UICtrlCollectCardsCardBook::RegisterEvent() {
  AddUIClickEvent(uiview->LastPageBtn, [this] { Turn(-1, Alive()).Start(); });
  AddUIClickEvent(uiview->NextPageBtn, [this] { Turn(1, Alive()).Start(); });
  AddEvent(event::CollectCardsDataChanged, ui::On<&UICtrlCollectCardsCardBook::Refresh>(this));
}

// The page glides out, and the next one in from the other side.
engine::Task<> UICtrlCollectCardsCardBook::Turn(int by, engine::CancelToken) {
  constexpr float kWay = 1100, kTime = 0.16f;
  if (std::exchange(m_isTurning, true)) co_return;
  engine::Node& page = *uiview->Page;
  co_await engine::TweenMove(&page, {-kWay * float(by), 0}, kTime).SetEase(engine::Ease::InQuad);
  const auto books = BooksOfRound();
  const int count = int(books.size());
  const int at = int(std::ranges::find(books, m_data, &CollectCardBookTableData::ID) - books.begin());
  m_data = books[size_t((at + by + count) % count)]->ID;
  Refresh();
  page.SetLocalPosition({kWay * float(by), 0});
  co_await engine::TweenMove(&page, engine::Vec3{}, kTime).SetEase(engine::Ease::OutQuad);
  m_isTurning = false;
}

void UICtrlCollectCardsCardBook::Refresh() {
  const auto* book = config::GameTable::CollectCardBookTableAsset.Lookup(m_data);
  if (!book) return;
  const CollectCardsMgr& manager = CollectCardsMgr::Instance();
  const CollectCardsData& data = CollectCardsData::Instance();
  const int count = data.GetBookActiveCardNumber(*book), all = data.GetBookMaxCardNumber(*book);
  const bool isComplete = data.IsBookComplete(*book);
  uiview->TitleTxt->SetString(manager.GetSkinBookNameID(*book));
  uiview->TitleBg->sprite = AssetManager::LoadSprite(manager.GetCardBgName(*book));
  uiview->BookIcon->sprite = AssetManager::LoadSprite(manager.GetBookIconName(*book));
  uiview->CurrentPageTxt->SetString(Format("{0}/{1}", book->ID, BooksOfRound().size()));
  uiview->ProgressRootGo.SetActive(!isComplete);
  uiview->CompleteRootGo.SetActive(isComplete);
  uiview->ProgressTxt->SetString(Format("{0}/{1}", count, all));
  uiview->Progress->SetValue(all > 0 ? float(count) / float(all) : 0, false);
  uiview->Rewards->Show(manager.GetSkinBookRewardID(*book));
  for (size_t i = 0; i < uiview->Cards.size(); ++i) uiview->Cards[i]->InitData(book->CardIDList[i]);
}

}  // namespace cards

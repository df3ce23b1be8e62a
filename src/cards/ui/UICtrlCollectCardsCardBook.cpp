/*
 * Shows one book of the current round and turns its page to a neighbouring one. m_data holds the
 * ID of the book on view; Refresh draws all from it, on opening, after a turn and when the card
 * data changes. Arrows and swipes meet in TurnTowards, which maps a side of the screen to a step
 * through the books, and Turn then animates the page and changes m_data. While m_isTurning is set,
 * drags and further turns are ignored, so that nothing else moves the page.
 */
#include "cards/ui/UICtrlCollectCardsCardBook.h"

#include <algorithm>
#include <cmath>

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Row.h"
#include "rewards/RewardManager.h"
#include "ui/core/UIEventListener.h"

namespace cards {

using assets::AssetManager;
using engine::Format;

// Keeps the order of the table, which is the order in which the pages turn. The pointers lead into
// the table itself.
static std::vector<const CollectCardBookTableData*> BooksOfRound() {
  std::vector<const CollectCardBookTableData*> books;
  for (const auto& book : config::GameTable::CollectCardBookTableAsset.Rows()) {
    const int round = CollectCardsMgr::Instance().GetCurrentRound();
    if (CollectCardConfigExtend::IsAvailableInRound(book, round)) books.push_back(&book);
  }
  return books;
}

void UICtrlCollectCardsCardBook::RegisterEvent() {
  AddUIClickEvent(uiview->LastPageBtn, [this] { TurnTowards(-1); });
  AddUIClickEvent(uiview->NextPageBtn, [this] { TurnTowards(1); });
  auto& finger = ui::UIEventListener::Get(*uiview->Page);
  finger.onDraging.Add(engine::On<&UICtrlCollectCardsCardBook::OnDrag>(this));
  finger.onEnd.Add(engine::On<&UICtrlCollectCardsCardBook::OnDragEnds>(this));
  AddEvent(event::CollectCardsDataChanged, ui::On<&UICtrlCollectCardsCardBook::Refresh>(this));
}

// Both points go from screen to world, and dividing by the canvas's world scale gives units the
// page's local position can use. A world distance of 2.6 at a scale of 0.02 is a drag of 130.
float UICtrlCollectCardsCardBook::DraggedBy(const engine::PointerEvent& event) const {
  const auto& screen = uiview->Page->GetInParent<engine::Canvas>()->Root();
  return (screen.ScreenToWorld(event.position) - screen.ScreenToWorld(event.dragPosition)).x /
         screen.GetNode().WorldScale().x;
}

void UICtrlCollectCardsCardBook::OnDrag(engine::PointerEvent event) {
  if (!m_isTurning) uiview->Page->SetLocalPosition({DraggedBy(event), uiview->Page->LocalPosition().y});
}

void UICtrlCollectCardsCardBook::OnDragEnds(engine::PointerEvent event) {
  constexpr float kEnough = 130, kTime = 0.16f;
  if (m_isTurning) return;
  const float way = DraggedBy(event);
  // The page follows the finger, so a drag of -150 pushes it left and asks for the book at the
  // right. A shorter or cancelled drag falls through and glides back to 0.
  if (!event.isCancelled && std::abs(way) >= kEnough) return TurnTowards(way < 0 ? 1 : -1);
  engine::TweenMove(uiview->Page.Get(), {0, uiview->Page->LocalPosition().y}, kTime)
      .SetEase(engine::Ease::OutQuad);
}

// -1: to the book at the left, which in Arabic is the next one.
void UICtrlCollectCardsCardBook::TurnTowards(int side) {
  // Where rows run from left to right the side is the step itself; where they run the other way,
  // the left arrow (-1) becomes a step of +1.
  Turn(engine::Row::Onwards(1) > 0 ? side : -side, Alive()).Start();
}

// The page glides out, and the next one in from the other side.
engine::Task<> UICtrlCollectCardsCardBook::Turn(int by, engine::CancelToken) {
  constexpr float kTime = 0.16f;
  // With rows running to the right, a step of +1 gives 1100: the page leaves to -1100, jumps to
  // 1100 and glides in to 0. A step of -1 mirrors this.
  const float way = engine::Row::Onwards(1100) * float(by);
  // Sets the flag and reads its old value in one go, so a second tap during a turn ends here.
  if (std::exchange(m_isTurning, true)) co_return;
  engine::Node& page = *uiview->Page;
  const float height = page.LocalPosition().y;
  co_await engine::TweenMove(&page, {-way, height}, kTime).SetEase(engine::Ease::InQuad);
  const auto books = BooksOfRound();
  // Signed on purpose: at + by may be -1. With 12 books, back from the first is (0 - 1 + 12) % 12
  // = 11, and onwards from the last is 12 % 12 = 0.
  const int count = int(books.size());
  const int at = int(std::ranges::find(books, m_data, &CollectCardBookTableData::ID) - books.begin());
  m_data = books[size_t((at + by + count) % count)]->ID;
  // The content changes at the far end of the glide, before the page jumps to the other side.
  Refresh();
  page.SetLocalPosition({way, height});
  co_await engine::TweenMove(&page, {0, height}, kTime).SetEase(engine::Ease::OutQuad);
  m_isTurning = false;
}

// More than four lie in two rows: in one, their numbers would cover each other.
void UICtrlCollectCardsCardBook::ShowPrize(int bundleId) {
  constexpr size_t kInARow = 4;
  const rewards::GUIRewardsDisplayConfig oneRow{.Places = 2.5f, .ShowPlusTag = false},
      twoRows{.ItemSpacing = 40, .ItemAdjustScale = 0.56f, .ShowPlusTag = false};
  rewards::RewardList prize = rewards::RewardManager::Instance().GetRewardBundle(bundleId);
  SortRewards(prize);
  const bool hasTwoRows = prize.size() > kInARow;
  // The upper row gets the odd one: 5 rewards split into 3 and 2. With 4 or fewer, all stay in the
  // first row and the second is empty, hence hidden below.
  const auto lower = prize.begin() + ptrdiff_t(hasTwoRows ? (prize.size() + 1) / 2 : prize.size());
  const rewards::RewardList rows[] = {{prize.begin(), lower}, {lower, prize.end()}};
  for (size_t i = 0; i < uiview->Rewards.size(); ++i) {
    rewards::GUIRewardsDisplay& row = *uiview->Rewards[i];
    row.GetNode().SetActive(!rows[i].empty());
    row.Config(hasTwoRows ? twoRows : oneRow).Show(rows[i]);
  }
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
  uiview->Cover->sprite = AssetManager::LoadSprite(manager.GetBookIconName(*book));
  uiview->CurrentPageTxt->SetString(Format("{0}/{1}", book->ID, BooksOfRound().size()));
  uiview->ProgressRootGo.SetActive(!isComplete);
  uiview->CompleteRootGo.SetActive(isComplete);
  uiview->ProgressTxt->SetString(Format("{0}/{1}", count, all));
  // A book without cards gives an empty bar instead of a division by zero.
  uiview->Progress->SetValue(all > 0 ? float(count) / float(all) : 0, false);
  ShowPrize(manager.GetSkinBookRewardID(*book));
  for (size_t i = 0; i < uiview->Cards.size(); ++i) uiview->Cards[i]->InitData(book->CardIDList[i]);
}

}  // namespace cards

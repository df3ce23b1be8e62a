/*
 * Runs the album's page: its head with progress, prize and clocks, and below it a scrolling list
 * with a cell for each book of the round. RefreshUI draws the whole page from CollectCardsMgr and
 * CollectCardsData and runs on showing, on their events and when Tick sees the big hour change;
 * while the album is off, it shows just the reason. Jumping to the page may also start a guide,
 * and leaving it clears what was new. A tap on a cell opens that book's window.
 */
#include "cards/ui/UICtrlCollectCardsMain.h"

#include "assets/AssetManager.h"
#include "cards/ui/CardInstructions.h"
#include "cards/ui/CardWindows.h"
#include "cards/ui/UICtrlCollectCardsCardBook.h"
#include "cards/ui/UICtrlCollectCardsStarExchange.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "home/profile/HeadTables.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"

namespace cards {

using assets::AssetManager;
using config::GameTable::CollectCardBookTableAsset;
using engine::Format;

// ---------------------------------------------------------------- a book

void UICtrlCollectCardsMainScrollCell::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(Btn, [this] {
    constexpr float kSeen = 1;  // the book itself still shows what is new
    UICtrlCollectCardsCardBook::OpenUI(m_bookId);
    RedPointRoot.SetActive(false);
    RegisterTimer(kSeen, [this] {
      if (const CollectCardBookTableData* book = CollectCardBookTableAsset.Lookup(m_bookId))
        CollectCardsData::Instance().TryDeleteNewCard(book->CardIDList);
    });
  });
}

void UICtrlCollectCardsMainScrollCell::InitData(const CollectCardBookTableData& book) {
  const CollectCardsMgr& manager = CollectCardsMgr::Instance();
  const CollectCardsData& data = CollectCardsData::Instance();
  m_bookId = book.ID;
  Ground->sprite = AssetManager::LoadSprite(manager.GetCardBgName(book));
  IconImg->sprite = AssetManager::LoadSprite(manager.GetBookIconName(book));
  Nametxt->SetString(manager.GetSkinBookNameID(book));
  // Two counts and completeness come from the data separately; the bar is hidden once the book is
  // complete, and stays at 0 if the book has no cards.
  const int count = data.GetBookActiveCardNumber(book), all = data.GetBookMaxCardNumber(book);
  const bool isComplete = data.IsBookComplete(book);
  CompleteGo.SetActive(isComplete);
  Progress.SetActive(!isComplete);
  Progress->SetValue(all > 0 ? float(count) / float(all) : 0, false);
  Progresstxt->SetString(Format("{0}/{1}", count, all));
  const int news = data.GetBookNewActiveCardNumber(book);
  RedPointRoot.SetActive(news > 0);
  if (news > 0) RedPointTxt->SetString(std::to_string(news));
  const auto prize = rewards::RewardManager::Instance().GetRewardBundle(manager.GetSkinBookRewardID(book));
  // A finished book no longer shows its prize, though the item below is still kept up to date.
  RewardItemRoot.SetActive(!isComplete && !prize.empty());
  if (prize.empty()) return;
  // Made at the first prize and refilled afterwards, since InitData runs on the same cell at each
  // refresh of the page.
  if (!m_reward) m_reward = rewards::GUIItemNum::Create(RewardItemRoot.Get(), prize.front());
  if (m_reward) m_reward->RefreshUI(prize.front());
}

void UICtrlCollectCardsMainScrollCell::Recycle(float delay) {
  if (m_reward) m_reward->Recycle();
  // Without this, a cell used again would refill an item it has already given back.
  m_reward = nullptr;
  UIItemBase::Recycle(delay);
}

// ---------------------------------------------------------------- the page

void UICtrlCollectCardsMain::RegisterEvent() {
  AddUIClickEvent(uiview->InfoBtn, [] {
    // Who opens the rules himself needs no guide to this button, and StartGuides checks this flag.
    CollectCardsData::Instance().newUserGuideShow = true;
    UICtrlCollectCardsInstruction::OpenUI();
  });
  AddUIClickEvent(uiview->BadgeBtn, [] {
    UICtrlCollectCardsBadgePop::OpenUI({.badgeId = CollectCardsMgr::Instance().GetCurBadgeRewardID()});
  });
  AddUIClickEvent(uiview->BigHourBtn, [] { UICtrlXLCardPop::OpenUI(); });
  AddUIClickEvent(uiview->StarBoxBtn, [] { UICtrlCollectCardsStarExchange::OpenUI(); });
  AddEvent(event::CollectCardsDataChanged, ui::On<&UICtrlCollectCardsMain::RefreshUI>(this));
  AddEvent(event::CollectionFuncitonStateUpdate, ui::On<&UICtrlCollectCardsMain::RefreshUI>(this));
  // Other windows opening or closing leads to a check of the star box's dot alone, not to a full
  // refresh with all the books.
  AddEvent(ui::event::AnyUIShowHide, ui::On<&UICtrlCollectCardsMain::ShowDots>(this));
}

void UICtrlCollectCardsMain::ShowDots() {
  uiview->StarBoxRedGo.SetActive(CollectCardsData::Instance().HaveExchangeRed());
}

void UICtrlCollectCardsMain::PureShow() {
  Show();
  // Before RefreshUI, which writes curStarNum on the page.
  CollectCardsData::Instance().ReSetStarNum();
  RefreshUI();
}

// The hour of bigger packs may begin or end meanwhile.
void UICtrlCollectCardsMain::Tick() {
  // m_isBigHour is what the page last showed. RefreshUI stores the new value, so a change leads to
  // one refresh and not to one at each tick.
  if (CollectCardsMgr::Instance().IsXLWeek() != m_isBigHour) RefreshUI();
}

void UICtrlCollectCardsMain::OnJump2Page() {
  CollectCardsMgr::Instance().Es_CollectionShow();
  CollectCardsMgr::Instance().OnVisit();
  // While the album is off, StartGuides isn't reached, so the first visit isn't used up.
  if (!CollectCardsMgr::Instance().GetActivitySwitch()) return;
  CollectCardsData::Instance().CollectionStartGuideShow = true;  // who has found the album needs no way there
  StartGuides();
}

// To the rules, once he has looked around on a first visit; in the second round to the book that is new then.
void UICtrlCollectCardsMain::StartGuides() {
  constexpr int kHowItWorksText = 930970;
  CollectCardsData& data = CollectCardsData::Instance();
  // Read before the flag is set in the next line. The first visit thus ends without a guide to the
  // rules, and a later one brings it.
  const bool isFirstVisit = !data.wasVisited;
  data.wasVisited = true;
  // Goes before the guide to the rules and doesn't depend on it, so it can come even on a first
  // visit.
  if (data.NeedDiamondGuideBookStep()) return ShowDiamondBook(Alive()).Start();
  if (data.newUserGuideShow || isFirstVisit) return;
  // The guide counts as shown when EndAct runs, not when it is asked for. Until then a later visit
  // asks for it again.
  ui::CommonGuideHelper::StartGuideWhenFree(
      {.Type = ui::EnGuideType::enCollection,
       .ResponseArea = engine::RectTransform::Of(uiview->InfoBtn->GetNode()),
       .ContentTxt = config::GameTable::GetStr(kHowItWorksText),
       .HasCorner = true,
       .UseGuideBtn = true,
       .AlternativeBtnClickAct = [] { UICtrlCollectCardsInstruction::OpenUI(); },
       .EndAct = [&data] { data.newUserGuideShow = true; }});
}

engine::Task<> UICtrlCollectCardsMain::ShowDiamondBook(engine::CancelToken) {
  constexpr int kSteps = 24, kRareCardsText = 930979;
  RefreshBooks();  // the round may just have begun
  // Glides through the list over 25 frames, from 1 down to 0; at step 12 it stands at 1 - 12 / 24
  // = 0.5. The end has to be in view before the guide can point at the last cell.
  for (int step = 0; step <= kSteps; ++step) {
    uiview->Scroller->SetNormalizedPosition({0, 1 - float(step) / kSteps});
    co_await engine::NextFrame();
  }
  const int book = CollectCardConfigExtend::DiamondBookId;
  // The guide looks at the last cell alone, so the diamond book must be the last row of the table
  // that is available in this round. If it isn't, nothing is marked as finished and the guide may
  // be tried again.
  if (m_cells.empty() || !m_cells.back() || m_cells.back()->BookId() != book) co_return;
  ui::CommonGuideHelper::StartGuideWhenFree(
      {.Type = ui::EnGuideType::enCollectionDiamondBook,
       .ResponseArea = engine::RectTransform::Of(m_cells.back()->GetNode()),
       .ContentTxt = config::GameTable::GetStr(kRareCardsText),
       .HasCorner = true,
       .UseGuideBtn = true,
       .AlternativeBtnClickAct = [book] { UICtrlCollectCardsCardBook::OpenUI(book); },
       .EndAct = [] { CollectCardsData::Instance().MarkDiamondGuideFinished(); }});
}

// What the player has seen is new no longer.
void UICtrlCollectCardsMain::OnLeavePage() {
  CollectCardsData::Instance().newCardList.Clear();
  // After the clearing, so that the red point is worked out from the emptied list.
  CollectCardsData::Instance().UpdateRedPoint(true);
}

void UICtrlCollectCardsMain::ScreenAdapter(const home::PageRoom& room) {
  uiview->MainAdapter->FillParent({.top = room.topDistance});
}

void UICtrlCollectCardsMain::ShowWhyOff() {
  constexpr int kLevelTooLow = 23902, kSoon = 22620, kOneMoment = 20238;
  CollectCardsMgr& manager = CollectCardsMgr::Instance();
  // The level is asked first: a player below it reads about the level even while pictures are
  // still awaited. The lock appears in this case alone.
  const bool isTooEarly = player::User::Instance().MaxLevel < manager.OpenLevel();
  const std::string text = config::GameTable::GetStr(isTooEarly                 ? kLevelTooLow
                                                     : manager.AwaitsPictures() ? kOneMoment
                                                                                : kSoon);
  // The level is passed to whichever text was chosen, though it matters to the first.
  uiview->DesText->SetString(engine::FormatText(text, std::to_string(manager.OpenLevel())));
  uiview->ClosedLock.SetActive(isTooEarly);
}

void UICtrlCollectCardsMain::RefreshUI() {
  CollectCardsMgr& manager = CollectCardsMgr::Instance();
  const CollectCardsData& data = CollectCardsData::Instance();
  const bool isOn = manager.GetActivitySwitch();
  // Stored before the early return below. Otherwise Tick would find a difference each time while
  // the album is off, and refresh again and again.
  m_isBigHour = manager.IsXLWeek();
  uiview->ActiveObj.SetActive(isOn);
  uiview->UnActiveObj.SetActive(!isOn);
  if (!isOn) return ShowWhyOff();
  uiview->TopMainTexture->sprite = AssetManager::LoadSprite(manager.GetTopMainTextureName());
  uiview->TitleTxt->SetString(manager.GetContentDictionaryID(CollectCardsContentType::PopTitle));
  const int count = data.GetActiveCardNumber(), all = data.GetMaxCardNumber();
  uiview->Progress_txt->SetString(Format("{0}/{1}", count, all));
  // With no cards at all this divides by 1 and shows an empty bar.
  uiview->Progress->SetValue(float(count) / float(std::max(all, 1)), false);
  uiview->CompleteObj.SetActive(data.IsComplete());
  uiview->Box->Set(
      {.rewards = manager.GetSkinRewardData(true), .look = manager.IsAtGrandStage() ? "gold" : "gift_red"});
  ShowBestOfPrize();
  const int badge = manager.GetCurBadgeRewardID();
  uiview->BadgeBtn.SetActive(badge > 0);
  uiview->BadgeImg->sprite = home::GameTable::HeadIconTableAsset.GetIcon(badge);
  uiview->StarNum_txt->SetString(core::Utility::Number2Thousand(data.curStarNum));
  ShowDots();
  uiview->BigHourBtn.SetActive(m_isBigHour);
  uiview->Clock->GetNode().SetActive(!m_isBigHour);
  // Just one of the two clocks is visible, and that one alone gets its time: what is left of the
  // big hour, or of the album.
  m_isBigHour ? uiview->BigHourClock->InitTime(manager.GetXLRemainTime())
              : uiview->Clock->InitTime(manager.RemainTime());
  RefreshBooks();
}

// The badge has its place above.
void UICtrlCollectCardsMain::ShowBestOfPrize() {
  constexpr size_t kPlaces = 2;
  rewards::RewardList prize = CollectCardsMgr::Instance().GetSkinRewardData(true);
  // Taken out before the list is cut, so that it doesn't use up a place: badge, A, B, C becomes A,
  // B.
  std::erase_if(prize, [](const rewards::RewardData& reward) { return reward.IsBadge(); });
  if (prize.size() > kPlaces) prize.resize(kPlaces);
  uiview->BestOfPrize->Config({.Places = kPlaces, .ShowPlusTag = false}).Show(prize);
}

// Matches cells to books by position: cell i shows the i-th available book in the table's order.
// Cells are kept from one refresh to the next, and just the difference is added or removed.
// ShowDiamondBook relies on this order when it takes the last cell.
void UICtrlCollectCardsMain::RefreshBooks() {
  const int round = CollectCardsMgr::Instance().GetCurrentRound();
  // Counts the cells used so far. It is at most m_cells.size(), so adding one cell is enough
  // whenever the two are equal.
  size_t next = 0;
  for (const CollectCardBookTableData& book : CollectCardBookTableAsset.Rows()) {
    if (!CollectCardConfigExtend::IsAvailableInRound(book, round)) continue;
    if (next == m_cells.size()) {
      m_cells.push_back(ui::GUIManager::Instance().AddUIItem<UICtrlCollectCardsMainScrollCell>(
          uiview->ScrollContent.Get()));
    }
    if (m_cells[next]) m_cells[next]->InitData(book);
    ++next;
  }
  // If 12 cells stand and 10 books are left, next is 10 and the last two go. Each is recycled
  // before pop_back drops it from the list.
  for (; next < m_cells.size(); m_cells.pop_back()) m_cells.back()->Recycle();
}

}  // namespace cards

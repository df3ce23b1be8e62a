/*
 * Runs the card album as a timed activity: whether it is on, which season and round it shows, and
 * how packs, book prizes and the grand prize reach the player. BeginRound resets the data and
 * leaves a negative pendingCollectCardsRoundStart until the start window has been shown, which
 * brings a free pack. While the album runs, OfferPrizes shows one prize at a time, and the
 * callback of a book's window asks for the next. OpenAllPack and SettlePrizes pay without waiting
 * for such windows. On both routes the grand prize is followed by the next round.
 */
#include "cards/CollectCardsMgr.h"

#include <algorithm>

#include "activities/GivePrize.h"
#include "cards/M3CardMgr.h"
#include "cards/ui/CardWindows.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "cards/ui/UICtrlCollectCardsStarExchange.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace cards {

using activities::PrizeOf;
using core::EventDispatcher;
using enum ui::UIPopDefinitionEnum;
using rewards::RewardManager;
using namespace config::GameTable;

constexpr int kFirstPackText = 22252;

CollectCardsMgr::CollectCardsMgr()
    : TimeActivityOf({.ActivityID = 39,
                      .ActivityName = "Collection",
                      .HotfixGroups = {"collection"},
                      .NeedsReward = true,
                      .ConfigLoopIndex = &GetConfigLoopIndex}) {}

// ---------------------------------------------------------------- whether it is on

bool CollectCardsMgr::IsBegun() {
  // IsAlertFirstOpen is set once the start window has been shown, so a season that hasn't been
  // announced yet doesn't count as begun.
  return Data().IsAlertFirstOpen && GetSkinRewardID() > 0 && GoesOn() && VxConfigSwitch();
}
bool CollectCardsMgr::GetActivitySwitch() { return IsBegun() && IsRunning(); }

bool CollectCardsMgr::VxConfigSwitch() {
  if (Data().IsVxSwitch()) return !CollectCardActiveLayerTable.IsEmpty();
  return std::ranges::count(CollectCardGuaranteedTableAsset.Rows(), GetPosterEventId(),
                            &CollectCardGuaranteedTableData::GroupID) > 0;
}

int CollectCardsMgr::GetPosterEventId() {  // for the whole round
  // Asked of the poster once and stored; BeginRound clears the mark so that the next round asks
  // anew.
  if (!Data().ConfigEventIDInit) {
    Data().ConfigEventID = Poster_CollectCards::Instance().GetEventId();
    Data().ConfigEventIDInit = true;
  }
  return Data().ConfigEventID;
}

// ---------------------------------------------------------------- seasons

int CollectCardsMgr::GetCollectCardLoopNum() const {
  const int open = Record().IsRunning() ? Record().OpenLoop() : 0;  // also when its time has just ended
  // An open run keeps its own number; otherwise the clock decides. At least 1, as GetLoopNum
  // subtracts one.
  return std::max(open > 0 ? open : Schedule().GetLoopNumByTime(player::User::Instance().AppTime), 1);
}
int CollectCardsMgr::GetLoopNum() const { return GetConfigLoopIndex(GetCollectCardLoopNum() - 1); }

int CollectCardsMgr::GetConfigLoopIndex(int loopIndex) {
  constexpr int kSeasons = 8, kRepeated = 6;
  const int index = std::max(loopIndex, 0);
  // The first eight indexes stand for themselves, then the last six repeat: 8 gives 2, 13 gives 7
  // and 14 gives 2 again.
  return index < kSeasons ? index : (index - kSeasons) % kRepeated + kSeasons - kRepeated;
}

int CollectCardsMgr::GetSkinRewardID() {
  constexpr int kRewards = 3;  // the last one for all later rounds
  auto& current = Data().CurSkinReward;
  // Once the time is over the stored reward stays in force, so what is settled afterwards still
  // finds its prize. Round 5 takes index 2, like round 3.
  const int reward = RemainTime() >= 0 ? GetRewardId(std::min(GetCurrentRound(), kRewards) - 1) : current;
  if (reward != current) current = reward;  // home asks each second: nothing is to be stored for that
  return reward;
}

static int IconOf(int badgeItem) {
  const auto* product = rewards::RewardData{badgeItem}.GetBoostData();
  return product ? product->IconId : 0;
}

// Each album has badges of its own, for its first two rounds. One that he had before is worth coins.
rewards::RewardList CollectCardsMgr::GetSkinRewardData(bool replaceReward) {
  constexpr int kCoinsForKnownBadge = 100;
  rewards::RewardList all = RewardManager::Instance().GetRewardBundle(GetSkinRewardID(), 1, replaceReward);
  const auto* badges = CollectCardBadgeRewardTableAsset.Lookup(GetAlbum());
  if (!badges) return all;
  // The bundle's own badges go out, since the album's badge for this round, if there is one, is
  // put at the front.
  std::erase_if(all, [](const auto& reward) { return reward.IsBadge(); });
  const int round = GetCurrentRound();
  const int badge = round == 1 ? badges->NormalBadgeItemId : round == 2 ? badges->GrandBadgeItemId : 0;
  if (badge < 1) return all;
  // A badge noted in wonBadge isn't taken for an old one even when it is already in his list;
  // otherwise it would turn into 100 coins.
  const bool isKnown = player::UserAvatarData::Instance().badgeList.Contains(IconOf(badge)) &&
                       Data().wonBadge != IconOf(badge);
  all.insert(all.begin(), isKnown ? rewards::RewardData{boosters::BoostProductId::Coin, kCoinsForKnownBadge}
                                  : rewards::RewardData{badge, 1});
  return isKnown ? rewards::RewardCheckManager::CheckReward(all) : all;  // as one sum
}

int CollectCardsMgr::GetCurBadgeRewardID() {
  for (const rewards::RewardData& reward : GetSkinRewardData(true)) {
    if (reward.IsBadge()) return reward.GetBoostData()->IconId;
  }
  return 0;
}

bool CollectCardsMgr::OffersLook(int headIconId) {
  const auto* badges = CollectCardBadgeRewardTableAsset.Lookup(GetAlbum());
  return badges &&
         (headIconId == IconOf(badges->NormalBadgeItemId) || headIconId == IconOf(badges->GrandBadgeItemId));
}

// ---------------------------------------------------------------- its run

void CollectCardsMgr::OnOpen() {
  Data().redPoint = true;
  Data().passLevel = 0;
  Data().IsAlertFirstOpen = false;
  ++Data().selfRoundNum;
  BeginRound(1);
}

void CollectCardsMgr::BeginRound(int round) {
  Data().ConfigEventIDInit = false;
  Data().ResetData(round);
  Data().nextFreshSendCardTime = 0;
  Data().alreadySendCardNum = 0;
  m_hasOfferedStars = false;
  // The sign tells the state: a positive number is a round that OnReady has yet to begin, a
  // negative one has begun but not been shown, and 0 means that nothing is pending.
  Data().pendingCollectCardsRoundStart = -round;
  EventDispatcher::Notify(event::CollectionFuncitonStateUpdate);
}

void CollectCardsMgr::OnReady() {
  M3CardMgr::Instance();  // hears of connections from now on
  Data().TryMigrateCollectCardsData();
  Data().ResetVxSwitch();
  CollectCardConfigValidator::Validate();
  // BeginRound turns the number negative, so a round begun here is announced a few lines below.
  if (Data().pendingCollectCardsRoundStart > 0) BeginRound(Data().pendingCollectCardsRoundStart);
  Data().EnsureDiamondCardGroups();
  EventDispatcher::Notify(event::CollectionFuncitonStateUpdate);  // its page may be open
  // The packs wait until the start window is done; OpenFirstPack then sees to them, the wild card
  // and the connection.
  if (Data().pendingCollectCardsRoundStart < 0) return AnnounceRound();
  if (Data().HasPutOffPack()) {
    // Packs that were put off are opened in a window, others without one. The wild card check
    // comes after the packs either way.
    OpenPacksAtHome(&WildCardRewardFlow::CheckPendingRecovery);  // he chooses once he knows what they held
  } else {
    OpenAllPack();
    WildCardRewardFlow::CheckPendingRecovery();
  }
  if (net::GameServer::IsConnected()) M3CardMgr::Instance().OnConnected();
}

static bool IsAlbumSeen() {
  return home::HomepageManager::Instance().CurTabTag() == home::EnTabTag::enCollection;
}

// Who looks at the album sees it there; else it waits for its turn at home.
static bool ShowInAlbum(const ui::AutoPopConfig& page) {
  if (!IsAlbumSeen()) return false;
  // Takes the same page out of the queue so that it doesn't come a second time at home.
  ui::AutoPopUIManager::Instance().CancelUI(page.Id);
  ui::IUICtrlBase* window = page.CreateUI();
  // If no window could be made the callback runs at once, so that whatever waits for the page goes
  // on.
  window ? window->SetCloseAction(page.CompleteCallback) : page.CompleteCallback();
  return true;
}
static void ShowPage(ui::AutoPopConfig page) {
  if (!ShowInAlbum(page)) ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

template <class TWindow>
static bool IsThere() {
  return TWindow::UICtrl() && TWindow::UICtrl()->IsActive();
}
// Takes the callback by value, since it has to outlive the caller while the task waits for the
// window to go.
template <class TWindow>
static engine::Task<> After(std::function<void()> then) {
  const auto isSeen = [] { return !IsThere<TWindow>(); };
  co_await engine::Until(isSeen);
  then();
}

// A wild card of the last season may still wait.
static void OpenFirstPack() {
  CollectCardsMgr::Instance().OpenPacks(kFirstPackText, [] {
    WildCardRewardFlow::CheckPendingRecovery();
    if (net::GameServer::IsConnected()) M3CardMgr::Instance().OnConnected();  // what friends have sent
  });
}

// Until the player has seen it, it comes again at each start.
void CollectCardsMgr::AnnounceRound() {
  if (IsAlbumSeen()) return OnVisit();
  auto start = ui::AutoPopUIManager::CreateConfig<UICtrlCollectCardsStart>(MAIN_COLLECT_CARDS_START);
  // Reads the state when it is asked, so a start already shown in the album no longer passes.
  start.Condition = [this] { return IsRunning() && Data().pendingCollectCardsRoundStart < 0; };
  start.CompleteCallback = &OpenFirstPack;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(start));
}

// Who comes to look needn't wait until it is its turn.
void CollectCardsMgr::OnVisit() {
  if (!IsRunning() || Data().pendingCollectCardsRoundStart >= 0) return;
  ui::AutoPopUIManager::Instance().CancelUI(MAIN_COLLECT_CARDS_START);
  UICtrlCollectCardsStart::OpenUI({}, &OpenFirstPack);
}

void CollectCardsMgr::OnCollectCardsStartShown() {
  Data().IsAlertFirstOpen = true;
  // Showing the window again gives no second free pack: the number is 0 from the first showing
  // until the next round begins.
  if (Data().pendingCollectCardsRoundStart == 0) return;
  Data().pendingCollectCardsRoundStart = 0;
  Data().AddPack(FREE_PACK_ID, kFromWay, 1, false);
  EventDispatcher::Notify(event::CollectionFuncitonStateUpdate);
}

static ui::AutoPopConfig LastStars(const std::string& lastWords, std::function<void()> then) {
  auto page = ui::AutoPopUIManager::CreateConfig<UICtrlCollectCardsStarExchange>(
      MAIN_COLLECT_CARDS_GIFT_BOX_REWARD, {.lastWords = lastWords});
  page.CompleteCallback = std::move(then);
  return page;
}

// Cards and stars go with the season. What the stars can still buy is offered first.
bool CollectCardsMgr::OnSettle() {
  constexpr int kStarsEndText = 960702, kAlbumEndsText = 960703;
  EventDispatcher::Notify(event::CollectionFuncitonStateUpdate);  // no card can be chosen any more
  CollectCardConfigValidator::Validate();  // a phone that was new after its end hasn't been ready for it
  // Packs are opened before the cards are counted, so the last words include what they held.
  OpenAllPack();
  const int cards = Data().GetActiveCardNumber();
  if (cards == 0) return true;
  const auto words = [cards](int text) {
    return engine::FormatText(config::GameTable::GetStr(text), cards, Data().GetMaxCardNumber());
  };
  UICtrlCollectCardsStarExchange::CloseUI();  // he may have opened it himself: the last one takes its place
  // Without stars to spend there is nothing to wait for, hence true. With them the result is
  // false, and the callback of the star window calls End itself.
  if (!Data().CanExchange()) return ShowPage(LastStars(words(kAlbumEndsText), [] {})), true;
  ui::AutoPopConfig page = LastStars(words(kStarsEndText), [this] {
    // Set before SettlePrizes, which could otherwise offer the stars once more instead of paying
    // the grand prize.
    m_hasOfferedStars = true;
    SettlePrizes();
    End();
  });
  if (!ShowInAlbum(page)) OpenAtEnd(std::move(page));
  return false;
}

void CollectCardsMgr::OnClose() {
  // Asked and reported before ResetData clears the round.
  if (!Data().IsComplete()) Es_Collection_Finish();
  Data().ResetData(1);
  Data().IsAlertFirstOpen = false;
  EventDispatcher::Notify(event::CollectionFuncitonStateUpdate);
}

void CollectCardsMgr::OnLevelEnds(activities::LevelEnd end) {
  if (end == activities::LevelEnd::Won && IsBegun()) ++Data().passLevel;
}

// ---------------------------------------------------------------- packs and prizes, as they are shown

// A window that doesn't open, or is left, holds nobody up.
void CollectCardsMgr::OpenPacks(int title, std::function<void()> then) {
  if (then) m_afterPacks.push_back(std::move(then));
  const auto goOn = [this] {
    // The list is emptied before the callbacks run, so one that calls OpenPacks again adds to a
    // new list and none runs twice.
    for (const auto& waiting : std::exchange(m_afterPacks, {})) waiting();
  };
  const bool areOpened = Data().HavePack() && !AwaitsPictures();
  // No pack, or pictures still awaited, means no window: the callbacks run at once.
  if (!areOpened || !UICtrlCollectCardsOpenBag::OpenUI({.title = title}, goOn)) goOn();
}

void CollectCardsMgr::OpenPacksAtHome(const std::function<void()>& then) {
  ui::AutoPopConfig packs;
  packs.MayWait = false;
  packs.Condition = [this] { return Data().HavePack() && !AwaitsPictures(); };
  packs.CreateUI = [] { return UICtrlCollectCardsOpenBag::OpenUI({}); };
  packs.CompleteCallback = packs.SkippedCallback = then;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(packs));
}

static void ShowPrize(const activities::EventPrize& prize) {
  if (!IsAlbumSeen()) return void(activities::Offer(prize));
  ui::AutoPopConfig page = prize.window(prize.popId, activities::Give(prize));
  page.CompleteCallback = prize.onTaken;
  ShowPage(std::move(page));
}

// Each is given, and marked, as its window opens.
void CollectCardsMgr::OfferPrizes() {
  constexpr int kStarsText = 960701;
  const auto* shown = UICtrlCollectCardsBookComplete::UICtrl();  // the next one follows it
  const auto* stars = UICtrlCollectCardsStarExchange::UICtrl();
  // A book prize still open ends the call, as its onTaken comes back here. One that is already
  // closing doesn't stop the chain.
  if (!GetActivitySwitch() || (shown && !shown->IsClosing)) return;
  if (stars && stars->IsLast() && !stars->IsClosing) return;
  using StarBox = rewards::UICtrlCommonGiftBoxReward;  // what was in it beside the cards flies first
  if (IsAlbumSeen() && IsThere<StarBox>()) return After<StarBox>([this] { OfferPrizes(); }).Start();
  if (const CollectCardBookTableData* book = Data().FindPendingBook()) {
    const int id = book->ID;
    ShowPrize(PrizeOf<UICtrlCollectCardsBookComplete>({.popId = MAIN_COLLECT_CARDS_BOOK_COMPLETE,
                                                       .rewardId = GetSkinBookRewardID(*book),
                                                       .chestLevel = id,
                                                       .fromWay = kFromWay,
                                                       .onGiven =
                                                           [this, id] {
                                                             // Until this runs the book stays pending, so a
                                                             // window that never opens loses nothing and a later
                                                             // call finds the book again.
                                                             Data().alreadyCollectBook.Add(id);
                                                             Es_CollectionRewardsClaim(id);
                                                           },
                                                       .onTaken = [this] { OfferPrizes(); }}));
  } else if (Data().CanClaimRoundReward()) {
    // The stars are offered ahead of the grand prize, because that prize begins a new round and
    // resets the data. The flag lets the second call pass on to the prize.
    if (!m_hasOfferedStars && Data().CanExchange())
      return ShowPage(LastStars(config::GameTable::GetStr(kStarsText), [this] {
        m_hasOfferedStars = true;
        OfferPrizes();
      }));
    ShowPrize(PrizeOf<UICtrlCollectCardsGiftBoxReward>(
        {.popId = MAIN_COLLECT_CARDS_GIFT_BOX_REWARD,
         .rewards = GetSkinRewardData(true),
         .chestLevel = GetCurrentRound(),
         .fromWay = kFromWay,
         .onGiven =
             [this] {
               // Reported before BeginRound, which resets the data; the rewards and the chest
               // level were already read for the old round.
               Es_Collection_Finish();
               BeginRound(GetCurrentRound() + 1);
             },
         .onTaken =  // the badge that it brings is seen first
         [this] { After<UICtrlCollectCardsBadgeReward>([this] { AnnounceRound(); }).Start(); }}));
  }
}

// ---------------------------------------------------------------- what is won without a window

void CollectCardsMgr::OpenAllPack() {
  if (GetSkinRewardID() == 0) return;
  // GetPack passes over held packs, so the holds are dropped first. The loop ends when GetPack
  // finds none, so OpenPack has to take each pack off the list.
  for (const auto& pack : Data().packList.List()) pack->heldFor.clear();
  while (const auto pack = Data().GetPack()) OpenPack(*pack);
  SettlePrizes();
}

// The player has it all already.
static void TellOf(const rewards::RewardList& paid, ui::UIPopDefinitionEnum popId, int title, int text,
                   const std::string& value = "") {
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(popId,
                                                                       {.RewardDataList = paid,
                                                                        .TitleStrId = title,
                                                                        .ContentStrId = text,
                                                                        .ContentValue = value,
                                                                        .IsPlayRewardMoveEffect = false});
}

void CollectCardsMgr::SettlePrizes() {
  constexpr int kBooksFull = 960704, kNowFullText = 960705, kGrandPrizeText = 930383;
  // Queued offers of the same prizes are withdrawn, since they are paid below and would otherwise
  // come twice.
  for (auto offered : {MAIN_COLLECT_CARDS_BOOK_COMPLETE, MAIN_COLLECT_CARDS_GIFT_BOX_REWARD}) {
    ui::AutoPopUIManager::Instance().CancelUI(offered);
  }
  std::string books;
  rewards::RewardList paid;
  const auto pay = [&paid](const auto& prize) {
    std::ranges::copy(RewardManager::Instance().SendReward(prize, kFromWay), std::back_inserter(paid));
  };
  while (const CollectCardBookTableData* book = Data().FindPendingBook()) {
    // Marked at once so that FindPendingBook moves on to the next book and the loop can end.
    Data().alreadyCollectBook.Add(book->ID);
    pay(GetSkinBookRewardID(*book));
    books += (books.empty() ? "" : ", ") + config::GameTable::GetStr(GetSkinBookNameID(*book));
  }
  Data().UpdateCurCanExchangeStarBoxList();
  const bool isFull = Data().CanClaimRoundReward(), hasStars = !m_hasOfferedStars && Data().CanExchange();
  // Books are told of here unless the grand prize is paid too. A full album with stars not yet
  // offered isn't paid now: OfferPrizes shows the stars first and the prize after them.
  if (!isFull || hasStars) {
    if (!paid.empty()) TellOf(paid, MAIN_COLLECT_CARDS_BOOKS_PAID, kBooksFull, kNowFullText, books);
    return isFull ? OfferPrizes() : void();
  }
  Data().TryGrantBadgeAfterPick();
  pay(GetSkinRewardData(true));
  Es_Collection_Finish();
  // Read while the finished round is still the current one. The list paid also holds what the
  // books gave, so one window tells of it all.
  const int title = GetContentDictionaryID(CollectCardsContentType::FinishingTitle);
  BeginRound(GetCurrentRound() + 1);
  TellOf(paid, MAIN_COLLECT_CARDS_GIFT_BOX_REWARD, title, kGrandPrizeText);
  // Once the activity no longer runs, the new round isn't announced.
  if (IsRunning()) AnnounceRound();
}

}  // namespace cards

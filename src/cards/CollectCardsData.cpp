/*
 * Records which cards the player holds and works out from them how far books and album have come.
 * UpdateData takes in one card at a time, and gifts from AddCard pass through it too. Completion
 * isn't stored: it is counted from cardList on each call, with only the cards and books that the
 * current round allows, and it stays false until CollectCardConfigValidator has approved the
 * tables. ResetData empties the album for a round, and TryMigrateCollectCardsData adapts older
 * saves.
 */
#include "cards/CollectCardsData.h"

#include <algorithm>

#include "activities/missions/MissionType.h"
#include "cards/CollectCardsMgr.h"
#include "home/tabs/TabNews.h"
#include "player/User.h"

namespace cards {

using core::EventDispatcher;
using namespace CollectCardConfigExtend;
using namespace config::GameTable;

// ---------------------------------------------------------------- rounds

// Packs that wait stay: the round's own reward may be among them.
void CollectCardsData::ResetData(int loopNum, bool preservePendingRoundStart,
                                 bool preserveExistingDiamondGroups) {
  const int round = std::max(loopNum, 1);
  // This and the rare card below must be read before curLoopNum and the groups are overwritten. A
  // stored round of 0 doesn't equal 1, so the groups are then made anew.
  const bool keepsGroups =
      preserveExistingDiamondGroups && round == curLoopNum && IsDiamondCardGroupStateValid();
  const int rareCard = GetCurrentDiamondRareCardId();
  curLoopNum = round;
  diamondRuleOpenCount.Clear();
  diamondRuleGrantCount.Clear();
  if (!preservePendingRoundStart) pendingCollectCardsRoundStart = 0;
  if (!keepsGroups) {
    // The first round forgets the last rare card. Later ones hand it on to the new groups, and if
    // there is no current one, the card remembered from before stays.
    if (round == 1) {
      lastDiamondRareCardId = 0;
    } else if (rareCard > 0) {
      lastDiamondRareCardId = rareCard;
    }
    ResetDiamondCardGroups(lastDiamondRareCardId);
  }
  curCardNum = 0;
  curStarNum = 0;
  wonBadge = 0;
  cardList.Clear();
  UpdateCurCanExchangeStarBoxList();
  UpdateStarBoxInfo();
  // The round opens with a group of one card, which is to be new, and no doubles.
  gachaLimitData->newCardMax = 1;
  gachaLimitData->repeatedCardMax = 0;
  gachaLimitData->remainCount = 1;
  ResetSpecialCardList();
  alreadyCollectBook.Clear();
  newCardList.Clear();
  for (auto* count : {&totalSendCardNum, &totalReceiveCardNum, &totalGetCardNum, &usePackNumer}) *count = 0;
  // What follows belongs to the whole run of rounds, so it is cleared only in round 1; later
  // rounds keep the hour of bigger packs, the remote switch and the layers.
  if (round > 1) return;
  alreadyGetFirstXlPackList.Clear();
  for (auto* field : {&XLDayInWeek, &XLWeekNum, &XLDayConfigID}) *field = 0;
  XLEndTime = std::string();
  RemoteSwitchInit = false;
  RemoteSwitch = false;
  LayerList.Clear();
}

void CollectCardsData::TryMigrateCollectCardsData() {
  constexpr int CURRENT_MIGRATION_VERSION = 3, kFirstNewRound = 4;
  const int before = migrationVersion;
  if (before >= CURRENT_MIGRATION_VERSION) return;
  // Round() turns a stored 0 into 1, so the field holds a real round from here on.
  curLoopNum = Round();
  diamondRuleOpenCount.Clear();
  diamondRuleGrantCount.Clear();
  diamondCardGroupType.Clear();
  lastDiamondRareCardId = 0;
  // Only saves of version 0 or 1 get this: at version 1 in round 6 the pending round becomes 4,
  // while at version 2 it is left alone.
  if (before <= 1 && curLoopNum >= kFirstNewRound) pendingCollectCardsRoundStart = kFirstNewRound;
  migrationVersion = CURRENT_MIGRATION_VERSION;
}

// ---------------------------------------------------------------- cards

std::vector<int> CollectCardsData::Copies() const {
  // One place more than there are cards, so that an id is its own index; 0 stays unused. Ids
  // outside 1 to 144 are dropped, and several records of one card add up.
  std::vector<int> copies(TotalCardCount + 1);
  for (const CardDataModel& card : cardList) {
    if (card.cardID > 0 && card.cardID <= TotalCardCount) copies[size_t(card.cardID)] += card.cardNum;
  }
  return copies;
}

// Gives the stored record itself, so callers change the count in place; null when the card was
// never recorded.
static CardDataModel* FindCard(const storage::StorageList<CardDataModel>& list, int cardId) {
  for (CardDataModel& card : list) {
    if (card.cardID == cardId) return &card;
  }
  return nullptr;
}

void CollectCardsData::UpdateData(const PickCardResult& result, const std::string& fromWay, int packLv) {
  const CollectCardTableData* row = CollectCardTableAsset.Lookup(result.cardId);
  // An id without a row, such as the 0 of a draw that found nothing, changes no count and sends no
  // report.
  if (!row) return;
  // The caller decides whether the card is new, and must do so before this call, as the record is
  // added below. A double with StarLv 4 adds 4 stars and leaves curCardNum as it is.
  if (result.isNewCard) {
    ++curCardNum;
  } else {
    curStarNum += row->StarLv;
  }
  if (CardDataModel* card = FindCard(cardList, row->ID)) {
    ++card->cardNum;
  } else {
    const auto added = std::make_shared<CardDataModel>();
    added->cardID = row->ID;
    added->cardNum = 1;
    added->cardStar = row->StarLv;
    cardList.Add(added);
  }
  if (result.isNewCard && !newCardList.Contains(row->ID)) newCardList.Add(row->ID);
  CollectCardsMgr::Instance().Es_CollectionCardClaim(row->ID, fromWay, packLv);
  activities::MissionType::AddValue(activities::MissionType::GetCard, 1);
}

void CollectCardsData::AddCard(int cardID, int cardNum) {
  const CollectCardTableData* row = CollectCardTableAsset.Lookup(cardID);
  if (cardNum < 1 || !row || !CanGiftOrRequest(*row) || !IsAvailableInRound(*row, curLoopNum)) return;
  // HaveCard is asked again for each copy: of three copies of a missing card the first is new, and
  // the other two count as doubles and bring stars.
  for (int i = 0; i < cardNum; ++i) UpdateData({!HaveCard(cardID), cardID}, "FriendsTeam", 0);
  totalReceiveCardNum += cardNum;
  UpdateRedPoint(false);
}

void CollectCardsData::DeleteCard(int cardID) {
  CardDataModel* card = FindCard(cardList, cardID);
  // The last copy is never taken, so a card once held stays in the album.
  if (card && card->cardNum > 1) --card->cardNum;
}

int CollectCardsData::GetCardNumber(int cardId) const {
  const CardDataModel* card = FindCard(cardList, cardId);
  return card ? card->cardNum : 0;
}

int CollectCardsData::GetMaxCardNumber() const {
  // Without a table the plain album's size is given, not 0, which any number of cards would reach.
  if (CollectCardTableAsset.IsEmpty()) return BaseCardCount;
  return int(std::ranges::count_if(CollectCardTableAsset.Rows(),
                                   [&](const auto& card) { return IsAvailableInRound(card, curLoopNum); }));
}

int CollectCardsData::GetActiveCardNumber() const {
  int count = 0;
  for (const CardDataModel& card : cardList) {
    const CollectCardTableData* row = CollectCardTableAsset.Lookup(card.cardID.Get());
    // Adds one for each different card, however many doubles there are. Cards that have left the
    // table don't count, nor do diamonds in round 1.
    count += row && card.cardNum > 0 && IsAvailableInRound(*row, curLoopNum);
  }
  return count;
}

// ---------------------------------------------------------------- books

template <class Test>
static int CountCards(const CollectCardBookTableData& book, Test test) {
  return int(std::ranges::count_if(book.CardIDList, test));
}

int CollectCardsData::GetBookMaxCardNumber(const CollectCardBookTableData& book) const {
  return IsAvailableInRound(book, curLoopNum) ? int(book.CardIDList.size()) : 0;
}
int CollectCardsData::GetBookActiveCardNumber(const CollectCardBookTableData& book) const {
  if (!IsAvailableInRound(book, curLoopNum)) return 0;
  return CountCards(book, [this](int id) { return HaveCard(id); });
}
int CollectCardsData::GetBookUnGetCardNumber(int bookId) const {
  const CollectCardBookTableData* book = CollectCardBookTableAsset.Lookup(bookId);
  // An unknown book reports far more missing cards than any book holds, so it can't pass for a
  // full one.
  return book ? GetBookMaxCardNumber(*book) - GetBookActiveCardNumber(*book) : 999;
}
int CollectCardsData::GetBookNewActiveCardNumber(const CollectCardBookTableData& book) const {
  return CountCards(book, [this](int id) { return newCardList.Contains(id); });
}

bool CollectCardsData::IsBookComplete(const CollectCardBookTableData& book) const {
  const int all = GetBookMaxCardNumber(book);
  // A book that is empty or not open in this round has a maximum of 0, and without the test for it
  // 0 of 0 would count as complete.
  return CollectCardConfigValidator::IsValid() && all > 0 && GetBookActiveCardNumber(book) >= all;
}

bool CollectCardsData::IsComplete() const {
  return CollectCardConfigValidator::IsValid() && GetActiveCardNumber() >= GetMaxCardNumber();
}

bool CollectCardsData::CanClaimRoundReward() const {
  return IsComplete() && std::ranges::all_of(CollectCardBookTableAsset.Rows(), [this](const auto& book) {
           // Books that the round doesn't offer are passed over; otherwise the diamond book would
           // block the reward of round 1.
           return !IsAvailableInRound(book, curLoopNum) || alreadyCollectBook.Contains(book.ID);
         });
}

const CollectCardBookTableData* CollectCardsData::FindPendingBook() const {
  for (const CollectCardBookTableData& book : CollectCardBookTableAsset.Rows()) {
    // Gives one book at a time, in the table's order; the next comes up once this one's ID is in
    // alreadyCollectBook.
    if (!alreadyCollectBook.Contains(book.ID) && IsBookComplete(book)) return &book;
  }
  return nullptr;
}

// ---------------------------------------------------------------- what the player hasn't looked at

void CollectCardsData::TryDeleteNewCard(const std::vector<int>& cardIdList) {
  for (int id : cardIdList) newCardList.Remove(id);
}

void CollectCardsData::UpdateRedPoint(bool hasLooked) {
  UpdateCurCanExchangeStarBoxList();
  const bool isDue = HaveExchangeRed() || !newCardList.IsEmpty();
  // News switches the point on at once, but without news it is switched off only if the player has
  // looked; otherwise it keeps its state. The tabs are told in either case.
  if (isDue || hasLooked) redPoint = isDue;
  EventDispatcher::Notify(home::event::OnTabNews);
}

void CollectCardsData::TryGrantBadgeAfterPick() {
  const int badge = CollectCardsMgr::Instance().GetCurBadgeRewardID();
  // The album is counted as it stands now, so the last card must have gone through UpdateData
  // before this is called.
  if (badge < 1 || !IsComplete()) return;
  wonBadge = badge;
  player::User::Instance().AddNewBadge(badge);
}

}  // namespace cards

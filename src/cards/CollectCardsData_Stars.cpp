// Stars are no purse of their own: they are the doubles, counted, and who spends them gives doubles away.
#include <algorithm>

#include "cards/CollectCardsData.h"
#include "cards/M3CardMgr.h"
#include "core/utils/Random.h"

namespace cards {

using config::GameTable::CollectCardStarBoxTableAsset;

// Those that aren't promised to somebody.
static int DoublesOf(const CardDataModel& card) {
  return std::max(card.cardNum - 1 - M3CardMgr::CountPromised(card.cardID), 0);
}

void CollectCardsData::ReSetStarNum() {
  int stars = 0;
  for (const CardDataModel& card : cardList) stars += card.cardStar * DoublesOf(card);
  curStarNum = stars;
}

void CollectCardsData::UpdateCurCanExchangeStarBoxList() {
  ReSetStarNum();
  auto& boxes = starBoxInfo->CurCanExchangeList;
  boxes.Clear();
  for (const CollectCardStarBoxTableData& box : CollectCardStarBoxTableAsset.Rows()) {
    if (box.NeedStarNum <= curStarNum) boxes.Add(box.ID);
  }
}

bool CollectCardsData::HaveExchangeRed() const {
  return starBoxInfo->CurCanExchangeList.Count() > starBoxInfo->LastCanExchangeList.Count();
}

void CollectCardsData::UpdateStarBoxInfo() {
  StarBoxInfo& info = starBoxInfo;
  info.LastCanExchangeList.Clear();
  for (int id : info.CurCanExchangeList) info.LastCanExchangeList.Add(id);
}

// Of what the player has most of, the cheapest go first.
bool CollectCardsData::UpdateStarNum(int starNum) {
  ReSetStarNum();
  if (starNum < 1 || starNum > curStarNum) return false;
  struct Doubles {
    int id, copies, star;
  };
  std::vector<Doubles> left, spent;
  for (const CardDataModel& card : cardList) {
    if (DoublesOf(card) > 0) left.push_back({card.cardID, 1 + DoublesOf(card), card.cardStar});
  }
  int owed = starNum;
  while (owed > 0) {
    const auto next = std::ranges::min_element(left, {}, [](const Doubles& card) {
      return std::pair(card.copies > 1 ? -card.copies : 0, card.star);
    });
    spent.push_back(*next);
    owed -= next->star;
    --next->copies;
  }
  // What was paid too much comes back: cards that fit, then others of one star.
  int over = -owed;
  const auto giveBack = [&](auto fits) {
    const auto card = std::ranges::find_if(spent, fits);
    if (card == spent.end()) return false;
    over -= card->star;
    spent.erase(card);
    return true;
  };
  if (over > 0) giveBack([&](const Doubles& card) { return card.star == over; });
  while (over > 0 && giveBack([&](const Doubles& card) { return card.star <= over; })) {}
  for (const Doubles& card : spent) DeleteCard(card.id);
  std::vector<CardDataModel*> cheapest;
  for (CardDataModel& card : cardList) {
    if (card.cardStar == 1) cheapest.push_back(&card);
  }
  for (; over > 0 && !cheapest.empty(); --over) {
    ++cheapest[size_t(core::Utils::RandomRange(0, int(cheapest.size())))]->cardNum;
  }
  UpdateRedPoint(false);
  return true;
}

}  // namespace cards

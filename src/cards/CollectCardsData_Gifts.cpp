// How often the player gives cards, and asks for one: three gifts until eight in the morning, one request a day.
#include <algorithm>

#include "analytics/Report.h"
#include "cards/CollectCardsData.h"
#include "cards/CollectCardsMgr.h"
#include "core/time/TimeUtils.h"
#include "player/User.h"

namespace cards {

using core::DateTime;
using core::TimeUtils::DateTimeToTimestamp;
using player::User;

namespace {

constexpr int kRenewsAt = 8;  // o'clock

int64_t Now() { return DateTimeToTimestamp(User::Instance().AppTime); }
// A season already over counts as ending now, so this is never earlier than now.
int64_t EndOfSeason() { return Now() + int64_t(std::max(CollectCardsMgr::Instance().RemainTime(), 0.0)); }

int64_t NextRenewal() {
  const DateTime now = User::Instance().AppTime;
  const DateTime today = now.Date().AddSeconds(kRenewsAt * core::TimeUtils::Hour2Second);
  // At 07:59 this is eight today, at 08:00 sharp eight tomorrow; the season's end cuts it short.
  return std::min(DateTimeToTimestamp(now < today ? today : today.AddDays(1)), EndOfSeason());
}

}  // namespace

int CollectCardsData::GetCanSendCardNum() {
  // The count is cleared lazily, when it is asked for after the wait has run out.
  if (alreadySendCardNum > 0 && GetSendCardCoolDown() == 0) alreadySendCardNum = 0;
  return std::max(kMostGifts - alreadySendCardNum, 0);
}
int64_t CollectCardsData::GetSendCardCoolDown() const {
  return std::max<int64_t>(nextFreshSendCardTime - Now(), 0);
}
int64_t CollectCardsData::GetRequestCardCoolDown() const {
  return std::max<int64_t>(nextRequestCardTime - Now(), 0);
}

void CollectCardsData::SendCardSuccess(int cardId, const char* way) {
  // Called for its side effect: without it three gifts of yesterday would become four instead of
  // one, leaving none for today.
  GetCanSendCardNum();
  DeleteCard(cardId);
  ++alreadySendCardNum;
  ++totalSendCardNum;
  // The first gift of a period sets the renewal; later ones leave it alone, so giving more doesn't
  // lengthen the wait.
  if (nextFreshSendCardTime <= Now()) nextFreshSendCardTime = NextRenewal();
  UpdateRedPoint(false);
  CollectCardsMgr::Instance().EsCollectionCardSend(way);
  analytics::Report("Team_CardDonate_Success");
  core::EventDispatcher::Notify(event::SendCardSuccess);
  core::EventDispatcher::Notify(event::CollectCardsDataChanged);
}

void CollectCardsData::WaitSinceRequest(int64_t asked) {
  // A full day from the moment of asking, not until eight: asked at 15:00, free at 15:00 the next
  // day unless the season ends first.
  nextRequestCardTime = std::min<int64_t>(asked + core::TimeUtils::Day2Second, EndOfSeason());
}

void CollectCardsData::RequestCardSuccess(int cardId) {
  WaitSinceRequest(Now());
  analytics::Report("Team_CardRequest_Success", {{"page_name", "card_" + std::to_string(cardId)}});
}

}  // namespace cards

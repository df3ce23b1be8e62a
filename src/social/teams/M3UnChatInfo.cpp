/*
 * Keeps the list of a team's chat: finds messages, drops those that are over and puts new ones in
 * order. The rules for age and order stand in free functions above, and the methods apply them to
 * the list and save it. last_sort_time parts what has been sorted from what is new, so rows
 * already in place don't move.
 */
#include "social/teams/M3UnChatInfo.h"

#include <algorithm>

#include "cards/M3CardMgr.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/time/TimeUtils.h"

namespace social {
namespace {

// The first kind that fits decides. A request for lives ends when enough have helped, say 3 of 3,
// or when its time is up; one for a card ends with the first helper or its time; one for an
// activity has no time limit. Gifts go by their own deadline, not by age.
bool IsOver(const M3ChatInfo& message, int64_t now) {
  constexpr int64_t kMessageTime = 2592000;  // thirty days
  constexpr int kNoticeTime = 43200;         // half a day
  const int64_t age = now - message.time;
  if (message.Asks(HelpRequest::Lives)) {
    return int(message.user_id_helped.size()) >= message.max_num || age > M3UnChatInfo::LivesRequestTime;
  }
  if (message.Asks(HelpRequest::Card)) {
    return !message.user_id_helped.empty() || age > M3UnChatInfo::CardRequestTime;
  }
  if (message.Asks(HelpRequest::Activity)) return !message.user_id_helped.empty();
  if (message.IsGift()) return message.share_deadline < now;
  if (message.Is(M3MessageType::System_Notice) || message.Is(M3MessageType::Tip)) {
    using config::GlobalTableID::TeamSystemNotificationSeconds;
    return age > config::GameTable::GlobalConfigAsset.Param(TeamSystemNotificationSeconds, kNoticeTime);
  }
  return age > kMessageTime;
}

bool ComesBefore(const M3ChatInfo& a, const M3ChatInfo& b) {
  // Of the same second: somebody joins, and is welcomed.
  const auto isWelcome = [](const M3ChatInfo& m) { return m.payload.name == RichMessagePayload::Welcome; };
  // The priority is negated, so 5 comes first and 1, a gift not yet claimed, ends up last. Within
  // a priority the older message comes first.
  return std::tuple(-M3UnChatInfo::GetMessagePriority(a), a.time, isWelcome(a)) <
         std::tuple(-M3UnChatInfo::GetMessagePriority(b), b.time, isWelcome(b));
}

template <class Is>
M3ChatInfo* FindLast(std::vector<M3ChatInfo>& list, Is is) {
  // Searched from the end, so the latest match wins. The pointer leads into the vector and is good
  // only until messages are added, removed or sorted.
  const auto at = std::find_if(list.rbegin(), list.rend(), is);
  return at == list.rend() ? nullptr : &*at;
}

}  // namespace

void M3UnChatInfo::ClearChat() {
  clan_id = "";
  max_message_id = "";
  last_read_message_time = 0;
  // With 0 here, the messages of the next team all count as new and are sorted.
  last_sort_time = 0;
  totalLikes = 0;
  lastViewedLikes = 0;
  list->clear();
  list.Save();
  pending_card_thanks->clear();
  pending_card_thanks.Save();
}

M3ChatInfo* M3UnChatInfo::Find(const std::string& messageId) const {
  return FindLast(*list, [&](const M3ChatInfo& m) { return m.message_id == messageId; });
}
M3ChatInfo* M3UnChatInfo::FindRequest(const std::string& requestId) const {
  return FindLast(*list, [&](const M3ChatInfo& m) {
    // Without the check for an empty id, it would match any request that came without one.
    return m.Is(M3MessageType::Help) && !requestId.empty() && m.request_id == requestId;
  });
}
M3ChatInfo* M3UnChatInfo::FindGift(const std::string& shareId) const {
  return FindLast(*list, [&](const M3ChatInfo& m) { return m.IsGift() && m.share_id == shareId; });
}

void M3UnChatInfo::Remove(const std::function<bool(const M3ChatInfo&)>& which) {
  if (std::erase_if(*list, which) > 0) list.Save();
}

void M3UnChatInfo::DeleteAllTimeOutMessages(int64_t now) {
  Remove([now](const M3ChatInfo& message) { return IsOver(message, now); });
}

int M3UnChatInfo::GetMessagePriority(const M3ChatInfo& message) {
  // The checks run from the most pressing down, and the first that fits gives the number.
  if (message.Is(M3MessageType::Share) && !message.share_claimed && !message.IsOwn()) return 1;
  if (message.IsMilestone() && message.IsOwn()) return 2;
  const bool isThanks = message.payload.name == RichMessagePayload::CardThanks;
  if (isThanks && message.payload.target_user_id == OwnUserId()) return 3;
  return cards::M3CardMgr::Instance().CanHelp(message) ? 4 : 5;
}

void M3UnChatInfo::SortNewMessages() {
  // With a last time of 100, messages of 90, 120 and 110 and equal priority become 90, 110, 120:
  // the 90 is left alone and only the other two are sorted. An old message keeps its place even if
  // its priority has changed since.
  const auto isOld = [last = last_sort_time.Get()](const M3ChatInfo& m) { return m.time <= last; };
  const auto firstNew = std::stable_partition(list->begin(), list->end(), isOld);
  std::stable_sort(firstNew, list->end(), ComesBefore);
  list.Save();
  // This comes last, because once the time has moved on, the new messages would count as old and
  // stay unsorted.
  RefreshSortTime();
}

void M3UnChatInfo::RefreshSortTime() {
  // Starting from the present value keeps the mark from going back when the newest messages have
  // been removed.
  int64_t newest = last_sort_time;
  for (const M3ChatInfo& message : *list) newest = std::max(newest, message.time);
  if (newest != last_sort_time) last_sort_time = newest;
}

}  // namespace social

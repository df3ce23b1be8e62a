/*
 * Merges what the server lists into the stored chat, and keeps what the player writes in m_pending
 * until the server has it. Receive asks for what follows max_message_id; OnReceived merges the
 * answer, drops what is over and trims the list. A message that was sent leads to another Refresh,
 * and m_taken tells which pending ones that answer settles. The first answer of a connection also
 * asks for likes, and tips wait for the outcome.
 */
#include "social/teams/TeamChat.h"

#include <algorithm>
#include <set>

#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "cards/M3CardMgr.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Letters.h"
#include "home/tabs/TabNews.h"
#include "net/AskPatiently.h"
#include "player/User.h"
#include "social/TeamManager.h"
#include "social/teams/chat/ChatItem.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChatLikeData.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamMilestones.h"
#include "social/teams/TeamTips.h"
#include "social/WordFilter.h"

namespace social {

using core::EventDispatcher;
using engine::Json;
using net::GameServer;
using net::M3NetCode;
using player::User;

namespace {

// They change until they are over, and come with every answer: they don't say how far the chat was read.
bool IsStanding(const M3ChatInfo& message) { return message.Is(M3MessageType::Help) || message.IsGift(); }

// The server's copy of what is shown already.
bool IsCopyOf(const M3ChatInfo& sent, const M3ChatInfo& received) {
  // Ids can't be compared, as the pending message has only a temporary one; type, text and payload
  // have to do.
  return sent.message_type == received.message_type && received.IsOwn() && sent.content == received.content &&
         sent.payload.IsSame(received.payload);
}

}  // namespace

void TeamChat::Tell() {
  EventDispatcher::Notify(event::OnRefreshTeamChatList);
  EventDispatcher::Notify(home::event::OnTabNews);
}

void TeamChat::Clear() {
  m_pending.clear();
  m_taken.clear();
  m_isFirst = true;
  TeamTips::Instance().ClearDeferredToast();
  Tell();
}

// ---------------------------------------------------------------- what comes

void TeamChat::OnConnected() {
  assets::AssetManager::StartDownloadGroup("emoji");  // the faces that are typed there
  // The next answer counts as the first again, so likes are asked for anew and tips are held back
  // until then.
  m_isFirst = true;
  Refresh();
}

engine::Task<> TeamChat::Receive() {
  const M3UnChatInfo& chat = M3UnChatInfo::Instance();
  const M3UnionInfo& info = M3UnionInfo::Instance();
  if (!info.HasUnion()) co_return;
  // The last id of another team's chat means nothing to this one, so an empty one is sent.
  const std::string known = chat.clan_id == info.GetSelfUnionID() ? chat.max_message_id.Get() : "";
  const Json body = Json::Object{{"max_message_id", known}};
  // Copied before the wait: a message that the server takes while this question is under way may
  // be missing from the answer, and has to stay for the next one.
  const std::vector<std::string> taken = m_taken;
  const auto answer = co_await net::AskPatiently(M3NetCode::Union_ReceiveMessage, body);
  // m_taken is left alone here, so the next answer that succeeds settles those messages.
  if (!answer.IsOk()) co_return;
  OnReceived(answer.data);  // a copy takes the place of the one that was said first
  DropTaken(taken);
}

// A milestone that the team was told of earlier that day has no copy of its own.
void TeamChat::DropTaken(const std::vector<std::string>& messageIds) {
  for (const std::string& id : messageIds) {
    // One by one instead of clearing the list, which may have grown during the wait.
    std::erase(m_taken, id);
    const auto message = std::ranges::find(m_pending, id, &M3ChatInfo::message_id);
    // Its copy has come and Add has removed it already.
    if (message == m_pending.end()) continue;
    if (message->Is(M3MessageType::Rich_Message)) TeamMilestones::Instance().OnReceived(message->payload);
    m_pending.erase(message);
  }
  // OnReceived has told the listeners before these were gone, so they are told once more.
  if (!messageIds.empty()) Tell();
}

void TeamChat::OnReceived(const Json& data) {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  const M3UnionInfo& info = M3UnionInfo::Instance();
  const auto team = engine::ReadLoosely<std::string>(data["clan_id"]);
  if (!info.team->IsSameUnion(team)) return;  // of the one that was left
  const int64_t now = TeamNow();
  const bool isNewTeam = chat.clan_id != team;
  if (isNewTeam) {
    chat.ClearChat();
    chat.clan_id = team;
    chat.last_read_message_time = now;  // he may have read it on another phone
    m_isNewHere = true;
  }

  // Each message_list has to name all requests and gifts that still stand, since those it lacks
  // are removed below. The id is noted before Add, which takes the message over.
  std::set<std::string> standing;
  for (const Json& row : data["message_list"].Items()) {
    M3ChatInfo message = M3ChatInfo::From(row, now);
    if (message.message_id.empty()) continue;
    if (IsStanding(message)) standing.insert(message.message_id);
    Add(std::move(message));
  }
  // Requests and gifts that the server lists no more are over.
  std::erase_if(*chat.list, [&](const M3ChatInfo& m) {
    // Those with a local id are spared even when the answer lacks them.
    return IsStanding(m) && !standing.contains(m.message_id) && !TeamHelp::IsLocal(m.message_id);
  });
  // Done before the surplus is counted, so that expired messages don't push out others.
  chat.DeleteAllTimeOutMessages(now);
  // The server lists requests and gifts again as long as they stand: without them here they would be new each time.
  int tooMany = int(chat.list->size()) - M3UnChatInfo::MostMessages;
  // With 104 messages tooMany starts at 4, and the first four that are neither requests nor gifts
  // go. Standing ones end the condition early and don't use up the count; with a hundred or fewer
  // nothing goes.
  std::erase_if(*chat.list, [&](const M3ChatInfo& m) { return !IsStanding(m) && tooMany-- > 0; });
  if (isNewTeam) {  // he may be looking already
    chat.SortNewMessages();
    chat.last_sort_time = 0;  // else he comes later, and what is new by then is sorted with them
  }
  chat.list.Save();
  TeamHelp::Instance().OnChat(m_isFirst);
  cards::M3CardMgr::Instance().OnChat();
  // Cleared only after TeamHelp was told whether this is the first answer; the old value steers
  // what follows.
  const bool isFirst = std::exchange(m_isFirst, false);
  if (isFirst) {
    AskForLikes().Start();
    TeamMilestones::Instance().OnConnected();  // what the team has already isn't sent again
  }
  CountLikes();
  if (!isFirst) TeamTips::Instance().Flush();  // else once it is known what he has taken on another phone
  Tell();
}

// A message with a known id is updated in its place and causes no tip; a new one goes to the end
// of the list.
void TeamChat::Add(M3ChatInfo message) {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (message.Asks(HelpRequest::Lives)) {
    message.max_num = TeamHelp::GetRequestLivesMaxCount(message.user_id, message.max_num);
    // The time of the player's own request is kept with the user too.
    if (message.IsOwn()) User::Instance().TeamRequestRemainTime = int(message.time);
  }
  if (M3ChatInfo* known = chat.Find(message.message_id)) {
    // Likes and claims made here must not be undone by a row that doesn't know them yet: with 4
    // likes here and 3 in the row, it stays 4.
    message.likes_count = std::max(message.likes_count, known->likes_count);
    message.is_liked |= known->is_liked;
    message.share_claimed |= known->share_claimed;
    *known = std::move(message);
    return;
  }
  if (message.IsOwn()) {
    // Only the first match goes, so of two equal texts each copy settles one.
    const auto sent = std::ranges::find_if(m_pending, [&](const auto& m) { return IsCopyOf(m, message); });
    if (sent != m_pending.end()) m_pending.erase(sent);
    if (message.Is(M3MessageType::Rich_Message)) TeamMilestones::Instance().OnReceived(message.payload);
  }
  // The id is taken without comparing it, which relies on rows that come oldest first.
  if (!IsStanding(message)) chat.max_message_id = message.message_id;
  TeamTips::Instance().OnMessage(message);
  chat.list->push_back(std::move(message));
}

// ---------------------------------------------------------------- what the player says

M3ChatInfo& TeamChat::AddPending(const char* type) {
  // The reference that is returned holds only until m_pending changes again.
  M3ChatInfo& message = m_pending.emplace_back();
  message.message_type = type;
  // The first is temp_ready_msg1. Clear doesn't reset the number, so a late answer can't hit a
  // newer message by the same id.
  message.message_id = "temp_ready_msg" + std::to_string(++m_lastPending);
  message.time = TeamNow();
  message.user_id = OwnUserId();
  message.user_name = TeamManager::Instance().GetName();
  return message;
}

bool TeamChat::LeaveMessage(const std::string& text) {
  // Cut before it is filtered, so the limit applies to the letters as they were typed.
  const std::string fine = WordFilter::Replace(std::string(engine::FirstLetters(text, MaxMessageLength)));
  // The text is looked at first: blanks alone are refused without a toast about the connection.
  if (fine.find_first_not_of(" \n\t") == fine.npos || !CheckTeamConnection()) return false;
  M3ChatInfo& message = AddPending(M3MessageType::Clan_Msg);
  message.content = fine;
  SendAgain(message.message_id);
  return true;
}

void TeamChat::SendRichMessage(const RichMessagePayload& payload, const std::string& text) {
  M3ChatInfo& message = AddPending(M3MessageType::Rich_Message);
  message.payload = payload;
  message.content = text;
  SendAgain(message.message_id);
}

// The first attempt goes this way as well as each repeat. The message stays in m_pending and only
// loses its mark of failure while it is on the way.
void TeamChat::SendAgain(const std::string& messageId) {
  const auto message = std::ranges::find(m_pending, messageId, &M3ChatInfo::message_id);
  if (message == m_pending.end()) return;
  message->is_unsent = false;
  Json body = Json::Object{{"message", message->content}};
  if (message->Is(M3MessageType::Rich_Message)) {
    body.Set("message_type", M3MessageType::Rich_Message);
    body.Set("payload", message->payload.ToJson());
  }
  // Send gets the id and looks the message up again, because m_pending may have changed by the
  // time the answer comes.
  Send(messageId, std::move(body)).Start();
  Tell();
}

engine::Task<> TeamChat::Send(std::string messageId, Json body) {
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_LeaveMessage, std::move(body));
  if (answer.IsOk()) {
    analytics::Report("Team_Chat_Success");
    // Noted before Refresh, as Receive copies m_taken before it asks.
    m_taken.push_back(messageId);
    Refresh();
  } else if (const auto message = std::ranges::find(m_pending, messageId, &M3ChatInfo::message_id);
             message != m_pending.end()) {
    // It stays in the list with this mark, so SendAgain can find it.
    message->is_unsent = true;
    Tell();
  }
}

// ---------------------------------------------------------------- likes

bool TeamChat::Like(const std::string& messageId) {
  constexpr int kCoinsForLike = 2;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  M3ChatInfo* message = chat.Find(messageId);
  if (!message || message->is_liked || message->IsOwn() || !IsTeamConnected()) return false;
  // Shown and saved before the server answers; the mark also keeps a second tap from counting or
  // paying.
  message->is_liked = true;
  ++message->likes_count;
  chat.list.Save();
  // Asked before the like is counted: with 24 paid today this one is paid and makes 25, the next
  // finds 25 and brings nothing.
  const bool isPaid = !TeamChatLikeData::Instance().IsDailyLimitReached();
  if (isPaid) {
    TeamChatLikeData::Instance().AddLikeCount();
    User::Instance().AddGems(kCoinsForLike, core::CommonSourceAlias::TeamHelp, player::GainFrom::Reward);
  }
  const Json body = Json::Object{{"message_id", messageId}, {"reaction_type", "like"}};
  GameServer::AskUntilAnswered(M3NetCode::Union_SendReaction, body, {}).Start();  // it counts once
  Tell();
  return isPaid;
}

engine::Task<> TeamChat::AskForLikes() {
  const Json body = Json::Object{{"clan_id", M3UnionInfo::Instance().GetSelfUnionID()}};
  const auto answer = co_await net::AskPatiently(M3NetCode::Union_MessageReactionInfo, body);
  if (answer.IsOk()) {
    OnLikes(answer.data);
  } else {
    // Without the likes, too, the tips that were held back have to come out.
    TeamTips::Instance().Flush();
  }
}

void TeamChat::OnLikes(const Json& data) {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  for (const Json& row : data["reaction_info"].Items()) {
    M3ChatInfo* message = chat.Find(engine::ReadLoosely<std::string>(row["message_id"]));
    if (!message) continue;
    const bool isGift = message->IsGift();
    for (const Json& detail : row["reaction_detail"].Items()) {
      // A gift is counted by its claims, which go to num; other messages by their likes.
      if (detail["reaction_type"].AsString() != (isGift ? "claim" : "like")) continue;
      engine::ReadLoosely(detail["count"], isGift ? message->num : message->likes_count);
      const auto who = engine::ReadLoosely<std::vector<std::string>>(detail["user_ids"]);
      // Perhaps on another phone.
      if (std::ranges::find(who, OwnUserId()) != who.end())
        (isGift ? message->share_claimed : message->is_liked) = true;
      break;
    }
  }
  chat.list.Save();
  CountLikes();
  // Only after CountLikes, which otherwise would announce likes that are older than this phone's
  // chat.
  m_isNewHere = false;
  TeamTips::Instance().Flush();
  Tell();
}

// Those that were there before this phone knew the chat are no news.
void TeamChat::CountLikes() {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  int likes = 0;
  for (const M3ChatInfo& message : *chat.list) {
    // Claims of the player's gifts count like likes: a gift claimed 3 times and a message with 2
    // likes make 5.
    if (message.IsOwn()) likes += message.IsGift() ? message.num : message.likes_count;
  }
  if (likes == chat.totalLikes) return;
  // Only a rise gives a tip. When an own message leaves the list the total may fall, and the lower
  // number becomes the new measure.
  if (likes > chat.totalLikes && !chat.chat_only_mode && !m_isNewHere)
    TeamTips::Instance().Add(TeamTipType::Like);
  chat.totalLikes = likes;
  if (m_isNewHere) chat.lastViewedLikes = likes;
}

// ---------------------------------------------------------------- what is new

int TeamChat::NewChatMessageCount() const {
  const M3UnChatInfo& chat = M3UnChatInfo::Instance();
  return int(std::ranges::count_if(*chat.list, [&](const M3ChatInfo& m) {
    // A message as old as the mark itself is read, since MarkRead stores the time of the newest
    // one.
    return m.time > chat.last_read_message_time && !m.IsOwn() && !IsStanding(m) &&
           !(chat.chat_only_mode && m.IsMilestone()) && ChatKinds::All().IsShown(m);
  }));
}

void TeamChat::MarkRead() {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  chat.RefreshSortTime();  // it keeps its place
  // Starting from the stored mark keeps it from going back, even when the list is empty.
  int64_t newest = chat.last_read_message_time;
  for (const M3ChatInfo& message : *chat.list) newest = std::max(newest, message.time);
  if (newest == chat.last_read_message_time) return;
  chat.last_read_message_time = newest;
  EventDispatcher::Notify(home::event::OnTabNews);
}

}  // namespace social

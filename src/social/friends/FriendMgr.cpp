/*
 * Keeps the player's friends, the requests made to him and the players proposed to him. The three
 * lists are filled from the local database at login and replaced as the server's answers come in;
 * each is then stored again and announced by events. What the player does is checked first, then
 * sent in a task of its own, whose answer changes the lists. Beside them, m_asked holds the ids of
 * those he has asked himself.
 */
#include "social/friends/FriendMgr.h"

#include <algorithm>

#include "account/ThirdPartyLoginManager.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/utils/GameState.h"
#include "engine/base/Format.h"
#include "engine/base/LooseFields.h"
#include "engine/loop/Time.h"
#include "home/tabs/TabNews.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "net/AskPatiently.h"
#include "player/User.h"
#include "social/LeaderboardDBManager.h"
#include "social/OwnUserId.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {

using config::GameTable::GetStr;
using core::EventDispatcher;
using engine::Json;
using engine::Task;
using net::GameServer;
using net::M3NetCode;
using player::User;

namespace {

// Ids for GetStr. GetFriendStateDescId hands some of them out as plain numbers.
enum Text {
  AlreadyFriend = 21816,
  TooMany = 21826,
  AddAsFriend = 21828,
  Asked = 21829,
  IsSent = 21830,
  NobodyHasThisId = 21831,
  NoConnection = 21832,
  CommonFriends = 21835,
  MayLike = 21836,
  TeamMate = 21837,
  TryAgain = kTryAgainText,
  OtherHasTooMany = 917515
};
// The refusals that are told apart. Other codes end in the TryAgain text.
enum ServerReason { IsNobody = 20008, WasAskedAlready = 10203, IsFull = 10204 };

void Tell(Text text) { ui::UICtrlCommonToast::OpenInstead(GetStr(text)); }  // a refusal follows "on its way"
// Shows the toast itself, so callers just stop when it returns false.
bool IsOnlineOrSays() {
  const bool isOnline = GameServer::IsConnected() && core::Utils::IsNetworkState();
  if (!isOnline) Tell(NoConnection);
  return isOnline;
}

Json About(const std::string& id) { return Json::Object{{"user_id", OwnUserId()}, {"friend_user_id", id}}; }

// The friend_ fields are taken after Read, so they win over what it has set. Without a source both
// numbers stay -1, for which GetFriendRelationDesc has no text.
Stranger ReadStranger(const Json& row) {
  Stranger who;
  const auto take = [&row](std::string_view name, auto& value) {
    if (const Json* found = row.Find(name)) engine::ReadLoosely(*found, value);
  };
  who.Read(row);
  take("friend_icon", who.icon);
  take("friend_clan_name", who.clan_name);
  take("friend_clan_id", who.clan_id);
  take("friend_is_paid", who.is_paid);
  who.source_type = who.friends_num = -1;
  if (const Json* source = row.Find("source")) {
    if (const Json* type = source->Find("type")) engine::ReadLoosely(*type, who.source_type);
    if (const Json* number = source->Find("num")) engine::ReadLoosely(*number, who.friends_num);
  }
  return who;
}

// Each once, and as many as there may be. The rank is their place in the list.
template <class Row, class IsWanted>
std::vector<Row> ReadList(const Json& data, std::string_view name, size_t most, IsWanted isWanted) {
  std::vector<Row> rows;
  const Json* list = data.Find(name);
  // A missing list reads as an empty one, and the callers put that in place of what they had.
  if (!list || !list->IsArray()) return rows;
  for (const Json& item : list->Items()) {
    if (rows.size() == most) break;
    Row row = ReadStranger(item);
    const bool isKnown = std::ranges::count(rows, row.user_id, &Row::user_id) > 0;
    // Rows that are skipped take up neither a place nor a rank: of the ids A, A, B the ranks are 1
    // for A and 2 for B.
    if (row.user_id.empty() || isKnown || !isWanted(row)) continue;
    row.rank = int(rows.size()) + 1;
    rows.push_back(std::move(row));
  }
  return rows;
}

template <class Row>
bool Erase(std::vector<Row>& rows, const std::string& id) {
  return std::erase_if(rows, [&](const Row& row) { return row.user_id == id; }) > 0;
}

}  // namespace

FriendMgr::FriendMgr() {
  EventDispatcher::AddListener(net::event::gameserver_connect_success,
                               engine::On<&FriendMgr::AskForAll>(this));
  EventDispatcher::AddListener(account::event::OnUpdateChannelLoginState,
                               engine::On<&FriendMgr::AskForAll>(this));  // friends from there come along
  for (const auto& changed : {event::OnTeamJoinSuccess, event::OnBeQuitTeam})
    EventDispatcher::AddListener(changed, engine::On<&FriendMgr::OnTeamChanged>(this));
  // These two lists may also come unasked, and go through the same handlers as the answers to
  // AskForAll.
  GameServer::Listen(M3NetCode::Show_Friend_List, engine::On<&FriendMgr::OnFriends>(this));
  GameServer::Listen(M3NetCode::Request_Add_Friend_List, engine::On<&FriendMgr::OnRequests>(this));
}

// ---------------------------------------------------------------- it is kept

void FriendMgr::OnLogin() {
  // Has to come before Load, which fills only lists that are empty. Otherwise the rows from before
  // the login would stay.
  m_friends.clear();
  m_requests.clear();
  m_proposed.clear();
  m_asked.clear();
  Load().Start();
  if (GameServer::IsConnected()) AskForAll();
}

// An answer that has come meanwhile is newer.
Task<> FriendMgr::Load() {
  social::LeaderboardDBManager& kept = social::LeaderboardDBManager::Instance();
  auto friends = co_await kept.Load<db::SqlLeaderboardFriendData>();
  // Tested after the wait and not before it, because OnFriends may have filled the list in
  // between. The same goes for the two below.
  if (m_friends.empty()) m_friends = std::move(friends);
  auto requests = co_await kept.Load<db::SqlLeaderboardApplyAddFriendData>();
  if (m_requests.empty()) m_requests = std::move(requests);
  auto proposed = co_await kept.Load<db::SqlLeaderboardRecommendFriendData>();
  if (m_proposed.empty()) m_proposed = std::move(proposed);
}

// ---------------------------------------------------------------- what the server says

void FriendMgr::OnTeamChanged() { AskForProposed().Start(); }  // mates come first

static Task<> AskForList(M3NetCode list, Json own, std::function<void(const Json&)> take,
                         engine::CancelToken owner) {
  // A failed answer never reaches the handler, so the list stays as it is. The token lets
  // AskForAll drop a question that is still open.
  const GameServer::Answer answer = co_await GameServer::AskUntilAnswered(list, own, owner);
  if (answer.IsOk()) take(answer.data);
}

// Each by itself: one that the server can't answer holds up no other. What was asked before needs no answer any more.
void FriendMgr::AskForAll() {
  // Set when asking, not when answered, so AskAnew holds back even while the answers are still on
  // their way.
  m_askedAt = engine::Time::Real();
  m_lists.Cancel();
  // One more than the friends allowed, since the player's own row may be in the list, too.
  const Json own = Json::Object{{"user_id", OwnUserId()}, {"limit", std::to_string(MAX_FRIEND_NUM + 1)}};
  const std::pair<M3NetCode, void (FriendMgr::*)(const Json&)> lists[] = {
      {M3NetCode::Show_Friend_List, &FriendMgr::OnFriends},
      {M3NetCode::Request_Add_Friend_List, &FriendMgr::OnRequests}};
  for (const auto& [list, take] : lists)
    AskForList(list, own, std::bind_front(take, this), m_lists.Token()).Start();
  // Not under m_lists: it is asked once and isn't cancelled by the next round.
  AskForProposed().Start();
}

void FriendMgr::AskAnew() {
  constexpr double kBetween = 300;
  // Any AskForAll starts the wait anew, also one after a login or a reconnect, as they all set
  // m_askedAt.
  if (GameServer::IsConnected() && engine::Time::Real() - m_askedAt >= kBetween) AskForAll();
}

Task<> FriendMgr::AskForProposed() {
  const Json own = Json::Object{{"user_id", OwnUserId()}};
  const GameServer::Answer proposed = co_await GameServer::Ask(M3NetCode::Recommend_Friend_List, own);
  if (proposed.IsOk()) OnProposed(proposed.data);
}

void FriendMgr::OnFriends(const Json& data) {
  m_friends = ReadList<PlayerLeaderboardCellData>(data, "friend_list", MAX_FRIEND_NUM + 1,
                                                  [](const auto&) { return true; });
  // GetFriendList also sorts the rows and brings the player's own up to date, so that is what gets
  // stored below. Whoever is a friend now is no longer asked, asking or proposed.
  for (const PlayerLeaderboardCellData& each : GetFriendList()) {
    m_asked.erase(each.user_id);
    Forget(each.user_id);
  }
  social::LeaderboardDBManager::Instance().Store<db::SqlLeaderboardFriendData>(m_friends);
  EventDispatcher::Notify(event::OnFriendListChanged);
}

void FriendMgr::OnRequests(const Json& data) {
  // The old list is kept to find out who is new. With A and B before and B and C now, C sets the
  // mark; with only B now, the mark stays as it was.
  const std::vector<Stranger> before = std::exchange(
      m_requests, ReadList<Stranger>(data, "request_list", MAX_ADD_REQUEST_NUM,
                                     [this](const Stranger& who) { return !IsFriend(who.user_id); }));
  const bool hasNew = std::ranges::any_of(m_requests, [&](const Stranger& who) {
    return std::ranges::count(before, who.user_id, &Stranger::user_id) == 0;
  });
  social::LeaderboardDBManager::Instance().Store<db::SqlLeaderboardApplyAddFriendData>(m_requests);
  // Someone who asks by himself needn't be proposed as well.
  for (const Stranger& who : m_requests) Erase(m_proposed, who.user_id);
  if (hasNew) User::Instance().IsReadNewFriendAddRequest = true;  // the name lies: some are not read
  if (m_requests.empty()) ClearNewAddRequest();
  EventDispatcher::Notify(event::OnFriendRequestListChange);
  // The two events below are for new requests. If the list has become empty, ClearNewAddRequest
  // has already sent them where needed.
  if (!hasNew) return;
  EventDispatcher::Notify(event::OnFriendAddRequestChanged);
  EventDispatcher::Notify(home::event::OnTabNews);
}

void FriendMgr::OnProposed(const Json& data) {
  // Checks against the friends and requests known so far. The lists may arrive in any order, so
  // OnFriends and OnRequests clean the proposals again when they come later.
  m_proposed = ReadList<Stranger>(data, "friend_list", MAX_RECOMMEND_NUM, [this](const Stranger& who) {
    const bool hasAsked = std::ranges::count(m_requests, who.user_id, &Stranger::user_id) > 0;
    return who.user_id != OwnUserId() && !IsFriend(who.user_id) && !hasAsked;
  });
  social::LeaderboardDBManager::Instance().Store<db::SqlLeaderboardRecommendFriendData>(m_proposed);
  EventDispatcher::Notify(event::OnFriendRequestListChange);
}

// ---------------------------------------------------------------- what is known

// The player's own row follows him before the server does.
const std::vector<PlayerLeaderboardCellData>& FriendMgr::GetFriendList() {
  const auto own = std::ranges::find(m_friends, OwnUserId(), &PlayerLeaderboardCellData::user_id);
  if (own != m_friends.end()) {
    const M3UnionItem& team = *M3UnionInfo::Instance().team;
    own->main_level = User::Instance().MaxLevel;
    const level::InfiniteLevelsManager& endless = level::InfiniteLevelsManager::Instance();
    // While the endless levels are closed, the badge stays as the server gave it.
    if (endless.IsOpen()) own->infinite_badge = endless.Self().current_badge;
    own->clan_id = team.clan_id;
    own->clan_name = team.clan_name;
  }
  // The level decides and the badge only breaks ties: level 400 with badge 2 stands before 400
  // with badge 1, and both before 399 with badge 9.
  std::ranges::stable_sort(m_friends, std::greater(), [](const PlayerLeaderboardCellData& each) {
    return std::pair(each.main_level, each.infinite_badge);
  });
  for (size_t i = 0; i < m_friends.size(); ++i) m_friends[i].rank = int(i) + 1;
  // This is the list itself and no copy: the next answer or a removal changes it in the caller's
  // hands.
  return m_friends;
}

// The player's own row doesn't count, so the result can be held against MAX_FRIEND_NUM.
int FriendMgr::GetFriendCount() const {
  return int(std::ranges::count_if(m_friends, [](const auto& each) { return each.user_id != OwnUserId(); }));
}

bool FriendMgr::IsFriend(const std::string& id) const {
  // Without the first test the player would be his own friend, as his row is among the others.
  return id != OwnUserId() && std::ranges::count(m_friends, id, &PlayerLeaderboardCellData::user_id) > 0;
}

int FriendMgr::GetFriendStateDescId(const std::string& id) const {
  // Friendship goes first, so an id left in m_asked doesn't hide it.
  return IsFriend(id) ? AlreadyFriend : HasPendingAddRequest(id) ? Asked : AddAsFriend;
}

std::string FriendMgr::GetFriendRelationDesc(const Stranger& stranger) {
  switch (stranger.source_type) {
    case 0:
      return GetStr(MayLike);
    case 1:
      return engine::FormatText(GetStr(CommonFriends), stranger.friends_num);
    case 2:
      return GetStr(TeamMate);
    default:
      return {};
  }
}

bool FriendMgr::HasNewAddRequest() const { return User::Instance().IsReadNewFriendAddRequest; }

void FriendMgr::ClearNewAddRequest() {
  // Stops here when there is no mark, so callers may clear freely without sending events for
  // nothing.
  if (!HasNewAddRequest()) return;
  User::Instance().IsReadNewFriendAddRequest = false;
  EventDispatcher::Notify(event::OnFriendAddRequestChanged);
  EventDispatcher::Notify(home::event::OnTabNews);
}

void FriendMgr::Forget(const std::string& id) {
  // Two separate calls, as joining them with || would skip the second list whenever the first had
  // the id. Friends and m_asked are left alone.
  const bool hasAsked = Erase(m_requests, id), wasProposed = Erase(m_proposed, id);
  if (hasAsked)
    social::LeaderboardDBManager::Instance().Store<db::SqlLeaderboardApplyAddFriendData>(m_requests);
  if (wasProposed)
    social::LeaderboardDBManager::Instance().Store<db::SqlLeaderboardRecommendFriendData>(m_proposed);
  // With the last request gone there is nothing left to be marked as new.
  if (hasAsked && m_requests.empty()) ClearNewAddRequest();
  if (hasAsked || wasProposed) EventDispatcher::Notify(event::OnFriendRequestListChange);
}

// ---------------------------------------------------------------- what the player does

bool FriendMgr::SendRequestAddFriend(const std::string& id, const char* addBy) {
  // True only means that the request is on its way. How it ended is told by OnFriendAdd, which Add
  // sends after a failure, too.
  if (!IsOnlineOrSays()) return false;
  if (GetFriendCount() >= MAX_FRIEND_NUM) return Tell(TooMany), false;
  Tell(IsSent);
  analytics::Report("Friends_Add", {{"friends_from", addBy}, {"friend_id", id}});
  Add(id).Start();
  return true;
}

// Takes the id by value, because the task goes on after the caller's string may be gone. Reply,
// Remove and the search do the same.
Task<> FriendMgr::Add(std::string id) {
  Json body = About(id);
  body.Set("from", "");
  const GameServer::Answer answer = co_await net::AskPatiently(M3NetCode::Send_Add_Friend_Request, body);
  // Having been asked already counts as success, since the request is with the other player either
  // way.
  if (!answer.IsOk() && answer.code != WasAskedAlready) {
    Tell(answer.code == IsFull ? TooMany : TryAgain);
    co_return EventDispatcher::Notify(event::OnFriendAdd);
  }
  if (!IsFriend(id)) m_asked.insert(id);  // unless he had asked, too
  RemoveRecommendList(id);
  EventDispatcher::Notify(event::OnFriendAdd);
}

bool FriendMgr::SendRequestReplyAddFriend(const std::string& id, bool isAccepted) {
  if (!IsOnlineOrSays()) return false;
  // Only accepting needs a free place; a refusal goes through with a full list.
  if (isAccepted && GetFriendCount() >= MAX_FRIEND_NUM) return Tell(TooMany), false;
  analytics::Report(isAccepted ? "Friends_Request_Agree" : "Friends_Request_Refuse", {{"friend_id", id}});
  Reply(id, isAccepted).Start();
  return true;
}

// Whoever isn't answered stays in the list.
Task<> FriendMgr::Reply(std::string id, bool isAccepted) {
  Json body = About(id);
  body.Set("reply_status", isAccepted ? 1 : 2);
  const GameServer::Answer answer = co_await net::AskPatiently(M3NetCode::Reply_Add_Friend_Request, body);
  if (!answer.IsOk()) {
    // The player's own places were checked before sending, so a full list is taken to be the other
    // one's.
    Tell(answer.code == IsFull ? OtherHasTooMany : TryAgain);
    // Nothing has changed in the list, but whoever shows it learns that the reply is over.
    co_return EventDispatcher::Notify(event::OnFriendRequestListChange);
  }
  if (isAccepted)
    analytics::Report("Friends_Add_Success", {{"friends_from", AddBySuggest}, {"friend_id", id}});
  Forget(id);
  // Forget only takes the request away. The new friend enters m_friends with the server's next
  // list.
  if (isAccepted) AskForAll();
}

bool FriendMgr::SendRequestRemoveFriend(const std::string& id) {
  if (!IsOnlineOrSays()) return false;
  Remove(id).Start();
  return true;
}

// Also when the other one has ended it before.
Task<> FriendMgr::Remove(std::string id) {
  const GameServer::Answer answer = co_await net::AskPatiently(M3NetCode::Romove_Friend, About(id));
  // Only a missing answer stops here; a refusal passes as done. Should the server still have the
  // friend, the list asked for below brings him back.
  if (answer.IsMissing()) co_return Tell(TryAgain);
  m_asked.erase(id);
  // Not stored here: OnFriends does that when the new list arrives.
  if (Erase(m_friends, id)) EventDispatcher::Notify(event::OnFriendListChanged);
  AskForAll();
}

void FriendMgr::RemoveRecommendList(const std::string& id) {
  // Without a row to remove, nothing is written and nobody is notified.
  if (!Erase(m_proposed, id)) return;
  social::LeaderboardDBManager::Instance().Store<db::SqlLeaderboardRecommendFriendData>(m_proposed);
  EventDispatcher::Notify(event::OnFriendRequestListChange);
}

Task<std::optional<Stranger>> FriendMgr::SendRequestSearchFriend(std::string id, engine::CancelToken owner) {
  // Every way to fail shows its toast and reports here, so an empty result needs no further
  // message from the caller.
  if (!IsOnlineOrSays()) {
    analytics::Report("Friends_Search", {{"search_result", "net error"}});
    co_return std::nullopt;
  }
  const GameServer::Answer answer = co_await GameServer::Ask(M3NetCode::Search_Friend, About(id), owner);
  if (!answer.IsOk()) {
    Tell(answer.code == IsNobody ? NobodyHasThisId : TryAgain);
    analytics::Report("Friends_Search",
                      {{"search_result", answer.code == IsNobody ? "wrong id" : "net error"}});
    co_return std::nullopt;
  }
  analytics::Report("Friends_Search", {{"search_result", "find out"}});
  // This answer is the latest word on whether a request is open, so m_asked follows it both ways.
  // A missing field counts as no.
  const Json* isAsked = answer.data.Find("is_requested");
  if (isAsked && isAsked->AsBool()) {
    m_asked.insert(id);
  } else {
    m_asked.erase(id);  // he has refused, and may be asked again
  }
  co_return ReadStranger(answer.data);
}

}  // namespace social

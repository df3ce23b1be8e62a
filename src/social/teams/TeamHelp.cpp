/*
 * Keeps the books on lives that team members send each other. An answer to the player's request
 * passes through OnReplies into the list stored as text in User::TeamFreeLives, leaves it for the
 * saved taken list, and is dropped there when Acknowledge has heard from the server. Help that the
 * player gives goes from HelpLives to Answer, which notes the id in helping before sending; Pay
 * removes it again and gives the coins. Because both lists are saved, OnConnected and OnChat can
 * finish what a lost connection broke off.
 */
#include "social/teams/TeamHelp.h"

#include <algorithm>

#include "account/gamecenter/OrvixGameCenter.h"
#include "analytics/Report.h"
#include "core/Call.h"
#include "core/names/CommonSourceAlias.h"
#include "core/ProtobufHelper.h"
#include "core/utils/Random.h"
#include "home/tabs/TabNews.h"
#include "net/AskPatiently.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "rewards/ServerGifts.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembers.h"
#include "social/WordFilter.h"

namespace social {

using core::EventDispatcher;
using core::ProtobufHelper::DeserializeFromString;
using engine::Json;
using net::GameServer;
using net::M3NetCode;
using player::User;

namespace {

constexpr int kUsualLives = 5, kSeasonLives = 8;
constexpr int kWaitText = 21007;

// What the server hasn't confirmed yet.
struct TeamHelpData : storage::StorageModule<TeamHelpData> {
  static constexpr auto ModuleKey = "TeamHelpData";
  storage::StorageList<std::string> taken{this, "taken", 0};      // answers whose life the player has
  storage::StorageList<std::string> helping{this, "helping", 0};  // requests answered, and not paid
  storage::StorageField<int64_t> greeted{this, "greeted", 0};     // when simulated members did so last
};

// Earlier versions wrote "name,id;name,id;".
std::vector<FreeTeamLive> ReadPlainLives(std::string_view text) {
  std::vector<FreeTeamLive> lives;
  for (size_t end; (end = text.find(';')) != text.npos; text.remove_prefix(end + 1)) {
    const std::string_view each = text.substr(0, end);
    // The last comma divides, so a name may hold commas itself: "Ann,Lee,77" gives the name
    // "Ann,Lee" and the answer "77". An entry without a comma is skipped.
    const size_t comma = each.rfind(',');
    if (comma == each.npos) continue;
    lives.push_back({std::string(each.substr(0, comma)), std::string(each.substr(comma + 1))});
  }
  return lives;
}

int MostFreeLives() { return User::CapOfLife() > kUsualLives ? 18 : 15; }

std::vector<FreeTeamLive> LivesOf(const Game::Proto::ConfServerFreeTeamLiveList& record) {
  std::vector<FreeTeamLive> lives;
  for (const auto& live : record.list()) lives.push_back({live.livefrom(), live.replyid()});
  return lives;
}

Game::Proto::ConfServerFreeTeamLiveList RecordOf(const std::vector<FreeTeamLive>& lives) {
  Game::Proto::ConfServerFreeTeamLiveList record;
  for (const FreeTeamLive& live : lives) {
    auto* each = record.add_list();
    each->set_livefrom(live.liveFrom);
    each->set_replyid(live.replyId);
  }
  return record;
}

void TellTab() { EventDispatcher::Notify(home::event::OnTabNews); }

}  // namespace

// ---------------------------------------------------------------- lives that others have sent

std::vector<FreeTeamLive> TeamHelp::FreeLives() const {
  const std::string& text = User::Instance().TeamFreeLives;
  // A comma or semicolon marks the plain format, which has to be tested before the text is decoded
  // as a record. The next Keep writes such a list as a record.
  if (text.find_first_of(",;") != text.npos) return ReadPlainLives(text);
  try {
    return LivesOf(DeserializeFromString<Game::Proto::ConfServerFreeTeamLiveList>(text));
  } catch (const std::exception&) {
    return {};  // what can't be read comes again from the server
  }
}

void TeamHelp::Fill(Game::Proto::ConfServerFreeTeamLiveList& record) const { record = RecordOf(FreeLives()); }
void TeamHelp::Take(const Game::Proto::ConfServerFreeTeamLiveList& record) { Keep(LivesOf(record)); }

// Replaces the whole list. Callers read FreeLives, change the copy and hand it back with no
// co_await in between, or a change made meanwhile would be lost.
void TeamHelp::Keep(const std::vector<FreeTeamLive>& lives) {
  User::Instance().TeamFreeLives =
      lives.empty() ? "" : core::ProtobufHelper::SerializeToString(RecordOf(lives));
  EventDispatcher::Notify(event::OnRefreshTabLife);
  TellTab();
}

void TeamHelp::TakeFreeLives(int count) {
  // The size is read anew in each round, as the removal rewrites the list. Of three lives, a count
  // of 2 removes index 2, then 1, and the oldest stays. An empty list gives index -1, which is
  // ignored.
  for (; count > 0; --count) RemoveFreeLiveByIndex(int(FreeLives().size()) - 1);
}

void TeamHelp::RemoveFreeLiveByIndex(int index) {
  std::vector<FreeTeamLive> lives = FreeLives();
  if (index < 0 || index >= int(lives.size())) return;
  // OnReplies looks for an id in taken and in the list. If it were in neither, the same life would
  // come again the next time the server tells of it.
  TeamHelpData::Instance().taken.Add(lives[size_t(index)].replyId);
  lives.erase(lives.begin() + index);
  Keep(lives);
  Acknowledge().Start();
}

// The server tells of an answer until it was acknowledged.
void TeamHelp::OnReplies(const Json& data) {
  const auto& taken = TeamHelpData::Instance().taken;
  std::vector<FreeTeamLive> lives = FreeLives();
  const size_t before = lives.size();
  for (const Json& row : data["reply_list"].Items()) {
    const auto reply = engine::ReadLoosely<std::string>(row["reply_id"]);
    const auto type = engine::ReadLoosely<int>(row["request_type"]);
    const bool isKnown =
        taken.Contains(reply) || std::ranges::find(lives, reply, &FreeTeamLive::replyId) != lives.end();
    if (reply.empty() || isKnown || type > int(HelpRequest::Lives)) continue;
    if (int(lives.size()) < MostFreeLives()) {
      const auto name = engine::ReadLoosely<std::string>(row["user_name"]);
      lives.push_back({engine::CutText(name, kLongestName), reply});
    } else {
      // The life is given up, but its id must still be acknowledged, or the server would go on
      // telling of it.
      TeamHelpData::Instance().taken.Add(reply);  // there is no room for it
    }
  }
  if (lives.size() != before) Keep(lives);
  Acknowledge().Start();
}

engine::Task<> TeamHelp::Acknowledge() {
  // One loop at a time. It looks at taken again after each answer, so it also sends ids that were
  // added while it waited.
  if (m_isAcknowledging) co_return;
  m_isAcknowledging = true;
  auto& taken = TeamHelpData::Instance().taken;
  while (!taken.IsEmpty()) {
    // A copy, because the list can change during the wait; for the same reason the id is removed
    // by value and not by position.
    const std::string reply = taken[0];
    const Json body = Json::Object{{"reply_id", reply}};
    const auto answer = co_await GameServer::Ask(M3NetCode::Union_ReceiveReplyMessage, body);
    // Just a missing answer keeps the id for later. A refusal removes it like a success, or the
    // loop would ask for the same id without end.
    if (answer.IsMissing()) break;  // with the next connection
    taken.Remove(reply);
  }
  m_isAcknowledging = false;
}

void TeamHelp::OnConnected() {
  AskForReplies().Start();
  Acknowledge().Start();
}

engine::Task<> TeamHelp::AskForReplies() {
  const auto answer =
      co_await GameServer::AskWhileConnected(M3NetCode::Union_ReplyListMessage, Json::Object());
  if (answer.IsOk()) OnReplies(answer.data);
}

// ---------------------------------------------------------------- asking

int64_t TeamHelp::RequestRemainTime() const {
  // TeamRequestRemainTime holds the time of the last request, not a remainder. m_askedAt stands in
  // for it while a request is under way.
  const int64_t last = std::max<int64_t>(User::Instance().TeamRequestRemainTime, m_askedAt);
  // Asked 400 seconds ago leaves 14000. If the last request lies 500 seconds ahead of TeamNow, the
  // sum is 14900, and min holds it to 14400.
  return std::min(last + REQUEST_SPAN_TIME - TeamNow(), REQUEST_SPAN_TIME);
}

bool TeamHelp::RequestLives() {
  constexpr size_t kEnoughLives = 10;
  constexpr int kTakeThemFirstText = 21006;
  if (!CheckTeamConnection()) return false;
  if (FreeLives().size() > kEnoughLives) return TellTeamPlayer(kTakeThemFirstText), false;
  if (RequestRemainTime() > 0) return TellTeamPlayer(kWaitText), false;
  analytics::Report("Team_LivesRequest_Button_Click");
  Request().Start();
  return true;
}

// The wait begins at once, and is kept when the server agrees. Who has asked on another phone waits since then.
engine::Task<> TeamHelp::Request() {
  // Set before the wait, so that a second tap finds RequestRemainTime above 0.
  m_askedAt = TeamNow();
  TellTab();
  const Json body = Json::Object{{"request_type", int(HelpRequest::Lives)}, {"content", ""}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_RequestMessage, body);
  // Cleared whatever the answer is. No co_await lies between this and saving the time, so the
  // countdown has no gap on success.
  const int64_t askedAt = std::exchange(m_askedAt, 0);
  if (answer.IsOk() && engine::ReadLoosely<int>(answer.data["status"]) == 0) {
    User::Instance().TeamRequestRemainTime = int(askedAt);
    analytics::Report("Team_LivesRequest_Success");
  } else {
    const int asked = engine::ReadLoosely<int>(answer.data["request_time"]);  // not every server tells it
    if (asked > 0) User::Instance().TeamRequestRemainTime = asked;
    TellTab();
    // An OK answer that gets here was refused by its status, hence the text about waiting. For
    // kNone nothing is said, as the outcome isn't known.
    if (answer.code != GameServer::Answer::kNone) TellTeamPlayer(answer.IsOk() ? kWaitText : kTryAgainText);
  }
  TeamChat::Instance().Refresh();  // it tells whether the request stands, should the answer have been lost
}

int TeamHelp::GetRequestLivesMaxCount(const std::string& userId, int serverCount) {
  if (userId == OwnUserId()) return std::max(User::CapOfLife(), serverCount);
  // The server's count can raise the number but not lower it: for a season VIP, 5 from the server
  // gives 8, and 10 gives 10.
  return std::max(TeamMembers::Instance().IsSeasonVip(userId) ? kSeasonLives : kUsualLives, serverCount);
}

// ---------------------------------------------------------------- helping

bool TeamHelp::CanHelp(const M3ChatInfo& request) const {
  // The last condition closes a request while the player's answer is under way, before the chat
  // names him as a helper. That also stops a second tap.
  return request.Asks(HelpRequest::Lives) && !request.IsOwn() && !request.IsHelpedBy(OwnUserId()) &&
         int(request.user_id_helped.size()) < request.max_num &&
         TeamNow() - request.time <= M3UnChatInfo::LivesRequestTime &&
         !TeamHelpData::Instance().helping.Contains(request.request_id);
}

int TeamHelp::HelpLiveCount() const {
  return int(std::ranges::count_if(*M3UnChatInfo::Instance().list,
                                   [this](const M3ChatInfo& message) { return CanHelp(message); }));
}

void TeamHelp::HelpLives(const M3ChatInfo& request) {
  if (!CheckTeamConnection() || !CanHelp(request)) return;
  analytics::Report("Team_LivesHelp_Button_Click");
  Answer(request.request_id).Start();
}

engine::Task<> TeamHelp::Answer(std::string requestId) {
  constexpr int kGoneText = 917302;
  auto& helping = TeamHelpData::Instance().helping;
  // Also runs from OnChat for an id that is already noted. Noting it before sending leaves a trace
  // if the answer gets lost.
  if (!helping.Contains(requestId)) helping.Add(requestId);
  TeamChat::Tell();
  if (IsLocal(requestId)) co_return Pay(requestId), TeamChat::Tell();
  const Json body = Json::Object{{"request_id", requestId}, {"request_type", int(HelpRequest::Lives)}};
  const auto answer = co_await net::AskPatiently(M3NetCode::Union_ReplyMessage, body);
  if (answer.IsMissing()) co_return;  // the chat will tell
  if (answer.IsOk()) {
    Pay(requestId);
  } else if (helping.Remove(requestId)) {
    M3UnChatInfo::Instance().Remove([&](const M3ChatInfo& m) { return m.request_id == requestId; });
    TellTeamPlayer(kGoneText);
  }
  TeamChat::Tell();
}

// Once for each request: it leaves the list with the coins.
void TeamHelp::Pay(const std::string& requestId) {
  // Answer and OnChat can both get here for one request. Remove is true just for the first, so
  // this check must stay ahead of the coins.
  if (!TeamHelpData::Instance().helping.Remove(requestId)) return;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (M3ChatInfo* request = chat.FindRequest(requestId)) {
    request->AddHelper(OwnUserId());
    chat.list.Save();
  }
  auto& known = rewards::ServerGifts::Instance();
  if (known.Has(core::CommonSourceAlias::TeamHelp, requestId)) return;  // from his other phone
  User& user = User::Instance();
  const rewards::RewardList coins{{boosters::BoostProductId::Coin, CoinsForHelp}};
  user.AddGems(CoinsForHelp, core::CommonSourceAlias::TeamHelp, player::GainFrom::Reward);
  if (!IsLocal(requestId)) known.Keep({core::CommonSourceAlias::TeamHelp, requestId, coins});
  ++user.GuildHelpTimes;
  core::Call<&account::OrvixGameCenter::AddGuildHelp>(1);
  TeamMembers::Instance().OnHelped();
  EventDispatcher::Notify(event::OnTeamReward, requestId, coins);
}

void TeamHelp::OnChat(bool isFirst) {
  auto& helping = TeamHelpData::Instance().helping;
  // Walks a copy, because Pay removes ids from helping.
  for (const std::string& requestId : std::vector<std::string>(helping.List())) {
    const M3ChatInfo* request = M3UnChatInfo::Instance().FindRequest(requestId);
    if (request && request->IsHelpedBy(OwnUserId())) {
      Pay(requestId);
    } else if (isFirst) {
      // Later in a connection an Answer may still be waiting for this id, so it is sent again with
      // the first chat only. A request that the chat no longer has is sent too, and a refusal then
      // clears it from helping.
      Answer(requestId).Start();
    }
  }
}

// Once a day, whatever teams the player joins: to answer is worth coins.
engine::Task<> TeamHelp::Greet() {
  constexpr int64_t kDay = 86400;
  auto& greeted = TeamHelpData::Instance().greeted;
  if (TeamNow() - greeted < kDay) co_return;
  constexpr size_t kMost = 3;
  constexpr float kLongestWait = 30;
  const auto isKnown = [] {  // and the chat is the new team's: the old one's goes with all that is in it
    return !TeamMembers::Instance().List().empty() &&
           M3UnChatInfo::Instance().clan_id == M3UnionInfo::Instance().GetSelfUnionID();
  };
  // Giving up leaves greeted as it was, so the next join tries again.
  if (!co_await engine::Until(isKnown, kLongestWait)) co_return;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  // These point into the member list, which a reload replaces: there must be no co_await from here
  // to the end of the loop that uses them.
  std::vector<const M3UnionMember*> robots;
  for (const M3UnionMember& member : TeamMembers::Instance().List()) {
    const auto asks = [&](const M3ChatInfo& m) {
      return m.Is(M3MessageType::Help) && m.user_id == member.user_id;
    };
    if (member.IsRobot() && std::ranges::none_of(*chat.list, asks)) robots.push_back(&member);
  }
  // A team without a suitable robot doesn't use up the day.
  if (!robots.empty()) greeted = TeamNow();
  for (size_t i = 0; i < kMost && !robots.empty(); ++i) {
    // The upper bound has to be exclusive, or the iterator could be the end. Erasing the pick
    // keeps a robot from asking twice.
    const auto at = robots.begin() + core::Utils::RandomRange(0, int(robots.size()));
    const M3UnionMember& robot = **at;
    robots.erase(at);
    M3ChatInfo& message = chat.list->emplace_back();
    message.message_type = M3MessageType::Help;
    message.message_id = message.request_id = "local-help-" + robot.user_id + "-" + std::to_string(TeamNow());
    message.request_type = int(HelpRequest::Lives);
    message.time = TeamNow();
    message.user_id = robot.user_id, message.user_name = robot.user_name;
    message.max_num = robot.is_season_vip ? kSeasonLives : kUsualLives;
    // At most max_num - 1 made-up helpers, so that CanHelp finds room: with max_num 5 there are no
    // more than 4.
    message.user_id_helped.resize(size_t(core::Utils::RandomRange(0, message.max_num - 1)),
                                  "user_id_" + std::to_string(i));
  }
  chat.list.Save();
  TeamChat::Tell();
}

}  // namespace social

/*
 * Takes the player into and out of teams and keeps the phone's idea of his team in step with the
 * server's. Join, CreateUnion and Quit exclude each other through m_isBusy; while it is up,
 * answers and notices about the team are dropped, and the end of Busy asks for the state anew.
 * Enter and OnQuit clear members and chat, so that nothing of the old team is left.
 * AskForSelfUnion compares the server's word with what is stored and settles a founding whose
 * answer was lost, using the saved purchase.
 */
#include "social/teams/TeamMembership.h"

#include <algorithm>

#include "analytics/Report.h"
#include "cards/CollectCardsData.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/base/LooseFields.h"
#include "experiments/VXEventMgr.h"
#include "home/HomepageManager.h"
#include "home/UICtrlTab.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "social/teams/M3ChatInfo.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamFinder.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamReports.h"
#include "social/WordFilter.h"
#include "storage/StorageManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {

using core::EventDispatcher;
using engine::Json;
using engine::On;
using engine::ReadLoosely;
using net::GameServer;
using net::M3NetCode;
using player::User;

namespace {

constexpr const char* kGroupProperty = "group_tag";  // by which experiments choose teams
constexpr int kNoTeam = 10020;                       // the server's answer to who has none
constexpr int kFullText = 21015, kClosedText = 21054;

// For as long as one thing is done with the player's team. What was told of it meanwhile is asked for then.
struct Busy {
  explicit Busy(bool& flag) : flag(flag) { flag = true; }
  ~Busy() {
    // Lowered before the refresh, because AskForSelfUnion drops its answer while the flag is up.
    flag = false;
    TeamMembership::Instance().RefreshSelfUnion();
  }
  Busy(const Busy&) = delete;
  bool& flag;
};

}  // namespace

// ---------------------------------------------------------------- joining

bool TeamMembership::WouldTake(const M3UnionItem& team) const {
  const bool isFull = team.members >= team.num;
  const bool isClosed = team.open == M3UnionItem::Closed, isAbove = team.level > User::Instance().MaxLevel;
  if (!isFull && !isClosed && !isAbove) return true;
  // Several reasons may hold, but one is reported: full goes before closed, and closed before
  // level. A team whose level is too high shows the text of a closed one; an equal level passes.
  ReportTeamNotJoined(isFull ? "team_full" : isClosed ? "team_close" : "under_level");
  TellTeamPlayer(isFull ? kFullText : kClosedText);
  EventDispatcher::Notify(event::OnTeamJoinRefused);
  return false;
}

// Nobody can answer them any more: his next team may be asked at once.
static void EndUnansweredRequests() {
  for (const M3ChatInfo& message : *M3UnChatInfo::Instance().list) {
    // A request that got at least one answer keeps its wait. For the others, a last request at 0
    // makes RequestRemainTime negative, so asking is free.
    if (!message.IsOwn() || !message.user_id_helped.empty()) continue;
    const int64_t age = TeamNow() - message.time;
    if (message.Asks(HelpRequest::Lives) && age < M3UnChatInfo::LivesRequestTime)
      User::Instance().TeamRequestRemainTime = 0;
    if (message.Asks(HelpRequest::Card) && age < M3UnChatInfo::CardRequestTime)
      cards::CollectCardsData::Instance().nextRequestCardTime = 0;
  }
}

// Nothing of another team's stays, nor what was written for it.
static void Enter(const M3UnionItem& team) {
  // Reads the chat's list, so it must run before the chat is cleared.
  EndUnansweredRequests();
  TeamMembers::Instance().Clear();
  TeamChat::Instance().Clear();
  M3UnionInfo::Instance().Enter(team);
}

// Who is in a team changes in one step: the old one is left only when the new one takes the player.
engine::Task<TeamMembership::Joined> TeamMembership::Join(M3UnionItem team, std::string from) {
  constexpr int kAskedText = 917303;
  if (m_isBusy) co_return Joined::No;
  if (!CheckTeamConnection()) co_return ReportTeamNotJoined("network_error"), Joined::No;
  if (!WouldTake(team)) co_return Joined::No;
  // Raised after the checks, so that a refusal there starts no refresh. Each co_return below
  // lowers it again through the destructor.
  Busy busy(m_isBusy);
  const Json body = Json::Object{{"clan_id", team.clan_id}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_Join, body);
  // A failed answer counts as 0 and ends in default, together with an OK answer of an unexpected
  // status. 1 means that the player is in, 2 that he has to wait for a decision.
  switch (answer.IsOk() ? ReadLoosely<int>(answer.data["status"]) : 0) {
    case 1:
      OnJoined(team, from);
      co_return Joined::Yes;
    case 2:
      TellTeamPlayer(kAskedText);
      co_return Joined::Asked;
    default:
      ReportTeamNotJoined(answer.IsOk()        ? "team_bekicked_out"
                          : answer.IsMissing() ? "network_error"
                                               : answer.message);
      TellTeamPlayer(answer.IsMissing() ? kTryAgainText : kClosedText);
      if (!answer.IsMissing()) EventDispatcher::Notify(event::OnTeamJoinRefused);
      co_return Joined::No;
  }
}

void TeamMembership::OnJoined(const M3UnionItem& team, const std::string& from) {
  M3UnionItem own = team;
  own.job = int(TeamJob::Member);
  // The count is from before the join: 49 of 50 becomes 50, and a count already at 50 stays there.
  own.members = std::min(team.members + 1, team.num);
  Enter(own);
  ReportTeamJoined(own, from);
  EventDispatcher::Notify(event::OnTeamJoinSuccess);
  ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::POP_TEAM_UNLOCK);
  // Greet waits until the chat's clan id equals the one in M3UnionInfo, so Enter has to come
  // before this.
  TeamHelp::Instance().GreetWithRequests();
  TeamChat::Instance().OnConnected();
}

// ---------------------------------------------------------------- founding

engine::Task<bool> TeamMembership::CreateUnion(CreateTeamInfo team) {
  constexpr int kTooFewCoinsText = 20330, kRefusedText = 917304;
  if (m_isBusy || !CheckTeamConnection()) co_return false;
  M3UnionInfo& info = M3UnionInfo::Instance();
  const int price = CreateTeamCoins();
  if (User::Instance().Gems < price) co_return TellTeamPlayer(kTooFewCoinsText), false;

  Busy busy(m_isBusy);
  *info.purchase = {team.clan_name, price};  // on the disk before the server hears of it
  // If the app ends or the answer gets lost, AskForSelfUnion needs the saved name and price to
  // charge later. Hence the flush and the short wait before asking.
  info.purchase.Save();
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
  co_await engine::Seconds(0.05f);
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_Create, engine::ToJson(team));
  // The purchase stays saved here, since the team may have been founded.
  if (answer.code == GameServer::Answer::kNone)
    co_return false;  // the next word about the own team settles it
  // A known failure withdraws the purchase, so that nothing is charged later.
  if (!answer.IsOk()) {
    *info.purchase = {};
    info.purchase.Save();
    TellTeamPlayer(answer.IsMissing() ? kTryAgainText : kRefusedText);
    co_return false;
  }

  M3UnionItem own;
  own.clan_id = ReadLoosely<std::string>(answer.data["clan_id"]);
  own.clan_name = team.clan_name, own.icon = team.icon, own.intro = team.intro;
  own.level = team.level, own.open = team.open, own.num = team.num;
  own.members = own.online_num = 1;
  own.job = int(TeamJob::Leader);
  Pay();
  Enter(own);
  ReportTeamJoined(own, "team_create");
  EventDispatcher::Notify(event::OnTeamJoinSuccess);
  TeamChat::Instance().OnConnected();
  co_return true;
}

void TeamMembership::Pay() {
  M3UnionInfo& info = M3UnionInfo::Instance();
  // The price is set to 0 and saved before the coins go, so a second call charges nothing. With a
  // price of 100 and 80 coins left, 80 are spent.
  const int price = std::min(std::exchange(info.purchase->price, 0), User::Instance().Gems.Get());
  info.purchase.Save();
  if (price > 0) User::Instance().SpendGems(price, "create_Team");
}

engine::Task<bool> TeamMembership::UpdateUnionInfo(std::string intro, int level, int open) {
  M3UnionInfo& info = M3UnionInfo::Instance();
  if (!CheckTeamConnection() || !info.IsInCharge()) co_return false;
  // Remembered because the player's team can change during the wait; the new values must not be
  // written into another one.
  const std::string id = info.GetSelfUnionID();
  const Json body = Json::Object{
      {"icon", info.team->icon}, {"intro", intro}, {"level", level}, {"open", open}, {"num", info.team->num}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_Update, body);
  if (!answer.IsOk()) TellTeamPlayer(kTryAgainText);
  if (answer.IsOk() && info.team->IsSameUnion(id)) {
    info.team->intro = intro, info.team->level = level, info.team->open = open;
    info.Refresh(*info.team);
  }
  co_return answer.IsOk();
}

// ---------------------------------------------------------------- leaving

engine::Task<> TeamMembership::Quit() {
  if (m_isBusy || !CheckTeamConnection()) co_return;
  Busy busy(m_isBusy);
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_Quit, Json::Object());
  // To have no team already is what Quit is after, so it counts as success.
  if (answer.IsOk() || answer.code == kNoTeam) {
    analytics::Report("Team_Leave_Success");
    OnQuit();
  } else {
    TellTeamPlayer(kTryAgainText);
  }
}

// Lives that the old team has sent stay.
void TeamMembership::OnQuit() {
  if (M3UnionInfo::Instance().HasUnion()) experiments::VXEventMgr::Instance().Set(kGroupProperty, 0);
  EndUnansweredRequests();
  M3UnionInfo::Instance().QuitUnion();
  TeamMembers::Instance().Clear();
  TeamChat::Instance().Clear();
}

// By its leaders, perhaps while he was away. He hears of it at once on the team's page, which changes before his eyes,
// and otherwise at home, once no other window stands there.
void TeamMembership::OnRemoved() {
  constexpr int kRemovedText = 917365;
  if (!M3UnionInfo::Instance().HasUnion()) return OnQuit();
  analytics::Report("Team_BeKickedOut");
  // Read before OnQuit drops the team. The lambda below holds the finished text by value, as it
  // may run after this method has returned.
  const std::string team = WordFilter::WithoutMarkup(M3UnionInfo::Instance().team->clan_name);
  OnQuit();
  const auto tell = [told = engine::FormatText(config::GameTable::GetStr(kRemovedText), team)] {
    ui::UICtrlCommonToast::OpenUI(told);
    return nullptr;
  };
  if (home::UICtrlTab::UICtrl() && home::HomepageManager::Instance().CurTabTag() == home::EnTabTag::enTeam) {
    tell();
  } else {
    ui::AutoPopUIManager::Instance().OpenUI(ui::AutoPopConfig{.CreateUI = tell});
  }
}

// ---------------------------------------------------------------- what the server knows of the player's team

engine::Task<> TeamMembership::AskForSelfUnion() {
  m_isTeamKnown = false;
  const auto answer = co_await GameServer::AskWhileConnected(M3NetCode::Union_GetSelf, Json::Object());
  // An answer that comes during Join, CreateUnion or Quit is dropped and m_isTeamKnown stays
  // false; the end of Busy asks again.
  if (m_isBusy) co_return;  // it may be of before
  M3UnionInfo& info = M3UnionInfo::Instance();
  const auto id = ReadLoosely<std::string>(answer.data["clan_id"]);
  m_isTeamKnown = answer.IsOk() || answer.code == kNoTeam;
  // No team, told by the code or by an empty id, also means that a pending founding came to
  // nothing, so its price is dropped uncharged.
  if (answer.code == kNoTeam || (answer.IsOk() && id.empty())) {
    *info.purchase = {};
    info.purchase.Save();
    co_return OnRemoved();
  }
  if (!answer.IsOk()) co_return;

  const int job = ReadLoosely<int>(answer.data["job"]);
  const auto name = ReadLoosely<std::string>(answer.data["clan_name"]);
  // Leading a team of the saved name shows that the founding went through. If Pay has run before,
  // the price is 0 and nothing is spent.
  if (job == int(TeamJob::Leader) && info.purchase->clan_name == name)
    Pay();  // founded, and never heard of it
  // A price that is still open belongs to a founding that didn't happen, as the player is in some
  // other team.
  if (info.purchase->price > 0) *info.purchase = {}, info.purchase.Save();
  const bool isNew = !info.team->IsSameUnion(id);
  if (isNew) {
    // Id, name and job are enough to enter with; the details asked for below fill in the rest.
    M3UnionItem team;
    team.clan_id = id, team.clan_name = name, team.job = job;
    Enter(team);
  }
  info.SetJob(job);
  if (isNew) TeamChat::Instance().OnConnected();
  TeamMembers::Instance().Refresh();
  const TeamFinder::Details details = co_await TeamFinder::GetUnionInfo(id);
  // The team can change during this wait, too, and details of the former one must not overwrite
  // it.
  if (!details.team || !info.team->IsSameUnion(details.team->clan_id)) co_return;
  info.Refresh(*details.team);
  experiments::VXEventMgr::Instance().Set(kGroupProperty, info.GroupTag());
}

void TeamMembership::Listen() {
  GameServer::Listen(M3NetCode::Union_OnChageUnionState, On<&TeamMembership::OnChangeUnionState>(this));
  GameServer::Listen(M3NetCode::Union_Online_num, On<&TeamMembership::OnOnlineNum>(this));
}

void TeamMembership::OnChangeUnionState(const Json& data) {
  constexpr int kLeft = 3, kNewJob = 4, kRejected = 5;
  const int status = ReadLoosely<int>(data["status"]);
  const auto who = ReadLoosely<std::string>(data["changed_user_id"]);
  const auto team = ReadLoosely<std::string>(data["clan_id"]);
  const bool isOwn = M3UnionInfo::Instance().team->IsSameUnion(team);
  // While Quit runs, the notice of the player's own leaving is dropped here, so it isn't shown as
  // a removal. Other news missed meanwhile comes with the refresh at the end of Busy.
  if (m_isBusy || status == kRejected) return;
  if (status == kLeft && who == OwnUserId() && isOwn) return OnRemoved();
  if (status == kNewJob && isOwn) {
    return TeamMembers::Instance().OnJobChanged(who, ReadLoosely<int>(data["job"]));
  }
  // What remains, such as another member's leaving or word of a different team, is settled by
  // asking for the whole state.
  RefreshSelfUnion();
}

void TeamMembership::OnOnlineNum(const Json& data) {
  M3UnionInfo& info = M3UnionInfo::Instance();
  if (!info.HasUnion()) return;
  ReadLoosely(data["online_num"], info.team->online_num);
  EventDispatcher::Notify(event::OnRefreshSelfUnion);
}

}  // namespace social

#include "events/nest/M3DragonMgr.h"

#include <algorithm>

#include "activities/race/RaceHost.h"
#include "config/GameTable.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/base/LooseFields.h"
#include "engine/loop/Time.h"
#include "events/nest/DragonNestMgr.h"
#include "home/HomePages.h"
#include "net/GameServer.h"
#include "social/teams/M3ChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using engine::Json;
using net::GameServer;
using net::M3NetCode;
using social::PlayerLeaderboardCellData;

namespace {

constexpr int kRobot = int(DragonRole::Robot), kPlayer = int(DragonRole::Player);
constexpr int kTryAgainText = 917301;

DragonNestData& Data() { return DragonNestData::Instance(); }
bool HasServer() { return net::GameServer::IsThere(); }

DragonPlayers ReadPlayers(const Json& rows) {
  DragonPlayers players;
  for (const Json& row : rows.Items()) {
    PlayerLeaderboardCellData player;
    player.Read(row);
    if (!player.user_id.empty()) players.push_back(std::move(player));
  }
  return players;
}

std::shared_ptr<DragonNestGroupsData> ReadGroup(const Json& row) {
  social::SocialPlayer partner;
  partner.Read(row);
  auto group = std::make_shared<DragonNestGroupsData>();
  group->Looks() = social::LooksOf(partner);
  group->invite_user_id = row["invite_user_id"].AsString();
  group->group_id = row["group_id"].AsString();
  group->progress = std::max(0, engine::ReadLoosely<int>(row["progress"]));
  group->main_level = partner.main_level;
  group->social_profile = partner.social_profile;
  group->medal = engine::ReadLoosely<int>(row["medal"]);
  group->round = engine::ReadLoosely<int>(row["round"]);
  group->boss_id = engine::ReadLoosely<int>(row["boss_id"]);
  group->role = row["role"].IsNull() ? kRobot : engine::ReadLoosely<int>(row["role"]);
  return group;
}

// On the phone alone: the next place, and its own boss.
void FormGroup(const std::string& robot) {
  auto group = std::make_shared<DragonNestGroupsData>();
  group->invite_user_id = robot;
  group->role = kRobot;
  group->boss_id = Data().SlotInfos.Count() + 1;
  DragonNestMgr::Instance().OnGetAllGroupsInfo({group});
}

}  // namespace

M3DragonMgr::M3DragonMgr() {
  core::EventDispatcher::AddListener(net::event::gameserver_connect_success,
                                     engine::On<&M3DragonMgr::OnConnected>(this));
  for (const auto& changed : {social::event::OnTeamJoinSuccess, social::event::OnBeQuitTeam})
    core::EventDispatcher::AddListener(changed, engine::On<&M3DragonMgr::OnTeamChanged>(this));
}

std::string M3DragonMgr::GetServerActivityName() {
  constexpr int kSecondRow = 5102;
  return DragonNestMgr::Instance().Schedule().GetTimeCtrlId() == kSecondRow ? DRAGON_NEST2 : DRAGON_NEST;
}

Json M3DragonMgr::Body(Json::Object more) const {
  more.emplace_back("activity_name", GetServerActivityName());
  more.emplace_back("round", m_round);
  return more;
}

void M3DragonMgr::OnNewRun() {
  m_round = 0;
  m_isAskingForAll = m_isAskingForGroups = m_areGroupsHeard =
      false;  // what is still asked was for the last one
  m_groups.clear();
  m_reported.clear();
  m_joined.clear();
  m_invites.clear();
  m_recommended.clear();
  AskForPlayers();
}

void M3DragonMgr::OnConnected() {
  const DragonNestMgr& nest = DragonNestMgr::Instance();
  if (nest.IsActivityOpenByTime() && (nest.State() == ActivityState::ON || nest.IsSettling()))
    AskForPlayers();
}

void M3DragonMgr::OnTeamChanged() {
  Data().IsSendUnionInvite = false;
  if (std::exchange(m_isNeedSendInviteMessage, false)) SendRequestActivityToChat();
  OnConnected();
}

void M3DragonMgr::Tick() {
  constexpr double kRefresh = 900, kRetry = 30;
  if (engine::Time::Real() >= m_askedAt + (m_areGroupsHeard ? kRefresh : kRetry)) GetAllGroupsRequest();
}

// ---------------------------------------------------------------- who there is

void M3DragonMgr::AskForPlayers() {
  if (HasServer() && !m_isAskingForAll) AskForAll().Start();
}

engine::Task<> M3DragonMgr::AskForAll() {
  m_isAskingForAll = true;
  m_askedAt = engine::Time::Real();
  const std::string name = GetServerActivityName();
  const Json asked = Json::Object{{"system_name", name}};
  const auto config = co_await GameServer::Ask(M3NetCode::Union_ActivityConfig, asked);
  for (const Json& system : config.data["config"].Items()) {
    if (system["system_name"].AsString() == name) m_round = engine::ReadLoosely<int>(system["round"]);
  }
  if (m_round > 0) {
    const auto invites = co_await GameServer::Ask(M3NetCode::Dragon_Get_Invite_List, Body());
    if (invites.IsOk()) m_invites = ReadPlayers(invites.data["inviter"]);
    const auto recommended = co_await GameServer::Ask(M3NetCode::Dragon_User_Recommend, Body());
    if (recommended.IsOk()) m_recommended = ReadPlayers(recommended.data["recommend"]);
    core::EventDispatcher::Notify(event::OnDragonNestPlayersChanged);
  }
  m_isAskingForAll = false;
  if (m_round > 0) GetAllGroupsRequest();
}

// Without those who ask him, or fight beside him.
DragonPlayers M3DragonMgr::GetUserRecommendList() const {
  DragonPlayers players = m_recommended;
  std::erase_if(players, [this](const PlayerLeaderboardCellData& player) {
    return Data().GetSlotInfoByUserId(player.user_id) || m_groups.contains(player.user_id) ||
           std::ranges::find(m_invites, player.user_id, &PlayerLeaderboardCellData::user_id) !=
               m_invites.end();
  });
  std::ranges::stable_partition(players, [this](const PlayerLeaderboardCellData& player) {
    return !IsUserAlreadySendInvite(player.user_id);
  });
  return players;
}

bool M3DragonMgr::IsUserAlreadySendInvite(const std::string& userId) const {
  return Data().InviteUserIds.Contains(userId);
}

// ---------------------------------------------------------------- groups

void M3DragonMgr::GetAllGroupsRequest() {
  if (m_round < 1) return AskForPlayers();
  m_areGroupsOutdated = m_isAskingForGroups;  // the answer that comes may not know it yet
  if (HasServer() && !m_isAskingForGroups) AskForGroups().Start();
}

engine::Task<> M3DragonMgr::AskForGroups() {
  m_isAskingForGroups = true;
  m_askedAt = engine::Time::Real();
  const int round = m_round;
  const auto answer = co_await GameServer::Ask(M3NetCode::Dragon_All_Groups, Body());
  m_isAskingForGroups = false;
  if (m_areGroupsOutdated) GetAllGroupsRequest();
  DragonNestMgr& nest = DragonNestMgr::Instance();
  if (!answer.IsOk() || round != m_round || !(nest.IsRunning() || nest.IsSettling())) co_return;
  std::vector<std::shared_ptr<DragonNestGroupsData>> groups;
  for (const Json& row : answer.data["progress"].Items()) {
    groups.push_back(ReadGroup(row));
    m_groups[groups.back()->invite_user_id] = groups.back()->group_id;
  }
  if (!groups.empty()) DragonNestMgr::Instance().OnGetAllGroupsInfo(groups);
  m_areGroupsHeard = true;
  ReportProgressAgain();
  if (nest.IsRunning()) JoinRobotsAgain();
}

void M3DragonMgr::HearOfPartners() {
  m_areGroupsHeard = false;
  GetAllGroupsRequest();
}

// The server may not have heard that the player has accepted one.
void M3DragonMgr::JoinRobotsAgain() {
  for (const auto& robot : DragonNestMgr::Instance().Robots().GetJoinedRobots()) {
    const std::string& id = robot->basicInfo->userId;
    if (!m_groups.contains(id) && !Data().GetSlotInfoByUserId(id) &&
        Data().SlotInfos.Count() < DragonNestData::MAX_SLOT_COUNT)
      return Reply(id, true, kRobot).Start();
  }
}

void M3DragonMgr::ReportProgressRequest(const std::string& partner, int progress) {
  if (HasServer() && m_groups.contains(partner)) Report(partner, progress).Start();
}

// What it hasn't heard: without it the partner's boss would never fall.
void M3DragonMgr::ReportProgressAgain() {
  for (const DragonSlotInfo& slot : Data().SlotInfos) {
    if (slot.Score > m_reported[slot.user_id]) ReportProgressRequest(slot.user_id, slot.Score);
  }
}

engine::Task<> M3DragonMgr::Report(std::string partner, int progress) {
  m_reported[partner] = progress;
  const Json body = Body({{"group_id", m_groups[partner]}, {"progress", progress}});
  const auto answer = co_await GameServer::Ask(M3NetCode::Dragon_Progress_Report, body);
  if (answer.IsOk()) {
    GetAllGroupsRequest();
  } else {
    m_reported.erase(partner);
  }
}

// ---------------------------------------------------------------- what the player does

bool M3DragonMgr::InviteUserRequest(const std::string& userId) {
  if (!IsOnlineOrSays()) return false;
  if (!IsUserAlreadySendInvite(userId)) Data().InviteUserIds.Add(userId);
  Invite(userId).Start();
  return true;
}

engine::Task<> M3DragonMgr::Invite(std::string userId) {
  const Json body = Body({{"invited_user_id", userId}, {"role", kPlayer}});
  const auto answer = co_await GameServer::Ask(M3NetCode::Dragon_Invite_User, body);
  if (!answer.IsMissing()) co_return;
  Data().InviteUserIds.Remove(userId);
  social::TellTeamPlayer(kTryAgainText);
  core::EventDispatcher::Notify(event::OnDragonNestPlayersChanged);
}

bool M3DragonMgr::ReplyInviteRequset(const std::string& userId, bool isAccepted) {
  if (!IsOnlineOrSays()) return false;
  const auto invitation = std::ranges::find(m_invites, userId, &PlayerLeaderboardCellData::user_id);
  const std::string name = invitation == m_invites.end() ? "" : invitation->user_name;
  if (invitation != m_invites.end()) m_invites.erase(invitation);
  if (isAccepted) {
    Accept(userId, name).Start();
  } else {
    Reply(userId, false, kPlayer).Start();
  }
  return true;
}

// Where there is no place any more, the invitation ends.
engine::Task<> M3DragonMgr::Accept(std::string userId, std::string name) {
  const auto answer = co_await Reply(userId, true, kPlayer);
  if (answer.IsOk()) co_return;
  if (answer.IsMissing()) {
    social::TellTeamPlayer(kTryAgainText);
    co_return AskForPlayers();  // it is still there
  }
  TellTooLate(name);
  co_await Reply(userId, false, kPlayer);
}

bool M3DragonMgr::AcceptRobot(const std::string& userId) {
  if (HasServer() && !IsOnlineOrSays()) return false;
  if (!DragonNestMgr::Instance().Robots().AcceptInvitation(userId)) return false;
  if (!HasServer()) {
    FormGroup(userId);
  } else if (m_round > 0) {
    Reply(userId, true, kRobot).Start();
  } else {
    GetAllGroupsRequest();  // he joins once the server has named the round
  }
  return true;
}

engine::Task<GameServer::Answer> M3DragonMgr::Reply(std::string userId, bool isAccepted, int role) {
  constexpr int kAccepted = 1, kRefused = 2;
  const Json body =
      Body({{"inviter_user_id", userId}, {"status", isAccepted ? kAccepted : kRefused}, {"role", role}});
  const auto answer = co_await GameServer::Ask(M3NetCode::Dragon_Reply_Invite, body);
  if (answer.IsOk() && isAccepted) GetAllGroupsRequest();
  co_return answer;
}

bool M3DragonMgr::SendRequestActivityToChat() {
  m_isNeedSendInviteMessage = !social::M3UnionInfo::Instance().HasUnion();
  if (m_isNeedSendInviteMessage) return true;
  if (!IsOnlineOrSays()) return false;
  AskTeam().Start();
  return true;
}

engine::Task<> M3DragonMgr::AskTeam() {
  const int boss = core::Utils::RandomRange(1, DragonNestData::MAX_SLOT_COUNT + 1);
  const Json body = Json::Object{{"request_type", int(social::HelpRequest::Activity)},
                                 {"activity_info", Body({{"boss_id", boss}})}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_RequestMessage, body);
  if (answer.IsOk() && engine::ReadLoosely<int>(answer.data["status"]) == 0) {
    Data().IsSendUnionInvite = true;
  } else if (answer.code != GameServer::Answer::kNone) {  // else the chat tells whether it has arrived
    social::TellTeamPlayer(kTryAgainText);
  }
  social::TeamChat::Instance().Refresh();
}

bool M3DragonMgr::CanJoin(const social::M3ChatInfo& request) const {
  return !request.IsOwn() && request.user_id_helped.empty() && !Data().GetSlotInfoByUserId(request.user_id) &&
         Data().SlotInfos.Count() < DragonNestData::MAX_SLOT_COUNT && !m_joined.contains(request.user_id);
}

// He can be joined once; who was late can't try again, but who wasn't heard can.
void M3DragonMgr::Join(const social::M3ChatInfo& request) {
  if (!CanJoin(request) || !social::CheckTeamConnection()) return;
  m_joined.insert(request.user_id);
  social::TeamChat::Tell();
  JoinMate(request).Start();
}

void M3DragonMgr::TellTooLate(const std::string& mate) {
  constexpr int kTooLateText = 23078;
  ui::UICtrlCommonToast::OpenUI(engine::FormatText(config::GameTable::GetStr(kTooLateText), mate));
}

engine::Task<> M3DragonMgr::JoinMate(social::M3ChatInfo request) {
  const Json body =
      Json::Object{{"request_id", request.request_id}, {"request_type", int(social::HelpRequest::Activity)}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_ReplyMessage, body);
  if (answer.IsMissing()) {
    m_joined.erase(request.user_id);
    social::TellTeamPlayer(kTryAgainText);
    co_return social::TeamChat::Tell();
  }
  if (!answer.IsOk()) co_return TellTooLate(request.user_name);
  GetAllGroupsRequest();
  core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
  DragonNestMgr::Instance().OpenPageOnTap();
}

}  // namespace events

// The league of the game server: how the player comes into it, tells his points, and hears of the others.
#include <algorithm>

#include "engine/loop/Time.h"
#include "events/ascent/SorvaneAscentActivityManager.h"
#include "net/AskPatiently.h"
#include "social/OwnUserId.h"

namespace events {

using engine::Json;
using net::GameServer;
using net::M3NetCode;

constexpr int kTryAgain = 11502;

static bool IsToComeAgain(const GameServer::Answer& answer) {
  return answer.IsMissing() || answer.code == kTryAgain;
}

// Until the server has a place for him, there is no ascent. One that refuses him isn't asked again before the next
// start.
engine::Task<> SorvaneAscentActivityManager::Join() {
  m_isAsking = true;
  bool hasJoined = true;
  if (net::GameServer::IsThere()) {
    hasJoined = co_await JoinOnServer();
  } else {
    BeginOnPhone();
  }
  m_isAsking = false;
  m_askedAt = engine::Time::Real();
  m_isBoardFresh = false;
  if (hasJoined) OnJoined();
}

engine::Task<bool> SorvaneAscentActivityManager::JoinOnServer() {
  const Json wanted = Json::Object{{"config_id", Data().localData->vxConfigId.Get()}};
  const auto config = co_await net::AskPatiently(M3NetCode::Sorvane_Ascent_Pull_Config, wanted);
  const int round = int(config.data["round"].AsInt());
  m_isRefused = config.IsOk() ? round < 1 : !IsToComeAgain(config);
  if (!config.IsOk() || round < 1) co_return false;
  const Json of = Json::Object{{"round", round}};
  const auto entry = co_await net::AskPatiently(M3NetCode::Sorvane_Ascent_Entry, of);
  m_isRefused = !entry.IsOk() && !IsToComeAgain(entry);
  if (!entry.IsOk()) co_return false;
  const auto board = co_await net::AskPatiently(M3NetCode::Sorvane_Ascent_Pull_Player_Rank_Info, of);
  m_isRefused = !board.IsOk() && !IsToComeAgain(board);
  if (!board.IsOk() || State() != ActivityState::ON || HasActiveCurrentBoard()) co_return false;
  SorvaneAscentServerConfig& league = *Data().curRankData->config;
  league.round = round;
  if (!ApplyRankInfo(board.data, false)) {
    league.round = 0;
    m_isRefused = true;
    co_return false;
  }
  league.groupId = 0;
  league.poolSize = int(config.data["pool_size"].AsInt());
  league.maxTier = int(config.data["max_tier"].AsInt());
  league.tierRule->upNumber = int(config.data["tier_info"]["promote_count"].AsInt());
  league.tierRule->downNumber = int(config.data["tier_info"]["demote_count"].AsInt());
  league.rankGroupId = entry.data["group_id"].AsString();
  Data().localData->round = round;
  if (const int tier = int(entry.data["tier"].AsInt()); tier > 0) Data().localData->tier = tier;
  co_return true;
}

// His last wins, too, when the connection has been missing at the end: until the next run begins, the others see him
// there. At the end itself the points are told before the places are asked for.
bool SorvaneAscentActivityManager::IsReportDue() const {
  const bool hasServer = Data().curRankData->config->round > 0 && !IsOnPhone();
  return hasServer && Data().localData->score != Data().localData->syncedScore && !m_isReporting &&
         GetSettlePhase() != Phase::Start && !m_hasToldLast;
}

engine::Task<bool> SorvaneAscentActivityManager::RequestReport() {
  m_isReporting = true;
  m_reportedAt = engine::Time::Real();
  const int round = Data().curRankData->config->round;
  const Json body = Json::Object{{"round", round}, {"score", Data().localData->score.Get()}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Sorvane_Ascent_Report_Player_Score, body);
  m_isReporting = false;
  if (answer.IsOk() && answer.data["round"].AsInt() == round && round == Data().curRankData->config->round) {
    SorvaneAscentLocalData& self = *Data().localData;
    self.syncedScore = int(answer.data["score"].AsInt());
    self.score = std::max(self.score.Get(), self.syncedScore.Get());  // with his other phone's
  }
  m_hasToldLast = GetSettlePhase() != Phase::None && !IsToComeAgain(answer);
  co_return !IsToComeAgain(answer);
}

engine::Task<> SorvaneAscentActivityManager::RequestRefresh() {
  m_isAsking = true;
  const Json of = Json::Object{{"round", Data().curRankData->config->round.Get()}};
  const auto board = co_await GameServer::Ask(M3NetCode::Sorvane_Ascent_Pull_Player_Rank_Info, of);
  m_isAsking = false;
  m_askedAt = engine::Time::Real();
  m_isBoardFresh = !IsToComeAgain(board);
  const int rank = GetSelfRank();
  if (board.IsOk() && GetSettlePhase() == Phase::None && ApplyRankInfo(board.data, false))
    TryRankChangeAutoPop(rank);
}

// A server that doesn't answer for a while, or has left the player out, takes nothing from him: then the places hold
// that were known last. What he won in the tunnel is told first, or he would lose his place by it.
engine::Task<> SorvaneAscentActivityManager::RequestSettle() {
  constexpr int kPatience = 12;
  if (IsOnPhone()) {
    PlayOthers(Now());
    OnRankUpdated();
    co_return;
  }
  m_isAsking = true;
  const bool isToldAll = Data().localData->score == Data().localData->syncedScore || co_await RequestReport();
  const Json of = Json::Object{{"round", Data().curRankData->config->round.Get()}};
  GameServer::Answer board;
  if (isToldAll) board = co_await GameServer::Ask(M3NetCode::Sorvane_Ascent_Pull_Player_Rank_Info, of);
  m_isAsking = false;
  m_askedAt = engine::Time::Real();
  if (GetSettlePhase() != Phase::Start) co_return;
  if (IsToComeAgain(board) && ++m_finalRequests < kPatience) co_return;
  if (board.IsOk()) ApplyRankInfo(board.data, true);
  OnRankUpdated();
}

bool SorvaneAscentActivityManager::ApplyRankInfo(const Json& board, bool isFinal) {
  SorvaneAscentRankData& known = *Data().curRankData;
  const std::string& own = social::OwnUserId();
  const int round = int(board["round"].AsInt());
  const auto& rows = board["list"].Items();
  const auto isOwn = [&own](const Json& row) { return !own.empty() && row["user_id"].AsString() == own; };
  if ((round > 0 && round != known.config->round) || std::ranges::none_of(rows, isOwn)) return false;
  SorvaneAscentLocalData& self = *Data().localData;
  known.players.Clear();
  for (const Json& row : rows) {
    social::SocialPlayer told;
    told.Read(row);
    if (told.user_id.empty()) continue;
    SorvaneAscentPlayerRankInfo& player = known.players.Add();
    player.Looks() = social::LooksOf(told);
    player.socialProfile = told.social_profile;
    player.name = row["name"].AsString();
    player.score = int(row["score"].AsInt());
    player.scoreUpdateTime = row["updated_at"].AsInt();
    if (!isOwn(row)) continue;
    if (isFinal || player.score > self.score) {  // he plays on another phone, too
      self.score = player.score;
      self.syncedScore = player.score;
    } else if (player.score < self.score) {  // it hasn't heard of all yet
      player.score = self.score;
      player.scoreUpdateTime = Now();
    }
  }
  RefreshRankList();
  return true;
}

}  // namespace events

/*
 * Keeps the rows of each leaderboard, asks the game server for newer ones and moves the player up
 * after won levels. OnLogin empties the boards and, if they are unlocked, fills them from the
 * database; later TryRequestData decides whether a question may go out, Ask sends it, Read puts
 * the answer in place of the old rows and Keep stores it. Each answer for a board, also a failed
 * one, ends with a notification, after which the page draws what PlayersOf and TeamsOf give.
 * Between two answers Lift changes the rows, and m_climbed gathers the places won until
 * TakeRankChange collects them.
 */
#include "social/boards/LeaderBoardManager.h"

#include <algorithm>

#include "config/tables/GlobalConfigTable.h"
#include "core/time/TimeUtils.h"
#include "core/utils/GameState.h"
#include "engine/base/LooseFields.h"
#include "engine/loop/Time.h"
#include "home/tabs/TabNews.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "social/LeaderboardDBManager.h"
#include "social/OwnUserId.h"
#include "social/teams/M3UnionInfo.h"

namespace social {

using engine::Json;
using engine::Task;
using net::RequestDbMethod;
using player::User;
using enum LeaderboardType;

namespace {

// The server is asked for so many rows, and Read drops what goes beyond them.
constexpr int kMostPlayers = 1000, kMostTeams = 100;
constexpr double REQUEST_MIN_INTERVAL_WAIT_TIME = 300;
constexpr double kWaitWithoutRows = 15;  // after an answer that has failed

bool IsLocal(LeaderboardType type) { return type == enPlayerLocal || type == enTeamsLocal; }

template <class T>
T Value(const Json& row, std::string_view name) {
  // A missing field leaves this: 0, false or an empty text.
  T value{};
  if (const Json* found = row.Find(name)) engine::ReadLoosely(*found, value);
  return value;
}

PlayerLeaderboardCellData ReadPlayer(const Json& row) {
  PlayerLeaderboardCellData player;
  player.Read(row);
  player.rank = Value<int>(row, "rank");
  player.clan_name = Value<std::string>(row, "clan_name");
  player.clan_id = Value<std::string>(row, "clan_id");
  player.is_paid = Value<bool>(row, "is_paid");
  player.icon = Value<std::string>(row, "icon");
  return player;
}

TeamsLeaderboardCellData ReadTeam(const Json& row) {
  return {.rank = Value<int>(row, "rank"),
          .icon = Value<std::string>(row, "icon"),
          .clan_name = Value<std::string>(row, "clan_name"),
          .clan_id = Value<std::string>(row, "clan_id"),
          .members = Value<int>(row, "members"),
          .score = Value<int>(row, "score"),
          .region = Value<std::string>(row, "region")};
}

// Also the order in which Lift sorts, and the number that a player's row shows.
int Wins(const PlayerLeaderboardCellData& player) { return player.main_level + player.infinite_badge; }

}  // namespace

// ---------------------------------------------------------------- what is known

const std::vector<PlayerLeaderboardCellData>& LeaderBoardManager::PlayersOf(LeaderboardType type) const {
  return Of(type).players;
}
const std::vector<TeamsLeaderboardCellData>& LeaderBoardManager::TeamsOf(LeaderboardType type) const {
  return Of(type).teams;
}

int LeaderBoardManager::OwnRank(LeaderboardType type) const {
  const auto rankIn = [](const auto& rows, auto id, const std::string& own) {
    const auto row = std::ranges::find(rows, own, id);
    // An empty id is refused, since a team's row without clan_id reads as empty too and would pass
    // for his own.
    return own.empty() || row == rows.end() ? -1 : row->rank;
  };
  if (IsOfTeams(type))
    return rankIn(Of(type).teams, &TeamsLeaderboardCellData::clan_id,
                  M3UnionInfo::Instance().GetSelfUnionID());
  return rankIn(Of(type).players, &PlayerLeaderboardCellData::user_id, OwnUserId());
}

std::string LeaderBoardManager::RegionOf(LeaderboardType type) const {
  const User& user = User::Instance();
  return IsOfTeams(type) ? user.LeaderboardTeamsLocalRegion.Get() : user.LeaderboardPlayerLocalRegion.Get();
}

// ---------------------------------------------------------------- it is kept

void LeaderBoardManager::OnLogin() {
  // This clears nextAsk too, so a wait from before the login doesn't hold back the new questions.
  m_boards = {};
  m_climbed = 0;
  m_wasAsked = false;
  if (!User::Instance().LeaderboardIsUnlock) return;
  Load<db::SqlLeaderboardPlayerGlobalData>(enPlayerGlobal).Start();
  Load<db::SqlLeaderboardPlayerLocalData>(enPlayerLocal).Start();
  Load<db::SqlLeaderboardTeamGlobalData>(enTeamsGlobal).Start();
  Load<db::SqlLeaderboardTeamLocalData>(enTeamsLocal).Start();
}

// An answer that has come meanwhile is newer.
template <class Row>
Task<> LeaderBoardManager::Load(LeaderboardType type) {
  auto rows = co_await social::LeaderboardDBManager::Instance().Load<Row>();
  // Row decides whether teams or players come back, so type must be of the same kind, as OnLogin
  // pairs them.
  if constexpr (social::LeaderboardDBManager::IsOfTeams<Row>) {
    if (Of(type).teams.empty()) Of(type).teams = std::move(rows);
  } else {
    if (Of(type).players.empty()) Of(type).players = std::move(rows);
  }
}

void LeaderBoardManager::Keep(LeaderboardType type) const {
  social::LeaderboardDBManager& kept = social::LeaderboardDBManager::Instance();
  if (type == enPlayerGlobal) kept.Store<db::SqlLeaderboardPlayerGlobalData>(Of(type).players);
  if (type == enPlayerLocal) kept.Store<db::SqlLeaderboardPlayerLocalData>(Of(type).players);
  if (type == enTeamsGlobal) kept.Store<db::SqlLeaderboardTeamGlobalData>(Of(type).teams);
  if (type == enTeamsLocal) kept.Store<db::SqlLeaderboardTeamLocalData>(Of(type).teams);
}

// ---------------------------------------------------------------- the server is asked

// Once in each run of the game also if he never looks there: home tells how far he has climbed.
void LeaderBoardManager::OnBackToMain() {
  User& user = User::Instance();
  const int level =
      config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::LeaderboardUnlockLevel, 1);
  if (user.MaxLevel >= level) user.LeaderboardIsUnlock = true;
  // m_wasAsked stays false if the question couldn't go out, for example offline, and the next
  // return home tries again.
  if (user.LeaderboardIsUnlock && !m_wasAsked) m_wasAsked = TryRequestData(enPlayerGlobal);
}

bool LeaderBoardManager::IsWaitingFor(LeaderboardType type) const { return Of(type).isWaiting; }

bool LeaderBoardManager::TryRequestData(LeaderboardType type) {
  Board& board = Of(type);
  const double now = engine::Time::Real();
  const bool isLately = now < board.nextAsk;
  const bool isKnown = !OwnUserId().empty();  // to the server
  if (type == enFriend || isLately || board.isWaiting || !isKnown || !core::Utils::IsNetworkState())
    return false;
  // Set before the answer is there: asked at second 100, it is refused until 400, unless Ask
  // shortens the wait.
  board.nextAsk = now + REQUEST_MIN_INTERVAL_WAIT_TIME;
  Ask(type).Start();
  // The season comes along when its end has passed or its number isn't known yet.
  if (SeasonRemainTime() <= 0 || m_season < 0) AskForSeason().Start();
  return true;
}

void LeaderBoardManager::AskAnew() {
  // Only the time is cleared; a board still waiting for its answer isn't asked twice.
  for (Board& board : m_boards) board.nextAsk = 0;
}

Task<> LeaderBoardManager::Ask(LeaderboardType type) {
  const Json body = Json::Object{{"user_id", OwnUserId()},
                                 {"scope", IsLocal(type) ? "region" : "global"},
                                 {"offset", 0},
                                 {"limit", IsOfTeams(type) ? kMostTeams : kMostPlayers}};
  Of(type).isWaiting = true;
  const auto method =
      IsOfTeams(type) ? RequestDbMethod::GetLeaderboardTeams : RequestDbMethod::GetLeaderboardPlayers;
  const std::string text = body.Dump();
  const net::GameAnswer answer =
      co_await net::QNRequestHelper::Instance().DoRequestDataToGameServer(method, text);
  // The user may have changed during the wait; an answer for another one is not read.
  const bool isMine = answer.ok && Value<std::string>(answer.data, "user_id") == OwnUserId();
  Board& board = Of(type);
  // Before the notification, so that whoever hears it no longer sees the board waiting.
  board.isWaiting = false;
  if (answer.httpCode < 0) {
    board.nextAsk = 0;  // nothing was sent
  } else if (!isMine && board.players.empty() && board.teams.empty()) {
    // With nothing to show, it needn't wait the full time: a failure at second 103 allows the next
    // question at 118. Old rows keep the long wait.
    board.nextAsk = engine::Time::Real() + kWaitWithoutRows;
  }
  if (isMine) Read(type, answer.data);
  core::EventDispatcher::Notify(event::OnLeaderboardSeverDataReady, type);
}

Task<> LeaderBoardManager::AskForSeason() {
  const Json body = Json::Object{{"user_id", OwnUserId()}, {"system_name", "rank"}};
  const std::string text = body.Dump();
  const net::GameAnswer answer = co_await net::QNRequestHelper::Instance().DoRequestDataToGameServer(
      RequestDbMethod::GetSystemActivityConfig, text);
  const Json* seasons = answer.ok ? answer.data.Find("config") : nullptr;
  if (!seasons || !seasons->IsArray()) co_return;
  User& user = User::Instance();
  for (const Json& season : seasons->Items()) {
    if (Value<std::string>(season, "system_name") != "rank") continue;
    user.LeaderboardLocalSeasonTime = Value<int>(season, "end_time");
    m_season = Value<int>(season, "round");
    auto& seen = user.LeaderboardPersonalRoundIntLst;
    // Each season's number is entered once, so the size of the list tells how many seasons he has
    // met.
    if (std::ranges::count(seen, m_season) == 0) seen.Add(m_season);
  }
}

double LeaderBoardManager::SeasonRemainTime() const {
  // An end that has passed gives 0, not a negative time: an end of 1000 at time 1010 is 0.
  return std::max(0.0, double(User::Instance().LeaderboardLocalSeasonTime -
                              core::TimeUtils::GetTotalSecondsFromAppTime()));
}

void LeaderBoardManager::Read(LeaderboardType type, const Json& data) {
  const Json* list = data.Find("ranking_list");
  // Without a list the old rows stay; an empty list empties the board.
  if (!list || !list->IsArray()) return;
  // These two outlive the rows: the wait goes on, and the page still knows from where to climb.
  Board fresh{.nextAsk = Of(type).nextAsk, .seenRank = Of(type).seenRank};
  for (const Json& row : list->Items()) {
    if (IsOfTeams(type)) {
      if (fresh.teams.size() < size_t(kMostTeams)) fresh.teams.push_back(ReadTeam(row));
    } else if (fresh.players.size() < size_t(kMostPlayers)) {
      fresh.players.push_back(ReadPlayer(row));
    }
  }
  Of(type) = std::move(fresh);
  // The region is taken only from answers for the local boards, and is read by RegionOf; an answer
  // without it leaves an empty one.
  if (IsLocal(type)) {
    User& user = User::Instance();
    (IsOfTeams(type) ? user.LeaderboardTeamsLocalRegion : user.LeaderboardPlayerLocalRegion) =
        Value<std::string>(data, "region");
  }
  Keep(type);
}

// ---------------------------------------------------------------- won levels

void LeaderBoardManager::OnGameSuccess() {
  // Taken before Lift renumbers the rows. From 40 to 33 adds 7; a player who wasn't on the board
  // (-1) adds nothing.
  const int before = OwnRank(enPlayerGlobal);
  Lift(enPlayerGlobal);
  Lift(enPlayerLocal);
  m_climbed += before < 1 ? 0 : before - OwnRank(enPlayerGlobal);
  if (m_climbed > 0) core::EventDispatcher::Notify(home::event::OnTabNews);
}

// Past all who have won less; the server's next answer takes its place.
void LeaderBoardManager::Lift(LeaderboardType type) {
  auto& players = Of(type).players;
  const auto own = std::ranges::find(players, OwnUserId(), &PlayerLeaderboardCellData::user_id);
  if (own == players.end()) return;
  const auto& endless = level::InfiniteLevelsManager::Instance();
  if (endless.IsOpen() && level::InfiniteLevelsManager::IsInfiniteLevel()) {
    own->infinite_badge += endless.GetCurCollectScore();  // none after the round
  } else {
    // MaxLevel must already count the won level here, or the row stays where it was.
    own->main_level = User::Instance().MaxLevel;
  }
  // Stable, so those with as many wins stay ahead: below 50, 49 and 48, his 48 becomes 49 and he
  // lands third.
  std::ranges::stable_sort(players, std::greater(), &Wins);
  for (size_t i = 0; i < players.size(); ++i) players[i].rank = int(i) + 1;
}

int LeaderBoardManager::TakeSeenRank(LeaderboardType type) {
  return std::exchange(Of(type).seenRank, OwnRank(type));
}

int LeaderBoardManager::TakeRankChange() { return std::exchange(m_climbed, 0); }

}  // namespace social

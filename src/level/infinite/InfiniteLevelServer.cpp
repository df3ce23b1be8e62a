/*
 * Asks the game server about rounds, entry, groups and wins, and turns its answers into plain
 * structs. Requests go through Post, which adds the player's id to the body. AskRound tells which
 * round runs, Enter joins it, ReportWins sends what was won, and AskGroup reads the standings.
 * Without a server AskRound reckons the round from the app's time and Enter gives an empty Entry;
 * the other two have no such way and post in any case.
 */
#include "level/infinite/InfiniteLevelServer.h"

#include "config/posters/PosterBase.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/LooseFields.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"

namespace level::InfiniteLevelServer {

using core::DateTime;
using engine::Json;
using net::GameAnswer;
using net::QNRequestHelper;
using net::RequestDbMethod;
using player::User;

namespace {

constexpr double kWeek = 7 * 86400;

class Poster_InfiniteLevel : public config::PosterOf<Poster_InfiniteLevel> {
 public:
  Poster_InfiniteLevel() : PosterOf("poster-91ies5ahz", "mistrel_champions_league") {}
  int GetEventId() const { return GetIntValue("event_config_id", 1); }
};

engine::Task<GameAnswer> Post(RequestDbMethod method, Json::Object body) {
  body.emplace_back("user_id", User::Instance().QNServer_UserID.Get());
  return QNRequestHelper::Instance().DoRequestDataToGameServer(method, Json(std::move(body)).Dump());
}

DateTime LastStart(const DateTime& now) {
  const double seconds = (now - DateTime(2024, 1, 1, 16)).TotalSeconds();  // a Monday
  // Whole weeks since the first start, rounded down: 10 January 2024, 12:00 is 1.26 weeks on and
  // gives 8 January, 16:00. With floor, a time before the first start also falls back to the
  // Monday before it, where a cast would go forward.
  return DateTime(2024, 1, 1, 16).AddSeconds(std::floor(seconds / kWeek) * kWeek);
}

Round RoundOfWeek(const DateTime& now) {
  const int weeks = int((LastStart(now) - DateTime(2024, 1, 1, 16)).TotalSeconds() / kWeek);
  // Counted from 1, as AskRound takes a server's number below 1 for no round. 10 January 2024,
  // 12:00 is in round 2, with 446400 seconds left until 15 January, 16:00.
  return {weeks + 1, (NextStart(now) - now).TotalSeconds()};
}

InfiniteLevelUserData PlayerOf(const Json& row) {
  InfiniteLevelUserData player;
  player.Read(row);
  engine::ReadLoosely(row["type"], player.type);
  engine::ReadLoosely(row["rank"], player.rank);
  // The row calls these two level and badge, unlike the fields of the struct, so they are read by
  // name.
  engine::ReadLoosely(row["level"], player.current_level);
  engine::ReadLoosely(row["badge"], player.current_badge);
  return player;
}

}  // namespace

// At the very moment of a start this is the one a week later, so a new round has its full time
// left.
DateTime NextStart(const DateTime& now) { return LastStart(now).AddSeconds(kWeek); }

engine::Task<std::optional<Round>> AskRound() {
  if (!QNRequestHelper::HasServer()) co_return RoundOfWeek(User::Instance().AppTime);
  const Json::Object which{{"system_name", "infinite_level"}};
  const GameAnswer answer = co_await Post(RequestDbMethod::InfiniteGetLevelTime, which);
  if (!answer.ok || answer.data["config"].Items().empty()) co_return std::nullopt;
  const Json& run = answer.data["config"].Items().front();
  const int64_t now = answer.data["time"].AsInt(), end = run["end_time"].AsInt();
  if (run["round"].AsInt() < 1 || now < 1) co_return std::nullopt;
  // Both times come from the server, so the phone's clock has no part in the difference. A round
  // that is already over has 0 seconds left, not fewer.
  co_return Round{int(run["round"].AsInt()), double(std::max<int64_t>(end - now, 0))};
}

engine::Task<std::optional<Entry>> Enter() {
  // An empty Entry, not nullopt: without a server entering succeeds, with the levels of the table.
  if (!QNRequestHelper::HasServer()) co_return Entry();
  const Json::Object event{{"config_id", Poster_InfiniteLevel::Instance().GetEventId()}};
  const GameAnswer entry = co_await Post(RequestDbMethod::InfiniteEnter, event);
  if (!entry.ok) co_return std::nullopt;
  Entry entered{.group = entry.data["rank_id"].AsString(),
                .userRound = int(entry.data["user_round"].AsInt())};
  constexpr auto kLevels = config::GlobalTableID::InfiniteLevelDataConfigID;
  const Json::Object which{{"config_id", config::GameTable::GlobalConfigAsset.Param(kLevels, 1)}};
  // Whether this second answer is ok isn't asked: the player has entered by now, and an empty list
  // stands for the levels of the table.
  const GameAnswer levels = co_await Post(RequestDbMethod::InfiniteGetLevels, which);
  engine::ReadLoosely(levels.data["levels"], entered.levels);
  co_return entered;
}

// Asked for a round that it has forgotten, the server refuses.
engine::Task<std::optional<Group>> AskGroup() {
  constexpr int kAnswered = 200;
  constexpr size_t kMost = 200;
  const GameAnswer answer = co_await Post(RequestDbMethod::InfiniteGetGroupRank, {});
  // A refusal that came with status 200 is still an answer. It goes on to a Group, without players
  // if no rows came, so the caller can tell a forgotten round from a lost connection.
  if (!answer.ok && answer.httpCode != kAnswered) co_return std::nullopt;
  Group group{.name = answer.data["rank_id"].AsString(), .userRound = int(answer.data["round"].AsInt())};
  for (const Json& row : answer.data["list"].Items()) {
    InfiniteLevelUserData player = PlayerOf(row);
    // Rows without a user id are dropped and don't count towards the 200.
    if (!player.user_id.empty() && group.players.size() < kMost) group.players.push_back(std::move(player));
  }
  co_return group;
}

// Nothing is kept or sent again here: after false the wins are still the caller's to report.
engine::Task<bool> ReportWins(int level, int cups) {
  const Json::Object won{{"level", level}, {"badge", cups}};
  co_return (co_await Post(RequestDbMethod::InfiniteLevelUpgrade, won)).ok;
}

}  // namespace level::InfiniteLevelServer

/*
 * Asks the server for teams and members and turns the rows into records. Recommend and Search
 * share one request and TeamsOf, but only Recommend drops teams the player can't join and orders
 * the rest by tag. GetUnionInfo and GetMemberList keep a failed question apart from a real answer.
 */
#include "social/teams/TeamFinder.h"

#include <algorithm>

#include "net/GameServer.h"
#include "player/User.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"

namespace social {

using engine::Json;
using net::GameServer;
using net::M3NetCode;

namespace {

std::vector<M3UnionItem> TeamsOf(const GameServer::Answer& answer) {
  constexpr size_t kMost = 100;
  std::vector<M3UnionItem> teams;
  for (const Json& row : answer.data["list"].Items()) {
    // The limit counts teams that are kept: a row without an id takes no place.
    if (teams.size() == kMost) break;
    if (M3UnionItem team = M3UnionItem::From(row); !team.clan_id.empty()) teams.push_back(std::move(team));
  }
  return teams;
}

}  // namespace

engine::Task<std::vector<M3UnionItem>> TeamFinder::Recommend(engine::CancelToken owner) {
  constexpr int kUsualOrder = 12435;
  using config::GlobalTableID::Recommend_Union_Sequence;
  const Json body = Json::Object{{"clan_name", ""}};
  const auto answer = co_await GameServer::AskUntilAnswered(M3NetCode::Union_GetList, body, owner);
  std::vector<M3UnionItem> teams = TeamsOf(answer);
  // This comes after the limit in TeamsOf, so fewer teams may be left.
  std::erase_if(teams, [](const M3UnionItem& team) { return !CheckIsJoinableUnion(team); });
  const int order = config::GameTable::GlobalConfigAsset.Param(Recommend_Union_Sequence, kUsualOrder);
  SortRecommendUnionListBySequence(teams, GetRecommendUnionSequence(order));
  co_return teams;
}

engine::Task<std::vector<M3UnionItem>> TeamFinder::Search(std::string name, engine::CancelToken owner) {
  const Json body = Json::Object{{"clan_name", name}};
  co_return TeamsOf(co_await GameServer::AskUntilAnswered(M3NetCode::Union_GetList, body, owner));
}

engine::Task<TeamFinder::Details> TeamFinder::GetUnionInfo(std::string clanId, engine::CancelToken owner) {
  constexpr int kNotFound = 10014;
  const Json body = Json::Object{{"clan_id", clanId}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_GetInfo, body, owner);
  // Another failure leaves isGone false and sets no team.
  Details details{.isGone = answer.code == kNotFound};
  if (answer.IsOk()) details.team = M3UnionItem::From(answer.data);
  co_return details;
}

engine::Task<std::optional<std::vector<M3UnionMember>>> TeamFinder::GetMemberList(std::string clanId) {
  const Json body = Json::Object{{"clan_id", clanId}};
  const auto answer = co_await GameServer::AskWhileConnected(M3NetCode::Union_GetMembers, body);
  if (answer.IsMissing()) co_return std::nullopt;
  std::vector<M3UnionMember> members;
  for (const Json& row : answer.data["list"].Items()) members.push_back(M3UnionMember::From(row));
  // Largest Reached first; equal members stay in the server's order.
  std::ranges::stable_sort(members, std::greater(), &M3UnionMember::Reached);
  co_return members;
}

// A team.level equal to MaxLevel still passes, members equal to Room doesn't.
bool TeamFinder::CheckIsJoinableUnion(const M3UnionItem& team) {
  return team.open != M3UnionItem::Closed && team.members < M3UnionItem::Room &&
         team.level <= player::User::Instance().MaxLevel &&
         !team.IsSameUnion(M3UnionInfo::Instance().GetSelfUnionID());
}

// Reads the number from the left, 1 to 5 each picking a tag: 12435 gives A, B, D1, C, D2, then Z.
// Other digits are skipped.
std::vector<std::string> TeamFinder::GetRecommendUnionSequence(int digits) {
  constexpr const char* kTags[] = {"A", "B", "C", "D1", "D2"};
  std::vector<std::string> sequence;
  for (int place = 10000; place > 0 && digits > 0; place /= 10) {
    if (const int digit = digits / place; digit >= 1 && digit <= 5) sequence.push_back(kTags[digit - 1]);
    digits %= place;
  }
  sequence.push_back("Z");
  return sequence;
}

void TeamFinder::SortRecommendUnionListBySequence(std::vector<M3UnionItem>& teams,
                                                  const std::vector<std::string>& sequence) {
  // A tag that isn't in the sequence comes after Z, because find then gives the end. Teams with
  // the same tag keep their order.
  std::ranges::stable_sort(teams, {}, [&sequence](const M3UnionItem& team) {
    return std::ranges::find(sequence, team.tag) - sequence.begin();
  });
}

}  // namespace social

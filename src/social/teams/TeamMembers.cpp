/*
 * Holds the member list of the player's team and sends the leaders' decisions about others to the
 * server. Load replaces the whole list, then OnMaxLevel sorts it and tells the listeners. Role
 * changes, removals and reviews go through Change, which reloads the list whether the server
 * agreed or not. Find hands out pointers into m_list, so they last until the next load, sort or
 * Clear and must not be kept over a co_await.
 */
#include "social/teams/TeamMembers.h"

#include <algorithm>

#include "analytics/Report.h"
#include "engine/loop/Time.h"
#include "home/tabs/TabNews.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "social/teams/M3ChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamFinder.h"
#include "social/teams/TeamMembership.h"
#include "social/teams/TeamReports.h"

namespace social {

using core::EventDispatcher;
using engine::Json;
using net::GameServer;
using net::M3NetCode;

const M3UnionMember* TeamMembers::Find(const std::string& userId) const {
  const auto at = std::ranges::find(m_list, userId, &M3UnionMember::user_id);
  return at == m_list.end() ? nullptr : &*at;
}
M3UnionMember* TeamMembers::Own() { return const_cast<M3UnionMember*>(Find(OwnUserId())); }

int TeamMembers::GetSelfTeamRank() const {
  const M3UnionMember* own = Find(OwnUserId());
  // The list is sorted, so the distance from its start is the place: the first entry gives 1.
  return own ? int(own - m_list.data()) + 1 : 0;
}

bool TeamMembers::IsSeasonVip(const std::string& userId) const {
  // Taken from the life cap and not from the list, so it also holds before a list has come.
  if (userId == OwnUserId()) return player::User::CapOfLife() > 5;
  const M3UnionMember* member = Find(userId);
  return member && member->is_season_vip;
}

bool TeamMembers::IsCoLeaderCountReachMaxCount() const {
  return std::ranges::count_if(m_list, &M3UnionMember::IsCoLeader) >= MAX_CO_LEADER_NUM;
}

TeamMembers::Rights TeamMembers::RightsOver(const M3UnionMember& member) const {
  const M3UnionInfo& info = M3UnionInfo::Instance();
  // Nobody has rights over himself or the leader. A co-leader may just remove plain members; the
  // chairman may also remove and demote co-leaders, and promote until there are three of them.
  if (member.user_id == OwnUserId() || member.IsLeader() || !info.IsInCharge()) return {};
  if (!info.IsChairman()) return {.kickOut = !member.IsCoLeader()};
  return {.promote = !member.IsCoLeader() && !IsCoLeaderCountReachMaxCount(),
          .kickOut = true,
          .demote = member.IsCoLeader()};
}

// ---------------------------------------------------------------- the list

void TeamMembers::RefreshWhenOld() {
  constexpr double kGoodFor = 300;  // seconds
  if (m_list.empty() || engine::Time::Real() - m_loadedAt > kGoodFor)
    TeamMembership::Instance().RefreshSelfUnion();  // with the team's score
}

engine::Task<> TeamMembers::Load() {
  const std::string team = M3UnionInfo::Instance().GetSelfUnionID();
  if (team.empty() || !IsTeamConnected()) co_return;
  const int load = ++m_load;
  std::optional<std::vector<M3UnionMember>> members = co_await TeamFinder::GetMemberList(team);
  // With loads 4 and 5 under way, only 5 may fill the list. Clear raises the number too, so the
  // members of a team just left can't come back. A missing or empty answer keeps the old list.
  if (load != m_load || !members || members->empty() || !M3UnionInfo::Instance().team->IsSameUnion(team))
    co_return;
  m_list = std::move(*members);
  m_loadedAt = engine::Time::Real();
  OnMaxLevel();
}

void TeamMembers::OnMaxLevel() {
  if (M3UnionMember* own = Own()) {
    // The list may be older than the player's progress on the phone, so the higher level counts
    // before the sort places him. Equal members keep their order.
    own->main_level = std::max(own->main_level, player::User::Instance().MaxLevel.Get());
  }
  std::ranges::stable_sort(m_list, std::greater(), &M3UnionMember::Reached);
  Tell();
}

void TeamMembers::Clear() {
  ++m_load;
  m_list.clear();
  Tell();
}

void TeamMembers::Tell() {
  EventDispatcher::Notify(event::OnSelfUnionMemberListRefresh);
  EventDispatcher::Notify(home::event::OnTabNews);  // words of who has left don't count
}

void TeamMembers::OnHelped() {
  M3UnionMember* own = Own();
  if (!own) return;
  // Counted here at once; the next Load replaces it with the server's number.
  ++own->help_number;
  Tell();
}

// ---------------------------------------------------------------- roles

void TeamMembers::ChangeJob(const std::string& userId, TeamJob job) {
  if (CheckTeamConnection()) GiveJob(userId, job).Start();
}

// The server tells all the others of it.
engine::Task<> TeamMembers::GiveJob(std::string userId, TeamJob job) {
  const Json body = Json::Object{{"member_id", userId}, {"job", int(job)}};
  // Change has already started a reload; this shows the new role without waiting for it.
  if (co_await Change(int(M3NetCode::Union_Job), body)) OnJobChanged(userId, int(job));
}

void TeamMembers::DeleteMember(const std::string& userId) {
  if (!CheckTeamConnection()) return;
  if (const M3UnionMember* member = Find(userId)) {
    analytics::Report("Team_KickOut_Success", {{"kicked_user_uuid", userId},
                                               {"kicked_user_maxlevel", std::to_string(member->main_level)}});
  }
  Change(int(M3NetCode::Union_DeleteMemer), Json::Object{{"member_id", userId}}).Start();
}

engine::Task<std::vector<M3UnionMember>> TeamMembers::LoadApplicants(engine::CancelToken owner) {
  std::vector<M3UnionMember> applicants;
  if (!M3UnionInfo::Instance().IsInCharge()) co_return applicants;
  const auto answer =
      co_await GameServer::AskUntilAnswered(M3NetCode::Union_ReviewList, Json::Object(), owner);
  for (const Json& row : answer.data["list"].Items()) {
    applicants.push_back(M3UnionMember::From(row));
    // Set over whatever job the row carries, so that an applicant isn't taken for a member.
    applicants.back().job = M3UnionMember::Applicant;
  }
  co_return applicants;
}

void TeamMembers::ReviewJoin(const std::string& userId, bool isTaken) {
  if (!CheckTeamConnection()) return;
  const Json body = Json::Object{{"member_id", userId}, {"result", isTaken ? 1 : 2}};
  Change(int(M3NetCode::Union_JoinReview), body).Start();
}

// Done or refused: what the server has now is shown.
engine::Task<bool> TeamMembers::Change(int code, Json body) {
  const auto answer = co_await GameServer::Ask(M3NetCode(code), std::move(body));
  if (!answer.IsOk()) TellTeamPlayer(kTryAgainText);
  Refresh();
  co_return answer.IsOk();
}

void TeamMembers::OnJobChanged(const std::string& userId, int job) {
  analytics::Report(job != 0 ? "Team_Promote_Success" : "Team_Demote_Success",
                    {{"member_identity", TeamRoleName()}});
  // The player's own role is kept in M3UnionInfo as well as in the list, and the two must change
  // together.
  if (userId == OwnUserId()) M3UnionInfo::Instance().SetJob(job);
  if (auto* member = const_cast<M3UnionMember*>(Find(userId))) member->job = job;
  Tell();
}

}  // namespace social

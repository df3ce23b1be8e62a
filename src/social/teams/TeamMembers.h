#pragma once
// Who is in the player's team, the highest level first, and what those who lead do with the others.
//
//   const M3UnionMember* author = TeamMembers::Instance().Find(message.user_id);   // null: no member any more
//
// The list comes with the connection and whenever somebody joins or leaves; event::OnSelfUnionMemberListRefresh tells.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/teams/TeamRecords.h"

namespace social {

class TeamMembers : public core::SingletonBase<TeamMembers> {
 public:
  static constexpr int MAX_CO_LEADER_NUM = 3;

  const std::vector<M3UnionMember>& List() const { return m_list; }
  const M3UnionMember* Find(const std::string& userId) const;
  int GetSelfTeamRank() const;  // the player's place, from 1 on; 0: not known
  bool IsSeasonVip(const std::string& userId) const;
  bool IsCoLeaderCountReachMaxCount() const;

  void Refresh() { Load().Start(); }  // always
  void RefreshWhenOld();              // at most every five minutes
  void Clear();
  // The server decides; what it refuses is seen in the list.
  void ChangeJob(const std::string& userId, TeamJob job);
  void DeleteMember(const std::string& userId);
  // Who would like to join a team that asks first, for those who lead it.
  static engine::Task<std::vector<M3UnionMember>> LoadApplicants(engine::CancelToken owner);
  void ReviewJoin(const std::string& userId, bool isTaken);
  void OnJobChanged(const std::string& userId, int job);
  void OnHelped();  // the player has helped once more
  void OnMaxLevel();

  // What the player may do with this member.
  struct Rights {
    bool promote = false, kickOut = false, demote = false;
  };
  Rights RightsOver(const M3UnionMember& member) const;

 private:
  friend class core::SingletonBase<TeamMembers>;
  TeamMembers() = default;
  engine::Task<> Load();
  engine::Task<> GiveJob(std::string userId, TeamJob job);
  engine::Task<bool> Change(int code, engine::Json body);  // false: refused
  M3UnionMember* Own();
  void Tell();

  std::vector<M3UnionMember> m_list;
  double m_loadedAt = 0;  // real seconds
  int m_load = 0;         // the newest one counts
};

namespace event {
inline constexpr core::Event<> OnSelfUnionMemberListRefresh{"OnSelfUnionMemberListRefresh"};
}  // namespace event

}  // namespace social

#pragma once
// The player's team, as far as it is known here: it outlives the connection and the run.
//
//   const M3UnionInfo& info = M3UnionInfo::Instance();
//   if (info.HasUnion()) Show(info.team->clan_name, info.team->members);
//
// Other features ask this one: which team, which role.
#include "core/EventDispatcher.h"
#include "social/teams/TeamRecords.h"
#include "storage/StorageData.h"
#include "storage/StorageModule.h"

namespace social {

// Founding a team costs coins once the server has done it. Until its answer is here, this stays open.
struct TeamPurchase {
  std::string clan_name;
  int price = 0;
  FIELDS(clan_name, price)
};

struct M3UnionInfo : storage::StorageModule<M3UnionInfo> {
  static constexpr auto ModuleKey = "M3UnionInfo";

  storage::StorageData<M3UnionItem> team{this, "union"};
  storage::StorageData<TeamPurchase> purchase{this, "purchase"};

  bool HasUnion() const { return !team->clan_id.empty(); }
  bool IsChairman() const { return HasUnion() && team->job == int(TeamJob::Leader); }
  bool IsInCharge() const { return HasUnion() && team->job != int(TeamJob::Member); }
  std::string GetSelfUnionID() const { return team->clan_id; }  // empty without a team
  int GroupTag() const { return HasUnion() ? team->group_tag : 0; }

  void Enter(const M3UnionItem& joined);     // the chat of another team goes
  void Refresh(const M3UnionItem& details);  // what the server says of the team; the role stays
  void SetJob(int job);
  void QuitUnion();  // the player has left it, or was removed
};

namespace event {
inline constexpr core::Event<> OnRefreshSelfUnion{
    "OnRefreshSelfUnion"};  // joined, left, or something of it changed
inline constexpr core::Event<> OnTeamJoinSuccess{"OnTeamJoinSuccess"};  // founded, too
inline constexpr core::Event<> OnBeQuitTeam{"OnBeQuitTeam"};
}  // namespace event

}  // namespace social

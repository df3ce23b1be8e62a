#pragma once
// Teams that the player could join: those that the server recommends, and those of a name.
//
//   const std::vector<M3UnionItem> teams = co_await TeamFinder::Recommend(Alive());
//   const TeamFinder::Details found = co_await TeamFinder::GetUnionInfo(id, Alive());   // found.team
#include <optional>

#include "engine/loop/Task.h"
#include "social/teams/TeamRecords.h"

namespace social {

class TeamFinder {
 public:
  // Open ones with room, in the order of their tags. Waits for the connection.
  static engine::Task<std::vector<M3UnionItem>> Recommend(engine::CancelToken owner);
  // Waits, too: none means that no team has such a name.
  static engine::Task<std::vector<M3UnionItem>> Search(std::string name, engine::CancelToken owner);
  struct Details {
    std::optional<M3UnionItem> team;
    bool isGone = false;  // there is no such team any more
  };
  static engine::Task<Details> GetUnionInfo(std::string clanId, engine::CancelToken owner = {});
  // Nothing when the connection breaks.
  static engine::Task<std::optional<std::vector<M3UnionMember>>> GetMemberList(std::string clanId);

  static bool CheckIsJoinableUnion(const M3UnionItem& team);
  // 12435: "A", "B", "D1", "C", "D2", then all others.
  static std::vector<std::string> GetRecommendUnionSequence(int digits);
  static void SortRecommendUnionListBySequence(std::vector<M3UnionItem>& teams,
                                               const std::vector<std::string>& sequence);
};

}  // namespace social

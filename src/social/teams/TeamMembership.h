#pragma once
// The player's way into a team, and out of it.
//
//   const auto joined = co_await TeamMembership::Instance().Join(team, "team_join");
//   if (joined == TeamMembership::Joined::Yes) ...
//
// What can't be is said to the player here. What M3UnionInfo holds has changed when an answer arrives, and
// event::OnTeamJoinSuccess was sent.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/teams/TeamRecords.h"

namespace social {

struct CreateTeamInfo {
  std::string clan_name, icon, intro;
  int level = 0, open = M3UnionItem::Open, num = M3UnionItem::Room;
  FIELDS(clan_name, icon, intro, level, open, num)
};

class TeamMembership : public core::SingletonBase<TeamMembership> {
 public:
  enum class Joined { Yes, Asked, No };                           // asked: those who lead will decide
  engine::Task<Joined> Join(M3UnionItem team, std::string from);  // from another one, too
  bool WouldTake(const M3UnionItem& team) const;                  // else says why
  engine::Task<bool> CreateUnion(CreateTeamInfo team);
  engine::Task<> Quit();
  engine::Task<bool> UpdateUnionInfo(std::string intro, int level, int open);

  void RefreshSelfUnion() { AskForSelfUnion().Start(); }
  bool IsTeamKnown() const { return m_isTeamKnown; }  // else this phone may have an earlier one, or none
  void Listen();                                      // to what the server tells by itself

 private:
  friend class core::SingletonBase<TeamMembership>;
  TeamMembership() = default;
  engine::Task<> AskForSelfUnion();
  void OnJoined(const M3UnionItem& team, const std::string& from);
  void OnQuit();
  void OnRemoved();
  void Pay();  // for a team that was founded
  void OnChangeUnionState(const engine::Json& data);
  void OnOnlineNum(const engine::Json& data);

  bool m_isTeamKnown = false;
  bool m_isBusy = false;  // what the server says of the player's team meanwhile isn't the end of it
};

namespace event {
inline constexpr core::Event<> OnTeamJoinRefused{"OnTeamJoinRefused"};  // it has become full or closed
}

}  // namespace social

#pragma once
// How far others have come: players and teams, of the world and of the region. What the server said last is kept, and
// shown before it answers; it is asked again after five minutes at the earliest, or sooner while there is nothing to show.
//
//   LeaderBoardManager& boards = LeaderBoardManager::Instance();
//   if (!boards.TryRequestData(LeaderboardType::enPlayerGlobal)) ...      // it was asked a moment ago
//   for (const auto& player : boards.PlayersOf(LeaderboardType::enPlayerGlobal)) ...
//
// event::OnLeaderboardSeverDataReady tells of each answer. Won levels lift the player's row at once.
#include <array>
#include <vector>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/LeaderboardCells.h"

namespace social {

enum class LeaderboardType {
  enFriend,
  enPlayerLocal,
  enPlayerGlobal,
  enTeamsLocal,
  enTeamsGlobal,
  enTeamSearch,
  enWeeklyContest,
  enSorvaneAscent
};
inline bool IsOfTeams(LeaderboardType type) {
  return type == LeaderboardType::enTeamsLocal || type == LeaderboardType::enTeamsGlobal;
}

namespace event {
inline constexpr core::Event<LeaderboardType> OnLeaderboardSeverDataReady{"OnLeaderboardSeverDataReady"};
}

class LeaderBoardManager : public core::SingletonBase<LeaderBoardManager> {
 public:
  void OnLogin();       // what was kept is there
  void OnBackToMain();  // far enough, the player finds the page, and its rows come
  void OnGameSuccess();

  bool TryRequestData(LeaderboardType type);      // false: asked lately, or offline
  void AskAnew();                                 // the next time they are looked at
  bool IsWaitingFor(LeaderboardType type) const;  // for an answer
  const std::vector<PlayerLeaderboardCellData>& PlayersOf(LeaderboardType type) const;
  const std::vector<TeamsLeaderboardCellData>& TeamsOf(LeaderboardType type) const;
  int OwnRank(LeaderboardType type) const;  // -1: the player, or the team, isn't on it
  std::string RegionOf(LeaderboardType type) const;
  int TakeRankChange();  // by won levels, since it was asked last: places up
  // The place that the page has shown last in this run of the game, and keeps the present one in its stead; -1: none.
  int TakeSeenRank(LeaderboardType type);
  double SeasonRemainTime() const;               // seconds; 0 when nobody knows
  int SeasonNumber() const { return m_season; }  // -1: the server hasn't told it

 private:
  friend class core::SingletonBase<LeaderBoardManager>;
  LeaderBoardManager() = default;
  struct Board {
    std::vector<PlayerLeaderboardCellData> players;
    std::vector<TeamsLeaderboardCellData> teams;
    double nextAsk = 0;  // the earliest, in seconds of this run of the game
    int seenRank = -1;
    bool isWaiting = false;
  };
  const Board& Of(LeaderboardType type) const { return m_boards[size_t(type)]; }
  Board& Of(LeaderboardType type) { return m_boards[size_t(type)]; }
  engine::Task<> Ask(LeaderboardType type);
  engine::Task<> AskForSeason();
  void Read(LeaderboardType type, const engine::Json& data);
  template <class Row>
  engine::Task<> Load(LeaderboardType type);
  void Keep(LeaderboardType type) const;
  void Lift(LeaderboardType type);

  std::array<Board, size_t(LeaderboardType::enSorvaneAscent) + 1> m_boards;  // by their type
  int m_climbed = 0;
  bool m_wasAsked = false;  // in this run of the game
  int m_season = -1;
};

}  // namespace social

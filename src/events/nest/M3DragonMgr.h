#pragma once
// Who fights beside the player: whom he may ask, who asks him, and the groups that came of it. The game server keeps
// them. Without one only simulated players ask, and a group is there as soon as he accepts.
//
//   if (M3DragonMgr::Instance().InviteUserRequest(player.user_id)) ShowAsInvited();
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "net/GameServer.h"
#include "social/LeaderboardCells.h"
#include "social/teams/M3ChatInfo.h"

namespace events {

using DragonPlayers = std::vector<social::PlayerLeaderboardCellData>;

class M3DragonMgr : public core::SingletonBase<M3DragonMgr> {
 public:
  static constexpr char DRAGON_NEST[] = "dragon_nest", DRAGON_NEST2[] = "dragon_nest2";
  static std::string GetServerActivityName();
  bool IsValidRound(int round) const {
    return round > 0 && round == m_round;
  }  // of a call for help in the chat

  void OnNewRun();
  void Tick();
  void AskForPlayers();  // both lists, and the groups

  const DragonPlayers& GetInviteList() const { return m_invites; }
  DragonPlayers GetUserRecommendList() const;  // who was asked already comes last
  bool IsUserAlreadySendInvite(const std::string& userId) const;

  // --- what the player does. False: it isn't sent, and he was told why ---
  bool InviteUserRequest(const std::string& userId);
  bool ReplyInviteRequset(const std::string& userId, bool isAccepted);
  bool AcceptRobot(const std::string& userId);
  bool SendRequestActivityToChat();                       // who has no team asks his next one
  bool CanJoin(const social::M3ChatInfo& request) const;  // a call for help of a team mate
  void Join(const social::M3ChatInfo& request);
  static void TellTooLate(const std::string& mate);

  void GetAllGroupsRequest();
  // Once more, at the end: what they have done since. Until it is heard, each connection and each Tick asks again.
  void HearOfPartners();
  bool AreGroupsHeard() const { return m_areGroupsHeard; }
  void ReportProgressRequest(const std::string& partner, int progress);

 private:
  friend class core::SingletonBase<M3DragonMgr>;
  M3DragonMgr();
  engine::Json Body(engine::Json::Object more = {}) const;
  void OnConnected();
  void OnTeamChanged();
  engine::Task<> AskForAll();
  engine::Task<> AskForGroups();
  engine::Task<> Invite(std::string userId);
  engine::Task<net::GameServer::Answer> Reply(std::string userId, bool isAccepted, int role);
  engine::Task<> Accept(std::string userId, std::string name);
  engine::Task<> Report(std::string partner, int progress);
  engine::Task<> AskTeam();
  engine::Task<> JoinMate(social::M3ChatInfo request);
  void JoinRobotsAgain();
  void ReportProgressAgain();

  int m_round = 0;  // as the server counts them; 0: it hasn't named it yet
  DragonPlayers m_invites, m_recommended;
  std::map<std::string, std::string> m_groups;  // their ids, by partner
  std::map<std::string, int> m_reported;        // the player's points beside each
  std::set<std::string> m_joined;               // mates whose calls he has answered
  bool m_isNeedSendInviteMessage = false;       // to the team that he looks for
  bool m_isAskingForAll = false, m_isAskingForGroups = false, m_areGroupsOutdated = false,
       m_areGroupsHeard = false;
  double m_askedAt = 0;  // real seconds
};

namespace event {
inline constexpr core::Event<> OnDragonNestPlayersChanged{"OnDragonNestPlayersChanged"};  // one of both lists
}

}  // namespace events

#pragma once
// Gifts that a member's purchase brings to all others: each takes them once, while they last.
//
//   TeamShares::Instance().ClaimUNShare(message);   // it comes once the server agrees: event::OnTeamReward
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/teams/M3ChatInfo.h"

namespace social {

enum class TeamShareRewardType {
  enSeason = 1,
  enTeamPack1 = 11,
  enTeamPack2 = 12,
  enTeamPack3 = 13,
  enSeasonSvip = 14
};

class TeamShares : public core::SingletonBase<TeamShares> {
 public:
  static int GetSeasonShareCoinNum(int type);  // what a season's pass brings each of the others
  static bool IsSeasonPassShareType(int type);
  bool CanClaim(const M3ChatInfo& gift) const;
  int SeasonShareRewardCount() const;  // that the player can take
  void ClaimUNShare(const M3ChatInfo& gift);
  // The player's own gift; 0: the usual time.
  void OnBuyTeamSharRewardSuccess(TeamShareRewardType type, int64_t until);
  void OnConnected();

 private:
  friend class core::SingletonBase<TeamShares>;
  TeamShares() = default;
  engine::Task<> Claim(std::string shareId, engine::CancelToken connection);
  engine::Task<> Give(engine::CancelToken connection);
  static void Pay(const std::string& shareId);
  engine::CancelSource m_connection;  // ends with the next one
};

}  // namespace social

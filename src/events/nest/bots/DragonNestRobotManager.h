#pragma once
// Simulated players who would like to fight beside the player, and those who do. All of them are kept in
// DragonNestData::PlayerDatas, and change there.
#include <memory>
#include <string>
#include <vector>

#include "events/nest/bots/DragonNestRobotConfig.h"
#include "events/nest/DragonNestData.h"

namespace events {

enum class RobotInviteStatus { Pending, Accepted, Rejected };

using DragonNestRobots = std::vector<std::shared_ptr<DragonNestPlayerData>>;

class DragonNestRobotManager {
 public:
  void OnNewRun();  // others ask now
  void Tick();      // each second while the event runs
  void Advance();   // what they have done up to now

  // --- who would like to be a partner ---
  DragonNestRobots GetDisplayRobotList();
  bool AcceptInvitation(const std::string& robot);  // false: he asks no longer
  bool RejectInvitation(const std::string& robot);

  // --- who is one ---
  DragonNestRobots GetJoinedRobots() const;
  void Replace(const std::string& lost);  // whom the server knows, and a new phone doesn't
  void OnLevelPassed();
  void OnPlayerConsumedCoins(int coins);
  void RefreshAllRobotsScoreForSettle();

 private:
  DragonNestRobotType GetRobotType() const;  // of who joins next
  int FreePlaces() const;
  bool HasRoomFor(DragonNestRobotType type) const;
  void Join(DragonNestPlayerData& robot, DragonNestRobotType type);
  void AskAgain(const std::string& refusedJustNow);  // one of the others whom the player has refused
  void RefreshDisplayRobotList();
  bool WasAway() const;
  std::vector<std::string> m_displayed;
  int64_t m_hereAt = 0;  // the player: seconds
};

}  // namespace events

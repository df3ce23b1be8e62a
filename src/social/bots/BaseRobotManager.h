#pragma once
// The game doesn't use this yet: events race against those of activities/race/RaceEvent.h.
// A field of robots that race the player. An event says who takes part, and drives it:
//
//   class RaceField : public BaseRobotManager {
//     std::unique_ptr<BaseRobot> CreateRobot(int index) override { return std::make_unique<RaceRobot>(...); }
//     std::shared_ptr<IRobotPlayerInfo> CreatePlayerInfo() override { ... }
//     int GetPlayerScore() const override { return RaceData::Instance().score; }
//   };
//   field.Initialize(9);              // a new race
//   field.Tick();                     // in every update of the event
//   field.RefreshRanking();           // the player has scored
//   field.ProcessOfflineProgress();   // after an absence
#include "engine/base/Handler.h"
#include "social/bots/BaseRobot.h"
#include "social/bots/SimpleRankingSystem.h"

namespace social {

class BaseRobotManager {
 public:
  virtual ~BaseRobotManager() = default;

  void Initialize(int robotCount);
  void Tick();
  void RefreshRanking();
  void ProcessOfflineProgress();
  void Clear();

  bool IsInitialized() const { return m_isInitialized; }
  int PlayerRank() const { return m_playerRank; }
  const std::vector<std::unique_ptr<BaseRobot>>& Robots() const { return m_robots; }
  const std::vector<RankEntry>& GetRankList() const { return m_ranking.GetRankList(); }  // the best first
  BaseRobot* GetRobotByRank(int rank) const;                                             // null: nobody's
  BaseRobot* GetRobotById(const std::string& id) const;
  int GetFinishedRobotCount() const;

  engine::HandlerList<int, int> OnRankChanged;                       // the player's, before and now
  engine::HandlerList<BaseRobot*, int, int> OnRobotProgressChanged;  // its score, before and now

 protected:
  virtual std::unique_ptr<BaseRobot> CreateRobot(int index) = 0;  // null leaves the place out
  virtual std::shared_ptr<IRobotPlayerInfo> CreatePlayerInfo() = 0;
  virtual int GetPlayerScore() const = 0;
  virtual int64_t GetCurrentTime() const;  // seconds; who reached a score first stands before the others

 private:
  static constexpr char kPlayerId[] = "PLAYER";
  std::vector<std::unique_ptr<BaseRobot>> m_robots;
  SimpleRankingSystem m_ranking;
  bool m_isInitialized = false;
  int m_playerRank = 1, m_playerScore = 0;
};

}  // namespace social

#pragma once
// The game doesn't use this yet: events race against those of activities/race/RaceEvent.h.
// A simulated player whose score grows by itself, also while the game is closed:
//
//   class RaceRobot : public BaseRobot {
//     using BaseRobot::BaseRobot;
//     void UpdateProgress(int64_t now) override { SetScore(CalculateLinearProgress(now)); }
//     int64_t GetUpdateInterval() const override { return 60; }
//   };
//   RaceRobot robot(info, RobotConfig{.MinScore = 100, .MaxScore = 500, .TargetTime = 3600});
//   robot.Initialize();              // once; one whose record was stored goes on where it was
//   robot.ProcessOfflineProgress();  // after an absence
//   robot.Execute();                 // in every update of the event
//
// A whole field of them, ranked against the player: BaseRobotManager.h. Ready-made ones: SimpleRobots.h.
#include <optional>
#include <string>

#include "social/bots/RobotPlayerInfo.h"

namespace social {

struct RobotConfig {
  int MinScore = 0, MaxScore = 0;  // its target is drawn from these, both included
  int TargetTime = 0;              // seconds to get there at an even pace
};

class BaseRobot {
 public:
  explicit BaseRobot(std::shared_ptr<IRobotPlayerInfo> info = nullptr,
                     std::optional<RobotConfig> config = {});
  virtual ~BaseRobot() = default;
  BaseRobot(const BaseRobot&) = delete;
  BaseRobot& operator=(const BaseRobot&) = delete;

  const std::string RobotId;
  const std::shared_ptr<IRobotPlayerInfo> PlayerInfo;  // never null
  std::optional<RobotConfig> Config;                   // counts from the next Initialize on

  RobotState State() const { return PlayerInfo->StateData().State; }
  int Score() const { return PlayerInfo->StateData().Score; }
  int Rank() const { return PlayerInfo->StateData().Rank; }
  int TargetScore() const { return PlayerInfo->StateData().TargetScore; }
  void SetState(RobotState state);  // pauses it, and lets it go on
  void SetRank(int rank);           // by who ranks it

  virtual void Initialize();
  void Execute();
  void ProcessOfflineProgress();
  void Reset();  // idle, with its face and its id as they were
  virtual bool IsFinished() const;

 protected:
  // --- what a robot adds ---
  virtual void UpdateProgress(int64_t now) = 0;   // by SetScore or AddScore
  virtual int64_t GetUpdateInterval() const = 0;  // seconds, 1 or more
  virtual int64_t GetCurrentTime() const;         // the player's app time, in seconds
  virtual void OnReset() {}
  virtual void OnProgressChanged(int /*oldScore*/, int /*newScore*/) {}
  virtual void OnFinished() {}

  void SetScore(int score);  // not below 0, and not beyond its target if it has one
  void AddScore(int amount) { SetScore(Score() + amount); }
  void SetTarget(int score, int seconds);
  int CalculateLinearProgress(int64_t now) const;

 private:
  template <class Change>
  void Edit(Change change);
  void CheckAndUpdateProgress();
  void RefreshNextUpdateTime();

  int m_targetTime = 0;
};

}  // namespace social

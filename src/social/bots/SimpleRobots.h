#pragma once
// The game doesn't use this yet: events race against those of activities/race/RaceEvent.h.
// Robots for events that need nothing special: one that gains as much every time, one that reaches its target
// at an even pace, one that plays and rests in turn, and one that can follow the player.
#include "social/bots/FollowableRobot.h"
#include "social/bots/StagedRobot.h"

namespace social {

class SimpleTimeRobot : public BaseRobot {
 public:
  explicit SimpleTimeRobot(std::shared_ptr<IRobotPlayerInfo> info, int scorePerUpdate = 1,
                           int updateIntervalSeconds = 60, std::optional<RobotConfig> config = {})
      : BaseRobot(std::move(info), config),
        m_scorePerUpdate(scorePerUpdate),
        m_updateIntervalSeconds(updateIntervalSeconds) {}

 private:
  void UpdateProgress(int64_t) override { AddScore(m_scorePerUpdate); }
  int64_t GetUpdateInterval() const override { return m_updateIntervalSeconds; }
  const int m_scorePerUpdate, m_updateIntervalSeconds;
};

class LinearProgressRobot : public BaseRobot {
 public:
  LinearProgressRobot(std::shared_ptr<IRobotPlayerInfo> info, int targetScore, int targetTimeSeconds)
      : BaseRobot(std::move(info), RobotConfig{targetScore, targetScore, targetTimeSeconds}) {}

 private:
  void UpdateProgress(int64_t now) override { SetScore(CalculateLinearProgress(now)); }
  int64_t GetUpdateInterval() const override { return 60; }
};

class SimpleStageRobot : public StagedRobot {
 public:
  enum StageTypes { Play = 1, Rest = 2 };
  explicit SimpleStageRobot(int totalStages, std::shared_ptr<IRobotPlayerInfo> info = nullptr,
                            int playDuration = 300, int restDuration = 120, int scorePerStage = 10)
      : StagedRobot(totalStages, std::move(info)),
        m_play{.StageType = Play, .Duration = playDuration, .TargetScore = scorePerStage},
        m_rest{.StageType = Rest, .Duration = restDuration} {}

 private:
  StageData CreateNextStage(int index) override { return index % 2 == 0 ? m_play : m_rest; }
  int64_t GetUpdateInterval() const override { return 60; }
  const StageData m_play, m_rest;
};

// Moves with its target only once it is well ahead of it.
class SimpleFollowableRobot : public FollowableRobot {
 public:
  explicit SimpleFollowableRobot(std::shared_ptr<IRobotPlayerInfo> info,
                                 std::optional<RobotConfig> config = {}, int chasingSpeed = 1,
                                 int scoreDifferenceToFollow = 10)
      : FollowableRobot(std::move(info), config),
        m_chasingSpeed(chasingSpeed),
        m_scoreDifferenceToFollow(scoreDifferenceToFollow) {}

 private:
  int64_t GetUpdateInterval() const override { return 60; }
  int CalculateChasingIncrement(int) override { return m_chasingSpeed; }
  bool ShouldSwitchToFollowingMode(int target) override {
    return Score() >= target + m_scoreDifferenceToFollow;
  }
  const int m_chasingSpeed, m_scoreDifferenceToFollow;
};

}  // namespace social

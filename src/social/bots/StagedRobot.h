#pragma once
// The game doesn't use this yet: events race against those of activities/race/RaceEvent.h.
// A robot that goes through stages, each with its own length and score. What a stage is worth is earned as it
// ends:
//
//   struct Commuter : StagedRobot {
//     Commuter() : StagedRobot(7) {}
//     StageData CreateNextStage(int index) override { return {.Duration = 300, .TargetScore = 10 + index}; }
//     int64_t GetUpdateInterval() const override { return 60; }
//   };
#include <vector>

#include "social/bots/BaseRobot.h"

namespace social {

struct StageData {
  int StageType = 0;      // for the robot's own use
  int64_t StartTime = 0;  // set as it is entered
  int Duration = 0;       // seconds
  int TargetScore = 0;
  bool IsSettled = false;

  bool IsTimeout(int64_t now) const { return now >= StartTime + Duration; }
  int GetCurrentScore(int64_t now) const;  // to be shown while it runs
};

class StagedRobot : public BaseRobot {
 public:
  explicit StagedRobot(int totalStages, std::shared_ptr<IRobotPlayerInfo> info = nullptr)
      : BaseRobot(std::move(info)), TotalStages(totalStages) {}
  const int TotalStages;

  void Initialize() override;
  bool IsFinished() const override;
  void ForceCompleteCurrentStage() { EnterNextStage(); }

  int CurrentStage() const { return m_stageIndex; }  // from 0; TotalStages once all are done
  int CurrentStageProgress() const { return m_stageProgress; }
  const std::vector<StageData>& CompletedStages() const { return m_completedStages; }

 protected:
  virtual StageData CreateNextStage(int index) = 0;
  virtual void OnStageEntered(int /*index*/) {}
  virtual void OnStageCompleted(int /*index*/) {}
  void OnReset() override;

 private:
  void UpdateProgress(int64_t now) override;
  void EnterStage(int index);
  void EnterNextStage();
  void SettleCurrentStage();

  int m_stageIndex = 0, m_stageProgress = 0;
  std::optional<StageData> m_stage;
  std::vector<StageData> m_completedStages;
};

}  // namespace social

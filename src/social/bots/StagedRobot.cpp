/*
 * Leads a robot through its stages one after another. Initialize enters stage 0, and
 * UpdateProgress moves on once the time of a stage is up, settling it before the next is created.
 */
#include "social/bots/StagedRobot.h"

#include <algorithm>

#include "core/utils/Numbers.h"

namespace social {

int StageData::GetCurrentScore(int64_t now) const {
  // Also keeps the division below from a Duration of 0. Otherwise the score grows evenly: 150 of
  // 300 seconds with a TargetScore of 10 show 5.
  if (Duration < 1) return TargetScore;
  const float progress = std::clamp(float(now - StartTime) / float(Duration), 0.0f, 1.0f);
  return core::Utils::RoundToInt(progress * float(TargetScore));
}

void StagedRobot::Initialize() {
  BaseRobot::Initialize();
  m_completedStages.clear();
  EnterStage(0);
}

void StagedRobot::EnterStage(int index) {
  m_stageIndex = index;
  m_stageProgress = 0;
  if (index >= TotalStages) return;
  m_stage = CreateNextStage(index);
  m_stage->StartTime = GetCurrentTime();
  OnStageEntered(index);
}

bool StagedRobot::IsFinished() const {
  return m_stageIndex >= TotalStages || State() == RobotState::Finished;
}

void StagedRobot::UpdateProgress(int64_t now) {
  if (!m_stage) return;
  m_stageProgress = m_stage->GetCurrentScore(now);
  if (m_stage->IsTimeout(now)) EnterNextStage();
}

void StagedRobot::EnterNextStage() {
  if (m_stageIndex >= TotalStages) return;
  SettleCurrentStage();
  EnterStage(m_stageIndex + 1);
  if (m_stageIndex < TotalStages) return;
  SetState(RobotState::Finished);
  OnFinished();
}

void StagedRobot::SettleCurrentStage() {
  // A stage pays its full TargetScore just once, also when it is forced to end early.
  if (!m_stage || m_stage->IsSettled) return;
  AddScore(m_stage->TargetScore);
  m_stage->IsSettled = true;
  m_completedStages.push_back(*m_stage);
  OnStageCompleted(m_stageIndex);
}

void StagedRobot::OnReset() {
  m_stageIndex = m_stageProgress = 0;
  m_stage.reset();
  m_completedStages.clear();
}

}  // namespace social

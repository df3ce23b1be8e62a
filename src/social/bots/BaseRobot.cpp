/*
 * Keeps a simulated player's score, target, state and times in a record held by PlayerInfo, and
 * moves the score on as time passes. Initialize starts the record afresh; after that Execute,
 * called again and again, asks the derived UpdateProgress for a step whenever one is due, and that
 * step comes back through SetScore. ProcessOfflineProgress makes up the steps missed during an
 * absence. The time allowed for the target stays in the robot itself, outside the record.
 */
#include "social/bots/BaseRobot.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "core/utils/Numbers.h"
#include "core/utils/Random.h"
#include "core/utils/UniqueId.h"

namespace social {

int GetDisplayNameStyleId(const player::PlayerBasicInfo& info) {
  // Style 0 becomes 1 for a season VIP; a negative one becomes 0.
  return info.nameStyleId == 0 && info.isSeasonVip ? 1 : std::max(0, info.nameStyleId.Get());
}

BaseRobot::BaseRobot(std::shared_ptr<IRobotPlayerInfo> info, std::optional<RobotConfig> config)
    : RobotId(core::NewUniqueId()),
      PlayerInfo(info ? std::move(info) : std::make_shared<RobotPlayerInfo>()),
      Config(config),
      m_targetTime(config ? config->TargetTime : 0) {}

template <class Change>
void BaseRobot::Edit(Change change) {
  // The record is copied, changed and written back whole, so a change must not call Edit itself:
  // the outer write would undo the inner one.
  RobotStateData data = PlayerInfo->StateData();
  change(data);
  PlayerInfo->SetStateData(data);
}

void BaseRobot::SetState(RobotState state) {
  Edit([state](RobotStateData& data) { data.State = state; });
}
void BaseRobot::SetRank(int rank) {
  Edit([rank](RobotStateData& data) { data.Rank = rank; });
}
void BaseRobot::SetTarget(int score, int seconds) {
  Edit([score](RobotStateData& data) { data.TargetScore = score; });
  m_targetTime = seconds;
}

int64_t BaseRobot::GetCurrentTime() const { return core::TimeUtils::GetTotalSecondsFromAppTime(); }

void BaseRobot::Initialize() {
  const int64_t now = GetCurrentTime();
  Edit([now](RobotStateData& data) {
    data.State = RobotState::Active;
    data.Score = 0;
    data.StartTime = data.LastUpdateTime = now;
  });
  if (Config) SetTarget(core::Utils::RandomRange(Config->MinScore, Config->MaxScore + 1), Config->TargetTime);
  RefreshNextUpdateTime();
}

void BaseRobot::Reset() {
  PlayerInfo->SetStateData({});
  m_targetTime = 0;
  OnReset();
}

void BaseRobot::RefreshNextUpdateTime() {
  const int64_t next = GetCurrentTime() + GetUpdateInterval();
  Edit([next](RobotStateData& data) { data.NextUpdateTime = next; });
}

// ---------------------------------------------------------------- progress

bool BaseRobot::IsFinished() const {
  const RobotStateData data = PlayerInfo->StateData();
  return data.State == RobotState::Finished || data.Score >= data.TargetScore;
}

void BaseRobot::Execute() {
  if (State() != RobotState::Active) return;
  if (!IsFinished()) return CheckAndUpdateProgress();
  // The state changes first, so later calls return above and OnFinished isn't repeated.
  SetState(RobotState::Finished);
  OnFinished();
}

// One that got nowhere tries again in the next update.
void BaseRobot::CheckAndUpdateProgress() {
  const int64_t now = GetCurrentTime();
  if (now < PlayerInfo->StateData().NextUpdateTime) return;
  const int before = Score();
  UpdateProgress(now);
  Edit([now](RobotStateData& data) { data.LastUpdateTime = now; });
  if (Score() != before) RefreshNextUpdateTime();
}

void BaseRobot::ProcessOfflineProgress() {
  if (State() != RobotState::Active) return;
  const int64_t now = GetCurrentTime(), interval = std::max<int64_t>(1, GetUpdateInterval());
  int64_t time = PlayerInfo->StateData().LastUpdateTime + interval;
  // With the last update at 100, an interval of 60 and now at 290, the steps are at 160, 220 and
  // 280. The interval is at least 1, or the loop might not end. OnFinished waits for the next
  // Execute.
  for (; time <= now && !IsFinished(); time += interval) UpdateProgress(time);
  Edit([now](RobotStateData& data) { data.LastUpdateTime = now; });
  RefreshNextUpdateTime();
}

void BaseRobot::SetScore(int score) {
  const RobotStateData before = PlayerInfo->StateData();
  score = std::max(0, score);
  // A target below 1 sets no upper limit.
  if (before.TargetScore >= 1) score = std::min(score, before.TargetScore);
  Edit([score](RobotStateData& data) { data.Score = score; });
  if (Score() != before.Score) OnProgressChanged(before.Score, Score());
}

int BaseRobot::CalculateLinearProgress(int64_t now) const {
  const RobotStateData data = PlayerInfo->StateData();
  if (m_targetTime < 1) return data.TargetScore;
  // With 500 to reach in 3600 seconds, 900 seconds give 0.25 and so 125. The clamp holds the score
  // at 0 before the start and at the target after the end.
  const float ratio = std::clamp(float(now - data.StartTime) / float(m_targetTime), 0.0f, 1.0f);
  return core::Utils::RoundToInt(ratio * float(data.TargetScore));
}

}  // namespace social

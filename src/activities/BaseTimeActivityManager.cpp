#include "activities/BaseTimeActivityManager.h"

#include "app/AppStateManager.h"
#include "player/User.h"

namespace activities {

using player::User;

BaseTimeActivityManager::BaseTimeActivityManager(ActivityDef def)
    : ActivityManagerBase(std::move(def)), m_schedule(Def.ActivityID) {
  m_schedule.ConfigLoopIndex = Def.ConfigLoopIndex;
}

int BaseTimeActivityManager::GetRewardId(int customIndex) const {
  const std::vector<int> parts = db::ActivityDB::SplitIds(RewardId());
  if (customIndex >= 0 && size_t(customIndex) < parts.size()) return parts[size_t(customIndex)];
  return parts.size() == 1 ? parts.front() : 0;
}

bool BaseTimeActivityManager::MayOpen() {
  if (Def.NeedsTheme && ThemeId().empty()) return false;
  if (Def.NeedsReward && RewardId().empty()) return false;
  return ExtraOpenCondition();
}

void BaseTimeActivityManager::FindTimes() {
  UpdateActivityControlInfo();
  TryCheckAndUpdateActivityState();
}

// It ran when the game was closed, and its time has passed since.
void BaseTimeActivityManager::TryCheckAndUpdateActivityState() {
  if (State() != ActivityState::ON || m_record.OpenTime() == core::DateTime()) return;
  if (m_schedule.GetTimeCtrlId() >= 1) return;
  const bool isHome = app::AppStateManager::Instance().IsMainState();
  m_record.SetState(isHome ? ActivityState::SETTLE : ActivityState::WAIT_SETTLE);
}

void BaseTimeActivityManager::CheckState(bool isLevelPlayed) {
  const User& user = User::Instance();
  const auto infos = m_schedule.Infos();  // closing replaces them
  for (const TimeActivityControlInfo& info : infos) {
    if (info.InGamePauseTime && isLevelPlayed) continue;
    if (user.MaxLevel < info.OpenLevel || user.ActiveDay < info.ActiveDay) continue;
    GoTo(GetActivityStateControl(info.OpenType)->CheckNextState(State(), info, [this] { return MayOpen(); }));
  }
}

}  // namespace activities

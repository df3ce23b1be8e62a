/*
 * Moves one timed event through its states. CheckState asks the control of each row for the next
 * state and passes it to GoTo, while FindTimes renews the rows and then ends a run that has
 * outlived them. The state is kept in m_record and the rows in m_schedule, which both paths share.
 */
#include "activities/BaseTimeActivityManager.h"

#include <algorithm>

#include "activities/CertainEnd.h"
#include "app/AppStateManager.h"
#include "player/User.h"

namespace activities {

using player::User;

namespace {

double LongestRun(const ActivitySchedule& schedule) {
  double longest = 0;
  for (const TimeActivityControlInfo& info : schedule.Infos())
    longest = std::max(longest, info.DurationSeconds());
  return longest;
}

// None of its rows has a time for it any more: that has passed, or the rows have changed.
bool HasOutlivedItsRows(const ActivityRecord& record, const ActivitySchedule& schedule) {
  // A run waiting to settle is over already, so unlike one that is ON it needs no proof of its
  // end.
  if (record.State() == ActivityState::WAIT_SETTLE) return schedule.GetTimeCtrlId() < 1;
  return record.State() == ActivityState::ON && record.OpenTime() != core::DateTime() &&
         schedule.GetTimeCtrlId() < 1 && IsEndCertain(record, LongestRun(schedule));
}

// The function of this name in BaseActivityStateControl is protected, so the rule is repeated
// here.
ActivityState StateAfterEnd() {
  return app::AppStateManager::Instance().IsMainState() ? ActivityState::SETTLE : ActivityState::WAIT_SETTLE;
}

}  // namespace

BaseTimeActivityManager::BaseTimeActivityManager(ActivityDef def)
    : ActivityManagerBase(std::move(def)), m_schedule(Def.ActivityID) {
  // Read from the base's Def, since `def` has been moved from.
  m_schedule.ConfigLoopIndex = Def.ConfigLoopIndex;
}

int BaseTimeActivityManager::GetRewardId(int customIndex) const {
  const std::vector<int> parts = db::ActivityDB::SplitIds(RewardId());
  if (customIndex >= 0 && size_t(customIndex) < parts.size()) return parts[size_t(customIndex)];
  // A single id serves for every index: {7} gives 7 for index 3, while {7, 8} gives 0.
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

// It ran when the game was closed.
void BaseTimeActivityManager::TryCheckAndUpdateActivityState() {
  if (HasOutlivedItsRows(m_record, m_schedule)) m_record.SetState(StateAfterEnd());
}

void BaseTimeActivityManager::CheckState(bool isLevelPlayed) {
  const User& user = User::Instance();
  const auto infos = m_schedule.Infos();  // closing replaces them
  for (const TimeActivityControlInfo& info : infos) {
    if (info.InGamePauseTime && isLevelPlayed) continue;
    if (user.MaxLevel < info.OpenLevel || user.ActiveDay < info.ActiveDay) continue;
    const auto* control = GetActivityStateControl(info.OpenType);
    // State() is read anew for each row, so a later row starts from what an earlier one has
    // changed.
    GoTo(UnlessUncertain(control->CheckNextState(State(), info, [this] { return MayOpen(); }), m_record,
                         LongestRun(m_schedule)));
  }
  if (isLevelPlayed) return;
  // Taken before the GoTo below, so that an event which enters SETTLE there is not closed in the
  // same check.
  const bool hasNoRow = infos.empty() && State() == ActivityState::SETTLE;  // that would close it
  if (HasOutlivedItsRows(m_record, m_schedule)) GoTo({StateAfterEnd()});
  if (hasNoRow) GoTo({ActivityState::OFF});
}

}  // namespace activities

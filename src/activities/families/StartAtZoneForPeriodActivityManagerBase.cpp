/*
 * Drives one offer by the player's clock. FindTimes turns its row into m_info, and CheckState asks
 * that for the next state and hands the result to GoTo. Until a row is found CheckState does
 * nothing and the times answer -1.
 */
#include "activities/families/StartAtZoneForPeriodActivityManagerBase.h"

#include "activities/CertainEnd.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "player/User.h"

namespace activities {

using player::User;

StartAtZoneForPeriodActivityManagerBase::StartAtZoneForPeriodActivityManagerBase(ActivityDef def)
    : ActivityManagerBase(std::move(def)) {
  m_record = ActivityRecord::OfPeriod(Def.ActivityID);
}

double StartAtZoneForPeriodActivityManagerBase::GetSecondsToNextOpen() const {
  if (!m_info) return -1;
  // Without zones there is no moment to wait for, hence 0.
  return m_info->Times.Zones.empty() ? 0 : m_info->Times.GetSecondsToNextOpen(User::Instance().AppTime);
}
double StartAtZoneForPeriodActivityManagerBase::SecondsLeft() const {
  return m_info ? m_info->GetRemainTimeInSeconds(m_record, User::Instance().AppTime) : -1;
}

void StartAtZoneForPeriodActivityManagerBase::FindTimes() {
  // The player's day is read only here, so the loop length chosen by it holds until the times are
  // looked up again.
  m_info = StartAtZoneForPeriodInfo::Create(Def.ActivityID, User::Instance().Day_n);
  // An empty table says nothing about this id, so only a filled one is worth a report.
  if (m_info || config::GameTable::StartAtZoneForPeriodActivityTableAsset.IsEmpty()) return;
  core::DebugView::Assert(engine::Format(
      "Cannot Found Activity in <startAtZoneForPeriodActivityTable> with ID = {}", Def.ActivityID));
}

// How far the player has come only matters before the first time.
void StartAtZoneForPeriodActivityManagerBase::CheckState(bool isLevelPlayed) {
  const User& user = User::Instance();
  if (isLevelPlayed || !m_info || !m_info->Switch) return;
  if (State() == ActivityState::None &&
      (user.MaxLevel < m_info->OpenLevel || user.ActiveDay < m_info->ActiveDay)) {
    return;
  }
  const ActivityState next = m_info->GetNextState(m_record, user.AppTime, m_settleState);
  // OFF is held back until the record's settling has finished.
  if (next == ActivityState::OFF && !m_record.IsSettleFinish()) return;
  GoTo(UnlessUncertain({next}, m_record, m_info->Duration));
}

}  // namespace activities

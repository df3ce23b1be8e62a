// Which rows of the control table an event runs by. Its poster names them; a running event keeps those by
// which it has opened.
#include <algorithm>

#include "activities/TimeActivityControllerManager.h"
#include "player/User.h"

namespace activities {
namespace {

bool IsRow(int controlId) {
  return config::GameTable::TimeActivityControllerTableAsset.Lookup(controlId) != nullptr;
}

}  // namespace

std::vector<int> TimeActivityControllerManager::GetActivityPosterEventTimeId(
    const BaseTimeActivityManager& manager) {
  return db::ActivityDB::SplitIds(manager.GetEventTimeIds(), ',');
}

void TimeActivityControllerManager::UpdateActivityControlInfo(BaseTimeActivityManager& manager) {
  const ActivityRecord& record = manager.Record();
  const std::vector<int> named = GetActivityPosterEventTimeId(manager);
  record.MoveFromSingleId(named);
  const bool keepsSingleId = named.size() == 1 && IsRow(record.SingleNextId());
  if (!named.empty() && !keepsSingleId && record.NextActiveIds() != named) record.SetNextActiveIds(named);

  const std::vector<int> next = record.NextActiveIds();
  if (!record.IsRunning() && !next.empty() && next != record.ActiveIds()) record.SetActiveIds(next);
  manager.m_schedule.SetControls(record.ActiveIds());
}

void TimeActivityControllerManager::PosterCheckUpdateActivityControlInfo(int activityId) {
  BaseTimeActivityManager* manager = GetActivityManager(activityId);
  if (m_isDataReady && manager) UpdateActivityControlInfo(*manager);
}

// Only in place of rows that don't exist.
void TimeActivityControllerManager::PosterGetRemoteValueUpdateActivityControlInfo(int activityId) {
  BaseTimeActivityManager* manager = GetActivityManager(activityId);
  if (!m_isDataReady || !manager) return;
  const ActivityRecord& record = manager->Record();
  const std::vector<int> named = GetActivityPosterEventTimeId(*manager);
  if (std::ranges::any_of(record.ActiveIds(), IsRow) || std::ranges::none_of(named, IsRow)) return;
  record.SetActiveIds(named);
  record.SetNextActiveIds(named);
  manager->m_schedule.SetControls(named);
}

void TimeActivityControllerManager::OnApplyPulledActivityData() {
  for (BaseTimeActivityManager* manager : m_managers) {
    const ActivityRecord& record = manager->Record();
    record.MoveFromSingleId(record.ActiveIds());
    if (record.IsRunning() && std::ranges::any_of(record.ActiveIds(), IsRow)) {
      manager->m_schedule.SetControls(record.ActiveIds());
    }
    manager->TryCheckAndUpdateActivityState();
  }
}

}  // namespace activities

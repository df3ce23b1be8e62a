// Which rows of the control table an event runs by. Its poster names them; a running event keeps those by
// which it has opened.
#include <algorithm>

#include "activities/BaseTimeActivityManager.h"
#include "player/User.h"

namespace activities {
namespace {

bool IsRow(int controlId) {
  return config::GameTable::TimeActivityControllerTableAsset.Lookup(controlId) != nullptr;
}

std::vector<int> RowsNamed(const BaseTimeActivityManager& manager) {
  return db::ActivityDB::SplitIds(manager.GetEventTimeIds(), ',');
}

}  // namespace

void BaseTimeActivityManager::UpdateActivityControlInfo() {
  const std::vector<int> named = RowsNamed(*this);
  m_record.MoveFromSingleId(named);
  const bool keepsSingleId = named.size() == 1 && IsRow(m_record.SingleNextId());
  if (!named.empty() && !keepsSingleId && m_record.NextActiveIds() != named) m_record.SetNextActiveIds(named);

  const std::vector<int> next = m_record.NextActiveIds();
  if (!m_record.IsRunning() && !next.empty() && next != m_record.ActiveIds()) m_record.SetActiveIds(next);
  m_schedule.SetControls(m_record.ActiveIds());
}

void BaseTimeActivityManager::UpdateActivityControlInfoOnRemoteValueGet() {
  const std::vector<int> named = RowsNamed(*this);
  if (std::ranges::any_of(m_record.ActiveIds(), IsRow) || std::ranges::none_of(named, IsRow)) return;
  m_record.SetActiveIds(named);
  m_record.SetNextActiveIds(named);
  m_schedule.SetControls(named);
}

void BaseTimeActivityManager::OnApplyPulledData() {
  m_record.MoveFromSingleId(m_record.ActiveIds());
  if (m_record.IsRunning() && std::ranges::any_of(m_record.ActiveIds(), IsRow)) {
    m_schedule.SetControls(m_record.ActiveIds());
  }
  TryCheckAndUpdateActivityState();
}

}  // namespace activities

#include "activities/ActivityRecord.h"

#include <algorithm>

#include "db/Ticks.h"
#include "player/User.h"

namespace activities {

using core::DateTime;
using db::ActivityDB;
using player::User;

namespace {

constexpr auto kFamily = db::ActivityFamily::TimeSyntax, kPeriods = db::ActivityFamily::StartAtZoneForPeriod;

std::vector<int> IdsOf(const std::string& ids, int singleId) {
  std::vector<int> list = ActivityDB::SplitIds(ids);
  if (list.empty() && singleId > 0) list.push_back(singleId);
  return list;
}

}  // namespace

const db::SqlActivityTableData& ActivityRecord::Row() const {
  return User::Instance().Activity(m_isOfPeriod ? kPeriods : kFamily, m_id);
}
db::SqlActivityTableData& ActivityRecord::Edit() const {
  return User::Instance().EditActivity(m_isOfPeriod ? kPeriods : kFamily, m_id);
}

ActivityRecord ActivityRecord::OfPeriod(int activityId) {
  ActivityRecord record(activityId);
  record.m_isOfPeriod = true;
  return record;
}

ActivityState ActivityRecord::State() const { return ActivityState(Row().State); }
void ActivityRecord::SetState(ActivityState state) const { Edit().State = int(state); }
bool ActivityRecord::IsSettleFinish() const { return Row().FinishFlags; }
void ActivityRecord::SetSettleFinish(bool isFinished) const { Edit().FinishFlags = isFinished; }

bool ActivityRecord::IsRunning() const {
  const ActivityState state = State();
  return state == ActivityState::ON || state == ActivityState::WAIT_SETTLE ||
         (state == ActivityState::SETTLE && !IsSettleFinish());
}

DateTime ActivityRecord::OpenTime() const { return db::DateOf(Row().StartTime); }
DateTime ActivityRecord::LastLeaveTime() const { return db::DateOf(Row().LastLeaveTime); }

void ActivityRecord::SetOpened(const DateTime& time, int loop) const {
  db::SqlActivityTableData& row = Edit();
  row.State = int(ActivityState::ON);
  row.FinishFlags = false;
  row.StartTime = time.Ticks();
  if (loop > 0) row.OpenLoop = loop;
  if (m_isOfPeriod) ++row.ReadyCount;
}

void ActivityRecord::SetClosed(const DateTime& time) const {
  db::SqlActivityTableData& row = Edit();
  row.State = int(ActivityState::OFF);
  row.FinishFlags = true;
  row.LastLeaveTime = time.Ticks();
  if (m_isOfPeriod) row.StartTime = 0;  // it may open again in the same zone
}

int ActivityRecord::OpenLoop() const { return Row().OpenLoop; }
int ActivityRecord::ReadyCount() const { return Row().ReadyCount; }

std::vector<int> ActivityRecord::ActiveIds() const { return IdsOf(Row().ActiveIds, Row().ActiveId); }
std::vector<int> ActivityRecord::NextActiveIds() const {
  return IdsOf(Row().NextActiveIds, Row().NextActiveId);
}
int ActivityRecord::SingleNextId() const {
  return ActivityDB::SplitIds(Row().NextActiveIds).empty() ? std::max(Row().NextActiveId, 0) : 0;
}
void ActivityRecord::SetActiveIds(const std::vector<int>& ids) const {
  Edit().ActiveIds = ActivityDB::JoinIds(ids);
}
void ActivityRecord::SetNextActiveIds(const std::vector<int>& ids) const {
  Edit().NextActiveIds = ActivityDB::JoinIds(ids);
}

int ActivityRecord::SingleId() const { return Row().ActiveId; }
void ActivityRecord::SetSingleIds(int active, int next) const {
  db::SqlActivityTableData& row = Edit();
  row.ActiveId = active;
  row.NextActiveId = next;
}
void ActivityRecord::SetOpenLoop(int loop) const { Edit().OpenLoop = loop; }

void ActivityRecord::MoveFromSingleId(const std::vector<int>& ids) const {
  const int old = Row().ActiveId;
  if (old <= 0 || old == m_id || !ActivityDB::SplitIds(Row().ActiveIds).empty()) return;
  const db::SqlActivityTableData before = User::Instance().Activity(kFamily, old);
  db::SqlActivityTableData& left = User::Instance().EditActivity(kFamily, old);
  left.State = 0;
  left.StartTime = 0;
  db::SqlActivityTableData& row = Edit();
  row.ActiveId = -1;
  row.State = before.State;
  row.FinishFlags = before.FinishFlags;
  if (before.StartTime != 0) row.StartTime = before.StartTime;
  row.ActiveIds = ActivityDB::JoinIds(ids);
}

}  // namespace activities

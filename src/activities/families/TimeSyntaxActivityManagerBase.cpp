/*
 * Runs one event by the row that holds for it at present. The record under the event's own id
 * keeps the current row, the next row and the loop last entered, while m_record, under the row's
 * id, keeps the state. An announced row is first only noted as the next one; ActivityNewLoop puts
 * it in place when the event isn't running and the loop has changed. CheckState takes the next
 * state from m_info, which goes with m_record.
 */
#include "activities/families/TimeSyntaxActivityManagerBase.h"

#include <algorithm>

#include "activities/CertainEnd.h"
#include "player/User.h"

namespace activities {

using core::EventDispatcher;
using engine::On;
using player::User;

TimeSyntaxActivityManagerBase::TimeSyntaxActivityManagerBase(ActivityDef def)
    : ActivityManagerBase(std::move(def)) {
  EventDispatcher::AddListener(event::OnTimeSyntaxActivityInitData,
                               On<&TimeSyntaxActivityManagerBase::OnActivityInitData>(this));
}
TimeSyntaxActivityManagerBase::~TimeSyntaxActivityManagerBase() {
  // The dispatcher would otherwise go on calling an object that is gone.
  EventDispatcher::RemoveListener(event::OnTimeSyntaxActivityInitData,
                                  On<&TimeSyntaxActivityManagerBase::OnActivityInitData>(this));
}

double TimeSyntaxActivityManagerBase::GetSecondsToNextOpen() const {
  return m_info ? m_info->Times.GetSecondsToNextOpen(User::Instance().AppTime) : -1;
}
double TimeSyntaxActivityManagerBase::SecondsLeft() const {
  return m_info && m_info->CheckValid() ? m_info->GetRemainTimeInSeconds(User::Instance().AppTime) : -1;
}

bool TimeSyntaxActivityManagerBase::IsActivityUpcoming() const {
  const bool isClosed = State() == ActivityState::None || State() == ActivityState::OFF;
  return isClosed && m_info && m_info->Switch && m_info->CheckValid();
}

// How many days the player has come only matters before its first run.
bool TimeSyntaxActivityManagerBase::IsActivityReady() const {
  const User& user = User::Instance();
  return m_info && m_info->CheckValid() && m_info->Switch && user.MaxLevel >= m_info->OpenLevel &&
         (State() != ActivityState::None || user.ActiveDay >= m_info->ActiveDay);
}

static double LongestZone(const ZoneLoop& times) {
  double longest = 0;
  for (const LoopZone& zone : times.Zones) longest = std::max(longest, zone.End - zone.Start);
  return longest;
}

void TimeSyntaxActivityManagerBase::CheckState(bool isLevelPlayed) {
  if (isLevelPlayed || !IsActivityReady()) return;
  const ActivityState next =
      m_info->GetNextState(m_record, User::Instance().AppTime, IsInGameUpdateActivity(), m_settleState,
                           [this] { return ExtraOpenCondition(); });
  if (next == ActivityState::OFF && !m_record.IsSettleFinish()) return;  // what runs is settled first
  // If the row or the loop has just changed, the state found above may rest on old times, so it is
  // dropped. The next check finds the loop already stored and can open the event.
  if (next == ActivityState::ON && ActivityNewLoop()) return;            // by other times, perhaps
  GoTo(UnlessUncertain({next}, m_record, LongestZone(m_info->Times)));
}

// ---------------------------------------------------------------- its row

void TimeSyntaxActivityManagerBase::FindTimes() {
  // Without a stored row the event's own id serves as its row.
  const int row = ActivityRecord(Def.ActivityID).SingleId();
  RefreshActivityData(row > 0 ? row : Def.ActivityID);
  ActivityNewLoop();
}

void TimeSyntaxActivityManagerBase::RefreshActivityData(int rowId) {
  // Record and times change together, as the state belongs to the row and not to the event.
  m_record = ActivityRecord(rowId);
  m_info = TimeSyntaxInfo::Create(rowId);
}

void TimeSyntaxActivityManagerBase::OnActivityInitData(int rowId) {
  // Every event hears every announcement; the one with id 11 takes 11, 1101 and 1102.
  if (GetDefaultActivityId(rowId) != Def.ActivityID) return;
  const ActivityRecord event(Def.ActivityID);
  // The current row stays and only the next one is replaced. A row that the table lacks leaves
  // both as they were.
  if (config::GameTable::TimeSyntaxActivityConfigTableAsset.Lookup(rowId))
    event.SetSingleIds(event.SingleId(), rowId);
  ActivityNewLoop();
}

int TimeSyntaxActivityManagerBase::CurrentLoop() const {
  return m_info->Times.Find(User::Instance().AppTime).LoopNum + 1;  // 0 is stored as none
}

// Between two loops another row may take over, but never while the event runs. False when it is the same
// loop.
bool TimeSyntaxActivityManagerBase::ActivityNewLoop() {
  const ActivityRecord event(Def.ActivityID);
  // m_info is tested before CurrentLoop, which reads it unchecked. If 3 is stored and LoopNum is
  // 2, CurrentLoop gives 3 and nothing changes.
  if (m_record.IsRunning() || !m_info || !m_info->CheckValid() || event.OpenLoop() == CurrentLoop())
    return false;
  const int next = event.SingleNextId();
  if (next > 0 && next != event.SingleId()) {
    // With both ids equal, later loops keep this row until another is announced.
    event.SetSingleIds(next, next);
    RefreshActivityData(next);
    // Without times there is no loop to store, and CurrentLoop must not be called.
    if (!m_info) return true;
    // The new row's record may still say ON from an earlier turn; None makes it start afresh.
    if (State() == ActivityState::ON) m_record.SetState(ActivityState::None);
  }
  // Stored even when the row stays the same, so a row announced later in this loop has to wait for
  // the next.
  event.SetOpenLoop(CurrentLoop());
  return true;
}

}  // namespace activities

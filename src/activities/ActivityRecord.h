#pragma once
// What is stored of a timed event, whatever the event: its state, and when it opened and closed. DbServerManager finds
// by itself what has changed, and brings it to the cloud.
#include <vector>

#include "core/time/DateTime.h"

namespace db {
struct SqlActivityTableData;
}

namespace activities {

enum class ActivityState {
  None = 0,         // it has never opened
  ON = 1,           // it runs
  OFF = 2,          // it is closed
  WAIT_SETTLE = 3,  // its time has ended, but the player isn't at home
  SETTLE = 4,       // its time has ended; what was won is being shown
};

// To which state an event goes next.
struct OutActivityStateInfo {
  ActivityState State = ActivityState::None;
  int LoopNum = -1;  // of the run that it is in then; -1: none, or they aren't counted
};

class ActivityRecord {
 public:
  explicit ActivityRecord(int activityId) : m_id(activityId) {}
  static ActivityRecord OfPeriod(int activityId);  // of the offers that run for a while from their opening on

  ActivityState State() const;
  void SetState(ActivityState state) const;
  bool IsSettleFinish() const;
  void SetSettleFinish(bool isFinished) const;
  bool IsRunning() const;  // open, or not settled yet

  core::DateTime OpenTime() const;  // MinValue: never
  core::DateTime LastLeaveTime() const;
  void SetOpened(const core::DateTime& time, int loop) const;  // loop 0: as it was
  void SetClosed(const core::DateTime& time) const;
  int OpenLoop() const;
  int ReadyCount() const;  // how often it has opened; of offers alone

  // The rows of the control table by which it runs, and those that follow when it has closed.
  std::vector<int> ActiveIds() const;
  std::vector<int> NextActiveIds() const;
  int SingleNextId() const;  // kept by an earlier version, in place of a list; 0 when there is none
  void SetActiveIds(const std::vector<int>& ids) const;
  void SetNextActiveIds(const std::vector<int>& ids) const;
  // Earlier versions kept one row, and the rest under its id.
  void MoveFromSingleId(const std::vector<int>& ids) const;
  // The older events still do: by which row they run, which one follows it, and the loop in which they did.
  int SingleId() const;
  void SetSingleIds(int active, int next) const;
  void SetOpenLoop(int loop) const;

 private:
  const db::SqlActivityTableData& Row() const;
  db::SqlActivityTableData& Edit() const;

  int m_id;
  bool m_isOfPeriod = false;
};

}  // namespace activities

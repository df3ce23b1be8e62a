#pragma once
// Opens, settles and closes the timed events. About once a second it looks at the rows of each event, and at
// the player's clock, and takes the event to its next state:
//
//   closed → ON → its time ends → SETTLE, at home → the event has shown what was won → closed
//                               → WAIT_SETTLE, in a level → SETTLE, back home
//
// An event opens once in each of its zones, by the rows that were in force then.
#include <vector>

#include "activities/BaseTimeActivityManager.h"

namespace activities {

class TimeActivityControllerManager : public core::SingletonBase<TimeActivityControllerManager> {
 public:
  void Init();           // once the tables and the player are there
  void OnFixedUpdate();  // in every step, at home and in levels
  // While a level is played, rows with InGamePauseTime rest.
  void PauseTick() { m_isUpdatePause = true; }
  void RestartTick() { m_isUpdatePause = false; }

  const std::vector<BaseTimeActivityManager*>& Managers() const { return m_managers; }
  BaseTimeActivityManager* GetActivityManager(int activityId) const;  // null when there is none
  ActivityState GetActivityStateByID(int activityId) const;
  const TimeActivityControlInfo* GetTimeActivityControlInfo(int controlId) const;  // null: it isn't in force
  bool CheckMutuallyID(int mutuallyId) const;  // one of the events that share it is running
  static std::vector<int> GetMutuallyActivityList(int mutuallyId);

  // Without a word to the event; SETTLE is refused. BaseTimeActivityManager::End is what an event wants.
  void SetStateForce(int activityId, ActivityState state);
  void ClearAll();  // the player begins anew

  // --- which rows an event runs by: TimeActivityControllerManager_Rows.cpp ---
  // Those that its poster names, from its next opening on.
  static std::vector<int> GetActivityPosterEventTimeId(const BaseTimeActivityManager& manager);
  void OnApplyPulledActivityData();  // the cloud's records have replaced those on the phone

 private:
  friend class core::SingletonBase<TimeActivityControllerManager>;
  TimeActivityControllerManager();
  void ControlActivitiesState();
  void Control(BaseTimeActivityManager& manager);
  void GoTo(BaseTimeActivityManager& manager, OutActivityStateInfo next);
  void OnUpdateMaxLevel();
  void AppUpgrade() { m_isExcuteDataMigration = true; }
  // --- rows ---
  void UpdateActivityControlInfo(BaseTimeActivityManager& manager);
  void PosterCheckUpdateActivityControlInfo(int activityId);
  void PosterGetRemoteValueUpdateActivityControlInfo(int activityId);

  std::vector<BaseTimeActivityManager*> m_managers;  // in the order in which they are looked at
  float m_stateCheckTimer = 1;
  bool m_isUpdatePause = false, m_isDataReady = false, m_isExcuteDataMigration = false;
};

}  // namespace activities

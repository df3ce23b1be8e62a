#pragma once
// Opens, settles and closes the timed events. About once a second it lets each look at its times and at the
// player's clock, and go to its next state:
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
  void Init();                                  // once the tables and the player are there
  void OnFixedUpdate();                         // in every step, at home and in levels
  void PauseTick() { m_isLevelPlayed = true; }  // some events rest meanwhile
  void RestartTick();
  void TickAtOnce();      // it has become known how late it is
  void MakeRoom() const;  // on a full phone: the content of closed events makes way for that of the others
  void ClearAll();        // the player begins anew

  // An event that is tried out: those of others don't open by themselves.
  static inline std::string OnlyPagesOf;

  // --- told to all events, those without times included ---
  static void OnLevelBegins();
  static void OnLevelEnds(LevelEnd end);

  BaseTimeActivityManager* GetActivityManager(int activityId) const;  // null when there is none
  ActivityState GetActivityStateByID(int activityId) const;
  const TimeActivityControlInfo* GetTimeActivityControlInfo(int controlId) const;  // null: it isn't in force
  bool CheckMutuallyID(int mutuallyId) const;  // one of the events that share it is running
  static std::vector<int> GetMutuallyActivityList(int mutuallyId);

  void OnApplyPulledActivityData();  // the cloud's records have replaced those on the phone

 private:
  friend class core::SingletonBase<TimeActivityControllerManager>;
  TimeActivityControllerManager();
  template <class Action>
  void ForAll(Action action) const;
  void OnUpdateMaxLevel();
  void AppUpgrade() { m_isExcuteDataMigration = true; }
  void PosterCheckUpdateActivityControlInfo(int activityId);
  void PosterGetRemoteValueUpdateActivityControlInfo(int activityId);

  float m_stateCheckTimer = 1;
  bool m_isLevelPlayed = false, m_isDataReady = false, m_isExcuteDataMigration = false;
};

}  // namespace activities

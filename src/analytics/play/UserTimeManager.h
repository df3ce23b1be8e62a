#pragma once
// How long the player plays, by the steps in which the game runs: a night in the background is none of it. What
// follows from it is told once each: long days, days in a row, and who gets far in the first hours.
#include "core/SingletonBase.h"

namespace analytics {

class UserTimeManager : public core::SingletonBase<UserTimeManager> {
 public:
  void Init();  // the player is there
  void OnFixedUpdate();
  void OnAppForeground();
  void SetLocalizationTime();  // the game may end now
  int MinutesToday() const { return int(m_curDayPlayTime2Sec / 60); }

 private:
  friend class core::SingletonBase<UserTimeManager>;
  UserTimeManager();
  void CheckEngagementTimer(float seconds);
  void CheckMilestones();
  void OnNewDay();
  void OnGameComplete();

  float m_curDayPlayTime2Sec = 0;
  float m_engagement = 0, m_counted = 0;  // seconds of these ten minutes, and of these, counted as active
  float m_unrecorded = 0;
  bool m_isCounting = false;
};

}  // namespace analytics

#pragma once
// The rows of the control table by which one event runs now, and what they say about its time, its looks and
// its rewards.
#include <string>
#include <vector>

#include "activities/ActivityStateControl.h"

namespace activities {

// What the event looks like and gives in each run, from a date on.
struct TimeActivityExtendInfo {
  core::DateTime StartTime;
  std::vector<std::string> ThemeIds, RewardIds;
};

class ActivitySchedule {
 public:
  explicit ActivitySchedule(int activityId) : m_activityId(activityId) {}
  void SetControls(const std::vector<int>& controlIds);  // one that names no row is left out
  void Clear() { m_infos.clear(); }
  const std::vector<TimeActivityControlInfo>& Infos() const { return m_infos; }

  int GetActivityOpenLevel() const { return m_infos.empty() ? 0 : m_infos.front().OpenLevel; }
  int GetTimeCtrlId() const;                               // the row in force; -1 outside its times
  int GetLoopNumByTime(const core::DateTime& time) const;  // which run it is, from 1 on; -1 without rows

  // --- seconds; -1 outside its times ---
  double GetRemainTimeInSeconds() const;
  double GetTotalTimeInSeconds() const;
  double GetPassedTimeInSeconds() const;
  double GetGroupRemainTimeInSeconds() const;  // to the end of the last of its rows, which are stages of it

  // --- for this run; empty when there is none ---
  std::string GetThemeId() const { return ThemeAt(std::max(CurrentLoop() - 1, 0)); }
  std::string GetNextRoundThemeID() const { return ThemeAt(std::max(CurrentLoop(), 1)); }
  std::string GetRewardId() const;
  std::vector<std::string> GetThemeIdList() const;

  // --- of the next one ---
  double GetUpcomingRemainSeconds() const;  // until it opens; -1 while it is open, and when nobody knows
  double GetSecondsToNextOpen() const;      // by the calendar alone, within a year; 0 in one of its zones
  std::string GetUpcomingThemeId() const;
  bool IsActivityUpcoming() const;
  std::vector<int> GetUpComingMutuallyExclusiveActivityIds() const;

  // Which entry of the lists belongs to a run, where that isn't the run's own number.
  int (*ConfigLoopIndex)(int loopIndex) = nullptr;

 private:
  using Query = double (BaseActivityStateControl::*)(const TimeActivityControlInfo&) const;
  double FirstAnswer(Query query) const;
  int CurrentLoop() const;
  int IndexOf(int loopIndex) const;
  std::string ThemeAt(int loopIndex) const;
  std::optional<TimeActivityExtendInfo> CurrentExtend() const;
  std::optional<TimeActivityExtendInfo> UpcomingExtend() const;

  const int m_activityId;
  std::vector<TimeActivityControlInfo> m_infos;
};

}  // namespace activities

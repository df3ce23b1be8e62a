#pragma once
// The base of offers that stay for a while from their opening on (PeriodOffer.h). One is written like the
// events of BaseTimeActivityManager.
#include "activities/ActivityManagerBase.h"
#include "activities/families/PeriodOffer.h"

namespace activities {

class StartAtZoneForPeriodActivityManagerBase : public ActivityManagerBase {
 public:
  explicit StartAtZoneForPeriodActivityManagerBase(ActivityDef def);

  int OpenLevel() const final { return m_info ? m_info->OpenLevel : 0; }
  double GetSecondsToNextOpen() const final;
  ActivitySettleState SettleState() const { return m_settleState; }

 private:
  void FindTimes() final;
  void CheckState(bool isLevelPlayed) final;
  void ClearTimes() final { m_info.reset(); }
  double SecondsLeft() const final;

  std::optional<StartAtZoneForPeriodInfo> m_info;
  ActivitySettleState m_settleState = ActivitySettleState::None;
};

}  // namespace activities

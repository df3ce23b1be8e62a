#pragma once
// A partner who goes his own way: tokens come to him with time, faster while the player plays, and slower with each day
// that he is away. There are only so many for him in a run: `TierReleaseCoinMax` of his record.
#include "events/nest/bots/DragonNestRobot.h"

namespace events {

class DragonNestCoinTieredRobot : public DragonNestRobot {
 public:
  using DragonNestRobot::DragonNestRobot;
  void Initialize() override;
  void UpdateProgress(bool wasAway) override;
  void OnLevelPassed() override { m_data.pendingPlayerScoreChange = m_now; }

 private:
  int GetReleaseRoom() const override;
  float GetOnlineCoins(int minutes) const;
  float GetOfflineCoins(int minutes) const;
};

}  // namespace events

#pragma once
// A partner who follows the player: of each token that the player spends he has a share. He begins with some on credit,
// and takes more when the player stays away; what he owes is kept back from his next share.
//
// In his record, `AdvanceUpdateTime` is when he begins, `RemainAdvanceRepayment` what he owes, in hundredths of a token,
// `targetScore` how often he has taken credit since, and `lastPlayerPassLevel` how many levels the player has won since he
// last spent some.
#include "events/nest/bots/DragonNestRobot.h"

namespace events {

class DragonNestCoinShadowRobot : public DragonNestRobot {
 public:
  using DragonNestRobot::DragonNestRobot;
  void Initialize() override;
  void UpdateProgress(bool wasAway) override;
  void OnLevelPassed() override { ++m_data.lastPlayerPassLevel; }
  void OnPlayerConsumedCoins(int coins) override;

 private:
  int GetReleaseRoom() const override;
  void SpendOnCredit(int coins);
  void TryCoinAdvance();
};

}  // namespace events

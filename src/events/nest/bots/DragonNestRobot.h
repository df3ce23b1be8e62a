#pragma once
// A simulated partner: he saves tokens, and spends them on a wheel of his own as the player does. All there is of him
// is his record. It is asked for what is due now and then, or after days away:
//
//   DragonNestRobot::Of(data)->UpdateProgress(false);
//
// There, `CoinNum` is what he has saved, `totalChangedScore` how many tokens he has spent, `scheduledUpdateTime` when he
// may spend again, and `pendingPlayerScoreChange` when the player was seen last.
#include <memory>

#include "events/nest/bots/DragonNestRobotConfig.h"
#include "events/nest/DragonNestData.h"

namespace events {

class DragonNestRobot {
 public:
  static std::unique_ptr<DragonNestRobot> Of(DragonNestPlayerData& data);  // by his kind
  explicit DragonNestRobot(DragonNestPlayerData& data);
  virtual ~DragonNestRobot() = default;

  virtual void Initialize();  // he has joined
  virtual void UpdateProgress(bool wasAway) = 0;  // and the player meanwhile
  virtual void OnLevelPassed() = 0;  // by the player
  virtual void OnPlayerConsumedCoins(int) {}
  void TryActivityEndSettlement();  // spends what is left, if it may still help

 protected:
  virtual int GetReleaseRoom() const = 0;  // tokens that he may still spend in this run
  void AddCoins(float coins);
  void TryReleaseFromPool(int minutesToNext);
  void SpendCoins(int coins);
  bool IsFinalPhase() const;

  DragonNestPlayerData& m_data;
  const NewDragonNestRobotConfigTableData& m_config;
  const int m_now;  // seconds

 private:
  int Spin(int tokens);
  void ApplyScoreChange(int change);
  int CheckScoreChangeOverflow(int change) const;
  const DragonSlotInfo* m_slot;  // null: he waits for his place
};

}  // namespace events

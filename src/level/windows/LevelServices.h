#pragma once
// What the windows of a level ask of others: each part names its owner, who answers in app/Services.cpp.
#include <functional>
#include <string>
#include <string_view>

#include "core/ServiceBase.h"

namespace level {

// Where the player's free life of the day was offered. Reports carry the number.
enum class FreeLiveGetWay { None, Play, Retry, PlayAD, RetryAD };

class LevelServices : public core::ServiceBase<LevelServices> {
 public:
  // --- lives: LifeManager ---
  virtual bool IsUnlimitLife() { return true; }
  virtual bool HasLife() { return true; }         // or needs none
  virtual bool SpendLife() { return true; }       // for a new try; false with none left
  virtual bool IsFreeLifeDue() { return false; }  // today's, for a player without any; books it
  virtual void ShowFreeLife(FreeLiveGetWay, std::function<void()> then) { then(); }
  virtual void ShowBuyLives() {}

  // --- coins: CoinBuffMgr, UserDailyActiveEsManager ---
  // Whether the player paid to go on, and how far the level was (in percent): so willingness is foreseen.
  virtual void RecordCostWillData(int /*completionRate*/, int /*addMovesTimes*/, bool /*addSuccess*/) {}
  virtual int ApplyCoinBuff(int coins) { return coins; }  // what the win of this level pays by one
  virtual int CoinsWithBuff(int coins) { return coins; }  // what a level would pay that begins now
  virtual void AddCoinBuffRecord(int /*coins*/) {}        // what the player got by it

  // --- boosters on the board that rests: BoostUseManager ---
  virtual void PlaceBooster(int /*itemType*/) {}
  virtual void ForgetPlacedBoosters() {}  // their cells may be used again

  virtual bool IsOneHitWinLevel() { return false; }  // OneHitWinManager
};

// Tells what the obstacles of a level are and how they are cleared.
class ObstacleInfos : public core::ServiceBase<ObstacleInfos> {
 public:
  virtual bool IsThere() { return false; }
  virtual void OpenUI(std::string_view /*pageFrom*/) {}  // for reports
  // Whether a player who has just lost is to see where they are, and that it has been seen.
  virtual bool NeedShowTargetTips() { return false; }
  virtual void CompleteCurrentGuide() {}
};

}  // namespace level

#pragma once
// What the windows of a level ask of others. Each class names who answers, in the Register.cpp of its folder
// (core/Answers.h).
#include <functional>
#include <string>
#include <string_view>

#include "core/ServiceBase.h"

namespace level {

// Where the player's free life of the day was offered. Reports carry the number.
enum class FreeLiveGetWay { None, Play, Retry, PlayAD, RetryAD };

// Lives: rewards.
class LevelServices : public core::ServiceBase<LevelServices> {
 public:
  virtual bool IsUnlimitLife() { return true; }
  virtual bool HasLife() { return true; }         // or needs none
  virtual bool SpendLife() { return true; }       // for a new try; false with none left
  virtual bool IsFreeLifeDue() { return false; }  // today's, for a player without any; books it
  virtual void ShowFreeLife(FreeLiveGetWay, std::function<void()> then) { then(); }
  virtual void ShowBuyLives() {}
};

// An event that brings more coins for some time: events/coinbuff.
class CoinBuff : public core::ServiceBase<CoinBuff> {
 public:
  virtual int ApplyCoinBuff(int coins) { return coins; }  // what the win of this level pays by one
  virtual int CoinsWithBuff(int coins) { return coins; }  // what a level would pay that begins now
  virtual void AddCoinBuffRecord(int /*coins*/) {}        // what the player got by it
};

// Boosters on the board that rests: boosters.
class BoostersOnBoard : public core::ServiceBase<BoostersOnBoard> {
 public:
  virtual void PlaceBooster(int /*itemType*/) {}
  virtual void ForgetPlacedBoosters() {}  // their cells may be used again
};

// Tells what the obstacles of a level are and how they are cleared: boosters/obstacles.
class ObstacleInfos : public core::ServiceBase<ObstacleInfos> {
 public:
  virtual bool IsThere() { return false; }
  virtual void OpenUI(std::string_view /*pageFrom*/) {}  // for reports
  // Whether a player who has just lost is to see where they are, and that it has been seen.
  virtual bool NeedShowTargetTips() { return false; }
  virtual void CompleteCurrentGuide() {}
};

}  // namespace level

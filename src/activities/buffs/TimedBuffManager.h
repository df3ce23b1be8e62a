#pragma once
// A buff that lasts for some minutes. It begins when the player has seen that it is earned, and runs its full
// length, also past the end of its event. Then the event is over for this time.
//
//   class CoinBuffMgr : public TimedBuffManager, public core::SingletonBase<CoinBuffMgr> { ... };
#include "activities/buffs/LevelBuffManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

class TimedBuffManager : public LevelBuffManager {
 public:
  using LevelBuffManager::LevelBuffManager;
  bool IsBuffActive() const override { return Run().isBuffActivated && !IsOver(); }
  virtual double GetBuffTime() const = 0;  // seconds; 0: until the event ends
  bool IsOnTheWay();                       // announced, and still to be earned by more levels
  void OnLevelEnds(LevelEnd end) override;

  void PopMain(bool resumeMenuPlay);         // its page; a level's card comes back after it
  void SendBuffTimeAfterAnimate() override;  // it begins

 protected:
  virtual void ShowSendRewardView() = 0;
  virtual bool IsHeldBack() const { return false; }  // levels count, but nothing comes of it yet
  static bool IsBuffOfEventActive(int activityId);
  virtual void OnBuffStarts() = 0;
  virtual void OnBuffEnds() { End(); }
  bool IsPrecedingActivityActivatedToday() const;  // this run follows another one: it asks for less

  void OnOpen() override;
  bool IsPageDue() override;
  void OnReady() override;
  bool OnSettle() override;
  void OnClose() override;
  void Tick() override;

 private:
  void SendBuffTime();
};

}  // namespace activities

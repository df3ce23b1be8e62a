#pragma once
// Rewards that were given but are still shown: they are parked here, and the player has them when their
// pictures land on the counters. Each has a number, which its RewardData carries to whatever shows it:
//
//   const RewardList given = RewardManager::Instance().SendReward(bundle, way, {.delay = true});
//   UICtrlOneShotReward::OpenUI({.RewardDataList = given});  // pays what it shows, as it lands
//
// Who shows nothing lets them Land. What hasn't landed as the player leaves home, or when the game ends, is credited
// then or at the next start. Looks are his at once, as no counter climbs for them. Main thread only.
#include <string>

#include "core/SingletonBase.h"
#include "rewards/RewardData.h"

namespace rewards {

struct DelayRewardData {
  int BoosterID = 0;
  int BoosterCount = 0;
  bool WaitNotify = false;  // of earlier versions
  int SubRewardID = -1;     // the bundle that it came with
  std::string FromWay;
  player::GainFrom GainFrom = player::GainFrom::Reward;
  int BuffId = -1, BuffCount = -1;  // of earlier versions
  int Number = 0;                   // of this run of the game, so it isn't stored
  FIELDS(BoosterID, BoosterCount, WaitNotify, SubRewardID, FromWay, GainFrom, BuffId, BuffCount)
};

class DelayRewardManager : public core::SingletonBase<DelayRewardManager> {
 public:
  int AddDelayReward(DelayRewardData reward);    // its number: 1, 2, 3 ...
  void Land(const RewardList& seen);             // the player has them; those that he had are passed over
  int CountOf(const RewardList& rewards) const;  // how much of them still waits: so far a counter climbs
  // For who shows it later than it was given, and knows what that was. It may have landed by then.
  RewardList WaitingFrom(const std::string& way, RewardList given = {}) const;
  RewardList WaitingOf(int bundle, const std::string& way, RewardList given) const;

  void Load();                       // what the last run has left, before anything is parked in this one
  void CheckSettle();                // all of it
  void CheckSettleUnLimitedLives();  // their time begins when one of them lands
  void TakeAway(int boosterId);      // one of them: another phone has credited it

  int PendingCount(ItemType type) const;  // parked
  const std::vector<DelayRewardData>& Box() const { return m_box; }

  // --- the game doesn't call these yet ---
  void DiscardPendingRewards(int subRewardID, const std::string& fromWay, GainFrom gainFrom);

 private:
  void Store();
  template <class Match>
  RewardList Waiting(Match match) const;
  template <class Match>
  void CreditAll(Match match);

  std::vector<DelayRewardData> m_box;
  int m_lastNumber = 0;
};

}  // namespace rewards

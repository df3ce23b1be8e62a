#pragma once
// Rewards that were given but are still shown: they are parked here, and the player has them when their
// pictures land on the counters. What hasn't landed when the game ends is credited at the next start.
//
//   RewardManager::Instance().SendReward(bundle, fromWay, {.delay = true});      // parks
//   DelayRewardManager::Instance().OnAsyncRealRewardByFromWay(item, count, fromWay, gainFrom);   // landed
//
// Flights do the latter by the settlement record that they carry. Main thread only.
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "rewards/RewardData.h"

namespace rewards {

struct DelayRewardData {
  int BoosterID = 0;
  int BoosterCount = 0;
  bool WaitNotify = false;  // stays parked over a new start
  int SubRewardID = -1;     // the bundle that it came with
  std::string FromWay;
  player::GainFrom GainFrom = player::GainFrom::Reward;
  int BuffId = -1, BuffCount = -1;  // of earlier versions
  FIELDS(BoosterID, BoosterCount, WaitNotify, SubRewardID, FromWay, GainFrom, BuffId, BuffCount)
  bool operator==(const DelayRewardData&) const = default;
};

class DelayRewardManager : public core::SingletonBase<DelayRewardManager> {
 public:
  void AddDelayReward(DelayRewardData reward, bool isTryMerge = false);  // into one of its kind

  // Something has landed. By its bundle: whatever of it is as much. By its source: one entry, or several that
  // together are as much.
  void OnAsyncRealRewardBySubRewardID(int itemId, int count, int subRewardID, GainFrom gainFrom);
  void OnAsyncRealRewardByFromWay(int itemId, int count, const std::string& fromWay, GainFrom gainFrom);
  void CreditFromWay(int itemId, const std::string& fromWay);  // all of it that came from there
  void CheckSettleUnLimitedLives();  // their time begins when they land, whatever else is said of them

  void CheckSettle(bool needInit);  // at the start: what the last run has left, read first when needed
  void DiscardPendingRewards(int subRewardID, const std::string& fromWay, GainFrom gainFrom);

  int PendingCount(ItemType type) const;  // parked
  const std::vector<DelayRewardData>& Box() const { return m_box; }

 private:
  void Load();
  void Store();
  template <class Match>
  void CreditAll(Match match);
  void ProcessAndRemoveReward(size_t index);

  std::vector<DelayRewardData> m_box;
};

// Positions of counts that together are exactly the target, the last ones first; none when there are no such.
std::vector<size_t> FindExactSubset(const std::vector<int>& counts, int target);

}  // namespace rewards

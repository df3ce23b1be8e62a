#pragma once
// Gives the player things. Every feature does it here, by a bundle of the reward table, by a list or one by
// one; what becomes of an item follows from its row of the catalogue.
//
//   auto& rewards = RewardManager::Instance();
//   rewards.SendReward(5001, core::CommonSourceAlias::OneShot);                      // a bundle, at once
//   rewards.SendReward(5001, core::CommonSourceAlias::OneShot, {.delay = true});     // parked until it lands
//   rewards.SendReward(list, core::CommonSourceAlias::Shop, {.gainFrom = GainFrom::Purchase});
//   rewards.SendReward(5001, core::CommonSourceAlias::OneShot, {.mark = [&] { data.isClaimed = true; }});  // once
//
// Items of an event that is off are replaced or left out before they are given. Main thread only.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "rewards/RewardCheckManager.h"
#include "rewards/RewardData.h"

namespace rewards {

// How rewards are given.
struct SendOptions {
  player::GainFrom gainFrom = GainFrom::Reward;
  int group = 1;                // of a bundle, from 1 on
  bool delay = false;           // parked until it lands: see DelayRewardManager
  RemovedRewards removed;       // items that aren't given although their event is on
  bool ignoreReplace = false;   // as they are, whatever events are on
  bool isDoubled = false;       // the second half of a reward that an advert doubled
  bool deferWildCards = false;  // the player chooses their cards later
  // Of what is given once: marks it as claimed, after it is known what is in it and before any of it is given. So
  // nothing is paid again because something fails. Not called when there is nothing in it: then it stays due.
  std::function<void()> mark = {};
};

// An item on its way to the player.
struct DealRewardItemStruct {
  RewardParam item;
  int SubRewardID = -1;  // the bundle that it came with
};

class RewardManager : public core::SingletonBase<RewardManager> {
 public:
  // All tell what they gave, which is what is to be shown. Of a bundle that there isn't: nothing.
  RewardList SendReward(int rewardId, const std::string& fromWay, const SendOptions& options = {});
  RewardList SendReward(const RewardList& rewards, const std::string& fromWay,
                        const SendOptions& options = {});
  RewardList SendReward(const RewardData& reward, const std::string& fromWay,
                        const SendOptions& options = {});
  // Exactly this item: nothing takes its place.
  RewardList SendRewardByNum(int boostID, int num, const std::string& fromWay,
                             const SendOptions& options = {});

  // What a bundle holds for this player now; empty when there is none.
  RewardList GetRewardBundle(int id, int group = 1, bool replaceReward = true) const;
  static RewardList GetRewardGrantOrder(const RewardList& rewards);  // silver wild cards before golden ones

  // The end of each way: the player has it.
  void SyncReward2Property(const RewardParam& item);

  // With a coupon, a pack holds twice as much.
  static RewardList BuildBoostedContents(const RewardList& rewards);

  // --- the game doesn't call these yet ---
  std::map<boosters::ActionSpace, RewardList> GetRewardActionSpaceGroupBundle(int id, int group = 1) const;
  RewardList SendCouponBoostedReward(int rewardId, const std::string& fromWay, const SendOptions& options);

 private:
  RewardList Deal(const RewardList& rewards, const std::string& fromWay, const SendOptions& options,
                  int subRewardID);
  // Both return its number when it was parked, and 0 otherwise.
  int DealRewardItem(const DealRewardItemStruct& deal, const SendOptions& options);
  int DealNativeWildCardReward(const DealRewardItemStruct& deal, const SendOptions& options);
};

// --- what a screen tells of rewards ---
void SortRewards(RewardList& rewards);  // those that matter most first
bool HasCollectPack(const RewardList& rewards);
std::string GetLimitBoostTimeShowStr(const BoostProductTableData& product, int count);  // "1d2h30m"

}  // namespace rewards

/*
 * Turns a list of rewards into what the player can use at this moment. Each entry passes
 * CheckSingleRewardReplace, cards and nest coins that can't be used are dropped, and Merge adds up
 * what has become the same. Nothing is kept between calls: the events are asked each time, so the
 * same list may come out differently later.
 */
#include "rewards/RewardCheckManager.h"

#include <algorithm>

#include "cards/CollectCardsMgr.h"
#include "events/nest/DragonNestMgr.h"
#include "home/profile/HeadTables.h"
#include "rewards/Looks.h"
#include "rewards/RewardTables.h"

namespace rewards::RewardCheckManager {
namespace {

// Events by their numbers in the table.
enum { kCollectCards = 39, kDragonNest = 51 };

bool IsDragonNestCoin(const RewardData& reward) { return reward.GetItemType() == ItemType::DragonNestCoin; }

// Nest coins count as one item even under different ids. The merged entry keeps the id that came
// first.
bool IsSame(const RewardData& a, const RewardData& b) {
  return a.rewardId == b.rewardId || (IsDragonNestCoin(a) && IsDragonNestCoin(b));
}

bool IsOwnedLook(const RewardData& reward) {
  if (!IsLook(reward)) return false;
  const auto* look = home::GameTable::HeadIconChooseTableAsset.LookupByIcon(reward.GetBoostData()->IconId);
  return look && look->IsUnlock();
}

// Entries stay where their item first appeared: A 2, B 1, A 3 becomes A 5, B 1.
RewardList Merge(const RewardList& rewards) {
  RewardList merged;
  for (const RewardData& reward : rewards) {
    const auto same =
        std::find_if(merged.begin(), merged.end(), [&](const auto& each) { return IsSame(each, reward); });
    if (same == merged.end()) {
      merged.push_back(reward);
    } else {
      same->rewardNum += reward.rewardNum;
    }
  }
  return merged;
}

}  // namespace

// Replaces at most once: the result isn't looked up again. An item without a row comes back as it
// is.
RewardData CheckSingleRewardReplace(const RewardData& reward, bool isForced) {
  const RewardReplaceTableData* row = config::GameTable::RewardReplaceTableAsset.Lookup(reward.rewardId);
  if (!row) return reward;
  if (IsOwnedLook(reward)) return row->ReplaceData;
  if (row->ActivityID == kDragonNest && IsDragonNestCoin(reward) &&
      (isForced || !events::DragonNestMgr::Instance().GoesOn())) {
    return row->ReplaceData;
  }
  if (row->ActivityID == kCollectCards && (isForced || !cards::CollectCardsMgr::Instance().TakesCards())) {
    if (reward.IsCardPack()) return row->ReplaceData;  // the coins of one pack, however many there are
    if (reward.GetItemType() == ItemType::WildCard) {
      // Wild cards are replaced one by one: 3 of them with a row that gives 50 make 150.
      return {row->ReplaceData.rewardId, row->ReplaceData.rewardNum * reward.rewardNum};
    }
  }
  return reward;
}

RewardList CheckReward(const RewardList& rewards, RemovedRewards removed) {
  const bool isForced = removed.collectPacks || removed.dragonNestCoins;
  const bool hasCards = !removed.collectPacks && cards::CollectCardsMgr::Instance().TakesCards();
  const bool hasCoins = !removed.dragonNestCoins && events::DragonNestMgr::Instance().GoesOn();
  RewardList checked;
  for (const RewardData& each : rewards) {
    const RewardData reward = CheckSingleRewardReplace(each, isForced);
    // A pack without a row has come through unchanged, so it must be dropped here.
    if (reward.IsCardPack() && !hasCards) continue;
    if (IsDragonNestCoin(reward) && !hasCoins) continue;
    checked.push_back(reward);
  }
  // Merged last, because different items may have been replaced by the same one.
  return Merge(checked);
}

}  // namespace rewards::RewardCheckManager

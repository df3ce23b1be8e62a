#pragma once
// What the two races have handed out already: cards and nest coins are theirs to give only so often.
#include "storage/StorageModule.h"

namespace rewards {

struct RewardReplaceData : storage::StorageModule<RewardReplaceData> {
  static constexpr auto ModuleKey = "RewardReplaceData";
  static constexpr auto Cloud = storage::UserDataType::reward_replace;

  storage::StorageList<int> RaceVoyageList{this, "RaceVoyageList", 1};  // stages that gave their cards
  storage::StorageField<int> WaterRaceRewardCount{this, "WaterRaceRewardCount", 2};  // cards given
  storage::StorageField<int> WaterRaceDragonNestCoinCount{this, "WaterRaceDragonNestCoinCount", 3};
  storage::StorageList<int> RaceVoyageDragonNestCoinList{this, "RaceVoyageDragonNestCoinList", 4};

  // A stage of the voyage hands out its cards, or its nest coins, once in each opening of the event.
  static void AddStage(storage::StorageList<int>& stages, int stage) {
    if (!stages.Contains(stage)) stages.Add(stage);
  }
  // The water race does so three times. Counted a little later, when the reward has been shown.
  static bool IsUsedUp(const storage::StorageField<int>& count) { return count > 2; }
  static void CountSoon(storage::StorageField<int>& count);
};

}  // namespace rewards

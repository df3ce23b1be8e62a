#pragma once
// Wild cards: the player chooses what each of them becomes. A claim waits until then, also over a new start; the card
// joins the album in the same step in which its claim is used up.
#include "rewards/RewardData.h"
#include "storage/StorageModule.h"

namespace cards {

struct WildCardClaim : storage::Record {
  storage::StorageField<std::string> source{this, "source", 1};
  storage::StorageField<int> rewardId{this, "rewardId", 2};
  storage::StorageField<int> gainFrom{this, "gainFrom", 3};
  storage::StorageField<int> remainingCount{this, "remainingCount", 4};
  // For each, if no card is missing.
  storage::StorageField<int> fallbackRewardId{this, "fallbackRewardId", 5};
  storage::StorageField<int> fallbackRewardNum{this, "fallbackRewardNum", 6};
};

struct NativeWildCardRewardData : storage::StorageModule<NativeWildCardRewardData> {
  static constexpr auto ModuleKey = "NativeWildCardRewardData";
  static constexpr auto Cloud = storage::UserDataType::collect_cards;
  storage::StorageList<WildCardClaim> claims{this, "claims", 210};
  storage::Lesson<bool> WildCardGuideStarted{this, "WildCardGuideStarted", 211};
};

struct WonWildCards {
  rewards::RewardParam cards;
  rewards::RewardData fallback;  // for each of them, should there be no card to choose
  bool isChosenNow = true;
};

namespace WildCardRewardFlow {

void Enqueue(const WonWildCards& won);
void CheckPendingRecovery();  // offers what waits, when its turn comes among home's pop-ups
int WildCardType();           // of the claim that is next
bool Choose(int cardId);      // false: it can't become that card
void TryResolveNoChooseableCard();

}  // namespace WildCardRewardFlow

}  // namespace cards

#pragma once
// What is kept of the gem dash, its rounds, its rivals and what gems are exchanged for.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"
#include "player/PlayerBasicInfo.h"
#include "storage/GoingAlong.h"

namespace events {

enum class GemDashRoundState { WaitingToStart, Playing, Completed };

struct GemDashBot : storage::Record {
  storage::StorageField<player::PlayerBasicInfo> basicInfo{this, "basicInfo", 1};
  storage::StorageField<int> currentProgress{this, "currentProgress", 2};  // gems in this round
  // Ticks: wins its next level then.
  storage::StorageField<int64_t> nextUpdateTime{this, "nextUpdateTime", 3};
  storage::StorageField<float> passInterval{this, "passInterval", 4};  // seconds from win to win
  // Not seen by the player yet.
  storage::StorageField<int> pendingSyncProgress{this, "pendingSyncProgress", 5};
};

struct GemDashData : storage::StorageModule<GemDashData> {
  static constexpr auto ModuleKey = "GemDashData";
  static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::gemdash);
  storage::StorageField<int64_t> periodStartTime{this, "periodStartTime", 1};
  storage::StorageField<int64_t> lastDailyResetTime{this, "lastDailyResetTime", 2};
  storage::StorageField<int> playerBalance{this, "playerBalance", 3};
  storage::StorageField<int> currentRound{this, "currentRound", 4};  // of the day, from 1
  storage::StorageField<int> currentPoolRemaining{this, "currentPoolRemaining", 5};
  storage::StorageList<int> paidRounds{this, "paidRounds", 6};
  storage::StorageList<GemDashBot> bots{this, "bots", 7};
  storage::StorageField<int> eventLoop{this, "eventLoop", 8};
  storage::StorageField<int> personalEventLoop{this, "personalEventLoop", 9};  // which day of it
  storage::StorageField<int> totalEarnedThisCycle{this, "totalEarnedThisCycle", 10};
  storage::StorageDictionary<int, int> roundEarnedTokens{this, "roundEarnedTokens", 11};  // by round, today
  storage::StorageField<int> groupId{this, "groupId", 12};
  storage::StorageField<bool> hasOpenedStore{this, "hasOpenedStore", 20};
  // Read by no feature any more; players have it.
  storage::StorageField<bool> hasClosedStoreOnce{this, "hasClosedStoreOnce", 21};
  // A row's ID for each exchange.
  storage::StorageList<std::string> purchasedItems{this, "purchasedItems", 22};
  storage::StorageField<bool> hasShownGiftPopupOnce{this, "hasShownGiftPopupOnce", 23};
  storage::StorageList<int> storeRedSeenItems{this, "storeRedSeenItems", 24};
  storage::StorageField<bool> offerRedSeen{this, "offerRedSeen", 25};
  storage::Lesson<bool> hasShownStoreGuide{this, "hasShownStoreGuide", 26};
  // Seconds: today's fastest level.
  storage::StorageField<float> minCompleteTime{this, "minCompleteTime", 30};
  storage::StorageField<bool> isRoundAccelerated{this, "isRoundAccelerated", 31};
  storage::StorageField<bool> isRoundSlowedDown{this, "isRoundSlowedDown", 32};
  storage::StorageField<float> slowdownFactor{this, "slowdownFactor", 33};
  storage::StorageField<int> unsettledTokens{this, "unsettledTokens", 34};  // won without a network
  // The player's own, not seen yet.
  storage::StorageField<int> pendingSyncTokens{this, "pendingSyncTokens", 35};
  storage::StorageField<int64_t> lastDailyStartPopTime{this, "lastDailyStartPopTime", 36};
  storage::StorageField<int> settledRound{this, "settledRound",
                                          200};  // whose gems are in the balance already
  storage::StorageField<int> paidBetweenRuns{this, "paidBetweenRuns", 37};  // gems for the next run
};

struct GemDashConfigTableData {
  int Group = 0, Id = 0;  // which round
  int PoolTokens = 0;
  int UnlockCost = 0;  // coins; 0: it is free
  int MaxRepeats = 0;  // nobody reads it
  int TokensPerLevel = 0;
  int BotStartDelayMin = 0, BotStartDelayMax = 0;  // times the player's usual level
  // Who has so many gems meets faster rivals; who has few of a small pool meets slower ones, once.
  int SpeedupThreshold = 0;
  int SlowdownPoolThreshold = 0, SlowdownPlayerThreshold = 0, SlowdownFactorMin = 0, SlowdownFactorMax = 0;
  int BotTimeMax = 0, BotTimeMin = 0;  // seconds from win to win
  FIELDS(Group, Id, PoolTokens, UnlockCost, MaxRepeats, TokensPerLevel, BotStartDelayMin, BotStartDelayMax,
         SpeedupThreshold, SlowdownPoolThreshold, SlowdownPlayerThreshold, SlowdownFactorMin,
         SlowdownFactorMax, BotTimeMax, BotTimeMin)
};
class GemDashConfigTable : public config::Table<GemDashConfigTableData, nullptr> {
 public:
  // The last one goes on; a group that isn't there plays the first one's. Null without rounds.
  const GemDashConfigTableData* GetByGroupAndRound(int group, int round) const;
  int GetFreeRoundCount(int group) const;

 private:
  int Existing(int group) const;
};

struct GemDashBotPresetTableData {
  int Id = 0;
  std::string PresetId;         // "A" to "C"
  int BotIndex = 0;             // nobody reads it
  float AbilityMultiplier = 1;  // nobody reads it
  float PassTimeMultiplier = 1;
  FIELDS(Id, PresetId, BotIndex, AbilityMultiplier, PassTimeMultiplier)
};

enum class GemDashRewardType { Chest = 1, Card, Item };
struct GemDashExchangeTableData {
  int Id = 0;
  int RewardType = 0;  // GemDashRewardType
  int RewardId = 0;
  int GemCost = 0;
  int MaxCount = 0;  // in one run of the event
  FIELDS(Id, RewardType, RewardId, GemCost, MaxCount)
};

class Poster_GemDash : public config::PosterOf<Poster_GemDash, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_GemDash() : PosterOf(64, "poster-a0yo62wr2", "mistrel_gem_dash") {}
  int GetGroupID() const { return GetIntValue("group", 1); }
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "64"); }
};

}  // namespace events

namespace config::GameTable {
inline events::GemDashConfigTable GemDashConfigTableAsset;
inline Table<events::GemDashBotPresetTableData, &events::GemDashBotPresetTableData::Id>
    GemDashBotPresetTableAsset;
inline Table<events::GemDashExchangeTableData, &events::GemDashExchangeTableData::Id>
    GemDashExchangeTableAsset;
}  // namespace config::GameTable

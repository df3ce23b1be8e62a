/*
 * Turns a named id into the whole number kept for it in one shared table. Callers go through
 * GlobalConfigAsset and either take the row with Lookup, which is null when the id has none, or
 * take the number with Param, which puts the caller's own fallback in place of a missing row. Both
 * turn the name into its number by a plain cast, so an enum value has to equal the ID of its row.
 */
#pragma once
// Whole numbers that tune the game, by id.
#include "config/Table.h"

namespace config {

// Reward ids end in Reward, text ids in TxtId; what isn't plain is said.
enum class GlobalTableID {
  // The values are written out because they are the keys of the rows. Names may be moved or
  // changed freely, but a changed number makes the same name read another row.
  AddStepCountForCoin = 1,
  AddStepPriceForCoin = 2,
  AddStepCountForAD = 3,
  AddLifeCountForCoin = 4,
  AddLifePriceForCoin = 5,
  AddLifeCountForAD = 6,
  NormalCrushRatio = 7,
  EffectCrushRatio = 8,
  EffectExchangeRatio = 9,
  SameColorExchangeEffectRatio = 10,
  HammerCrushRatio = 11,
  SpoonCrushRatio = 12,
  GloveCrushRatio = 13,
  JackCrushRatio = 14,
  StepAward = 15,
  MissionStartLevel = 16,
  TimeofRefresh = 17,
  DailyRewardStartLevel = 18,
  BoostBeforeGameInitInterval = 19,
  TaskGemIconIndex = 20,
  TaskFinalRewardIndex = 21,
  MenuPlayAdShowLevel = 22,
  LuckyDrawOpenLevel = 23,
  StarToCoin = 24,
  DoubleCoinStartLevel = 25,
  UserSurveyOpenLevel = 26,
  CameraPosPercent = 27,
  LuckyDrawDailyPlayCount = 28,
  BoostTipsOpenLevel = 29,
  BoostTipsLastSteps = 30,
  BoostTipsADRewardHammerMallet = 31,
  BoostTipsADRewardCrossFirecracker = 32,
  MagicWandCrushRatio = 33,
  RocketLauncherCrushRatio = 34,
  BoostTipsADRewardTnt = 35,
  MagicWandTipsReward = 36,
  ActivityGiftBag_Unlock_ObservePurchaseTimes = 37,
  Shop_Global_Recommend_ObservePurchaseTimes = 38,
  DoubleGiftBags_PDays_NotPurchase = 39,
  TriggerGiftBag_OpenIntervalDay = 40,
  TriggerGiftBag_NotPurchaseCd = 41,
  TriggerGiftBag_PurchaseCd = 42,
  TriggerGiftBag_IntervalNotPurchaseDay = 43,
  TriggerGiftBag_TriggerGiftBagLimitConsume = 44,
  TriggerGiftBag_GiftBagOpenTime = 45,
  TriggerGiftBag_MinCoinCount = 46,
  FestivalPack_M = 47,
  InfiniteLevel_OpenLimitTime = 48,
  InfiniteLevel_Hard = 49,
  InfiniteLevel_SuperHard = 50,
  InfiniteLevel_ExtraLevelBase = 51,
  LevelManager_LevelUpdateInterval = 52,
  LevelManager_LevelUpdateOffset = 53,
  InfiniteLevel_OpenMinLevelAnchor = 54,
  MiniBuild_ReplenishDiamondVersion = 55,
  MiniBuild_OrderTestVersion = 56,
  MiniBuild_ResultOrder = 57,
  TriggerGiftBag_PurchaseCd_SmallPrice = 58,
  TriggerGiftBag_HitBottomAddStepsOneDayCount = 59,
  TriggerGiftBag_SpendGemOneDayCount = 60,
  TriggerGiftBag_MaxLevelFailCount = 61,
  VersionUpgrade_RewardId = 62,
  VersionUpgrade_TxtId = 63,
  VersionUpgrade_MinLevel = 64,
  Recommend_Union_Sequence = 65,
  EverlastingTreasurePlanANotPurchaseDay = 66,
  EverlastingTreasureLastNBillCount = 67,
  UIPopManagerMaxPop = 68,
  LevelUseMoves1 = 69,
  LevelUseMoves3 = 70,
  LevelUseMoves5 = 71,
  AddFiveShow100 = 72,
  AddFiveShow200 = 73,
  TeamOpenLevel = 74,
  PopTeamChooseName = 75,
  SavingPot_ObservePurchaseTimes = 76,
  SeasonEndRewardIntegral = 77,
  SeasonEndRewardId = 78,
  HeadRealIndex = 79,
  ExtraMovesStayTime = 80,
  ExtraMovesStartLevel = 81,
  LeaderboardUnlockLevel = 82,
  StoryLevelOpenDays = 83,
  NormalLevelCollectMagnification = 84,
  HardLevelCollectMagnification = 85,
  SuperHardLevelCollectMagnification = 86,
  CollectBuffMagnification = 87,
  LastDayNumber = 88,
  HighValueMinPrice = 89,
  SuperValueMinPrice = 90,
  // Param is an int, so fractions are carried as hundredths: 250 stands for 2.50. Divide before
  // comparing with whole units.
  HighValueHighestConsume = 91,  // hundredths
  IceGoodsID = 92,
  MaxIcePrice = 93,  // hundredths
  IceNextLevel = 94,
  SmallValueMaxPrice = 95,
  TennisDuelJoinReward = 96,
  TennisDuelWinReward = 97,
  MineTreasureDailyPassLevelCount = 98,
  // No name has 99, so the number must stay explicit: left to count on from the line before, this
  // would become 99 and read the wrong row.
  MonopolyDailyPassLevelCount = 100,
  MonopolyShowRedPointCount = 101,
  SendTeamLocalSystemNotificationSeconds = 102,
  CreateTeamCoins = 103,
  TeamSystemNotificationSeconds = 104,
  SeasonBonusBankCreditNeedPerTime = 105,
  SeasonBonusBankCoinSavedPerTime = 106,
  SeasonBonusBankCoinLimit = 107,
  LoveRenovationUnlockLevel = 108,
  LoveRenovationPreEndTime = 109,
  MergeActivityMaxBubbleAdNum = 110,
  IsHidePortalEffectBeforeLevel = 111,
  SuperColorBombPreWarmLevel = 112,
  TennisDuelWithRankJoinReward = 121,
  InMobiPPSSwitch = 122,
  TempleDiggingRedDotPickaxeNum = 123,
  InfiniteLevelDataConfigID = 124,
  // The number is what is added to normal speed, not the speed itself: 50 means 1.5 times as fast,
  // and 0 means no change.
  GameTimeScaleLevel1 = 125,  // percent faster
  GameTimeScaleLevel2 = 126,  // percent faster
  GameTimeScaleLevel3 = 127,  // percent faster
  ChampionsClashJoinReward = 128,
  SeasonVipFinalBoxCoin = 137,
  SeasonSvipFinalBoxCoin = 138,
  SeasonSvipInitialPoints = 139,
  SeasonVipGuildShareCoin = 140,
  SeasonSvipGuildShareCoin = 141,
  SeasonSvipAvatarFrameId = 142,
  Merge5InitialToolCount = 143,
  Merge5FeedItemUnlockMainLevel = 144,
  Merge5FeedItemDropProbability = 145,
  Merge5CatalogFinishReward = 146,
  CollectCardsXLUnlockLevel = 147,
  ReinstallGroups = 148,
  SorvaneAscentPoolGapRemainMinutes = 149,
  SorvaneAscentRankChangePopRemainMinutes = 150,
  SorvaneAscentComingSoonRemainMinutes = 151,
  SuperColorBombStartLevel = 1001,
};

// Both members start at 0, so a Param that was never filled in reads as a real 0 and can't be told
// from one that was set to 0.
struct GlobalConfigData {
  int ID = 0, Param = 0;
  FIELDS(ID, Param)
};

class GlobalConfigTable : public Table<GlobalConfigData> {
 public:
  using Table::Lookup;
  // An overload declared here hides those of the base class, which is why the using line above
  // brings them back. The cast is needed since a scoped enum doesn't turn into an int by itself.
  const GlobalConfigData* Lookup(GlobalTableID id) const { return Table::Lookup(int(id)); }
  // The fallback stands in for a missing row only. With 10 as the fallback for StarToCoin, the
  // result is 10 when there is no row 24, but 0 when that row exists and holds 0.
  int Param(GlobalTableID id, int fallback) const {
    const GlobalConfigData* row = Lookup(id);
    return row ? row->Param : fallback;
  }
};

namespace GameTable {
// Being inline, it is one object for the whole program, however many sources include the header.
inline GlobalConfigTable GlobalConfigAsset;
}
}  // namespace config

/*
 * Ties remote settings to typed records: a class passes its key and topic to PosterOf, and its
 * const getters hand the rules out by value. Callers reach a poster through Instance() and then
 * read the record's own switches. Poster_LevelConfig alone also listens for remote events.
 */
#pragma once
// The remote settings of the difficulty, and what holds without any. A text may write its keys in any case; what it
// adds that isn't known is passed over, and a record that can't be used counts as switched off.
//
//   const FirstTryData rules = Poster_InterLvDifficulty::Instance().GetFirstTryData();
#include "config/posters/PosterBase.h"
#include "level/difficulty/DifficultyRules.h"

namespace level {

// The class names itself as template argument, which is how the shared base can give out the right
// type; a new poster must do the same.
class Poster_InterLvDifficulty : public config::PosterOf<Poster_InterLvDifficulty> {
 public:
  Poster_InterLvDifficulty() : PosterOf("poster-9kw6gjy19", "mistrel_inter_lv_difficulty") {}
  // These entries carry no Switch: with an empty list no level finds a range.
  std::vector<LevelMacroFuuuStepData> GetMacroFuuuStep() const;
  // Two rules in one record, each with its own Switch, so test them separately.
  ContinuousSuccessAndAccumulatedFailData GetContinuousSuccessAndAccumulatedFailData() const;
  FirstTryData GetFirstTryData() const;
  InterLvScriptStrategyData GetInterLvScriptStrategyData() const;
  TargetStepsOptimizationConfigData GetTargetStepsOptimizationConfig() const;
  StepTransformStrategyConfigData GetStepTransformStrategyData() const;
};

class Poster_LevelDifficulty : public config::PosterOf<Poster_LevelDifficulty> {
 public:
  Poster_LevelDifficulty() : PosterOf("poster-9kw32slp8", "mistrel_level_difficulty") {}
  LevelAbilityBalanceData GetLvDifficultyAdj() const;
  EarlySegmentLevelAbilityBalanceData GetDynamicUserCapabilityStratificationConfig() const;
  int GetLevelConfig() const { return GetIntValue("lv_difficulty_base", 15); }
};

class Poster_LevelConfig : public config::PosterOf<Poster_LevelConfig, config::PosterBaseForRemoteListener> {
 public:
  Poster_LevelConfig() : PosterOf("poster-8arqxewzv", "", true) {}
  BeatLevelCategoryData GetBeatLevelCategory() const;
  // A plain field that can be written from outside, not a getter.
  bool GetRemoteGroupNumber = false;

  void RemoteValueGet() override;
  void InitSuccessUseLocalValue() override;
  void InitSuccessWhileCannotGetTopic() override;
};

class Poster_LevelStaticInvisibleDifficulty : public config::PosterOf<Poster_LevelStaticInvisibleDifficulty> {
 public:
  Poster_LevelStaticInvisibleDifficulty() : PosterOf("poster-9iz37a3t2", "", true) {}
  InternalStaticFuuuData GetInternalStaticFuuu() const;
};

class Poster_SingleLvMicroStrategy : public config::PosterOf<Poster_SingleLvMicroStrategy> {
 public:
  Poster_SingleLvMicroStrategy() : PosterOf("poster-8sl8np3w0", "mistrel_single_level_micro_difficulty") {}
  std::vector<LevelMicroFUUUStepData> GetMicroFuuuStep() const;
};

class Poster_WhenLvDifficulty : public config::PosterOf<Poster_WhenLvDifficulty> {
 public:
  Poster_WhenLvDifficulty() : PosterOf("poster-9kwa64pcb", "mistrel_when_level_difficulty") {}
  ReturnUserProtectData GetReturnUserProtect() const;
  PurchaseUserProtectData GetPurchaseUserProtect() const;
  DailyStrategyData GetDailyStrategyData() const;
  CoinInventoryControlData GetCoinInventoryControlData() const;
  CoinsDoubleBuffData GetCoinsDoubleBuff() const;
  LevelDailySessionStrategyData GetLevelDailySessionStrategy() const;
  OneHitWinStrategyData GetOneHitWin() const;
  LevelRaiseDifficultData GetSuperColorBomb() const;
  PaperPlane_With_SuperColorBombData GetPaperPlane_With_SuperColorBomb() const;
  // Chance() gives 0 until the day's wins reach Daily_Win_Times: with 3, two wins give 0 and the
  // third gives Probability, if the player is racing.
  ActivityNearWinConfigData GetActivityNearWinConfig() const;
  RaceVoyageData GetRaceVoyage() const;
  // Test Switch first: a default record has probability 0, which means always here, not never.
  InterruptLevelConf GetAbyssalgemquestOwr() const;
};

}  // namespace level

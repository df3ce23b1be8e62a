#pragma once
// How energy comes, what it costs, and how much dearer the land grows chapter by chapter. Remote settings may say
// otherwise; a run keeps those with which it began, and what they leave out or say wrongly is as in the code.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageList.h"
#include "storage/StorageModule.h"

namespace exploration {

struct FogExplorationVXEnergyConfig : storage::Record {
  storage::StorageField<int> stageRewardEnergy{this, "stageRewardEnergy", 1};  // of a won level
  storage::StorageField<int> naturalCap{this, "naturalCap", 2};              // until there it grows by itself
  storage::StorageField<int> regenIntervalSec{this, "regenIntervalSec", 3};  // for each
};

struct FogExplorationVXCoinBuyEnergyTier : storage::Record {
  storage::StorageField<int> minTimes{this, "minTimes", 1};  // from this purchase of a day on
  storage::StorageField<int> maxTimes{this, "maxTimes", 2};  // to this one
  storage::StorageField<int> coin{this, "coin", 3};
  storage::StorageField<int> energy{this, "energy", 4};
};
struct FogExplorationVXCoinBuyEnergyConfig : storage::Record {
  storage::StorageField<int> config_id{this, "config_id", 1};
  storage::StorageList<FogExplorationVXCoinBuyEnergyTier> buy_energy{this, "buy_energy", 2};
};

struct FogExplorationVXDifficultyConfig : storage::Record {
  storage::StorageList<float> difficulty_config{this, "difficulty_config", 1};  // a factor for each chapter
};

struct FogExplorationVXData : storage::Record {
  storage::StorageField<FogExplorationVXEnergyConfig> VxEnergyConfigData{this, "VxEnergyConfigData", 1};
  storage::StorageField<FogExplorationVXCoinBuyEnergyConfig> VxCoinBuyEnergyConfigData{
      this, "VxCoinBuyEnergyConfigData", 2};
  storage::StorageField<FogExplorationVXDifficultyConfig> VxDifficultyConfigData{this,
                                                                                 "VxDifficultyConfigData", 3};
  void TakeSettings();  // those of now hold for the run that begins
};

// The same as plain values: what the topic holds, or the defaults.
struct EnergyConfig {
  int stageRewardEnergy = 0, naturalCap = 0, regenIntervalSec = 0;
  FIELDS(stageRewardEnergy, naturalCap, regenIntervalSec)
};
struct CoinBuyEnergyTier {
  int minTimes = 0, maxTimes = 0;
  int coin = 0, energy = 0;
  FIELDS(minTimes, maxTimes, coin, energy)
};
struct CoinBuyEnergyConfig {
  int config_id = 0;
  std::vector<CoinBuyEnergyTier> buy_energy;
  FIELDS(config_id, buy_energy)
};
struct DifficultyConfig {
  std::vector<float> difficulty_config;
  FIELDS(difficulty_config)
};

class Poster_FogExploration
    : public config::PosterOf<Poster_FogExploration, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_FogExploration() : PosterOf(55, "poster-9xmqsayr0", "mistrel_fogexploration") {}
  static constexpr EnergyConfig DefaultEnergyConfig{
      .stageRewardEnergy = 5, .naturalCap = 50, .regenIntervalSec = 180};

  std::string GetEventTimeIds() const { return std::to_string(GetIntValue("event_time_id", 55)); }
  EnergyConfig GetEnergyConfig() const { return GetJsonValue("energy_config", DefaultEnergyConfig); }
  CoinBuyEnergyConfig GetCoinBuyEnergyConfig() const;  // with at least one step
  DifficultyConfig GetDifficultyConfig() const;
};

}  // namespace exploration

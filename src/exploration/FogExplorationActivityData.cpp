/*
 * Reads the settings with fallbacks, copies them into the stored data when a run begins, and puts
 * stored records back to their beginning. The getters read the settings as they are now, and
 * TakeSettings keeps their results for the run. The resets differ in scope: a day, a run or a
 * land, and that of a run includes that of a day.
 */
#include "exploration/FogExplorationActivityData.h"

#include <algorithm>

namespace exploration {

CoinBuyEnergyConfig Poster_FogExploration::GetCoinBuyEnergyConfig() const {
  const CoinBuyEnergyConfig usual{
      .buy_energy = {{1, 1, 1000, 50}, {2, 2, 2000, 50}, {3, 3, 3000, 50}, {4, 9999, 4000, 50}}};
  CoinBuyEnergyConfig config = GetJsonValue("energy_cion_buy", usual);
  // A tier without a price or without energy is dropped, such as coin 0 for energy 50. If none is
  // left, the whole usual config is returned, so the list is never empty.
  std::erase_if(config.buy_energy, [](const auto& tier) { return tier.coin < 1 || tier.energy < 1; });
  return config.buy_energy.empty() ? usual : config;
}

DifficultyConfig Poster_FogExploration::GetDifficultyConfig() const {
  return GetJsonValue("difficulty_config", DifficultyConfig{{1, 1, 1}});
}

void FogExplorationVXData::TakeSettings() {
  const Poster_FogExploration& settings = Poster_FogExploration::Instance();
  const EnergyConfig energy = settings.GetEnergyConfig();
  VxEnergyConfigData->stageRewardEnergy = energy.stageRewardEnergy;
  VxEnergyConfigData->naturalCap = energy.naturalCap;
  VxEnergyConfigData->regenIntervalSec = energy.regenIntervalSec;

  // Cleared first, since Add only appends: otherwise a second run would hold the factors of both.
  VxDifficultyConfigData->difficulty_config.Clear();
  for (const float factor : settings.GetDifficultyConfig().difficulty_config) {
    VxDifficultyConfigData->difficulty_config.Add(factor);
  }

  const CoinBuyEnergyConfig prices = settings.GetCoinBuyEnergyConfig();
  VxCoinBuyEnergyConfigData->config_id = prices.config_id;
  VxCoinBuyEnergyConfigData->buy_energy.Clear();
  for (const CoinBuyEnergyTier& tier : prices.buy_energy) {
    auto& kept = VxCoinBuyEnergyConfigData->buy_energy.Add();
    kept.minTimes = tier.minTimes, kept.maxTimes = tier.maxTimes;
    kept.coin = tier.coin, kept.energy = tier.energy;
  }
}

void FogExplorationRecordMapData::Reset() {
  LastCameraOrthoSize = DefaultOrthoSize;
  LastRolePos.Clear();
  RecordItemHideStat.Clear();
  MultiProgressItemData.Clear();
}

void FogExplorationPopupData::ResetCycleData() {
  HasJoinedCurRouActivity = HasShownEndPopup = HasShownCurCycleOpeningStory = HasShownTaskCompleteRetention =
      false;
  ResetDailyData();
}
void FogExplorationPopupData::ResetDailyData() {
  DailyCompletedLevelCount = 0;
  HasClickedIconManually = HasShownDailyForcePopup = false;
}

void FogExplorationActivityData::BeginLand(int mapId) {
  CurMapUnlockItemId.Clear();
  CurRegionRemainTasksData.Clear();
  CompletedTaskIds.Clear();
  CurMapAddedIdelAnims.Clear();
  CurPlayWeatherEffect.Clear();
  CurUnlockCloud.Clear();
  // Area 0 is free of clouds from the start, matching CurMapRegionId 0 below; it must follow the
  // Clear.
  CurUnlockCloud.Add(0);
  CurMapId = mapId;
  CurMapRegionId = 0;
  CurChapter = 1;
  ChapterToShow = 0;
  IsAlreadyInMap = false;
  ReadGuides.Clear();
  RecordMapLastData->Reset();
}

}  // namespace exploration

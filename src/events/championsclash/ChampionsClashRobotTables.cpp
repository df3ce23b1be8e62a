/*
 * Finds the settings that hold for the current player and lays his remote values over them. Most
 * lookups go by a fixed row, the round or one of his two tiers, which are read from
 * ChampionsClashData on each call, so a changed tier counts from the next call on. Rows are handed
 * out as copies, so the overlay leaves the tables as they are. The last two functions go the other
 * way and sort a player's averages into a tier.
 */
#include "events/championsclash/ChampionsClashRobotTables.h"

#include "config/BinaryHelper.h"
#include "config/ConvertorTool.h"
#include "config/tables/LevelTables.h"
#include "events/championsclash/ChampionsClashData.h"

namespace events {

using config::ConvertorTool;

namespace {

constexpr int kOnlyRow = 1, kUsualTier = 3, kUsualLevelAttr = 3;

// Without a match the row is built from the defaults in its struct and has the default id, so
// callers needn't test for a missing one.
template <class Row, class Key>
Row Find(const ChampionsClashTable<Row>& table, const Key& id) {
  const Row* row = table.Lookup(id);
  return row ? *row : Row{};
}

// 0 stands for a value that isn't set remotely, which means a setting can't be turned to 0 this
// way.
void Replace(float& value, float remote) {
  if (remote != 0) value = remote;
}

int TierOr3(int tier) { return tier > 0 ? tier : kUsualTier; }

}  // namespace

std::vector<ChampionsRobotEffectConfig> ChampionsClashRobotLevelEffectData::GetEffectConfigs() const {
  std::vector<ChampionsRobotEffectConfig> configs;
  for (const std::string& part : ConvertorTool::StringToList_String(effect_configs, '|')) {
    const std::vector<int> numbers = ConvertorTool::StringToList_Int(part, ';');
    // The weight is required, as numbers[0] is read below. The scores may be left out: "60" gives
    // a score of 0, and "60;5" the range 5 to 5.
    if (numbers.empty()) throw config::DataError("an empty range");
    const int lo = numbers.size() > 1 ? numbers[1] : 0;
    configs.push_back({numbers[0], lo, numbers.size() > 2 ? numbers[2] : lo});
  }
  return configs;
}

namespace ChampionsClashRobotConfig {

using namespace config;

ChampionsClashRobotGlobalData GetGlobalConfig() {
  auto row = Find(GameTable::ChampionsClashRobotGlobal, kOnlyRow);
  const ChampionsClashWinRateConfig& remote = ChampionsClashData::Instance().winRateConfig;
  Replace(row.win_rate_coeff_win_lo, remote.win_coeff_win_lo);
  Replace(row.win_rate_coeff_win_hi, remote.win_coeff_win_hi);
  Replace(row.win_rate_coeff_lose_lo, remote.win_coeff_lose_lo);
  Replace(row.win_rate_coeff_lose_hi, remote.win_coeff_lose_hi);
  return row;
}

ChampionsClashRobotRoundStrategyData GetRoundStrategyConfig(int stage) {
  auto row = Find(GameTable::ChampionsClashRobotRoundStrategy, stage);
  const ChampionsClashDifficultConfig& difficulty = ChampionsClashData::Instance().difficultConfig;
  const ChampionsClashFollowZoneConfig& zones = ChampionsClashData::Instance().zoneConfig;
  // The follow zone is laid over for rounds 1 and 2 only, and the suspense threshold for round 3
  // only. Another stage gets its table row unchanged.
  if (stage == 1 || stage == 2) {
    const ChampionsClashFollowZoneRoundConfig& zone = stage == 1 ? zones.round_1 : zones.round_2;
    Replace(row.round_diff_coeff, stage == 1 ? difficulty.round_1 : difficulty.round_2);
    Replace(row.follow_zone_lo, zone.follow_zone_lo);
    Replace(row.follow_zone_hi, zone.follow_zone_hi);
  } else if (stage == 3) {
    Replace(row.round_diff_coeff, difficulty.round_3);
    Replace(row.suspense_lock_threshold, zones.round_3->suspense_lock_threshold);
  }
  return row;
}

ChampionsClashRobotTierData GetTierConfig() {
  return Find(GameTable::ChampionsClashRobotTier, TierOr3(ChampionsClashData::Instance().analysisData->tier));
}
ChampionsClashRobotAbilityData GetAbilityConfig() {
  // Goes by the tier of his times, while GetTierConfig goes by that of his scores; the two may
  // differ.
  return Find(GameTable::ChampionsClashRobotAbility,
              TierOr3(ChampionsClashData::Instance().analysisData->timeTier));
}
ChampionsClashRobotOpponentData GetOpponentConfig() {
  return Find(GameTable::ChampionsClashRobotOpponent, kOnlyRow);
}
ChampionsClashRobotEscortData GetEscortConfig() {
  return Find(GameTable::ChampionsClashRobotEscort, kOnlyRow);
}

ChampionsClashRobotLevelAttrData GetLevelAttrConfig(int id) {
  const auto& table = GameTable::ChampionsClashRobotLevelAttr;
  // An unknown number of colours is treated as 3 rather than given the defaults. The row then
  // carries the id 3, and as the robot stores that id with his level, his effects are looked up
  // for 3 colours too.
  return Find(table, table.Lookup(id) ? id : kUsualLevelAttr);
}
ChampionsClashRobotLevelAttrData GetLevelAttrData(int level) {
  return GetLevelAttrConfig(GameTable::LevelColorTableAsset.GetColorCount(level));
}
ChampionsClashRobotLevelEffectData GetLevelEffectConfig(int levelAttrId) {
  // Replaced before the key is built: 4 colours without a known tier look for "4_3".
  const int timeTier = TierOr3(ChampionsClashData::Instance().analysisData->timeTier);
  return Find(GameTable::ChampionsClashRobotLevelEffect,
              std::to_string(levelAttrId) + "_" + std::to_string(timeTier));
}

int DetermineTier(float averageScore, int level) {
  const int expected = GetLevelAttrData(level).expected_level_score;
  if (averageScore <= 0 || expected <= 0) return kUsualTier;
  const float ratio = averageScore / float(expected);
  for (const auto& tier : GameTable::ChampionsClashRobotTier.Rows()) {
    // The lower bound belongs to the tier and the upper one doesn't, so neighbours can share a
    // bound. An average of 90 where 100 is expected gives 0.9 and fits a tier from 0.8 to 1.0. A
    // ratio outside all tiers falls through to the usual one.
    if (tier.gap_lo <= ratio && ratio < tier.gap_hi) return tier.id;
  }
  return kUsualTier;
}

int DetermineTimeTier(int averageTime) {
  // Without a measured time there is nothing to sort by, and 0 could otherwise land in the tier of
  // the fastest players.
  if (averageTime <= 0) return kUsualTier;
  for (const auto& tier : GameTable::ChampionsClashRobotAbility.Rows()) {
    if (tier.cost_time_lo <= averageTime && averageTime < tier.cost_time_hi) return tier.id;
  }
  return kUsualTier;
}

}  // namespace ChampionsClashRobotConfig

}  // namespace events

#pragma once
// How the simulated players of the champions clash play. Tiers sort the real player by his scores and times;
// all of a run's opponents go by his.
//
//   const auto global = ChampionsClashRobotConfig::GetGlobalConfig();
#include "config/Table.h"

namespace events {

struct ChampionsClashRobotGlobalData {
  int id = 0;
  int activity_duration_sec = 600;       // of a stage
  int total_rounds = 3;                  // nobody reads it
  int warmup_sec = 0, warmup_steps = 0;  // an opponent goes at an even pace: at the start, and of each level
  int player_stall_sec = 0;              // when he slows down for a player who has lost a level
  float transition_wait_lo = 0, transition_wait_hi = 0;  // seconds between two levels
  float interval_jitter_lo = 1, interval_jitter_hi = 1;
  float robot_lead_stuck_threshold = 0;  // so far ahead he waits, as a share of the player's score
  int idle_stop_threshold = 0;           // seconds before the end in which no level is begun any more
  float win_rate_coeff_init = 1, win_rate_coeff_clamp_lo = 0, win_rate_coeff_clamp_hi = 10;
  float win_rate_coeff_win_lo = 1, win_rate_coeff_win_hi = 1;  // its factor after a won run
  float win_rate_coeff_lose_lo = 1, win_rate_coeff_lose_hi = 1;
  int high_score_step = 0, high_score_threshold = 0;  // of so many steps only one scores so high
  float high_score_ratio = 1;                         // the others are cut to this
  FIELDS(id, activity_duration_sec, total_rounds, warmup_sec, warmup_steps, player_stall_sec,
         transition_wait_lo, transition_wait_hi, interval_jitter_lo, interval_jitter_hi,
         robot_lead_stuck_threshold, idle_stop_threshold, win_rate_coeff_init, win_rate_coeff_clamp_lo,
         win_rate_coeff_clamp_hi, win_rate_coeff_win_lo, win_rate_coeff_win_hi, win_rate_coeff_lose_lo,
         win_rate_coeff_lose_hi, high_score_step, high_score_threshold, high_score_ratio)
};

// By the player's average score, as a share of what his level is expected to bring.
struct ChampionsClashRobotTierData {
  int id = 0;
  float gap_lo = 0, gap_hi = 0;
  float ability_lo = 1, ability_hi = 1;  // factor on what a robot scores
  float step_ratio = 1;
  FIELDS(id, gap_lo, gap_hi, ability_lo, ability_hi, step_ratio)
};

// By the player's average time for a level.
struct ChampionsClashRobotAbilityData {
  int id = 0;
  int cost_time_lo = 0, cost_time_hi = 0;
  int avg_level_time = 60;
  int target_levels_lo = 0, target_levels_hi = 0;  // that a robot wants to win in a stage
  int level_time_lo = 30, level_time_hi = 120;
  float pass_speed_lo = 0, pass_speed_hi = 0;  // nobody reads them
  FIELDS(id, cost_time_lo, cost_time_hi, avg_level_time, target_levels_lo, target_levels_hi, level_time_lo,
         level_time_hi, pass_speed_lo, pass_speed_hi)
};

// By the number of colours in a level.
struct ChampionsClashRobotLevelAttrData {
  int id = 0;
  int diff_mult = 1;
  int step_lo = 0, step_hi = 0;
  float time_ratio = 1;
  int expected_level_score = 0;
  FIELDS(id, diff_mult, step_lo, step_hi, time_ratio, expected_level_score)
};

struct ChampionsRobotEffectConfig {
  int weight = 0, scoreLo = 0, scoreHi = 0;
};

struct ChampionsClashRobotLevelEffectData {
  std::string id;              // "4_2": number of colours, and the tier of time
  int no_effect_weight = 0;    // of a step that scores nothing
  std::string effect_configs;  // "60;5|30;10;20": weight and score, or a range of scores
  FIELDS(id, no_effect_weight, effect_configs)
  std::vector<ChampionsRobotEffectConfig> GetEffectConfigs() const;  // throws config::DataError
};

struct ChampionsClashRobotOpponentData {
  int id = 0;
  int track_interval = 0;            // seconds over which gains are compared
  float ability_very_low_range = 0;  // nobody reads it
  float ability_suspense_range = 0;
  float rush_progress_gap = 1, rush_time_factor = 1;  // when he hurries to win his levels in time
  int rush_urgent_sec = 0;
  int stall_extreme_sec = 0, stall_short_sec = 0, player_stall_stop_sec = 0;
  float robot_gain_high_factor = 1, robot_gain_low_factor = 1;
  FIELDS(id, track_interval, ability_very_low_range, ability_suspense_range, rush_progress_gap,
         rush_time_factor, rush_urgent_sec, stall_extreme_sec, stall_short_sec, player_stall_stop_sec,
         robot_gain_high_factor, robot_gain_low_factor)
};

enum class ChampionsRobotAbilityBiasType { VeryLow = 1, Low = 2, Phased = 3 };

struct ChampionsClashRobotRoundStrategyData {
  int id = 0;            // the stage
  int ability_bias = 0;  // ChampionsRobotAbilityBiasType
  float round_diff_coeff = 1;
  float follow_zone_lo = 0, follow_zone_hi = 0;  // where the opponent stays, as a share of the player's score
  int pressure_end = 0, adjust_end = 0, suspense_end = 0;  // of the final's phases, in seconds
  float suspense_lock_threshold = 0;
  FIELDS(id, ability_bias, round_diff_coeff, follow_zone_lo, follow_zone_hi, pressure_end, adjust_end,
         suspense_end, suspense_lock_threshold)
};

// Two robots against each other.
struct ChampionsClashRobotEscortData {
  int id = 0;
  float escort_gap_max = 1;                                   // neither gets further ahead
  float escort_endgame_start = 1, escort_endgame_margin = 0;  // from then on the one who is to win does
  float escort_interval_jitter_lo = 1, escort_interval_jitter_hi = 1;
  FIELDS(id, escort_gap_max, escort_endgame_start, escort_endgame_margin, escort_interval_jitter_lo,
         escort_interval_jitter_hi)
};

template <class Row>
using ChampionsClashTable = config::Table<Row, &Row::id>;

// The rows that hold for the player's run now, with his remote settings. One that is missing gives the values
// above.
namespace ChampionsClashRobotConfig {

ChampionsClashRobotGlobalData GetGlobalConfig();
ChampionsClashRobotTierData GetTierConfig();
ChampionsClashRobotAbilityData GetAbilityConfig();
ChampionsClashRobotOpponentData GetOpponentConfig();
ChampionsClashRobotEscortData GetEscortConfig();
ChampionsClashRobotRoundStrategyData GetRoundStrategyConfig(int stage);
ChampionsClashRobotLevelAttrData GetLevelAttrConfig(int id);
ChampionsClashRobotLevelAttrData GetLevelAttrData(int level);
ChampionsClashRobotLevelEffectData GetLevelEffectConfig(int levelAttrId);

// Of a player with such averages; 3 when they tell nothing.
int DetermineTier(float averageScore, int level);
int DetermineTimeTier(int averageTime);

}  // namespace ChampionsClashRobotConfig

}  // namespace events

namespace config::GameTable {
inline events::ChampionsClashTable<events::ChampionsClashRobotGlobalData> ChampionsClashRobotGlobal;
inline events::ChampionsClashTable<events::ChampionsClashRobotTierData> ChampionsClashRobotTier;
inline events::ChampionsClashTable<events::ChampionsClashRobotAbilityData> ChampionsClashRobotAbility;
inline events::ChampionsClashTable<events::ChampionsClashRobotLevelAttrData> ChampionsClashRobotLevelAttr;
inline events::ChampionsClashTable<events::ChampionsClashRobotLevelEffectData> ChampionsClashRobotLevelEffect;
inline events::ChampionsClashTable<events::ChampionsClashRobotOpponentData> ChampionsClashRobotOpponent;
inline events::ChampionsClashTable<events::ChampionsClashRobotRoundStrategyData>
    ChampionsClashRobotRoundStrategy;
inline events::ChampionsClashTable<events::ChampionsClashRobotEscortData> ChampionsClashRobotEscort;
}  // namespace config::GameTable

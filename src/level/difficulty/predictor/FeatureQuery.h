/*
 * Boils a player's event history down to one row of numbers and texts by a single SQLite query.
 * The query first narrows the events to those up to the asked level, then sums them up in several
 * one-row parts for games, offers, coins, items, shop and the rest, and joins these side by side.
 * The profile, the newest parameters and the ability label come in by LEFT JOIN, so the row
 * survives when one of them is missing. Both name lists repeat the query's column names in its
 * order, numbers first; a feature that is renamed, added or moved has to change in both places.
 */
#pragma once
// How events become what the models know a player by.
#include <string_view>

namespace level {

// Asked at level 100, the query keeps events without a level and those up to level 101, and
// "lately" covers 51 to 101. Ratios are multiplied by 1.0 because whole numbers would be divided
// without a fraction: 1 offer taken of 4 gives 0.25, not 0. A ratio over zero and a sum over no
// rows are NULL, not 0, which keeps "unknown" apart from "none". active_duration adds the gaps
// between neighbouring events that are shorter than 300: times 0, 100 and 700 give 100.
// multi_add_ratio with 3 first offers among 5 taken is 1 - 3 / 5 = 0.4.
inline constexpr std::string_view kNumericFeatures[] = {
    "active_duration",
    "active_shop_open_count",
    "add5_click_rate",
    "add5_complete_level_count",
    "add5_show_count",
    "add5_success_count",
    "add_steps_popup_count",
    "add_steps_shop_jump_count",
    "aspect_ratio",
    "avg_active_effects_per_game",
    "avg_completion_rate",
    "avg_effects_per_game",
    "avg_passive_effects_per_game",
    "bare_streak_count",
    "build_consume_complete_count",
    "coins_gained",
    "first_add5_show_count",
    "first_add5_success_count",
    "first_attempt_avg_completion",
    "game_start_count",
    "game_start_item_consume_count",
    "game_start_item_gain_count",
    "gpu_ram",
    "home_first_show_count",
    "infinite_item_use_count",
    "item_consume_in_game_count",
    "item_consume_total_count",
    "item_gain_in_game_count",
    "item_shop_open_count",
    "lead_lag_ratio",
    "level_enter_count",
    "level_pass_count",
    "low_completion_add_click_rate",
    "max_bare_streak",
    "max_coins_held",
    "max_currency_held",
    "max_streak",
    "merge_progress_count",
    "multi_add_ratio",
    "newbie_pack_click_count",
    "node_active_days",
    "non_add_consume_ratio",
    "paid_pack_click_count",
    "paid_popup_click_count",
    "purchase_button_click_count",
    "pve_popup_count",
    "pvp_active_join_count",
    "streak_count",
    "total_coins_consumed",
    "total_coins_gained",
};
// These are compared as text with a model's categories, which is why device_grade is cast from a
// number. The region, the avatar, its frame and the team come from the newest event that has a
// teams_id, and the ability label from the newest switch of it; a higher id wins where two times
// are equal. Both look at the whole events table, so the level limit that holds for the numbers
// doesn't apply to them. team_type is 'none' for a teams_id of '0' and 'member' for another, and
// stays NULL when no event has one.
inline constexpr std::string_view kTextFeatures[] = {
    "af_ad_keyword", "channel_combo",      "language",    "device_type",       "device_grade", "country",
    "last_region",   "ability_tier_label", "avatar_type", "avatar_frame_type", "team_type",
};

// One row with a column for each. The parameter is the level that was won; "lately" means the fifty before it.
inline constexpr const char* kFeatureQuery = R"(
WITH
  known AS (
    SELECT *, level > ?1 - 50 AS lately FROM events WHERE level IS NULL OR level <= ?1 + 1),
  played AS (
    SELECT
      COUNT(*) AS games,
      SUM(params ->> 'status' = 'complete') AS wins,
      AVG(CASE WHEN params ->> 'status' <> 'complete' THEN params ->> 'game_completionrate' + 0 END) AS completion,
      AVG(CASE WHEN params ->> 'game_attempt_time' = '1' THEN params ->> 'game_completionrate' + 0 END) AS firstCompletion,
      SUM((params ->> 'initiative_colorbomb_num') + (params ->> 'initiative_bomb_num') +
          (params ->> 'initiative_firecracker_num') + (params ->> 'initiative_rocket_num')) AS onPurpose,
      SUM((params ->> 'automatic_colorbomb_num') + (params ->> 'automatic_bomb_num') +
          (params ->> 'automatic_firecracker_num') + (params ->> 'automatic_rocket_num')) AS byChance,
      SUM(params ->> 'streak_nothing_num' > '0') AS bareStreaks, MAX(params ->> 'streak_nothing_num' + 0) AS bareStreak,
      SUM(params ->> 'streak_num' > '0') AS streaks, MAX(params ->> 'streak_num' + 0) AS streak,
      SUM(params ->> 'leading_adjust_step') AS leading, SUM(params ->> 'lagging_adjust_step') AS lagging,
      SUM((params ->> 'booster_hammer_mallet_use') + (params ->> 'booster_tnt_use') +
          (params ->> 'booster_crossfirecracker_use') + (params ->> 'booster_winnower_use')) AS itemsWithin
    FROM known WHERE action = 'game_end'),
  begun AS (
    SELECT
      COUNT(*) AS games, COUNT(DISTINCT params ->> 'game_current_level') AS levels,
      SUM((params ->> 'booster_colorbomb_use') + (params ->> 'booster_bomb_use') +
          (params ->> 'booster_firecrackerandrocket_use')) AS itemsBefore,
      SUM((params ->> 'booster_unlimited_colorbomb_number' > '0') +
          (params ->> 'booster_unlimited_firecrackerandbomb_number' > '0') +
          (params ->> 'booster_unlimited_rockets_number' > '0')) AS unlimitedItems
    FROM known WHERE action = 'game_start'),
  offered AS (  -- more moves, when they ran out
    SELECT
      SUM(action = 'add5steps_show') AS shown, SUM(action = 'add5steps_success') AS taken,
      SUM(action = 'add5steps_success_completelevel') AS won,
      SUM(action = 'add5steps_show' AND lately) AS shownLately,
      SUM(action = 'add5steps_show' AND params ->> 'add_moves_times' = '0') AS firstShown,
      SUM(action = 'add5steps_success' AND params ->> 'add_moves_times' <= '1') AS firstTaken,
      SUM(action = 'add5steps_show' AND params ->> 'game_completionrate' + 0 < 80) AS farShown,
      SUM(action = 'add5steps_success' AND params ->> 'game_completionrate' + 0 < 80) AS farTaken
    FROM known WHERE action LIKE 'add5steps%'),
  coins AS (
    SELECT
      SUM(CASE WHEN action = 'Coins_Gain' THEN params ->> 'coins' END) AS gained,
      SUM(CASE WHEN action = 'Coins_Gain' AND lately THEN params ->> 'coins' END) AS gainedLately,
      SUM(CASE WHEN action = 'Coins_Consume' THEN params ->> 'coins' END) AS spent,
      AVG(CASE WHEN action = 'Coins_Consume' THEN params ->> 'coins_to' NOT LIKE '%step%' END) AS notForMoves
    FROM known WHERE action IN ('Coins_Gain', 'Coins_Consume')),
  items AS (
    SELECT SUM(params ->> 'game_current_level' <> '0') AS within, SUM(params ->> 'game_current_level' = '0') AS before
    FROM known WHERE action = 'Booster_Gain'),
  shop AS (
    SELECT
      SUM(action = 'Shop_Open' AND params ->> 'purchase_from' IN ('homepage_coins', 'icon_click')) AS byWish,
      SUM(action = 'Shop_Open' AND params ->> 'purchase_from' LIKE 'addsteps%') AS forMoves,
      SUM(action = 'Shop_Open' AND (params ->> 'purchase_from' LIKE '%booster_coin' OR
          params ->> 'purchase_from' GLOB '[A-Z]*_click')) AS forItems,  -- their names have a capital
      SUM(action = 'Shop_Click_Goods') AS clicks,
      SUM(action = 'Shop_Click_Goods' AND params ->> 'purchase_from' = 'icon_click') AS packs,
      SUM(action = 'Shop_Click_Goods' AND params ->> 'purchase_from' = 'show_click') AS popups
    FROM known WHERE action IN ('Shop_Open', 'Shop_Click_Goods')),
  rest AS (
    SELECT
      SUM(CASE WHEN pause < 300 THEN pause END) AS seconds, COUNT(DISTINCT CASE WHEN lately THEN day_n END) AS days,
      MAX(hold_coins) AS mostCoins, MAX(currency) AS mostCurrency,
      SUM(action = 'homepage_firstopen_show') AS homes, SUM(action = 'Build_Consume_Complete_New') AS builds,
      SUM(action IN ('MergeRush_Progress_Unlock', 'MergeFarm_Progress_Unlock', 'Merge_block_Unlock')) AS merges,
      SUM(action IN ('NewFriendBenefits_Pack_Show', 'newfriend_package_show', 'minifriend_package_show')) AS newbiePacks,
      SUM(action IN ('PirateTreasure_Page_Show', 'MineTreasure_Show', 'Block_Show', 'templedigging_show',
                     'OneShot_Open_Show')) AS treasures,
      SUM(action IN ('Tennis_Start', 'PropellerChase_Start', 'AbyssalStreak_Open_StartClick',
                     'AbyssalGemQuest_Open_StartClick', 'RaceVoyage_Being_PageShow', 'WaterRace_Start')) AS races
    FROM (SELECT *, ts - LAG(ts) OVER (ORDER BY ts, id) AS pause FROM known)),
  newest AS (SELECT params FROM events WHERE params ->> 'teams_id' IS NOT NULL ORDER BY ts DESC, id DESC LIMIT 1),
  tier AS (
    SELECT params ->> 'up_down' AS label FROM events WHERE action = 'User_Capability_Updown_Switching'
    ORDER BY ts DESC, id DESC LIMIT 1)
SELECT
  seconds AS active_duration,
  byWish AS active_shop_open_count,
  taken * 1.0 / shown AS add5_click_rate,
  won AS add5_complete_level_count,
  shown AS add5_show_count,
  taken AS add5_success_count,
  shownLately AS add_steps_popup_count,
  forMoves AS add_steps_shop_jump_count,
  screen_height * 1.0 / screen_width AS aspect_ratio,
  onPurpose * 1.0 / played.games AS avg_active_effects_per_game,
  completion AS avg_completion_rate,
  (onPurpose + byChance) * 1.0 / played.games AS avg_effects_per_game,
  byChance * 1.0 / played.games AS avg_passive_effects_per_game,
  bareStreaks AS bare_streak_count,
  builds AS build_consume_complete_count,
  gainedLately AS coins_gained,
  firstShown AS first_add5_show_count,
  firstTaken AS first_add5_success_count,
  firstCompletion AS first_attempt_avg_completion,
  begun.games AS game_start_count,
  itemsBefore AS game_start_item_consume_count,
  before AS game_start_item_gain_count,
  gpu_ram,
  homes AS home_first_show_count,
  unlimitedItems AS infinite_item_use_count,
  itemsWithin AS item_consume_in_game_count,
  COALESCE(itemsBefore, 0) + COALESCE(itemsWithin, 0) AS item_consume_total_count,
  within AS item_gain_in_game_count,
  forItems AS item_shop_open_count,
  leading * 1.0 / lagging AS lead_lag_ratio,
  levels AS level_enter_count,
  wins AS level_pass_count,
  farTaken * 1.0 / farShown AS low_completion_add_click_rate,
  bareStreak AS max_bare_streak,
  mostCoins AS max_coins_held,
  mostCurrency AS max_currency_held,
  streak AS max_streak,
  merges AS merge_progress_count,
  1 - firstTaken * 1.0 / taken AS multi_add_ratio,
  newbiePacks AS newbie_pack_click_count,
  days AS node_active_days,
  notForMoves AS non_add_consume_ratio,
  packs AS paid_pack_click_count,
  popups AS paid_popup_click_count,
  clicks AS purchase_button_click_count,
  treasures AS pve_popup_count,
  races AS pvp_active_join_count,
  streaks AS streak_count,
  spent AS total_coins_consumed,
  gained AS total_coins_gained,
  NULLIF(LOWER(af_ad), '') AS af_ad_keyword,
  NULLIF(media_source, '') AS channel_combo,
  language,
  device_category AS device_type,
  CAST(device_quality_level AS TEXT) AS device_grade,
  country,
  newest.params ->> 'current_area' AS last_region,
  label AS ability_tier_label,
  newest.params ->> 'player_picture_id' AS avatar_type,
  newest.params ->> 'player_frame_id' AS avatar_frame_type,
  CASE newest.params ->> 'teams_id' = '0' WHEN 1 THEN 'none' WHEN 0 THEN 'member' END AS team_type
FROM played, begun, offered, coins, items, shop, rest
  LEFT JOIN user_profile LEFT JOIN newest LEFT JOIN tier
)";

}  // namespace level

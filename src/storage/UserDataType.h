#pragma once
// The kinds of record that the cloud keeps of a player. What changed goes up by itself: net/cloud/DbServerManager.h.
#include "core/NamedEnum.h"

namespace storage {

// The names are the keys in the cloud.
// clang-format off
NAMED_ENUM(UserDataType, int32_t,
            user_goldcount, level_config, backpack, seasion_datas, minibuild, userversion, savingpot, goods,
            addfive_giftbag, dateofexit, unlimitlivetime, activitydata, goodspurchaseinfo,
            everlasting_treasure, infiniteleveldata, userupdaterewardcode, teamfreelives, streak, ultimate,
            missile_race, cake_adventure, fly_dog, gve_round, gvg_group_id, layer_capability, team,
            repay_buff, abyssalgemquest, waterrace, racevoyage, teampackdata, minigamedata,
            bingoactivitydata, minetreasureactivitydata, monopolyactivitydata, coinbonanzaactivitydata,
            super_color_bomb, tennisdual, oneshot, minibuild_upgrade, add_five_purchase_time,
            ice_break_purchase_time, freereward, love_renovation, streak_num, new_team_gvg, rating_popup,
            merge_activity, user_avatar, block_activity, collect_cards, reward_replace, merge_rush_activity,
            tennis_duel_poster_data, propeller_chase, achievement_difficulty, mission_control_activity,
            oneplusngift, dynamic_user_capability_group, activity_buff, activity_super_propeller,
            activity_super_card_buff, level_passed, abyssal_streak, temple_digging, turntable_gift,
            weekly_contest, merge_3_activity, merge_5_activity, upgrade_reward, week_package, dragon_nest,
            pity_game, back_gift, mission_pursuit, sku_time_id_cache, merge_pass, obstacle_info_guide,
            game_acceleration, infinitelevelprogressdata, champions_clash, bubble_gift, hardlevelgift,
            fog_exploration, milestone, pinata, four_day_gift, story_minigame, coin_buff, merge4_activity,
            onehitwin, jackpot, new_chain_gift, knock_ball_activity, gemdash, shop_coupon,
            merge_boost_activity, brave_rush, merge_bubble, double_boost, return_protect, sorvane_ascent,
            team_chat_like, compensation, Max)
// clang-format on

enum class CsDataPriority { First, Second, Third, Max };

// A record: how soon it goes up after a change, in which stage it comes down, and its place among those that are
// applied together.
struct CloudRow {
  constexpr CloudRow(UserDataType type, CsDataPriority upload = CsDataPriority::Third,
                     CsDataPriority download = CsDataPriority::Third, int apply = 4)
      : DataType(type), UploadPriority(upload), DownloadPriority(download), ApplyPriority(apply) {}
  UserDataType DataType;
  CsDataPriority UploadPriority, DownloadPriority;
  int ApplyPriority;
};

}  // namespace storage

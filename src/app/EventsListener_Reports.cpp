// What analytics is told of a level: that it began, how it ended, and a few things that go wrong with it.
#include <cstdlib>

#include "adverts/AdReports.h"
#include "analytics/Report.h"
#include "app/EventsListener.h"
#include "app/LevelRecord.h"
#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "level/windows/ReportRows.h"
#include "level/windows/screen/UICtrlGame.h"
#include "player/User.h"

namespace app {
namespace {

using level::LevelManager;
using level::ReportLevel;
using level::ReportRows;
using player::User;

// What the reports of a level tell.
// clang-format off
const std::vector<std::string_view> kStartParameters{
    "game_current_level", "level_difficulty", "game_attempt_time", "network", "activity_show", "booster_colorbomb_number",
    "booster_bomb_number", "booster_firecrackerandrocket_number", "booster_hammer_mallet_number",
    "booster_winnower_number", "booster_crossfirecracker_number", "booster_tnt_number", "level_coin", "level_loop",
    "season_score_state", "activity_rank", "countactivity_show", "icon_countactivity_show", "contest_show",
    "competion_show", "build_task_total", "build_consume_total", "booster_colorbomb_use", "booster_bomb_use",
    "booster_firecrackerandrocket_use", "level_adjust", "booster_unlimited_colorbomb_number",
    "booster_unlimited_firecrackerandbomb_number", "booster_unlimited_rockets_number", "streak_nothing_num", "streak_num",
    "icon_teamevents_show", "double_state", "daily_event_show", "expected_step", "upsanddowns_num", "bottom_bar_show",
    "super_colorbomb_state", "level_color", "real_expected_step", "actual_target_step", "super_propeller_state",
    "super_card_state", "one_hit_win_state"};
// These are views of string literals, which last as long as the program. The values of status,
// activity_rank and game_start_extramoves_type are handed in by AddGameEndEvent.
const std::vector<std::string_view> kEndParameters{
    "game_current_level", "level_difficulty", "status", "booster_use", "musicswitch_status", "soundswitch_status",
    "activity_show", "booster_colorbomb_number", "booster_bomb_number", "booster_firecrackerandrocket_number",
    "booster_hammer_mallet_number", "booster_winnower_number", "booster_crossfirecracker_number", "booster_tnt_number",
    "level_coin", "colorbomb_count", "bomb_count", "firecracker_count", "rocket_count", "red_count", "green_count",
    "blue_count", "yellow_count", "purple_count", "orange_count", "season_score_state", "moves_use", "times_use",
    "activity_rank", "countactivity_show", "icon_countactivity_show", "contest_show", "competion_show",
    "booster_colorbomb_use", "booster_bomb_use", "booster_firecrackerandrocket_use", "booster_hammer_mallet_use",
    "booster_crossfirecracker_use", "booster_winnower_use", "booster_tnt_use", "skill_takeeffect", "level_adjust",
    "initiative_colorbomb_num", "initiative_bomb_num", "initiative_rocket_num", "initiative_firecracker_num",
    "automatic_colorbomb_num", "automatic_bomb_num", "automatic_rocket_num", "automatic_firecracker_num",
    "colorbombothers_combination_count", "bomb_firecracker_combination_count", "firecrackerself_combination_count",
    "rocketothers_combination_count", "invalid_movement_count", "invalid_elimination_num", "expected_step",
    "leading_adjust_step", "lagging_adjust_step", "upsanddowns_num", "icon_teamevents_show", "double_state",
    "daily_event_show", "super_colorbomb_state", "prepositive_effect", "ischeck_adjust", "check_leading_adjust_step",
    "check_lagging_adjust_step", "restore_num", "streak_num", "bottom_bar_show", "streak_nothing_num", "highest_streak",
    "game_attempt_time", "lv_complete_coins_count_double", "lv_complete_coins_count", "game_remain_step",
    "game_remain_target_uptonow", "game_completionrate", "game_start_extramoves_show", "game_start_extramoves_btn_click",
    "game_start_extramoves_type", "level_color", "basic_fail_rate", "real_fail_rate", "add5_real_fail_rate",
    "drop_map_step", "lv_progress_curve", "lv_script_strategy", "color_count", "add_moves_times", "result_step",
    "result_expected_step_adj", "real_expected_step", "enrichment_strategy", "actual_target_step", "propeller_score",
    "tennis_number", "super_propeller_state", "super_card_state", "result", "one_hit_win_state"};
// clang-format on

int SumOf(std::initializer_list<std::string_view> parameters) {
  // A parameter without a row counts as 0, and so does text in which atoi finds no number: "12",
  // "x" and a missing row add up to 12.
  int sum = 0;
  for (std::string_view parameter : parameters)
    sum += std::atoi(ReportRows::All().ValueOr(parameter, "0").c_str());
  return sum;
}

// How the player plays on the average, from which their ability is foreseen.
void AddToPrediction(User& user) {
  // Runs at each game_end, won or not, so lost levels go into the averages too.
  user.PredictTimeSum += user.LevelTimesUse;
  user.PredictGameEndSum += 1;
  // The counts are read from the report rows, so this has to run while those still tell of the
  // level that ended.
  user.PredictNormalSum +=
      SumOf({"red_count", "green_count", "blue_count", "yellow_count", "purple_count", "orange_count"});
  user.PredictEffectSum += SumOf({"colorbomb_count", "bomb_count", "firecracker_count", "rocket_count"});
  // The count went up above, so the first level divides by 1. After levels with colour counts of
  // 90 and 61 the average is 151 / 2 = 75.5; the float keeps the half that whole numbers would
  // drop.
  const auto levels = float(user.PredictGameEndSum);
  user.PredictPerDessertCount = float(user.PredictNormalSum) / levels;
  user.PredictPerEffectNum = float(user.PredictEffectSum) / levels;
}

// Wins without added moves, on which the player is asked to rate the game.
void CountCleanWin(User& user, bool isClean) {
  // A win with added moves ends the streak. A clean one counts only past StreakNumBeginLevel: with
  // that at 20, a MaxLevel of 20 leaves the number as it is, and 21 adds one. Lost levels don't
  // come here, so they leave the streak alone.
  if (!isClean) {
    user.StreakNumAfterSpecifiedLevel = 0;
  } else if (user.MaxLevel > user.StreakNumBeginLevel) {
    ++user.StreakNumAfterSpecifiedLevel;
  }
}

}  // namespace

// Gives "0" when there is no row for the rank, so the reports still have a number there.
std::string EventsListener::GetCurActivityRank() { return ReportRows::All().ValueOr("activity_rank", "0"); }

// Has to run before CountTry raises LevelAttemptTime. On the first try that is still 0, so
// vx_level_start is told with true; on the second it is 1, and the value is false.
void EventsListener::AddGameStartEvent() {
  const int attempts = User::Instance().LevelAttemptTime;  // before this one
  ReportLevel("game_start", kStartParameters, {{"activity_rank", GetCurActivityRank()}});
  adverts::AdReports::Instance().TrackMaxLevelStart(User::Instance().OpenLevel());
  analytics::ReportToTests("game_start", 1);
  analytics::ReportToTests("vx_level_start", attempts == 0);
}

void EventsListener::ReportGameComplete() {
  analytics::ReportToTests("game_complete", 1);
  adverts::AdReports::Instance().TrackMaxLevelComplete(LevelManager::Instance().OpenLevel);
}

// Only the exact text "complete" is a win. Any other status skips the win reports and the clean
// streak, but is still reported and still goes into the averages.
void EventsListener::AddGameEndEvent(const std::string& status) {
  User& user = User::Instance();
  // Without the game screen the type of the added moves is told as empty, whatever User still
  // holds.
  const bool hasScreen = level::UICtrlGame::UICtrl() != nullptr;
  ReportLevel("game_end", kEndParameters,
              {{"status", status},
               {"activity_rank", GetCurActivityRank()},
               {"game_start_extramoves_type", hasScreen ? user.GameStartExtraMovesType : ""}});
  // Cleared only after the report, since the number is told with the end of the level and the next
  // level counts from 0.
  LevelRecord::RecordLevelRestoreTimes = 0;
  const bool isWon = status == "complete";
  analytics::ReportToTests("game_end", 1);
  analytics::ReportToTests("checkpoint_level", isWon);
  if (isWon) {
    // CountTry ran when the level was entered, so the first try is 1 here, not 0 as in
    // AddGameStartEvent.
    const bool isFirstTry = user.LevelAttemptTime == 1;
    const bool isClean = level::LevelManager::Instance().AwardMoves == 0;
    analytics::ReportToTests("vx_level_win", isFirstTry);
    // A first try won without added moves sends both win reports with true. With AwardMoves at 5
    // this second one isn't sent at all, rather than sent with false.
    if (isClean) analytics::ReportToTests("vx_level_raw_win", isFirstTry);
    CountCleanWin(user, isClean);
  }
  adverts::AdReports::Instance().OnGameEndCheckMaxEvents();
  AddToPrediction(user);
}

void EventsListener::AddGameQuitEvent() {
  ReportLevel("game_quit", {"game_current_level", "level_difficulty", "level_coin"});
  analytics::ReportToTests("game_quit", 1);
}

// The two counters go by conditions of their own, so one failure may raise both, one or neither.
void EventsListener::AddGameFailedEvent() {
  User& user = User::Instance();
  if (user.IsNeedPraise()) ++user.PraisePopAppearIntervalLevel;
  if (user.IsForecastUser) ++user.FailLevelCount;
  analytics::ReportToAttribution("Level_Failed");
}

// Hands over names alone; no value is worked out here, as some are for the end of a level.
void EventsListener::AddGameStuckEvent() {
  ReportLevel("Game_Stuck", {"game_current_level", "stuck_times_currentlevel", "stuck_times_lifetime",
                             "shuffle_times", "moves_use", "booster_hammer_mallet_use", "booster_tnt_use",
                             "booster_crossfirecracker_use", "booster_winnower_use"});
}

// It had something to throw, and found no place for it.
void EventsListener::ReportObstacle(std::string name) {
  // The name is this handler's own copy, so it can be moved from; nothing reads it afterwards.
  ReportLevel("Game_ObstacleTrigger_Fail", {"game_current_level", "obstacle_name"},
              {{"obstacle_name", std::move(name)}});
}

}  // namespace app

/*
 * Fills in the parameters of an analytics event by their names and sends it. ReportLevel goes
 * through the names, prefers a value that the caller has said and otherwise asks ValueOf, which
 * reads the level and the player and leaves names it doesn't know to ReportRows. Values are read
 * at the time of the call, so it matters whether a caller reports before or after changing the
 * state.
 */
#include "level/windows/LevelReport.h"

#include <algorithm>

#include "analytics/Report.h"
#include "board/falling/DropColors.h"
#include "board/map/TiledMap.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "config/level/LevelScriptableData.h"
#include "core/utils/GameState.h"
#include "level/GameCompleteManager.h"
#include "level/LevelManager.h"
#include "level/windows/end/AddMovesManager.h"
#include "level/windows/ReportRows.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace level {
namespace {

// Sums over the level's targets, either what is still to collect or the full count from the
// level's data. Without a target list the sum is 0.
int TargetCount(bool onlyMissing) {
  int count = 0;
  if (const auto* targets = LevelManager::Instance().TargetDataList) {
    for (const config::TargetData& target : *targets) {
      // A negative need counts as 0, so that it can't offset another target: needs of 3 and -1
      // give 3, not 2.
      count += onlyMissing ? std::max(0, target.needCollect) : target.lvldata->count;
    }
  }
  return count;
}

const char* DifficultName() {
  switch (LevelManager::Instance().CurrentLevelScriptable().data.difficulty) {
    case config::LevelDifficulty::Hard:
      return "hard";
    case config::LevelDifficulty::SuperHard:
      return "super_hard";
    default:
      return "normal";
  }
}

const char* YesOrNo(bool value) { return value ? "True" : "False"; }

// Names are compared from top to bottom, and one that is found here never reaches ReportRows: a
// row registered there under the same name has no effect on these reports. Flags differ in form:
// level_coin is 1 or 0, the network and the two switches are True or False, and the double reward
// is 2 or 1.
std::string ValueOf(std::string_view parameter) {
  const player::User& user = player::User::Instance();
  const LevelManager& level = LevelManager::Instance();
  if (parameter == "game_current_level") return std::to_string(level.OpenLevel);
  if (parameter == "level_difficulty") return DifficultName();
  if (parameter == "game_remain_target_uptonow") return std::to_string(TargetCount(true));
  if (parameter == "game_completionrate") return std::to_string(CompletionRate());
  if (parameter == "game_attempt_time") return std::to_string(player::UserPrefs::LevelPlayCount());
  if (parameter == "add_moves_times") return std::to_string(user.CurLevelGetExtraStepCount);
  if (parameter == "add_more_steps") return std::to_string(AddMovesManager::Instance().GetCoinAddSteps());
  // As the level is drawn: once it is won, any colour may drop.
  if (parameter == "level_color") return std::to_string(level.CurrentLevelScriptable().data.ColorCount());
  if (parameter == "level_coin")
    return level.CurrentLevelScriptable().data.LevelType == config::MainLevelType::CoinLevel ? "1" : "0";
  if (parameter == "level_loop") return std::to_string(user.InfiniteLevelsLoopTimes.Get());
  if (parameter == "moves_use") return std::to_string(level.CurUseStepOfEnd());
  if (parameter == "times_use") return std::to_string(int(user.LevelTimesUse));
  if (parameter == "game_remain_step") return std::to_string(level.RemainSteps());
  if (parameter == "shuffle_times") return std::to_string(level.CurLevelShuffleTime);
  if (parameter == "stuck_times_currentlevel") return std::to_string(user.CurLevelGameStuckTimes.Get());
  if (parameter == "stuck_times_lifetime") return std::to_string(user.TotalGameStuckTimes.Get());
  if (parameter == "lv_complete_coins_count") return std::to_string(level.GetCurrentLevelCoinCount());
  if (parameter == "lv_complete_coins_count_double") {
    return GameCompleteManager::Instance().CurIsDoubleReward() ? "2" : "1";
  }
  if (parameter == "network") return YesOrNo(core::Utils::IsNetworkState());
  // The sign of the volume tells the state: SettingsWindow sets 1 for on and -80 for off. A volume
  // of exactly 0 is reported as off.
  if (parameter == "musicswitch_status") return YesOrNo(user.Music > 0);
  if (parameter == "soundswitch_status") return YesOrNo(user.Sound > 0);
  if (parameter == "actual_target_step") return std::to_string(user.IngameBaseStepOffset.Get());
  // A name that no row or family answers comes back empty, and the parameter is still sent with
  // that empty value.
  return ReportRows::All().Value(parameter);
}

}  // namespace

// The cast cuts off a fraction, so 66.7 would give 66, and a negative rate is raised to 0. No
// upper limit is set here.
int CompletionRate() { return std::max(0, int(board::TargetCount().GameCompletionrate())); }

void ReportLevel(std::string_view event, const std::vector<std::string_view>& parameters,
                 const std::map<std::string_view, std::string>& said) {
  // The lambda refers to the arguments and doesn't copy them, so it has to run before ReportLevel
  // returns.
  engine::Guarded(event, [&] {
    analytics::Parameters values;
    for (std::string_view parameter : parameters) {
      const auto value = said.find(parameter);
      // What the caller said wins even over a name that ValueOf knows, and even if it is empty. An
      // entry of said whose name isn't among the parameters is not sent.
      values.emplace_back(parameter, value != said.end() ? value->second : ValueOf(parameter));
    }
    analytics::Report(event, values);
  });
}

}  // namespace level

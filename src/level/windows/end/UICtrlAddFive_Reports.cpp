// What analytics is told about the offer to go on.
#include "analytics/Report.h"
#include "level/windows/end/SaveDialogManager.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"

namespace level {
namespace {

// These words go into the reports as add_moves_mode. Whatever is neither Coins nor Ads is reported
// as "multi", the same reading that ShowButtons has of the type.
const char* NameOf(UICtrlAddFive::AddFiveType type) {
  switch (type) {
    case UICtrlAddFive::AddFiveType::Coins:
      return "coins";
    case UICtrlAddFive::AddFiveType::Ads:
      return "ads";
    default:
      return "multi";
  }
}

// The reported words often differ from the names of the enum, so they cannot be derived from them.
// A type without a case of its own is reported as "empty", the very word that ReportRetained uses
// for no loss at all; a new type needs its case here to be told apart.
const char* NameOf(SaveDialogTypeEnum type) {
  using enum SaveDialogTypeEnum;
  switch (type) {
    case AbyssalQuest:
      return "AbyssalGemQuest";
    case StreakWinTop:
      return "streakevent_3";
    case UltimateWinTop:
      return "skill_";
    // Both types are reported under one name, so a reader of the reports cannot tell them apart.
    case FlyDogLastLives:
    case FlyDog:
      return "PirateTreasure";
    case CakeAdventureBoxOrDouble:
      return "cake_reward";
    case MissileRaceBoxOrDouble:
      return "missile_reward";
    case SeasonUnlockBox:
      return "season_getreward";
    case SeasonUnlockReward:
      return "key_num";
    case CakeAdventureUnlock:
      return "cake_num";
    case MissileRaceUnlock:
      return "missile_num";
    case SuperColorAccumulate:
      return "super_color_bomb";
    case TennisDuel:
      return "tennis_duel";
    case ActivitySuperPropeller:
      return "super_propeller";
    default:
      return "empty";
  }
}

// Both reports tell how hard the level was meant to be and has become; what else they say stands before that
// and in between.
std::vector<std::string_view> Parameters(std::vector<std::string_view> first,
                                         std::initializer_list<std::string_view> between) {
  // The order is kept as built: first, 13 shared names, between, then 17 more. ReportShow thus
  // names 6 + 13 + 2 + 17 = 38 parameters and ReportSuccess 6 + 13 + 1 + 17 = 37. The list holds
  // views, not copies, so the names passed in must outlive it, as literals do.
  for (const char* each :
       {"expected_step", "leading_adjust_step", "lagging_adjust_step", "upsanddowns_num", "level_adjust",
        "super_colorbomb_state", "prepositive_effect", "ischeck_adjust", "check_leading_adjust_step",
        "check_lagging_adjust_step", "banner_show", "game_attempt_time", "add_more_steps"}) {
    first.push_back(each);
  }
  first.insert(first.end(), between);
  for (const char* each :
       {"level_color", "basic_fail_rate", "real_fail_rate", "add5_real_fail_rate", "drop_map_step",
        "lv_progress_curve", "lv_script_strategy", "result_step", "result_expected_step_adj",
        "real_expected_step", "enrichment_strategy", "actual_target_step", "super_propeller_state",
        "double_state", "super_card_state", "one_hit_win_state", "fail_reason"}) {
    first.push_back(each);
  }
  return first;
}

}  // namespace

// Of all the parameters named, only add_moves_mode gets its value here. It is the type on show,
// since nothing has been clicked yet; ReportSuccess uses the clicked one instead.
void UICtrlAddFive::ReportShow() const {
  ReportLevel("add5steps_show",
              Parameters({"game_current_level", "level_difficulty", "game_remain_target_uptonow",
                          "add_moves_times", "add_moves_mode", "game_completionrate"},
                         {"Goods_Name", "goods_all_price"}),
              {{"add_moves_mode", NameOf(m_addFiveShowType)}});
}

// way must not be null, as its first character is read at the end; it may be empty.
void UICtrlAddFive::ReportSuccess(const char* way, const std::string& goods) const {
  // Goods that are named take precedence and become the mode themselves; otherwise it is the way
  // that the player clicked, "coins" for instance.
  const std::string mode = goods.empty() ? NameOf(m_addFiveClickType) : goods;
  ReportLevel("add5steps_success",
              Parameters({"game_current_level", "addsteps_type", "level_difficulty", "add_moves_times",
                          "add_moves_mode", "game_completionrate"},
                         {"game_remain_target_uptonow"}),
              {{"addsteps_type", way}, {"add_moves_mode", mode}, {"banner_show", ""}});
  player::User& user = player::User::Instance();
  // The flag is cleared right after the report, so the additional event is sent for the first
  // success only.
  if (user.Add5stepsFirstWatchedSuccess) {
    ReportLevel("Add5steps_First_Success", {"game_current_level", "level_difficulty", "add_moves_mode"},
                {{"add_moves_mode", mode}});
    user.Add5stepsFirstWatchedSuccess = false;
  }
  // A success with an empty way is still reported above but does not count for the tests.
  if (*way) analytics::ReportToTests("add_steps", 1);
}

// The event's name comes from the caller; the parameters are named without values from here.
void UICtrlAddFive::ReportAfterFailedAdvert(const char* event) const {
  ReportLevel(event,
              {"game_current_level", "game_attempt_time", "add_moves_times", "game_remain_target_uptonow"});
}

// The player went on in view of what would be lost: which of it.
void UICtrlAddFive::ReportRetained(const char* event) const {
  // The position in the list decides: of two losses the first is reported as high priority, the
  // second as low. TennisDuel before CakeAdventureUnlock gives "tennis_duel", "cake_num" and
  // "empty"; TennisDuel alone gives "empty", "empty" and "tennis_duel". With none, or more than
  // two, all three say "empty". The size is tested before an element is read, so an empty list
  // does no harm.
  const auto& losses = SaveDialogManager::Instance().SavaDialogList();
  const bool areTwo = losses.size() == 2;
  ReportLevel(event,
              {"multiple_show_high_priority", "multiple_show_low_priority", "Individual_show_activity"},
              {{"multiple_show_high_priority", areTwo ? NameOf(losses[0].type) : "empty"},
               {"multiple_show_low_priority", areTwo ? NameOf(losses[1].type) : "empty"},
               {"Individual_show_activity", losses.size() == 1 ? NameOf(losses[0].type) : "empty"}});
}

}  // namespace level

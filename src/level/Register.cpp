/*
 * Supplies values of the level code to reports: one registration adds rows for report parameters,
 * the other adds facts for analytics. What they add are functions, so a value is fetched from its
 * manager when it is asked for, not when it is registered. Rows answer with strings, facts with
 * JSON.
 */
#include "analytics/reports/EventFacts.h"
#include "engine/base/Format.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/praise/InLevelEmotionHintManager.h"
#include "level/statistics/CollectBlockHandler.h"
#include "level/statistics/LevelPassedData.h"
#include "level/statistics/UserDailyActiveEsManager.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "level/windows/ReportRows.h"

namespace level {

const core::Registration<ReportRows> s_reports([](ReportRows& rows) {
  constexpr int kLast = 99;
  // Of events, while none of these is open.
  for (const char* parameter :
       {"activity_show", "countactivity_show", "contest_show", "competion_show", "icon_teamevents_show"}) {
    rows.Add(
        parameter, [] { return std::string("empty"); }, kLast);
  }
  rows.Add(
      "activity_rank", [] { return std::string("0"); }, kLast);
  rows.Add("result", [] { return InLevelEmotionHintManager::Instance().GetResultESParam(); });
  rows.Add("game_start_extramoves_show",
           [] { return std::to_string(UICtrlExtraMove::ExtraMoveIsShowForEs); });
  rows.Add("game_start_extramoves_btn_click",
           [] { return std::to_string(UICtrlExtraMove::ExtraMoveIsClickForEs); });
  rows.Add("propeller_score",
           [] { return std::to_string(LevelPassedData::Instance().curLevelSquareScore.Get()); });
  rows.Add("tennis_number",
           [] { return std::to_string(LevelPassedData::Instance().curLevelSameColorScore.Get()); });
  rows.Add("one_hit_win_state",
           [] { return std::string(OneHitWinManager::Instance().IsOneHitWinLevel() ? "1" : "0"); });
  // One function for many parameters: unlike those above it is given the name, and looks the value
  // up by it.
  rows.AddFamily([](std::string_view parameter) { return CollectBlockHandler::Instance().Value(parameter); });
});

// Makes a JSON string of the number, while Json(...) below takes what the manager returns as it
// is. A reader of the facts sees the difference, so moving one from this form to the other changes
// what is reported.
static engine::Json TextOf(float value) { return engine::Format("{}", value); }

const core::Registration<analytics::EventFacts> s_facts([](analytics::EventFacts& facts) {
  using Habits = UserDailyActiveEsManager;
  using engine::Json;
  facts.Add("like_play", [] { return TextOf(Habits::GetLikePlay()); });
  facts.Add("avg_daily_levels", [] { return TextOf(Habits::GetAvg7DailyLevels()); });
  facts.Add("avg_active_daily_levels", [] { return TextOf(Habits::GetAvg7ActivityDailyLevels()); });
  facts.Add("avg_times_use_last_50_levels", [] { return Json(Habits::GetAvgTimesUseLast50Levels()); });
  facts.Add("costwill", [] { return TextOf(Habits::GetCostWill()); });
  facts.Add("propeller_gap_ratio", [] { return Json(Habits::ES50LevelSquareAVScore()); });
  facts.Add("tennis_gap_ratio", [] { return Json(Habits::ES50LevelSameColorAVScore()); });
});

}  // namespace level

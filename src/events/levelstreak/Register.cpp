/*
 * Enters the level streak into the game's lists: its table, windows, level panels, activity,
 * report rows and cloud record. Each static Registration holds a function that fills the list it
 * is handed. Most of the logic is in TakeStreak, which takes a cloud record into StreakNumData,
 * repairs values that don't fit together, and then starts the manager on the result.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "events/levelstreak/LevelStreakConfigTable.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "events/levelstreak/LevelStreakPages.h"
#include "level/windows/ItemPanel.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/DailyGift.h"
#include "records/StoryMiniGame.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfStreakNumData;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("LevelStreakConfigTable", config::GameTable::LevelStreakConfigTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlLevelFirstWin>();
  windows.Add<UICtrlLevelMaxStreak>();
  windows.AddItem<UIItemLevelStreak>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::StreakBadge, [](level::PopPositionType position, engine::Node& place) {
    using enum UIItemLevelStreak::SourceType;
    const bool isWin = position == level::PopPositionType::Win;
    // Below the length IsDue asks for, no panel is opened and the caller gets null. A win uses a
    // layout of its own and is set up as Victory, the one source that can show the mark of a new
    // record.
    auto badge = UIItemLevelStreak::IsDue() ? level::ItemPanel<UIItemLevelStreak>::Open(
                                                  place, isWin ? "LevelStreakStrip" : "UIItemLevelStreak")
                                            : nullptr;
    if (badge) badge->Root()->Get<UIItemLevelStreak>()->Setup(isWin ? Victory : MenuPlay);
    return badge;
  });
  panels.AddStreak([] {
    // A running long streak is asked for first, so it hides one that was lost before.
    if (LevelStreakManager::IsLong()) return level::WinStreak::Running;
    return LevelStreakManager::Instance().IsLongOneLost() ? level::WinStreak::Ended : level::WinStreak::None;
  });
  panels.AddStake(level::SaveDialogTypeEnum::LevelStreak, &LevelStreakManager::AtStake);
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<LevelStreakManager>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("streak_num", [] { return std::to_string(LevelStreakManager::StreakNum()); });
  rows.Add("highest_streak", [] { return std::to_string(LevelStreakManager::HighestStreak()); });
});

// What earlier versions left half done is put right.
static void TakeStreak(const ConfStreakNumData& record) {
  StreakNumData& data = StreakNumData::Instance();
  data.Apply2Client(record);
  // A streak shorter than the best one must have been broken at least once. With 2 now, a best of
  // 9 and no failure on record, the failure count becomes 1.
  const bool isBroken = data.streak_failed_count == 0 && data.streak_num < data.highest_streak;
  // The best is never less than the running streak: 12 now and a best of 9 makes the best 12.
  if (data.highest_streak < data.streak_num) data.highest_streak = data.streak_num.Get();
  if (isBroken) data.streak_failed_count = 1;
  // Days are compared as text, which only works if they all have the ten characters of
  // "2026-03-15". That is why the length is checked as well as whether the text can be read as a
  // date.
  const auto isDay = [](const std::string& text) {
    core::DateTime day;
    return text.size() == 10 && core::DateTime::TryParse(text, day);
  };
  if (!isDay(data.last_first_win_date)) data.last_first_win_date = "";
  if (!isDay(data.login_streak_last_date)) data.login_streak_last_date = "";
  const std::string today = player::Today().ToString("yyyy-MM-dd");
  const bool isAhead = data.login_streak_last_date.Get() > today;
  // A pending gift with a last day ahead comes from a full week whose own date was not kept. That
  // last day fills the gap, so HasFirstWinToday can refuse wins while it lies ahead; a date that
  // is already there is not touched.
  if (isAhead && data.login_streak_reward_pending == 1 && data.login_streak_max_effective_date->empty()) {
    data.login_streak_max_effective_date = data.login_streak_last_date.Get();
  }
  // This comes last so that the manager starts from the repaired values.
  LevelStreakManager::Instance().Init();
}

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  // The first function writes the local data into the record to be sent, the second takes a
  // received record in.
  records.Add<ConfStreakNumData>(
      {storage::UserDataType::streak_num, CsDataPriority::First, CsDataPriority::First, 0},
      [](ConfStreakNumData& record) { StreakNumData::Instance().Apply2Server(record); }, &TakeStreak);
});

}  // namespace events

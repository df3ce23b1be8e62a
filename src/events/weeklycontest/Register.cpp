/*
 * Makes the weekly contest known to the lists of the program: its table, windows, activity, board
 * and banner. Each static object hands over a function that fills one list. The board and the
 * banner hold functions as well, which ask the manager whenever they are called, so that their
 * answers follow the state of the contest.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/weeklycontest/WeeklyContestWindows.h"
#include "social/boards/EventBoard.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("WeeklyContestRobotTable", config::GameTable::WeeklyContestRobotTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerWeeklyContest>();
  windows.Add<UICtrlTabLeaderBoard_WeeklyContest>();
  windows.Add<UICtrlWeeklyContestInstruction>();
  windows.Add<UICtrlWeeklyContestPlayer>();
  windows.Add<UICtrlWeeklyContestPodium>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<WeeklyContestActivityManager>();
});

// Hint gives the address of a field in the contest's data, not a copy, so what is done through it
// changes the data itself.
const core::Registration<social::EventBoards> s_boards([](social::EventBoards& boards) {
  boards[social::EventTab::WeeklyContest] = {
      .IsOpen = [] { return WeeklyContestActivityManager::Instance().IsOpen(); },
      .HasNews = [] { return WeeklyContestActivityManager::Instance().HasClimbed(); },
      .NeedsGuide = [] { return WeeklyContestActivityManager::Instance().NeedNewGuide(); },
      .Hint = []() -> storage::ILesson* { return &WeeklyContestData::Instance().isHintSeen; },
      .Open = &social::OpenBoard<UICtrlTabLeaderBoard_WeeklyContest>};
});

// Shown after a won level only, and while the contest is running; other positions are turned down
// before the manager is asked.
const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerWeeklyContest>(
      {.Type = home::ActBannerType::WeeklyContest, .IsShown = [](level::PopPositionType position) {
         return position == level::PopPositionType::Win &&
                WeeklyContestActivityManager::Instance().IsRunning();
       }});
});

}  // namespace events

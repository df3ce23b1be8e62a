/*
 * Enters the super kites in the lists through which the rest of the game reaches them: windows,
 * activities, panels on the level card, difficulty steps and report rows. What depends on the run
 * is asked inside the inner functions, so each call gets the state of that moment and not that of
 * registration.
 */
#include "activities/Activities.h"
#include "events/superpropeller/SuperPropellerWindows.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/ReportRows.h"
#include "level/windows/WindowPanel.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMenuPlaySuperPropeller>();
  windows.Add<UICtrlSuperPropellerInstruction>();
  windows.Add<UICtrlSuperPropellerMain>();
  windows.Add<UICtrlSuperPropellerReward>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<ActivitySuperPropellerMgr>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::SuperPropellerIcon,
             [](level::PopPositionType position, engine::Node& place) -> level::EventPanelPtr {
               // No panel is made when none is due.
               if (!UICtrlMenuPlaySuperPropeller::IsDue()) return nullptr;
               return level::WindowPanel<UICtrlMenuPlaySuperPropeller>::Open(place, position);
             });
  panels.AddStake(level::SaveDialogTypeEnum::ActivitySuperPropeller, [] {
    // An empty LevelStake still says that a loss would cost something; only nullopt means that
    // nothing is at stake.
    const bool isAtStake = ActivitySuperPropellerMgr::Instance().IsActiveBuff();
    return isAtStake ? std::optional<level::LevelStake>(level::LevelStake()) : std::nullopt;
  });
});

// The step follows the number of levels passed with the buff. Freezing doesn't reset that number,
// so after a thaw the turn goes on where it stopped; while frozen there is no step.
const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.Add(2, "super_propeller", [](const config::LevelScriptable&) {
    return ActivitySuperPropellerMgr::Instance().IsActiveBuff()
               ? level::EventSteps::InTurn(ActivitySuperPropellerData::Instance().dailyPassedLevelWithBuff)
               : std::nullopt;
  });
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("super_propeller_state",
           [] { return ActivitySuperPropellerMgr::Instance().GetSuperPropellerState(); });
});

}  // namespace events

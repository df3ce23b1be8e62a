/*
 * Enters the super cards in the game's shared lists by namespace-scope registration objects: their
 * table, windows, activity, level panels, step rule and report row. The handlers for levels and
 * reports ask the manager each time they are called, so no state of the cards is kept here and an
 * answer follows the player's progress.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/supercards/SuperCardWindows.h"
#include "events/supercards/UIItemSuperCardMenuPlay.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/ReportRows.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("SuperCardBuffTable", config::GameTable::SuperCardBuffTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconSuperCards>();
  windows.Add<UICtrlSuperCardBuffInfo>();
  windows.Add<UICtrlSuperCardInstruction>();
  windows.Add<UICtrlSuperCardMain>();
  windows.AddItem<UIItemSuperCardLevelBase>();
  windows.AddItem<UIItemSuperCardMenuPlay>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<ActivitySuperCardBuffMgr, UICtrlIconSuperCards>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::SuperCards, UIItemSuperCardMenuPlay::OpenUI);
  // Nothing is at stake with a progress of 0. From the first counted level on, the answer is a
  // plain LevelStake.
  panels.AddStake(level::SaveDialogTypeEnum::ActivitySuperCardBuff, [] {
    const bool isAtStake = ActivitySuperCardBuffMgr::Instance().GetProgress() > 0;
    return isAtStake ? std::optional<level::LevelStake>(level::LevelStake()) : std::nullopt;
  });
  panels.AddBeforeLevel([] { return ActivitySuperCardBuffMgr::Instance().TryInterceptBeforeMenuPlay(); });
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  // The step depends on how many levels were passed with the buff today, not on the level itself,
  // whose parameter stays unnamed. Without an active buff there is no step.
  steps.Add(1, "super_card_buff", [](const config::LevelScriptable&) {
    return ActivitySuperCardBuffMgr::Instance().IsActiveBuff()
               ? level::EventSteps::InTurn(ActivitySuperCardBuff::Instance().dailyPassedLevelWithBuff)
               : std::nullopt;
  });
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("super_card_state", [] { return ActivitySuperCardBuffMgr::Instance().GetSuperCardState(); });
});

}  // namespace events

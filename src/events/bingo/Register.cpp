/*
 * Enters the bingo into the lists of the game: its tables and their checks, windows, activity,
 * panel, a value for reports and its cloud record. Each entry is a constant that hands over a
 * function to fill its list. Those that need the event reach it through
 * BingoActivityManager::Instance when they are called, so nothing here holds its state.
 */
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/bingo/UICtrlBingoActivityMain.h"
#include "events/bingo/UICtrlBingoSuccess.h"
#include "level/windows/EventPanels.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "records/Bingo.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfBingoActivityData;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BingoActivityConfigTable", config::GameTable::BingoActivityConfigTableAsset);
  tables.Add("BingoActivityRewardTable", config::GameTable::BingoActivityRewardTableAsset);
  tables.Add("BingoActivityWeightTable", config::GameTable::BingoActivityWeightTableAsset);
});

// FindBingoMistakes reads these three tables together, so all are named.
const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"BingoActivityConfigTable", "BingoActivityRewardTable", "BingoActivityWeightTable"},
             &FindBingoMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBingoActivityInstruction>();
  windows.Add<UICtrlBingoActivityMain>();
  windows.Add<UICtrlBingoSuccess>();
  windows.Add<UICtrlIconBingoActivity>();
  windows.AddItem<UIItemBingoTiled>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<BingoActivityManager, UICtrlIconBingoActivity>();
});

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<BingoActivityManager, level::SaveDialogTypeEnum::Bingo>);

// Worked out anew at each call, so the value follows the event as it opens and closes.
const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add(
      "icon_countactivity_show",
      [] { return std::string(BingoActivityManager::Instance().IsOpen() ? "bingo" : ""); }, 1);
});

// Fill writes the event into the record, Take reads it back; a field added to one needs its
// counterpart in the other.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<ConfBingoActivityData>(
      storage::UserDataType::bingoactivitydata,
      [](ConfBingoActivityData& record) { BingoActivityManager::Instance().Fill(record); },
      [](const ConfBingoActivityData& record) { BingoActivityManager::Instance().Take(record); });
});

}  // namespace events

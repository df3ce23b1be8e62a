/*
 * Makes both ladder events known to the rest of the program: their tables, windows, home strip,
 * managers, report row, level panels, near-win chance and cloud records. Each block is a constant
 * whose constructor is given a function that fills one list. The functions handed on from there
 * hold no event of their own; they ask the managers or CurActivity when they are called, and so
 * answer for that moment.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/breakthrough/BreakThroughWindows.h"
#include "home/HomeExtras.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/EventPanels.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "records/CakeAdventure.pb.h"
#include "records/ServerMiniBuild.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using namespace config::GameTable;
using Game::Proto::ConfCakeAdventureData;
using Game::Proto::ConfServerMissileRaceData;
using level::SaveDialogTypeEnum;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  // The string is what a table is known by in this list. The ladder's names appear again in
  // s_checks, so a change here has to be made there too.
  tables.Add("CakeAdventureRewardTable", CakeAdventureRewardTableAsset);
  tables.Add("CakeAdventureRewardDoubleBoostTable", CakeAdventureRewardDoubleBoostTableAsset);
  tables.Add("MissileRaceRewardTable", MissileRaceRewardTableAsset);
  tables.Add("MissileRaceRewardDoubleBoostTable", MissileRaceRewardDoubleBoostTableAsset);
  tables.Add("BreakThroughLimitedConfigTable", BreakThroughLimitedConfigTableAsset);
  tables.Add("BreakThroughLimitedRewardTable", BreakThroughLimitedRewardTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  // One function looks after both ladders, so it is registered once under the two names.
  checks.Add({"CakeAdventureRewardTable", "MissileRaceRewardTable"}, &FindBreakThroughMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBreakThroughCollectAnimMask>();
  windows.Add<UICtrlBreakThroughLimitedRewardOpen>();
  windows.Add<UICtrlCakeAndMissileReward>();
  windows.Add<UICtrlCakeAndMissileRewardItem>();
  windows.Add<UICtrlHomepageBreakThroughBanner>();
  // Added as an item and not as a window, since it is a part inside the page and its cells,
  // without a controller and view of its own.
  windows.AddItem<UIItemLimitedPrize>();
});

const core::Registration<home::HomeExtras> s_extras([](home::HomeExtras& extras) {
  extras.Add([](engine::Node& page) {
    auto* strip = UICtrlHomepageBreakThroughBanner::OpenChildUI(&page);
    // The strip may fail to open, and then home goes without it.
    if (strip) strip->View()->GetNode().SetAsFirstSibling();  // what flies to the icons passes over it
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<CakeAdventureActivityManager>();
  activities.Add<MissileRaceActivityManager>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("countactivity_show", [] {
    const BreakThroughActivityBase* event = BreakThroughActivityManager::CurActivity();
    // With no event running the row stays empty. One row serves both events, as CurActivity yields
    // a single one.
    if (!event) return std::string();
    return std::string(event->Kind.type == BreakThroughActivityType::CakeAdventure ? "cake_time"
                                                                                   : "missile_race");
  });
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  using Cake = CakeAdventureActivityManager;
  using Missile = MissileRaceActivityManager;
  // Each event fills two panels from the same AtStake; the flag tells the box or double case,
  // true, from the unlock case, false. The wrong flag would put one panel's stake into the other.
  panels.AddStake(SaveDialogTypeEnum::CakeAdventureBoxOrDouble,
                  [] { return Cake::Instance().AtStake(true); });
  panels.AddStake(SaveDialogTypeEnum::CakeAdventureUnlock, [] { return Cake::Instance().AtStake(false); });
  panels.AddStake(SaveDialogTypeEnum::MissileRaceBoxOrDouble,
                  [] { return Missile::Instance().AtStake(true); });
  panels.AddStake(SaveDialogTypeEnum::MissileRaceUnlock, [] { return Missile::Instance().AtStake(false); });
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.AddNearWin([](const level::ActivityNearWinConfigData& config) {
    const BreakThroughActivityBase* event = BreakThroughActivityManager::CurActivity();
    // Also false when there is no event, but the line below asks for the event first, so
    // MissileRace's chance isn't taken by mistake.
    const bool isCake = event && event->Kind.type == BreakThroughActivityType::CakeAdventure;
    // The chance comes from the running event's own entry, and is 0 without an event or when it
    // isn't near a win.
    return event && event->IsNearWin() ? (isCake ? config.CakeAdventure : config.MissileRace).Probability : 0;
  });
});

// Both records have the same two fields.
template <class Record, class TManager, class TTask>
static void AddRecord(net::CloudRecords& records, storage::UserDataType type) {
  records.Add<Record>(
      type,
      [](Record& record) {
        record.set_count(TManager::Instance().GetAccumulateCount());
        // Asking for the mutable field also creates it, so a record written here has a task part
        // even if nothing is put into it.
        TTask::Instance().Apply2Server(*record.mutable_limited());
      },
      [](const Record& record) {
        // A record without a task part leaves the player's own task as it is, while the count is
        // applied in either case. The task comes first, so it is already restored when ApplyCount
        // runs.
        if (record.has_limited()) TTask::Instance().Apply2Client(record.limited());
        TManager::Instance().ApplyCount(record.count());
      });
}

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using enum storage::UserDataType;
  // Adding another event of this kind takes a line like these, with its own record, manager and
  // task.
  AddRecord<ConfCakeAdventureData, CakeAdventureActivityManager, CakeLimitedReward>(records, cake_adventure);
  AddRecord<ConfServerMissileRaceData, MissileRaceActivityManager, MissileLimitedReward>(records,
                                                                                         missile_race);
});

}  // namespace events

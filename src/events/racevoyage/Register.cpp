/*
 * Connects the race voyage with the rest of the game and carries it to and from the cloud. Each
 * constant hands core::Registration a function that adds the event's table, windows, banner, steps
 * or the like to one list. The functions given to those lists fetch the manager only when they are
 * called. FillRecord() copies the values of User into a record and TakeRecord() copies them back,
 * so a field added to one needs its counterpart in the other.
 */
#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "core/time/TimeUtils.h"
#include "events/racevoyage/RaceVoyageWindows.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "records/ServerMiniBuild.pb.h"
#include "storage/GoingAlong.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfServerRaceVoyageData;
using player::User;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("RaceVoyageTable", config::GameTable::RaceVoyageTableAsset);
});

// The name is the one under which s_tables adds the table.
const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"RaceVoyageTable"}, &FindRaceVoyageMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerRaceVoyage>();
  windows.Add<UICtrlIconRaceVoyage>();
  windows.Add<UICtrlRaceVoyageInstruction>();
  windows.Add<UICtrlRaceVoyageOpen>();
  windows.Add<UICtrlRaceVoyageStage>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerRaceVoyage>({.Type = home::ActBannerType::RaceVoyage,
                                           .IsShown =
                                               [](level::PopPositionType position) {
                                                 // Asked anew for each position, as the answer
                                                 // changes with the step of the race.
                                                 return RaceVoyageManager::Instance().IsShowBanner(position);
                                               },
                                           .NeedsAttention = &HasJoined<RaceVoyageManager>});
});

// GetRaceVoyageStep() gives its argument back when the race doesn't set a step, so NULL_VALUE
// comes out then. The level itself isn't looked at.
const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.AddGame("RaceVoyage", [](const config::LevelScriptable&) {
    return RaceVoyageManager::Instance().GetRaceVoyageStep(level::NULL_VALUE);
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<RaceVoyageManager, UICtrlIconRaceVoyage>();
});

// AtStake() returns nothing unless the player has levels in a row to lose, and so there is no
// stake to show at the pier or at the goal.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::RaceVoyage,
                  [] { return RaceVoyageManager::Instance().AtStake(); });
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  // The row is there even when the event isn't open, with an empty value.
  rows.Add("competion_show",
           [] { return std::string(RaceVoyageManager::Instance().IsOpen() ? "racevoyage" : ""); });
});

// ---------------------------------------------------------------- in the cloud

static void FillRecord(ConfServerRaceVoyageData& record) {
  // The counts for reports, the races of each stage and the list of seen steps don't go into the
  // record; they stay on the device.
  const User& user = User::Instance();
  record.set_isstart(user.RaceVoyageIsStart);
  record.set_stagenum(user.RaceVoyageStageNum);
  record.set_winid(user.RaceVoyageWinID);
  record.set_eventconfigid(user.RaceVoyage_EventConfigId);
  record.set_dailypopuptime(user.RaceVoyageDailyPopTime);
  RaceVoyageRound round;
  // Reads the stored text into a round of its own, so the record has what Store() last wrote.
  // ReadText() makes no use of the time, hence the 0.
  round.ReadText(user.RaceVoyageRobots.Get(), 0);
  for (const RaceVoyageRobotInfo& ship : round.Robots) {
    auto& racer = *record.add_robotdatas();
    racer.set_name(ship.Face.Name);
    racer.set_userid(ship.Face.UserId);
    racer.set_level(ship.Level);
    racer.set_isseasonvip(ship.Face.IsSeasonVip);
    racer.set_clanid(ship.Face.ClanId);
    racer.set_headiconid(ship.Face.HeadIconId);
    racer.set_headframeid(ship.Face.HeadFrameId);
    racer.set_robotid(ship.RobotId);
    racer.set_ranknum(ship.RankNum);
    racer.set_currentprolevel(ship.CurrentProLevel);
    // The same form as in the stored text, which TimeOfText() turns back into seconds.
    racer.set_bigintime(TextOfTime(ship.BiginTime));
    racer.set_oneleveltime(ship.OneLevelTime);
    racer.set_currentproidx(ship.CurrentProIdx);
    for (int level : ship.TheLevelPros) racer.add_thelevelpros(level);
    racer.set_badgeid(ship.Face.BadgeId);
    racer.set_namestyleid(ship.Face.NameStyleId);
  }
}

static void TakeRecord(const ConfServerRaceVoyageData& record) {
  // Values that the record doesn't hold keep what this device has, except for those set below.
  User& user = User::Instance();
  RaceVoyageRound round;
  for (const auto& racer : record.robotdatas()) {
    round.Robots.push_back({.Face = {.Name = racer.name(),
                                     .UserId = racer.userid(),
                                     .ClanId = racer.clanid(),
                                     .IsSeasonVip = racer.isseasonvip(),
                                     .HeadIconId = racer.headiconid(),
                                     .HeadFrameId = racer.headframeid(),
                                     .BadgeId = racer.badgeid(),
                                     .NameStyleId = racer.namestyleid()},
                            .Level = racer.level(),
                            .RobotId = racer.robotid(),
                            .RankNum = racer.ranknum(),
                            .BiginTime = TimeOfText(racer.bigintime()),
                            .OneLevelTime = racer.oneleveltime(),
                            .CurrentProIdx = racer.currentproidx(),
                            .CurrentProLevel = racer.currentprolevel(),
                            .TheLevelPros = {racer.thelevelpros().begin(), racer.thelevelpros().end()}});
  }
  // Without racers the text is empty, and ReadText() makes no ships of it. Round() then finds too
  // few of them and reports no race, even if isstart is set.
  user.RaceVoyageRobots = round.Robots.empty() ? std::string() : round.ToText();
  user.RaceVoyageIsStart = record.isstart();
  // A number that was never set in the record reads as 0, and stages begin at 1. The upper end is
  // left to Stage().
  user.RaceVoyageStageNum = std::max(record.stagenum(), 1);
  user.RaceVoyageWinID = record.winid();
  user.RaceVoyage_EventConfigId = record.eventconfigid();
  user.RaceVoyageDailyPopTime = record.dailypopuptime();
  // The seen steps belong to the race that was here before. With an empty list Ways() takes 0 for
  // each ship.
  user.RaceVoyageLastOpenList.Clear();
  // The flag isn't in the record, so it is worked out from the time of the last pop-up: set if
  // that was today, cleared otherwise.
  RaceVoyageData::Instance().isDailyPopped = core::TimeUtils::IsSameDayAboutAppTime(record.dailypopuptime());
  // Comes last, so that whoever listens finds the new values in place.
  core::EventDispatcher::Notify(event::OnRaceChanged);
}

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  // Ties the type of the record to its two functions. The data type is the one that RaceVoyageData
  // names as its Cloud.
  records.Add<ConfServerRaceVoyageData>(
      storage::GoingAlong(
          {storage::UserDataType::racevoyage, CsDataPriority::Third, CsDataPriority::Third, 3}),
      &FillRecord, &TakeRecord);
});

}  // namespace events

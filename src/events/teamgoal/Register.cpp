/*
 * Ties the team goal into the rest of the game through registration objects that are built at
 * static initialisation. They add its reward table, its windows, the activity with its home icon,
 * a level panel, a report row, the team's warning and banner, and a cloud record. The lambdas hold
 * no state of the round: they ask TeamGVEActivityManager or User at the time they are called.
 */
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableFormat.h"
#include "events/teamgoal/TeamGoalWindows.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerBackpack.pb.h"
#include "social/teams/TeamEvents.h"
#include "ui/core/WindowList.h"

namespace events {

using player::User;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TeamGVERewardTable", config::GameTable::TeamGVERewardTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlGVETeamBanner>();
  windows.Add<UICtrlIconTeamGVE>();
  windows.Add<UICtrlTeamGVEInfo>();
  windows.Add<UICtrlTeamGVEInstruction>();
  windows.Add<UICtrlTeamGVEPoints>();
  windows.Add<UICtrlTeamGVESettle>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<TeamGVEActivityManager, UICtrlIconTeamGVE>();
});

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<TeamGVEActivityManager, level::SaveDialogTypeEnum::GVE>);

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add(
      "icon_teamevents_show",
      [] { return std::string(TeamGVEActivityManager::Instance().IsOpen() ? "TeamTreasure" : ""); }, 1);
});

const core::Registration<social::TeamEvents> s_team([](social::TeamEvents& events) {
  constexpr int kLeavingText = 21370, kLastBanner = 3;
  // Both are needed, since a round may be running that this player's team hasn't joined.
  const auto isRunning = [] {
    return TeamGVEActivityManager::Instance().IsRunning() && TeamGVEActivityManager::Instance().IsJoined();
  };
  events.Warnings.push_back(
      {kLeavingText, [] { return TeamGVEActivityManager::Instance().HasMuchToLose(); }});
  events.Banners.push_back(
      {kLastBanner, isRunning,
       [](engine::Node* root) -> ui::IUICtrlBase* { return UICtrlGVETeamBanner::OpenChildUI(root); },
       [] { TeamGoal().Refresh(); },
       [] {
         // The report depends on what NoteBannerSeen returns and doesn't simply go out with each
         // showing.
         if (TeamGoal().NoteBannerSeen()) TeamGoal().Report("TeamTreasure_TeamBanner_Show");
       }});
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<Game::Proto::ConfServerGveRoundInfo>(
      storage::UserDataType::gve_round,
      [](Game::Proto::ConfServerGveRoundInfo& record) {
        // The two lambdas mirror each other: a field that is written here must also be read back
        // below, or it won't reach the player's other phones.
        const User& user = User::Instance();
        record.set_serverround(user.UnionGVEServerLoop);
        record.set_selfround(user.UnionGVESelfLoop);
        record.set_rankguidepopped(user.UnionGVERankGuidePopped);
        record.set_isnewuserguide(user.Gve_RulesGuideCompleted);
        record.set_selfprogress(user.UnionGVESelfProgress);
        record.set_selfpasslevel(user.UnionGVESelfPassLevel);
      },
      [](const Game::Proto::ConfServerGveRoundInfo& record) {
        User& user = User::Instance();
        // A protobuf number that was never set reads as 0, so the two round counters are taken
        // over only above 0 and an empty record can't wipe them. The fields after them replace the
        // local ones as they come: a selfprogress of 0 sets the progress to 0.
        if (record.serverround() > 0) user.UnionGVEServerLoop = record.serverround();
        if (record.selfround() > 0) user.UnionGVESelfLoop = record.selfround();
        user.UnionGVERankGuidePopped = record.rankguidepopped();
        user.Gve_RulesGuideCompleted = record.isnewuserguide();
        user.UnionGVESelfProgress = record.selfprogress();
        user.UnionGVESelfPassLevel = record.selfpasslevel();
      });
});

}  // namespace events

/*
 * Enters the contest into the game's shared lists, so that general code can reach it through them.
 * Each constant passes a function to core::Registration, and that function adds the contest's
 * table, windows, activity, level panel, report row, team entries or cloud record. The functions
 * for reports and teams ask NewTeamGVGManager whenever they are called, so they follow its state
 * at that moment; those for the cloud work on TeamGvgNewData directly.
 */
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableFormat.h"
#include "events/teamcontest/TeamContestWindows.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "records/TeamGvg.pb.h"
#include "social/teams/TeamEvents.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TeamGVGRewardTable", config::GameTable::TeamGVGRewardTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlGVGTeamBanner>();
  windows.Add<UICtrlNewIconTeamGVG>();
  windows.Add<UICtrlNewTeamGVGBadgeUpgrade>();
  windows.Add<UICtrlNewTeamGVGInstruction>();
  windows.Add<UICtrlNewTeamGVGMain>();
  windows.Add<UICtrlNewTeamGVGPoints>();
  windows.Add<UICtrlNewTeamGVGSettle>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<NewTeamGVGManager, UICtrlNewIconTeamGVG>();
});

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<NewTeamGVGManager, level::SaveDialogTypeEnum::GVG>);

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("icon_teamevents_show",
           [] { return std::string(NewTeamGVGManager::Instance().IsOpen() ? "TeamBattle" : ""); });
});

const core::Registration<social::TeamEvents> s_team([](social::TeamEvents& events) {
  constexpr int kLeavingText = 21158, kSecondBanner = 2;
  // The banner needs both: a contest that is running and a player who has joined it.
  const auto isRunning = [] {
    return NewTeamGVGManager::Instance().IsRunning() && NewTeamGVGManager::Instance().IsJoined();
  };
  events.Warnings.push_back({kLeavingText, [] { return NewTeamGVGManager::Instance().HasMuchToLose(); }});
  events.Banners.push_back(
      {.place = kSecondBanner,
       .IsOpen = isRunning,
       .Open = [](engine::Node* root) -> ui::IUICtrlBase* { return UICtrlGVGTeamBanner::OpenChildUI(root); },
       .OnSeen =
           [] {
             NewTeamGVGManager& contest = NewTeamGVGManager::Instance();
             // NoteBannerSeen decides whether this sight counts; when it returns false, nothing is
             // reported.
             if (contest.NoteBannerSeen()) contest.Report("TeamBattleNew_TeamBanner_Show");
           }});
});

// The first function fills the record and the second reads it back, so a new field has to be named
// in both, or it is lost on the way. The points and the points shown last travel together: with
// score 120 and last_score 80, the page still has 40 points to play after the record is read.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<Game::Proto::ConfGVGNewLocalData>(
      storage::UserDataType::new_team_gvg,
      [](Game::Proto::ConfGVGNewLocalData& record) {
        const TeamGvgNewData& data = TeamGvgNewData::Instance();
        record.set_score(data.score);
        record.set_group_id(data.last_group);
        record.set_self_round_number(data.self_round_number);
        record.set_guide_state(data.UnlockAlert);
        record.set_last_score(data.last_score);
        record.set_last_rank(data.last_rank);
        record.set_rules_guide_completed(data.rules_guide_completed);
      },
      [](const Game::Proto::ConfGVGNewLocalData& record) {
        TeamGvgNewData& data = TeamGvgNewData::Instance();
        data.self_round_number = record.self_round_number();
        data.last_score = record.last_score();
        data.last_rank = record.last_rank();
        data.last_group = record.group_id();
        data.score = record.score();
        data.UnlockAlert = record.guide_state();
        data.rules_guide_completed = record.rules_guide_completed();
      });
});

}  // namespace events

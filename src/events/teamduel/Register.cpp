/*
 * Enters the duel in the program's lists: tables, windows, activity, the team's warnings and
 * banners, and the cloud record. Each entry is an object at namespace level that holds a function
 * to fill its list, and the inner functions fetch the manager through Instance when they are
 * called, not when they are entered.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/teamduel/TeamDuelWindows.h"
#include "net/cloud/CloudRecords.h"
#include "records/Jackpot.pb.h"
#include "social/teams/TeamEvents.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("JackpotPoolStageTable", config::GameTable::JackpotPoolStageTableAsset);
  tables.Add("JackpotRewardTable", config::GameTable::JackpotRewardTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconJackpot>();
  windows.Add<UICtrlJackpotBattleDetail>();
  windows.Add<UICtrlJackpotBuffReward>();
  windows.Add<UICtrlJackpotInstruction>();
  windows.Add<UICtrlJackpotMain>();
  windows.Add<UICtrlJackpotReward>();
  windows.Add<UICtrlJackpotRewardItem>();
  windows.Add<UICtrlJackpotSettle>();
  windows.Add<UICtrlJackpotStart>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<JackpotManager, UICtrlIconJackpot>();
});

const core::Registration<social::TeamEvents> s_team([](social::TeamEvents& events) {
  constexpr int kLeavingText = 24371, kFirstBanner = 1;
  // A running event isn't enough for the banner, the player must have joined it as well.
  const auto isRunning = [] {
    return JackpotManager::Instance().IsRunning() && JackpotManager::Instance().IsJoined();
  };
  // Whether the warning applies is asked through a function, so it follows the state at that
  // moment.
  events.Warnings.push_back({kLeavingText, [] { return JackpotManager::Instance().HasMuchToLose(); }});
  events.Banners.push_back(
      {kFirstBanner, isRunning,
       [](engine::Node* root) -> ui::IUICtrlBase* { return UICtrlJackpotBattleDetail::OpenChildUI(root); },
       [] { JackpotManager::Instance().Refresh(); }});
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using Game::Proto::ConfJackpotData;
  // Fill writes the record and Take reads it back, so a new field that is to return needs a line
  // in both.
  records.Add<ConfJackpotData>(
      storage::UserDataType::jackpot,
      [](ConfJackpotData& record) { JackpotManager::Instance().Fill(record); },
      [](const ConfJackpotData& record) { JackpotManager::Instance().Take(record); });
});

}  // namespace events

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
  const auto isRunning = [] {
    return JackpotManager::Instance().IsRunning() && JackpotManager::Instance().IsJoined();
  };
  events.Warnings.push_back({kLeavingText, [] { return JackpotManager::Instance().HasMuchToLose(); }});
  events.Banners.push_back({kFirstBanner, isRunning, [](engine::Node* root) -> ui::IUICtrlBase* {
                              return UICtrlJackpotBattleDetail::OpenChildUI(root);
                            }});
});

// Coins aren't taken from there: they may be of another round, and the server knows them.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<Game::Proto::ConfJackpotData>(
      storage::UserDataType::jackpot,
      [](Game::Proto::ConfJackpotData& record) {
        const JackpotData& data = JackpotData::Instance();
        record.set_joinedcount(data.joinedCount);
        record.set_autopoped(data.autoPoped);
        record.set_groupid(data.groupId);
        record.set_tier(data.tier);
        record.set_basescore(data.baseScore);
        record.mutable_localdata()->set_score(data.score);
        record.mutable_localdata()->set_level(data.level);
        record.mutable_frenzytime()->set_multiplier(data.frenzyTime->multiplier);
        record.mutable_frenzytime()->set_expiretimestamp(data.frenzyTime->expireTimestamp);
      },
      [](const Game::Proto::ConfJackpotData& record) {
        JackpotData& data = JackpotData::Instance();
        data.joinedCount = record.joinedcount();
        data.tier = record.tier();
        *data.frenzyTime = {record.frenzytime().multiplier(), record.frenzytime().expiretimestamp()};
        data.frenzyTime.Save();
      });
});

}  // namespace events

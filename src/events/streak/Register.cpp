/*
 * Enters the streak event into the shared lists of the game: its table, windows, banner, panels
 * around a level, icon, report rows and cloud record. Each registration is a constant object with
 * a callback that gets the list to fill. What the callbacks add are mostly small functions that
 * ask StreakActivityManager and User when they are called, so the state is read afresh and none is
 * kept here. The cloud record carries four fields of User both ways.
 */
#include "activities/Activities.h"
#include "activities/ranks/UICtrlBuffProgress.h"
#include "analytics/Report.h"
#include "config/TableFormat.h"
#include "events/streak/StreakActivityManager.h"
#include "events/streak/StreakWindows.h"
#include "events/streak/UICtrlStreakRewardShow.h"
#include "level/windows/ReportRows.h"
#include "level/windows/WindowPanel.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
#include "storage/UserDataType.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfServerStreakData;

static bool IsOpen() { return StreakActivityManager::Instance().IsOpen(); }

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("StreakTable", config::GameTable::StreakTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerStreak>();
  windows.Add<UICtrlIconStreak>();
  windows.Add<UICtrlStreakRewardInfo>();
  windows.Add<UICtrlStreakRewardShow>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerStreak>(
      {.Type = home::ActBannerType::Streak,
       .IsShown =
           [](level::PopPositionType position) {
             return position != level::PopPositionType::Main && IsOpen();
           },
       .NeedsAttention = [] { return StreakActivityManager::Instance().IsRankChanged(); }});
});

constexpr int kTitle = 21284, kHowItGoes = 913501;

void OpenInfo() {
  const int rank = StreakActivityManager::Instance().StreakRank();
  analytics::Report("3StreakReward_IconClick", {{"activity_rank", std::to_string(rank)}});
  UICtrlStreakRewardInfo::OpenUI();
}
void OnGuideSeen() { player::User::Instance().StreakProgressIsGuide = true; }
// It can be a constant because its lambdas capture nothing: they look up the singletons only when
// they are called.
constexpr BuffAct kPanel{
    .Rank = [] { return StreakActivityManager::Instance().StreakRank(); },
    .OpenInfo = &OpenInfo,
    .IsGuideSeen = []() -> bool { return player::User::Instance().StreakProgressIsGuide; },
    .OnGuideSeen = &OnGuideSeen,
    .TitleId = kTitle,
    .GuideTextId = kHowItGoes};

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  // While the event is closed the panel is a null pointer, and nothing is put into the given
  // place.
  panels.Add(level::EventPanelKind::BuffProgress, [](level::PopPositionType, engine::Node& place) {
    return IsOpen() ? level::WindowPanel<UICtrlBuffProgress>::Open(place, kPanel) : nullptr;
  });
  panels.Add(level::EventPanelKind::StreakReward, [](level::PopPositionType, engine::Node& place) {
    return IsOpen() ? level::WindowPanel<UICtrlStreakRewardShow>::Open(place) : nullptr;
  });
  // The order of the checks matters: a rank above 0 is a running streak even if the player hasn't
  // seen the newest rank. Rank 0 counts as Ended only while the last seen rank differs. Last seen
  // 2 and now 0 gives Ended; once RefreshLastRank has run, the same rank gives None.
  panels.AddStreak([] {
    const StreakActivityManager& streak = StreakActivityManager::Instance();
    if (!IsOpen()) return level::WinStreak::None;
    if (streak.StreakRank() > 0) return level::WinStreak::Running;
    return streak.IsRankChanged() ? level::WinStreak::Ended : level::WinStreak::None;
  });
  // CurrentStageIsMaxStage also asks whether the event is open, so no stake is named outside it or
  // below the highest rank.
  panels.AddStake(level::SaveDialogTypeEnum::StreakWinTop, []() -> std::optional<level::LevelStake> {
    if (!StreakActivityManager::Instance().CurrentStageIsMaxStage()) return {};
    return level::LevelStake();
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<StreakActivityManager, UICtrlIconStreak>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.AddPart(
      "activity_show", [] { return std::string(IsOpen() ? "streakevent_" : ""); }, 2);
  // An empty string stands for a closed event, so that it differs from "0", an open event with no
  // streak.
  rows.Add(
      "activity_rank",
      [] {
        return IsOpen() ? std::to_string(StreakActivityManager::Instance().StreakRank()) : std::string();
      },
      1);
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  records.Add<ConfServerStreakData>(
      {storage::UserDataType::streak, CsDataPriority::Third, CsDataPriority::Third, 3},
      [](ConfServerStreakData& record) {
        // The reader below must stay the mirror of these four lines.
        record.set_rank(player::User::Instance().StreakRewardCurState);
        record.set_isguide(player::User::Instance().StreakProgressIsGuide);
        record.set_run(player::User::Instance().StreakRewardLastActiveId);
        // Any signal but 0 is sent as true and comes back as 1, which is enough for OnOpen: it
        // only compares with 0.
        record.set_isfirstwingiven(player::User::Instance().StreakRewardShowSignal != 0);
      },
      [](const ConfServerStreakData& record) {
        constexpr int kHighestRank = 3;
        // Only the top is capped: a stored 5 becomes 3.
        player::User::Instance().StreakRewardCurState = std::min(record.rank(), kHighestRank);
        player::User::Instance().StreakProgressIsGuide = record.isguide();
        player::User::Instance().StreakRewardLastActiveId = record.run();
        player::User::Instance().StreakRewardShowSignal = record.isfirstwingiven();
        // Has to follow the new rank. Otherwise a rank from the cloud would look like a change,
        // and the banner would move its boxes for it.
        StreakActivityManager::Instance().RefreshLastRank();
      });
});

}  // namespace events

/*
 * Connects the ultimate race to the rest of the game without direct calls from there. Each
 * registration object at namespace scope hands over a function that fills one list: tables,
 * windows, banners, panels beside a level, activities, report rows or cloud records. The functions
 * stored in those lists capture nothing and ask the singletons whenever they are called, so they
 * follow a race that starts or ends later.
 */
#include "activities/Activities.h"
#include "activities/ranks/UICtrlBuffProgress.h"
#include "config/TableFormat.h"
#include "events/ultimate/UICtrlGameUltimateProgress.h"
#include "events/ultimate/UltimateWindows.h"
#include "level/windows/ReportRows.h"
#include "level/windows/WindowPanel.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
#include "ui/core/WindowList.h"

namespace events {

using Game::Proto::ConfServerUltimateData;

static bool IsRunning() { return UltimateManager::Instance().IsRunning(); }

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("PosterUltimateTable", config::GameTable::PosterUltimateTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerUltimate>();
  windows.Add<UICtrlGameUltimateProgress>();
  windows.Add<UICtrlIconUltimate>();
  windows.Add<UICtrlUltimate>();
});

// The banner's window is also in the window list above; here it gets its conditions.
const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerUltimate>(
      {.Type = home::ActBannerType::UltimateRace,
       .IsShown =
           [](level::PopPositionType position) {
             // Hidden at the Main position even while the race runs.
             return position != level::PopPositionType::Main && UltimateManager::Instance().IsRunning();
           },
       .NeedsAttention = [] { return UltimateManager::Instance().IsRankChanged(); }});
});

// On the card before a level.
constexpr BuffAct kPanel{.Rank = [] { return player::User::Instance().CurrentUltimateLevel.Get(); },
                         .Icon = [] { return UltimateManager::IconName(kPanel.Rank()); },
                         .OpenInfo = [] { UICtrlUltimate::OpenUI(); },
                         .IsGuideSeen = [] { return bool(player::User::Instance().UltimateProgressIsGuide); },
                         .OnGuideSeen = [] { player::User::Instance().UltimateProgressIsGuide = true; },
                         .TitleId = 20930,
                         .GuideTextId = 913702};

// A null panel means that nothing is placed. The two kinds ask different things: the card with the
// rank needs a running race, the bar needs UltimateInLevel to be on for this level.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::BuffProgress,
             [](level::PopPositionType, engine::Node& place) -> level::EventPanelPtr {
               if (!UltimateManager::Instance().IsRunning()) return nullptr;
               return level::WindowPanel<UICtrlBuffProgress>::Open(place, kPanel);
             });
  panels.Add(level::EventPanelKind::UltimateProgress,
             [](level::PopPositionType, engine::Node& place) -> level::EventPanelPtr {
               if (!UltimateInLevel::Instance().IsOn()) return nullptr;
               return level::WindowPanel<UICtrlGameUltimateProgress>::Open(place);
             });
  panels.AddStake(level::SaveDialogTypeEnum::UltimateWinTop, [] {
    // There is a stake only at the top stage. An empty optional says that there is none, which
    // differs from a stake with a count of 0.
    const bool isAtTop = UltimateManager::Instance().CurrentStageIsMaxStage();
    return isAtTop ? std::optional<level::LevelStake>({.count = 1}) : std::nullopt;
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<UltimateManager, UICtrlIconUltimate>();
});

// The first two rows turn into empty text without a race, so that a rank left in the player's data
// isn't reported as current. The rank is read through kPanel, which keeps the report equal to the
// card.
const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.AddPart(
      "activity_show", [] { return std::string(IsRunning() ? "skill_" : ""); }, 1);
  rows.Add(
      "activity_rank", [] { return IsRunning() ? std::to_string(kPanel.Rank()) : std::string(); }, 2);
  // Not tied to the race: it is written in either case, as a number.
  rows.Add("skill_takeeffect", [] { return std::to_string(UltimateInLevel::Instance().FiredCount()); });
});

// The first function fills the record from the player, the second puts a loaded record back. A
// field that is added to one needs its counterpart in the other.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  records.Add<ConfServerUltimateData>(
      {storage::UserDataType::ultimate, CsDataPriority::Third, CsDataPriority::Third, 3},
      [](ConfServerUltimateData& record) {
        record.set_level(player::User::Instance().CurrentUltimateLevel);
        record.set_isguide(player::User::Instance().UltimateProgressIsGuide);
      },
      [](const ConfServerUltimateData& record) {
        // Taken over before the level is looked at, so the guide flag is restored from a record
        // without a level too.
        player::User::Instance().UltimateProgressIsGuide = record.isguide();
        // Zero is what protobuf gives for a number that was not set. The player's level is then
        // left alone instead of being overwritten with 0.
        if (record.level() == 0) return;
        player::User::Instance().CurrentUltimateLevel = record.level();
        // Has to follow the assignment, so that it runs with the restored level in place.
        UltimateManager::Instance().RefreshLastUltimateLevel();
      });
});

}  // namespace events

/*
 * Hooks the duel into the lists from which the rest of the game builds its windows, home banners,
 * level panels, near-win chances, cloud records and report rows. Each object hands a function to
 * core::Registration, and that function adds the duel's entries to the list it is given. The
 * entries hold no state: their callbacks ask the TennisDuelManager instance or read the user's
 * saved fields when they are called.
 */
#include "activities/Activities.h"
#include "events/tennisduel/TennisDuelWindows.h"
#include "level/BeforePlay.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/TennisDuel.pb.h"
#include "storage/GoingAlong.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerTennisDuel>();
  windows.Add<UICtrlIconTennisDuel>();
  windows.Add<UICtrlTennisDuelInstruction>();
  windows.Add<UICtrlTennisDuelInstructionWithRank>();
  windows.Add<UICtrlTennisDuelMain>();
  windows.Add<UICtrlTennisDuelStart>();
  windows.Add<UICtrlTennisDuelStartWithRank>();
  windows.Add<UITennisDuelGameFight>();
});

// One that can't begin any more isn't offered.
const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerTennisDuel>({.Type = home::ActBannerType::TennisDuel,
                                           .IsShown =
                                               [](level::PopPositionType) {
                                                 TennisDuelManager& race = TennisDuelManager::Instance();
                                                 // Where HasJoined holds, the banner stays for as
                                                 // long as IsOpen does, even if IsRunning is false.
                                                 // Without it both must be true.
                                                 return race.IsOpen() &&
                                                        (race.IsRunning() || HasJoined<TennisDuelManager>());
                                               },
                                           .NeedsAttention = &HasJoined<TennisDuelManager>});
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::TennisDuel, []() -> std::optional<level::LevelStake> {
    // An empty result means that nothing is at stake. The count below is the plain sum of the
    // level so far, without the moves and lollipops left, which ScoreOfLevel adds.
    if (!TennisDuelManager::Instance().CheckIsShowSaveDialog()) return {};
    return level::LevelStake{.count = player::User::Instance().TennisDuel_CurreltLevelScore};
  });
});

const core::Registration<level::BeforePlayList> s_beforePlay([](level::BeforePlayList& shown) {
  shown.push_back(&UITennisDuelGameFight::ShowBeforePlay);
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.AddNearWin([](const level::ActivityNearWinConfigData& config) {
    // The wins of today are raised by Decide and put back to 0 by OnNewDay.
    return config.TennisDuel.Chance(TennisDuelManager::Instance().IsRacing(),
                                    player::User::Instance().TennisDuelTodayWinTimes);
  });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using Game::Proto::ConfTennisDuelManagerData;
  using storage::CsDataPriority;
  // Fill and Take must name the same fields, or a value is lost on the way to another phone.
  records.Add<ConfTennisDuelManagerData>(
      storage::GoingAlong(
          {storage::UserDataType::tennisdual, CsDataPriority::Third, CsDataPriority::Third, 3}),
      &TennisDuelManager::Fill, &TennisDuelManager::Take);
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<TennisDuelManager, UICtrlIconTennisDuel>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  // OnLevelEnds sets this score before it asks whether a duel is on, so the row has a value
  // outside a duel too.
  rows.Add("color_count",
           [] { return std::to_string(player::User::Instance().TennisDuel_EsCurrentLevelScore.Get()); });
});

}  // namespace events

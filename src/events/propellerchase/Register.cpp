/*
 * Enters the propeller chase in the program's lists: its windows, banner, near-win step, cloud
 * record and activity. The near-win step and the cloud record both work on the user's count of
 * today's wins, which Decide raises and OnNewDay clears.
 */
#include "activities/Activities.h"
#include "events/propellerchase/PropellerChaseWindows.h"
#include "level/difficulty/EventSteps.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/PropellerChase.pb.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerPropellerChase>();
  windows.Add<UICtrlIconPropellerChase>();
  windows.Add<UICtrlPropellerChaseInstruction>();
  windows.Add<UICtrlPropellerChaseItem>();
  windows.Add<UICtrlPropellerChaseMain>();
  windows.Add<UICtrlPropellerChaseStart>();
});

// One that can't begin any more isn't offered.
const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerPropellerChase>({.Type = home::ActBannerType::PropellerChase,
                                               .IsShown =
                                                   [](level::PopPositionType) {
                                                     PropellerChaseMgr& race = PropellerChaseMgr::Instance();
                                                     // An open event alone isn't enough: the race must be
                                                     // running or HasJoined must hold.
                                                     return race.IsOpen() && (race.IsRunning() ||
                                                                              HasJoined<PropellerChaseMgr>());
                                                   },
                                               .NeedsAttention = &HasJoined<PropellerChaseMgr>});
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.AddNearWin([](const level::ActivityNearWinConfigData& config) {
    const int wins = player::User::Instance().PropellerChaseTodayWinTimes;
    // The limit itself still counts: with 2 as the limit, a race after 0, 1 or 2 wins today is
    // near, and one after 3 isn't.
    const bool isNear =
        PropellerChaseMgr::Instance().IsRacing() && wins <= config.PropellerChase.Daily_Win_Times;
    return isNear ? config.PropellerChase.Probability : 0;
  });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using Game::Proto::ConfPropellerChaseDay;
  // Today's wins are kept by the user and not in PropellerChaseData, so they need a record of
  // their own; it goes under the same cloud row as that data.
  records.Add<ConfPropellerChaseDay>(
      PropellerChaseData::Cloud,
      [](ConfPropellerChaseDay& record) {
        record.set_todaywins(player::User::Instance().PropellerChaseTodayWinTimes);
      },
      [](const ConfPropellerChaseDay& record) {
        // The value from the cloud replaces the local one; the two are neither added nor compared.
        player::User::Instance().PropellerChaseTodayWinTimes = record.todaywins();
      });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<PropellerChaseMgr, UICtrlIconPropellerChase>();
});

}  // namespace events

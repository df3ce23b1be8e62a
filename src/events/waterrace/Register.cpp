/*
 * Ties the water race to the rest of the game by handing lambdas to shared lists, from its tables
 * and windows to its reports. Lambdas that ask about the race fetch the manager or User when they
 * run, so they give the state of that moment. The longest part is the cloud record: one lambda
 * copies User into it and the other copies it back, and the two must stay in step field by field.
 */
#include "activities/Activities.h"
#include "config/ConvertorTool.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "core/time/TimeUtils.h"
#include "events/waterrace/WaterRaceWindows.h"
#include "level/difficulty/EventSteps.h"
#include "level/windows/ReportRows.h"
#include "net/cloud/CloudRecords.h"
#include "records/ServerSeason.pb.h"
#include "storage/GoingAlong.h"
#include "ui/core/WindowList.h"

namespace events {

using config::GameTable::PosterWaterRaceTableAsset;
using config::GameTable::WaterRaceRankTableAsset;
using Game::Proto::ConfServerWaterRaceData;
using player::User;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("PosterWaterRaceTable", PosterWaterRaceTableAsset);
  tables.Add("WaterRaceRankTable", WaterRaceRankTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  // The check refers to the tables by the names they are added under above, so a table renamed
  // there has to be renamed here too.
  checks.Add({"PosterWaterRaceTable", "WaterRaceRankTable"}, &FindWaterRaceMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerWaterRace>();
  windows.Add<UICtrlIconWaterRace>();
  windows.Add<UICtrlWaterRaceBoxReward>();
  windows.Add<UICtrlWaterRaceProgress>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  banners.Add<UICtrlBuffBannerWaterRace>({.Type = home::ActBannerType::WaterRace,
                                          .IsShown =
                                              [](level::PopPositionType position) {
                                                return WaterRaceActivityManager::Instance().IsShowBanner(
                                                    position);
                                              },
                                          .NeedsAttention = &HasJoined<WaterRaceActivityManager>});
});

const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
  steps.AddNearWin([](const level::ActivityNearWinConfigData& config) {
    // The chance hangs on being in a race and on today's wins, which Decide() raises for a first
    // place and OnNewDay() sets back to 0.
    return config.WaterRace.Chance(WaterRaceActivityManager::Instance().IsRacing(),
                                   User::Instance().WaterRaceTodayWinTimes);
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<WaterRaceActivityManager, UICtrlIconWaterRace>();
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  // An empty text stands for a contest that isn't open; the row is added either way.
  rows.Add("contest_show",
           [] { return std::string(WaterRaceActivityManager::Instance().IsOpen() ? "waterrace" : ""); });
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using storage::CsDataPriority;
  records.Add<ConfServerWaterRaceData>(
      storage::GoingAlong(
          {storage::UserDataType::waterrace, CsDataPriority::Third, CsDataPriority::Third, 3}),
      [](ConfServerWaterRaceData& record) {
        const User& user = User::Instance();
        record.set_allprogress(user.WaterRaceAIsConvertStr);
        record.set_isopencurround(user.WaterRaceIsOpenCurRound);
        record.set_progresslastformat(user.WaterRaceProgressLastFormatStr);
        record.set_roundcount(user.WaterRaceRoundCount);
        record.set_currank(user.WaterRaceRank);
        record.set_eventconfigid(user.WaterRacePosterIndex);
        record.set_opentimes(user.WaterRaceOpenTimes);
        record.set_offlineprogress(user.WaterRaceProgressUnConnectFormatStr);
        record.set_offlinerank(user.WaterRaceUnConnectRankStr);
        record.set_activitytype(user.WaterRaceActivityType);
        record.set_roundlevelsconfig(user.WaterRaceRoundLevelsConfig);
        // Sent in order, as the position tells which box it is: entry 0 is the first box, and 1
        // marks it as won.
        for (int state : user.WaterRaceBoxRewardStates) record.add_boxrewardstates(state);
        record.set_wincount(user.WaterRaceWinCount);
        record.set_dailypopuptime(user.WaterRaceDailyPopTime);
        record.set_todaywins(user.WaterRaceTodayWinTimes);
        record.set_lastplace(user.WaterRaceLastRoundRank);
      },
      [](const ConfServerWaterRaceData& record) {
        User& user = User::Instance();
        user.WaterRaceAIsConvertStr = record.allprogress();
        user.WaterRaceIsOpenCurRound = record.isopencurround();
        user.WaterRaceProgressLastFormatStr = record.progresslastformat();
        user.WaterRaceRoundCount = record.roundcount();
        user.WaterRaceRank = record.currank();
        user.WaterRacePosterIndex = record.eventconfigid();
        user.WaterRaceOpenTimes = record.opentimes();
        user.WaterRaceProgressUnConnectFormatStr = record.offlineprogress();
        user.WaterRaceUnConnectRankStr = record.offlinerank();
        user.WaterRaceActivityType = record.activitytype();
        user.WaterRaceRoundLevelsConfig = record.roundlevelsconfig();
        // Replaces the list as a whole, so no state from before the load lingers.
        user.WaterRaceBoxRewardStates = {record.boxrewardstates().begin(), record.boxrewardstates().end()};
        user.WaterRaceWinCount = record.wincount();
        user.WaterRaceDailyPopTime = record.dailypopuptime();
        user.WaterRaceTodayWinTimes = record.todaywins();
        // A number that was never set reads as 0 in protobuf, while places count from 1. The place
        // known here is then kept, since SelectRank() goes by it.
        if (record.lastplace() > 0) user.WaterRaceLastRoundRank = record.lastplace();
        // Worked out anew from the stored time instead of being saved: a pop-up of yesterday gives
        // false, one of today true.
        WaterRaceData::Instance().isDailyPopped =
            core::TimeUtils::IsSameDayAboutAppTime(record.dailypopuptime());
        // Comes last, so that listeners find the whole record in User.
        core::EventDispatcher::Notify(event::OnRaceChanged);
      });
});

}  // namespace events

// The older ways of writing when an event runs.
#include <gmock/gmock.h>

#include "activities/Activities.h"
#include "activities/families/ActivityManagerController.h"
#include "activities/families/BasicActivityManager.h"
#include "activities/families/DurationActivity.h"
#include "activities/families/StartAtZoneForPeriodActivityManagerBase.h"
#include "activities/families/TimeSyntaxActivityManagerBase.h"
#include "activities/TimeActivityControllerManager.h"
#include "core/utils/Screen.h"
#include "engine/base/Log.h"
#include "support/Player.h"
#include "support/ProbeState.h"

namespace {

using namespace activities;
using app::ENState;
using core::DateTime;
using testing::ElementsAre;

// Writes down on which day of the month what happened.
template <class Self, class Base>
struct Probe : Base, core::SingletonBase<Self> {
  using Base::Base;
  // The probes override only the two hooks and leave the deciding to the family they derive from,
  // so `heard` shows when the base class calls them.
  void OnOpen() override { Write("open"); }
  void OnClose() override { Write("close"); }
  void Write(const char* what) {
    // Entries are appended in the order of the calls and each ends with ", ", so the expected
    // texts end with it too. The month isn't written, so a test has to stay within one.
    heard += std::to_string(player::User::Instance().AppTime.Get().Day()) + " " + what + ", ";
  }
  std::string heard;
};
// The ID 12 ties this probe to the row with `.ID = 12` that a test puts into its table.
struct ProbeRace : Probe<ProbeRace, TimeSyntaxActivityManagerBase> {
  ProbeRace() : Probe({.ActivityID = 12, .ActivityName = "ProbeRace"}) {}
};
struct ProbeOffer : Probe<ProbeOffer, StartAtZoneForPeriodActivityManagerBase> {
  ProbeOffer() : Probe({.ActivityID = 104, .ActivityName = "ProbeOffer"}) {}
};

// This constant lives at namespace scope, so both probes are in the list before a test starts. A
// new probe has to be added here as well.
const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<ProbeRace>();
  activities.Add<ProbeOffer>();
});

struct FamiliesTest : tests::Player {
  std::string states;
  FamiliesTest() {
    for (ENState state : {ENState::enMain, ENState::enGamePlay}) tests::ProbeState::Put(state, states);
    app::AppStateManager::Instance().SwitchState(ENState::enMain);
    user().MaxLevel = 20;
    user().AppTime = DateTime(2026, 3, 1);
  }
  // The singletons outlive the fixture, so what a test left in them is taken out by hand. The
  // tables are emptied before `Init`, which then finds no rows for the next test.
  ~FamiliesTest() override {
    ProbeRace::Instance().heard = ProbeOffer::Instance().heard = "";
    app::AppStateManager::Instance().Clear();
    config::GameTable::TimeSyntaxActivityConfigTableAsset = {};
    config::GameTable::StartAtZoneForPeriodActivityTableAsset = {};
    TimeActivityControllerManager::Instance().Init();
  }
  // The clock moves first and the updates follow, so the managers also see the hour at which the
  // loop ends. From midnight in steps of an hour it stops at exactly 0:00 of `day`: `Until(3)`
  // from March 1 takes 48 steps. If the clock is already there, nothing runs.
  void Until(int day) {  // of March, an hour a second
    while (user().AppTime < DateTime(2026, 3, day)) {
      user().AppTime = user().AppTime.Get().AddSeconds(3600);
      for (float passed = 0; passed <= 1; passed += core::Utils::GetFixedUnscaledDeltaTime())
        TimeActivityControllerManager::Instance().OnFixedUpdate();
    }
  }
};

TEST_F(FamiliesTest, TimesAreReadFromTheirText) {
  engine::LogCapture log;
  EXPECT_TRUE(ParseTimeSyntax("").empty());
  // Zones are parted by ";", and each is a start and a length as days-hours-minutes.
  // "3-12-0,0-36-0" starts at 3.5 days and lasts 36 hours, so it ends at day 5. "1-0-0" has no
  // length and is dropped, which leaves three of four. In the last one "1-0" becomes 0, and five
  // minutes make 300 seconds.
  const auto zones = ParseTimeSyntax("0-0-0,2-0-0;3-12-0,0-36-0;1-0-0;1-0,0-0-5");
  ASSERT_EQ(zones.size(), 3u);
  EXPECT_EQ(zones[0].End, 2 * 86400);
  EXPECT_EQ(zones[1].Start, 3.5 * 86400);
  EXPECT_EQ(zones[1].End, 5 * 86400);
  EXPECT_EQ(zones[2].End, 300) << "a token that can't be read counts as nothing";
  EXPECT_TRUE(log.Has("Wrong TimeStr in Common Activity Loop Manager!"));

  // A loop of 0 lays the zones out once from the anchor. The first lasts from March 2 to March 4
  // at 0:00, and by March 20 all are past, hence the -1 for no next opening.
  const ZoneLoop once{DateTime(2026, 3, 2), 0, zones};
  EXPECT_TRUE(once.GetZone(DateTime(2026, 3, 1)).IsNull());
  EXPECT_FALSE(once.GetZone(DateTime(2026, 3, 4)).IsNull()) << "its end belongs to it";
  EXPECT_TRUE(once.GetZone(DateTime(2026, 3, 20)).IsNull());
  EXPECT_EQ(once.GetSecondsToNextOpen(DateTime(2026, 3, 20)), -1);
}

TEST_F(FamiliesTest, AnEventRunsByItsTextAndChangesRowsBetweenLoops) {
  TimeSyntaxActivityConfigTable table;
  // Counted from March 2, the zones are March 2 to 4 and 6 to 7, and again each seven days.
  table.Add(
      {.ID = 12, .Loop = 7, .Anchor = "2026-03-02", .TimeSyntax = "0-0-0,2-0-0;4-0-0,1-0-0", .Switch = true});
  table.Add({.ID = 1201, .Loop = 7, .Anchor = "2026-03-02", .TimeSyntax = "3-0-0,1-0-0", .Switch = true});
  config::GameTable::TimeSyntaxActivityConfigTableAsset = std::move(table);
  TimeActivityControllerManager::Instance().Init();
  Until(3);
  // Row 1201 is announced while a zone of row 12 is open. The loop that has begun keeps its row,
  // so the 6th still opens; the next one starts on the 9th and opens three days later, on the
  // 12th.
  core::EventDispatcher::Notify(activities::event::OnTimeSyntaxActivityInitData, 1201);
  EXPECT_FALSE(ActivityManagerController::IsActivityUpcoming(12)) << "it runs";
  Until(20);
  // There is no "20 close", as the walk stops at 0:00 of the 20th and that moment still belongs to
  // the zone.
  EXPECT_EQ(ProbeRace::Instance().heard, "2 open, 4 close, 6 open, 7 close, 12 open, 13 close, 19 open, ");
}

TEST_F(FamiliesTest, AnOfferStaysForItsTimeAndComesSoManyTimes) {
  StartAtZoneForPeriodActivityTableData row{.ID = 104, .LoopDays = {{1, 100, 7}}, .Anchor = "2026-03-02"};
  row.ZonesSyntax = {{0, 0, 0, 1, 0, 0}};
  // Sixty hours from March 2 at 0:00 end on March 4 at noon, and those from the 9th on the 11th.
  // The length of the stay decides the closing, not the zone.
  row.Duration = {.Hours = 60};  // past the end of the zone
  row.Switch = true;
  // The walk goes on to March 30, long enough for a third opening a week after the second, so its
  // absence shows that the count holds.
  row.ProvideCount = 2;
  StartAtZoneForPeriodActivityTable table;
  table.Add(row);
  config::GameTable::StartAtZoneForPeriodActivityTableAsset = std::move(table);
  TimeActivityControllerManager::Instance().Init();
  Until(30);
  EXPECT_EQ(ProbeOffer::Instance().heard, "2 open, 4 close, 9 open, 11 close, ");
}

TEST_F(FamiliesTest, AfterItsDaysAnActivityRests) {
  DurationInfo info{.ActivityID = 999, .CDType = CDTypeEnum::IgnoreSettle, .CD = 4, .Duration = 3};
  ASSERT_TRUE(info.CheckValid());
  // With no recorded time there is nothing to rest from, so it may start at once.
  EXPECT_EQ(info.GetNextState(DateTime(2026, 3, 1), ActivityState::None), ActivityState::ON);
  info.SetRecordTime(DateTime(2026, 3, 1));
  const auto next = [&](int day, ActivityState state) {
    return info.GetNextState(DateTime(2026, 3, day), state);
  };
  using enum ActivityState;
  // Recorded on March 1 with a duration of 3, it runs on the 1st, 2nd and 3rd and settles on the
  // 4th. `IgnoreSettle` counts the 4 days of rest from there, so it is on again on the 8th and has
  // one day, 86400 seconds, left on the 7th.
  EXPECT_EQ(next(3, ON), ON);
  EXPECT_EQ(next(4, ON), SETTLE);
  EXPECT_EQ(next(5, SETTLE), OFF);
  EXPECT_EQ(next(7, OFF), OFF);
  EXPECT_EQ(next(8, OFF), ON);
  EXPECT_EQ(info.GetCDRemainTimeInSeconds(DateTime(2026, 3, 7)), 86400);

  // The lambda holds `info` by reference, so it follows the new type. The calls below go forward
  // in time and share one `info`; keep their order.
  info.CDType = CDTypeEnum::AfterSettle;
  EXPECT_EQ(info.CheckState(DateTime(2026, 3, 3)), DurationInfo::OpenState::JustOpenNoReset);
  EXPECT_EQ(info.CheckState(DateTime(2026, 3, 5)), DurationInfo::OpenState::Close);
  EXPECT_EQ(next(10, OFF), OFF) << "it rests from the day on which it was found closed";
  EXPECT_EQ(next(15, OFF), ON);
}

TEST_F(FamiliesTest, ACountdownEndsOnce) {
  struct Countdown : BasicActivityManager {
    int closed = 0;
    void OnActivityClose() override { ++closed; }
  } countdown;
  countdown.OnActivityOpen("20200101");
  // The ticks go on long after the closing, so a count of 1 shows that later ones don't close it
  // again, and the text stays at zero.
  for (int i = 0; i < 200; ++i) countdown.Tick();
  EXPECT_EQ(countdown.RemainTimeUIString(), "00:00");
  EXPECT_EQ(countdown.closed, 1);
}

}  // namespace

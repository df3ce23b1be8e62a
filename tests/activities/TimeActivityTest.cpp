// The timetable of events, with one that only writes down what is asked of it.
#include <gmock/gmock.h>

#include <set>

#include "activities/Activities.h"
#include "activities/CollectingEvent.h"
#include "activities/TimeActivityControllerManager.h"
#include "activities/TimetableCheck.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "core/utils/Screen.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "support/Player.h"
#include "support/ProbeState.h"
#include "support/Server.h"

namespace {

using activities::ActivityState;
using activities::TimeActivityControllerManager;
using app::ENState;
using core::DateTime;

// Drives the controller of timed events with a probe that notes what it is told and when.
// OpenTwiceAWeek fills the static tables and calls Init, Until moves the clock on, and Check lets
// the controller run, which calls the probe's hooks. Each hook adds the day and a word to heard,
// so a test compares a whole history as one string, order included. The probes are singletons and
// the tables are static, so the fixture's destructor has to put them back for the next test.
struct ProbeEvent : activities::CollectingEvent<activities::BaseTimeActivityManager>,
                    core::SingletonBase<ProbeEvent> {
  ProbeEvent() : CollectingEvent({.ActivityID = 901, .ActivityName = "Probe", .HotfixGroups = {"probe"}}) {}
  std::string GetEventTimeIds() const override { return rows; }
  void OnOpen() override { Write("open"); }
  void OnReady() override { Write("ready"); }
  void OnWaitSettle() override { Write("wait"); }
  // The comma notes the call first and then returns whether settling is done. With showsPrize set
  // it returns false, and the event stays in SETTLE until End is called.
  bool OnSettle() override { return Write("settle"), !showsPrize; }
  void OnLevelEnds(activities::LevelEnd end) override { Write(IsLost(end) ? "lost" : "won"); }
  void OnClose() override { Write("close"); }
  void OnCollected(int count) override { collected += count; }
  bool IsValidForHardLevel() const override { return false; }
  void Write(const char* what) {
    // The day is that of the month in the game's own time, so a call on 10 March adds "10 open, ".
    heard += engine::Format("{} {}, ", player::User::Instance().AppTime.Get().Day(), what);
  }
  // Empties the notes as it hands them over, so the next comparison sees only what came since.
  std::string TakeHeard() { return std::exchange(heard, ""); }
  using BaseTimeActivityManager::End;
  std::string rows, heard;  // without rows, nothing of it happens
  bool showsPrize = false;
  int collected = 0;
};

// One without times, before all others.
struct ProbeFailure : activities::IActivity, core::SingletonBase<ProbeFailure> {
  void OnLevelEnds(activities::LevelEnd) override {
    // The flag falls before the throw, so one setting causes one failure, and a cleared flag
    // proves that the call arrived.
    if (std::exchange(isDue, false)) throw std::runtime_error("the event is broken");
  }
  int LevelOrder() const override { return -1; }
  bool isDue = false;
};

const core::Registration<activities::ActivityList> s_activities([](activities::ActivityList& list) {
  list.Add<ProbeEvent>();
  list.Add<ProbeFailure>();
});

// The first download never answers.
struct Supply : assets::ContentSupply {
  int asked = 0;
  // Other groups are there from the start; "probe" is ready once it has been asked for twice.
  bool IsGroupReady(std::string_view group) override { return group != "probe" || asked > 1; }
  engine::Task<bool> DownloadGroup(std::string, assets::DownloadPriority, bool) override {
    // The first request counts itself and then waits on a condition that stays false, so only a
    // second request can bring the content.
    if (++asked == 1) co_await engine::Until([] { return false; });
    co_return true;
  }
  void DeleteGroup(std::string_view group) override { deleted.emplace(group); }
  std::set<std::string> deleted;
};

struct TimeActivityTest : tests::Player {
  ProbeEvent& probe = ProbeEvent::Instance();
  TimeActivityControllerManager& controller = TimeActivityControllerManager::Instance();
  std::string states;

  TimeActivityTest() {
    for (ENState state : {ENState::enMain, ENState::enGamePlay}) tests::ProbeState::Put(state, states);
    GoTo(ENState::enMain);
    // Level 20 is above the OpenLevel of 10 in both rows, so the player's level does not keep the
    // event shut.
    user().MaxLevel = 20;
  }
  ~TimeActivityTest() override {
    probe.rows = probe.heard = "";
    probe.showsPrize = false;
    app::AppStateManager::Instance().Clear();
    config::GameTable::TimeActivityControllerTableAsset = {};
    config::GameTable::TimeActivityOpenConfigTableAsset = {};
  }
  static void GoTo(ENState state) { app::AppStateManager::Instance().SwitchState(state); }
  // 901 from Mondays 00:00 for two days; 902 from Thursdays for three.
  void OpenTwiceAWeek() {
    activities::TimeActivityControllerTable rows;
    activities::TimeActivityOpenConfigTable times;
    rows.Add({.ID = 901, .ActivityID = 901, .TimeID = 1, .OpenLevel = 10});
    rows.Add({.ID = 902, .ActivityID = 901, .TimeID = 2, .OpenLevel = 10});
    // 2880 minutes are two days, so this row ends on Wednesday at 00:00. The next one, with 4320,
    // runs from Thursday to Sunday at 00:00. That leaves all of Wednesday and all of Sunday
    // without the event, and several tests step into these gaps.
    times.Add({.ID = 1, .Anchor = "2024-01-01", .OpenType = 2, .Duration = 2880});
    times.Add({.ID = 2, .Anchor = "2024-01-04", .OpenType = 2, .Duration = 4320});
    config::GameTable::TimeActivityControllerTableAsset = std::move(rows);
    config::GameTable::TimeActivityOpenConfigTableAsset = std::move(times);
    probe.rows = "901,902";
    // Init comes after the tables and the probe's rows are in place. A test that swaps a table
    // calls it again.
    controller.Init();
  }
  // Runs the fixed updates of one second without setting the clock itself. Both ends count: a step
  // of 0.25 would give five calls, at 0, 0.25, 0.5, 0.75 and 1.
  void Check() {
    for (float passed = 0; passed <= 1; passed += core::Utils::GetFixedUnscaledDeltaTime()) {
      controller.OnFixedUpdate();
    }
  }
  void Until(const DateTime& end) {  // ten minutes a second
    while (user().AppTime < end) {
      // The minimum keeps the last step from passing the end. If the end already lies behind, the
      // loop does nothing and not even one Check is made.
      user().AppTime = std::min(user().AppTime.Get().AddSeconds(600), end);
      Check();
    }
  }
};

TEST_F(TimeActivityTest, AnEventOpensOnceInEachOfItsZones) {
  OpenTwiceAWeek();
  Until(DateTime(2026, 3, 18, 12));  // from Tuesday the 10th, noon
  // The 10th is a Tuesday, so the first run is joined halfway and ends as Wednesday begins.
  // Thursday's run ends on Sunday the 15th, and Monday's on the 18th.
  EXPECT_EQ(probe.TakeHeard(),
            "10 open, 10 ready, 11 settle, 11 close, 12 open, 12 ready, 15 settle, 15 close, "
            "16 open, 16 ready, 18 settle, 18 close, ");
  user().AppTime = DateTime(2026, 3, 17, 12);  // the server has turned the clock back
  Check();
  EXPECT_EQ(probe.heard, "") << "it has run on that day already";
}

TEST_F(TimeActivityTest, APhoneWhoseDateIsAheadEndsNothing) {
  OpenTwiceAWeek();
  Check();
  const tests::SilentServer server;
  // Acts as a start of the game on a phone with that date: the time counts as unknown, is taken
  // anew and the controller is set up again. The stopped clock lasts only until the lambda
  // returns.
  const auto startOn = [this](int day) {
    const core::StoppedClock date{DateTime(2026, 3, day, 12, 0, 0, core::DateTimeKind::Utc)};
    user().AppTimeIsValid = false;
    user().UpdateAppTime();
    controller.Init();
    Check();
  };
  startOn(20);
  EXPECT_EQ(probe.State(), ActivityState::ON);
  user().FixAppTime(DateTime(2026, 3, 10, 13));
  Check();
  // The start on the 20th brings another "ready" but neither "settle" nor a new "open", so the run
  // of the 10th was kept although the phone's date was far past its end.
  EXPECT_EQ(probe.TakeHeard(), "10 open, 10 ready, 20 ready, ");

  // Who is never online sees it end, too.
  for (int day : {16, 16, 17, 17}) startOn(day);
  EXPECT_EQ(probe.State(), ActivityState::ON);
  startOn(18);
  EXPECT_NE(probe.State(), ActivityState::ON);
}

TEST_F(TimeActivityTest, OneWhoseRowsAreGoneEndsOnceTheTimeIsKnown) {
  OpenTwiceAWeek();
  Check();
  const tests::SilentServer server;
  user().UpdateAppTime();
  config::GameTable::TimeActivityControllerTableAsset = {};
  controller.Init();
  Check();
  // Without rows the event would be over, but it stays on as long as the time is not confirmed.
  // FixAppTime then lets the next Check settle it.
  EXPECT_EQ(probe.State(), ActivityState::ON);
  user().FixAppTime(DateTime(2026, 3, 10, 13));
  Check();
  EXPECT_EQ(probe.TakeHeard(), "10 open, 10 ready, 10 settle, ") << "it invites nobody after its end";
}

TEST_F(TimeActivityTest, OneThatEndedInALevelSettlesAlsoWhenAnUpdateHasRemovedItsRows) {
  OpenTwiceAWeek();
  Check();
  GoTo(ENState::enGamePlay);
  Until(DateTime(2026, 3, 11, 1));
  config::GameTable::TimeActivityControllerTableAsset = {};
  controller.Init();
  GoTo(ENState::enMain);
  Check();
  // Settling and closing take a pass each: in the test before, a single Check after the end got no
  // further than "settle".
  Check();
  EXPECT_EQ(probe.TakeHeard(), "10 open, 10 ready, 11 wait, 11 ready, 11 settle, 11 close, ");
  OpenTwiceAWeek();
  Until(DateTime(2026, 3, 12, 1));
  EXPECT_EQ(probe.TakeHeard(), "12 open, 12 ready, ");
}

TEST_F(TimeActivityTest, WhatAWonLevelBringsIsMultipliedAndFliesIntoTheIcon) {
  OpenTwiceAWeek();
  Check();
  auto& buffs = boosters::BuffSystemManager::Instance();
  buffs.AddRepayBuff(60);
  buffs.OnEntryLevel();
  // SyncRealData hands the amount to OnCollected at once, while CurrentCollectNum keeps it as
  // still on its way to the icon. SyncTempData then takes it off that number and gives the player
  // nothing more.
  probe.SyncRealData();
  EXPECT_EQ(probe.collected, 2) << "it is the player's at once";
  EXPECT_EQ(probe.CurrentCollectNum(), 2);
  probe.SyncTempData();
  EXPECT_EQ(probe.CurrentCollectNum(), 0) << "it has landed";

  // Wednesday noon lies in the gap between the two rows, so what is brought now must not reach
  // OnCollected.
  Until(DateTime(2026, 3, 11, 12));
  probe.SyncRealData();
  EXPECT_EQ(probe.collected, 2) << "the event is over";
}

TEST_F(TimeActivityTest, AFailingEventKeepsNoOtherFromHearingHowALevelEnds) {
  user().AppTime = DateTime(2026, 3, 10);
  ProbeFailure::Instance().isDue = true;
  // The failing probe has order -1 and is called first. That the other one still notes "lost"
  // shows that the exception stopped neither the loop nor the caller. No rows are needed for this
  // call.
  controller.OnLevelEnds(activities::LevelEnd::GivenUp);
  EXPECT_FALSE(ProbeFailure::Instance().isDue);
  EXPECT_EQ(probe.TakeHeard(), "10 lost, ");
}

TEST_F(TimeActivityTest, NothingOfItIsSettledInALevel) {
  OpenTwiceAWeek();
  Check();
  GoTo(ENState::enGamePlay);
  Until(DateTime(2026, 3, 11, 1));
  EXPECT_EQ(probe.State(), ActivityState::WAIT_SETTLE);
  EXPECT_TRUE(probe.IsOpen());
  EXPECT_EQ(probe.RemainTimeUIString(), "00:00");

  // Set before the return to the main state, because OnSettle reads it there and must answer that
  // it isn't done.
  probe.showsPrize = true;
  GoTo(ENState::enMain);
  // This goes an hour into Thursday's run, which could open by now. The unfinished prize holds it
  // back, and "settle" is noted once in all that time.
  Until(DateTime(2026, 3, 12, 1));
  EXPECT_EQ(probe.State(), ActivityState::SETTLE) << "the next run waits for the prize";
  probe.End();
  Check();
  Check();
  EXPECT_EQ(probe.heard, "10 open, 10 ready, 11 wait, 11 settle, 12 close, 12 open, 12 ready, ");
}

TEST_F(TimeActivityTest, WhatACloseOfTheGameCutOffGoesOn) {
  OpenTwiceAWeek();
  Check();
  Restart();
  controller.Init();
  // After a restart the run is ready again but not opened again.
  EXPECT_EQ(probe.TakeHeard(), "10 open, 10 ready, 10 ready, ");

  probe.showsPrize = true;
  Until(DateTime(2026, 3, 11, 1));
  Restart();
  controller.Init();
  // A prize that was not finished before the restart is settled a second time, so OnSettle has to
  // bear being called again for the same run.
  EXPECT_EQ(probe.TakeHeard(), "11 settle, 11 settle, ");
}

TEST_F(TimeActivityTest, OneThatIsWonEndsForTheRestOfItsTime) {
  OpenTwiceAWeek();
  Check();
  // End is called in the middle of Tuesday, with the row still running until Wednesday. The run
  // must close without "settle" and not open again before Thursday's row.
  probe.End();
  EXPECT_FALSE(probe.IsOpen());
  Until(DateTime(2026, 3, 12, 1));
  EXPECT_EQ(probe.heard, "10 open, 10 ready, 10 close, 12 open, 12 ready, ");
}

TEST_F(TimeActivityTest, AnEventWaitsForItsContent) {
  assets::AssetManager::SetSupply(std::make_unique<Supply>());
  OpenTwiceAWeek();
  Check();
  EXPECT_FALSE(probe.IsOpen());
  EXPECT_EQ(probe.TakeHeard(), "10 open, ");
  // Each Check is worth a second of updates, so the controller gets two minutes in which to give
  // up waiting for the first request and ask again.
  for (int second = 0; second < 120; ++second) Check();
  EXPECT_TRUE(probe.IsOpen()) << "it was asked for once more";
  EXPECT_EQ(probe.heard, "10 ready, ");
  assets::AssetManager::SetSupply(nullptr);
}

TEST_F(TimeActivityTest, OnAFullPhoneTheContentOfClosedEventsMakesWay) {
  OpenTwiceAWeek();
  // The manager owns the supply, and this pointer only looks into it. It must not be used after
  // SetSupply(nullptr).
  const auto supply = new Supply;
  assets::AssetManager::SetSupply(std::unique_ptr<assets::ContentSupply>(supply));
  controller.MakeRoom();
  EXPECT_FALSE(supply->deleted.contains("probe")) << "it may open any moment";
  user().AppTime = DateTime(2026, 3, 11, 12);
  controller.MakeRoom();
  EXPECT_TRUE(supply->deleted.contains("probe"));
  assets::AssetManager::SetSupply(nullptr);
}

TEST_F(TimeActivityTest, RowsOfOneEventMayTouchButNotOverlap) {
  OpenTwiceAWeek();
  EXPECT_THAT(activities::FindTimetableMistakes(), testing::IsEmpty());
  activities::TimeActivityControllerTable rows;
  // The ids 901 to 904 point to the times 1 to 4. Time 4 is not in the table yet, which is the one
  // mistake expected first.
  for (int id : {901, 902, 903, 904}) rows.Add({.ID = id, .ActivityID = 901, .TimeID = id - 900});
  config::GameTable::TimeActivityControllerTableAsset = std::move(rows);
  // From Sundays 00:00 for a day, just after the second row; and an hour each day.
  config::GameTable::TimeActivityOpenConfigTableAsset.Add(
      {.ID = 3, .Anchor = "2024-01-07", .OpenType = 2, .Duration = 1440});
  EXPECT_THAT(activities::FindTimetableMistakes(),
              testing::ElementsAre(testing::HasSubstr("904 has no time")));
  config::GameTable::TimeActivityOpenConfigTableAsset.Add(
      {.ID = 4, .Anchor = "2024-01-03 10:00", .OpenType = 1, .Duration = 60, .Interval = 1380});
  // 60 minutes open and 1380 shut make a day, so this row opens at 10:00 daily. It cuts into each
  // of the other three, which gives three mistakes.
  EXPECT_EQ(activities::FindTimetableMistakes().size(), 3u);
}

struct ZoneCase {
  const char* what;
  activities::TimeActivityControlInfo info;
  DateTime time;
  int loop;  // -1: no zone
};

TEST_F(TimeActivityTest, ZonesOfEachKind) {
  using enum activities::TimeActivityOpenType;
  const DateTime anchor(2024, 1, 31, 10);
  const activities::TimeActivityControlInfo day{
      .AnchorTime = anchor, .OpenType = enNormalDay, .Duration = 60, .Interval = 1380};
  auto month = day, year = day, still = day;
  month.OpenType = enNormalMonth, month.OpenDay = 31, month.Duration = 2880;
  // The copy keeps the 60 minutes but starts at midnight, so half past midnight on a leap day lies
  // inside.
  year.OpenType = enNormalYear, year.AnchorTime = DateTime(2024, 2, 29);
  // A cycle of no length has no number of rounds to count, so it must give no zone.
  still.Duration = still.Interval = 0;
  // Both ends of a zone are outside it: the anchor itself gives -1 and one second later gives 1.
  // Loops count from 1 and include those that cannot happen: March is the third month after a
  // January start although February has no 31st, and 2028 is the fifth year from 2024.
  const ZoneCase cases[] = {
      {"as it begins", day, anchor, -1},
      {"a second later", day, anchor.AddSeconds(1), 1},
      {"at its end", day, anchor.AddSeconds(3600), -1},
      {"the next day", day, anchor.AddSeconds(86400 + 1800), 2},
      {"before it all", day, anchor.AddSeconds(-1800), -1},
      {"a loop without length", still, anchor.AddSeconds(10), -1},
      {"the last of March", month, DateTime(2024, 3, 31, 11), 3},
      {"April has no 31st", month, DateTime(2024, 4, 30, 11), -1},
      {"nor does it begin on the first of May", month, DateTime(2024, 5, 1, 11), -1},
      {"a leap day", year, DateTime(2028, 2, 29, 0, 30), 5},
      {"a year without one", year, DateTime(2026, 3, 1, 0, 30), -1},
  };
  for (const ZoneCase& one : cases) {
    const auto* control = activities::GetActivityStateControl(one.info.OpenType);
    EXPECT_EQ(control->GetControlZone(one.time, one.info).LoopNum, one.loop) << one.what;
  }
}

}  // namespace

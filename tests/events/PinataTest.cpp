// The piñata, from its first page to its last prize.
#include "events/pinata/PinataManager.h"

#include "activities/LeavesWithItsEvent.h"
#include "config/GameTable.h"
#include "engine/base/Log.h"
#include "events/pinata/PinataWindows.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Plays a streak event by reporting level results straight to the manager and then working its
// windows with clicks and waits. The usual path is LeaveFirstPage, Win, a change to enMain where
// the prize window comes up, and BreakAndTake. Manager and data are singletons, so the tests read
// stage and streak from data, and one sets the stage there to skip ahead. Time is moved through
// user().AppTime, mostly followed by Check.
struct PinataTest : tests::TimedEvents {
  PinataManager& pinata = PinataManager::Instance();
  PinataData& data = PinataData::Instance();

  PinataTest() : TimedEvents({"PinataTable"}) {
    user().MaxLevel = 11;
    Begin();  // on a Tuesday
  }
  static void LeaveFirstPage() {
    Wait(1);
    Click("ContinueBtn");
    Wait(1);
  }
  // Sets the state to enGamePlay and leaves it there: a test that expects the prize window has to
  // leave the level first, through enMain or a new start.
  void Win(int levels) {
    GoTo(ENState::enGamePlay);
    for (int i = 0; i < levels; ++i) pinata.OnLevelEnds(LevelEnd::Won);
  }
  static void BreakAndTake() {
    for (int hit = 0; hit < 3; ++hit) {
      Wait(0.6f);
      Click("tapBtn");
    }
    Wait(1.5f);
    Click("NormalBtn");
    Wait(3);
  }
};

TEST_F(PinataTest, BreaksAfterThreeWinsInARow) {
  ASSERT_TRUE(UICtrlPinataMain::UICtrl()) << "its page opens by itself the first time";
  EXPECT_EQ(TextOf("ProgressText"), "0/3");
  EXPECT_EQ(TextOf("DescText"), "Win 3 in a row to break the piñata!");
  LeaveFirstPage();

  Win(2);
  // Two wins and a loss leave 0, so three more wins are needed, not one.
  pinata.OnLevelEnds(LevelEnd::Failed);
  EXPECT_EQ(pinata.Progress().cur, 0);
  Win(3);
  const int coins = user().Gems;
  GoTo(ENState::enMain);
  Wait(1);
  BreakAndTake();
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(data.stage, 1);
  ASSERT_TRUE(UICtrlPinataMain::UICtrl()) << "the next stage";
  EXPECT_EQ(TextOf("ProgressText"), "0/5");
}

TEST_F(PinataTest, APrizeOutlivesALostLevelAndAClosedGame) {
  LeaveFirstPage();
  Win(3);
  // At 3 of 3 the prize is already won, so this loss takes nothing away, unlike the one after two
  // wins above.
  pinata.OnLevelEnds(LevelEnd::Failed);
  StartAnew();
  EXPECT_TRUE(UICtrlPinataReward::UICtrl());
}

TEST_F(PinataTest, ItsTimeRunsOutInALevel) {
  LeaveFirstPage();
  Win(3);
  user().AppTime = DateTime(2026, 3, 11, 1);
  Check();
  EXPECT_EQ(pinata.State(), ActivityState::WAIT_SETTLE);
  EXPECT_FALSE(UICtrlPinataReward::UICtrl()) << "nothing disturbs the level";

  GoTo(ENState::enMain);
  Check();
  EXPECT_EQ(pinata.State(), ActivityState::SETTLE);
  BreakAndTake();
  Check();
  EXPECT_EQ(pinata.State(), ActivityState::OFF);
  EXPECT_FALSE(UICtrlPinataMain::UICtrl());
  EXPECT_EQ(data.stage, 0) << "the next run begins anew";
}

TEST_F(PinataTest, OfflineItAsksForNoMoreWinsOnceItsTimeIsUp) {
  LeaveFirstPage();
  const DateTime now = user().AppTime;
  // The flag goes first: on a valid clock the same date moves the event out of ON, as the test
  // before shows.
  user().AppTimeIsValid = false;
  user().AppTime = DateTime(2026, 3, 11, 1);
  Check();
  ASSERT_EQ(pinata.State(), ActivityState::ON) << "nobody can be certain";
  pinata.OpenPageOnTap();
  Wait(1);
  EXPECT_EQ(TextOf("ClockRootTransform"), "Finished");
  EXPECT_EQ(TextOf("DescText"), config::GameTable::GetStr(activities::kIsOverText));
  user().FixAppTime(now);  // the phone's date was wrong
  Wait(1);
  EXPECT_NE(TextOf("ClockRootTransform"), "Finished");
  EXPECT_NE(TextOf("DescText"), config::GameTable::GetStr(activities::kIsOverText));
}

TEST_F(PinataTest, TheLastPrizeEndsIt) {
  LeaveFirstPage();
  // Stages count from 0, so this is the third one, reached without winning the two before it.
  data.stage = 2;
  Win(8);
  GoTo(ENState::enMain);
  Wait(1);
  BreakAndTake();
  EXPECT_EQ(pinata.State(), ActivityState::OFF);
  Check();
  EXPECT_EQ(pinata.State(), ActivityState::OFF) << "for the rest of its time";
}

TEST_F(PinataTest, AMissingPrizeOpensNoEmptyWindow) {
  LeaveFirstPage();
  PinataTable table;
  // One win is enough for this row, and its reward id leads to no reward.
  table.Add({.id = 1, .streak_level = 1, .chest_level = 1, .click_count = 3, .reward_id = 4711});
  config::GameTable::PinataTableAsset = std::move(table);
  engine::LogCapture log;
  Win(1);
  GoTo(ENState::enMain);
  Wait(1);
  EXPECT_FALSE(UICtrlPinataReward::UICtrl());
  EXPECT_TRUE(log.Has("reward is null"));
  EXPECT_EQ(data.streakCount, 1) << "it can still be claimed";
}

}  // namespace

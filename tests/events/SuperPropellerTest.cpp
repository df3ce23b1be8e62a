// Super kites: earned in three hours, frozen by a lost level, earned again.
#include "events/superpropeller/ActivitySuperPropellerMgr.h"

#include "events/superpropeller/SuperPropellerWindows.h"
#include "level/LevelManager.h"
#include "support/MissingPictures.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using core::DateTime;

// Plays levels through the manager and asks, around losses, clock changes and missing pictures,
// whether the next level begins with the kites. The fixture prepares a player on a Friday noon
// with the guide already shown, and Earn() takes him through both windows to the reward. Manager
// and data are singletons, so what one step leaves behind is what the next one starts from.
struct SuperPropellerTest : tests::TimedEvents {
  ActivitySuperPropellerMgr& kites = ActivitySuperPropellerMgr::Instance();
  ActivitySuperPropellerData& data = ActivitySuperPropellerData::Instance();

  SuperPropellerTest() {
    user().MaxLevel = 40;
    user().AppTime = DateTime(2026, 3, 13, 12);  // a Friday
    Begin();
    data.isGuideShowed = true;
  }
  void Win(int levels) { WinAndGoHome(kites, levels); }
  // More than a question: it tells the manager that a level begins, and reads the flag from
  // LevelManager only after that.
  bool IsNextLevelSuper() {
    kites.OnLevelBegins();
    return level::LevelManager::Instance().SuperCardBuff.SuperPropeller;
  }
  void Earn() {
    // Eight wins bring the main window and five more the reward, thirteen in all, which is why
    // other tests call Win(13).
    Win(8);
    ASSERT_TRUE(UICtrlSuperPropellerMain::UICtrl());
    Click("ContinueBtn");
    Wait(1);
    Win(5);
    ASSERT_TRUE(UICtrlSuperPropellerReward::UICtrl());
    Click("CloseBtn");
    Wait(1);
  }
};

TEST_F(SuperPropellerTest, ALostLevelFreezesThemUntilTheyAreEarnedAgain) {
  EXPECT_FALSE(IsNextLevelSuper());
  Earn();
  ASSERT_TRUE(IsNextLevelSuper());
  kites.OnLevelEnds(LevelEnd::Won);
  EXPECT_EQ(kites.GetSuperPropellerState(), "1");

  EXPECT_TRUE(IsNextLevelSuper());
  kites.OnLevelEnds(LevelEnd::Failed);
  kites.OnLevelEnds(LevelEnd::Failed);  // the way out of the level tells it again
  EXPECT_EQ(data.total_freeze_count, 1);
  EXPECT_EQ(kites.GetProgress(), 0);
  EXPECT_FALSE(IsNextLevelSuper());
  kites.OnLevelEnds(LevelEnd::Failed);
  // Four wins aren't enough and the fifth thaws them, so the way back is five wins and not
  // thirteen.
  Win(4);
  EXPECT_FALSE(IsNextLevelSuper());
  Win(1);
  EXPECT_TRUE(IsNextLevelSuper());
  EXPECT_EQ(data.activate_type, "unfreeze");
}

TEST_F(SuperPropellerTest, AStuckBoardDoesntFreezeThem) {
  Earn();
  ASSERT_TRUE(IsNextLevelSuper());
  kites.OnLevelEnds(LevelEnd::Stuck);
  ASSERT_TRUE(IsNextLevelSuper()) << "the same try, with a new board";
  kites.OnLevelEnds(LevelEnd::Failed);
  EXPECT_FALSE(IsNextLevelSuper());
}

TEST_F(SuperPropellerTest, TheirHoursBeginOnceTheirPicturesAreThere) {
  const auto comeLate = [this](int hours) {
    tests::MissingPictures pictures{{"superpropelleractivity"}};
    Win(13);
    EXPECT_FALSE(IsNextLevelSuper());
    // Five hours would use up all three if they ran from the thirteenth win, yet the full 3 * 3600
    // seconds must be left at the end.
    user().AppTime = user().AppTime.Get().AddSeconds(hours * 3600.0);
    for (int second = 0; second < 3; ++second) Check();
    pictures.canCome = true;
    kites.IsOpen();  // whoever asks begins the download anew
    for (int second = 0; second < 3; ++second) Check();
    EXPECT_TRUE(IsNextLevelSuper());
    EXPECT_NEAR(kites.GetBuffRemainTime(), 3 * 3600, 10);
  };
  comeLate(5);
  user().AppTime = DateTime(2026, 3, 20, 12);  // the next weekend
  for (int second = 0; second < 5; ++second) Check();
  ASSERT_EQ(data.dailyPassedLevel, 0);
  comeLate(3 * 24);  // which is over by then
}

TEST_F(SuperPropellerTest, HoursThatRunGoOnWithOlderPictures) {
  Earn();
  tests::MissingPictures pictures{{"superpropelleractivity"}};
  EXPECT_FALSE(IsNextLevelSuper()) << "another phone has none";
  pictures.hasOlder = true;
  EXPECT_TRUE(IsNextLevelSuper());
}

TEST_F(SuperPropellerTest, TheyEndAfterThreeHoursAlsoWhenTheWeekendIsOver) {
  // Three hours from Sunday 23:00 end on Monday at 02:00, so 01:00 is still inside and 02:01 is
  // not.
  user().AppTime = DateTime(2026, 3, 15, 23);
  Check();
  Earn();
  user().AppTime = DateTime(2026, 3, 16, 1);
  Check(), Check();
  EXPECT_TRUE(IsNextLevelSuper());
  user().AppTime = DateTime(2026, 3, 16, 2, 1);
  Check(), Check();
  EXPECT_FALSE(IsNextLevelSuper());
  EXPECT_EQ(kites.State(), ActivityState::OFF);
}

TEST_F(SuperPropellerTest, OnceTheirTimeIsOverWinsDontCountAnyMore) {
  Earn();
  user().AppTime = DateTime(2026, 3, 13, 15, 1);
  Check();
  EXPECT_FALSE(kites.IsActivityIconShow());
  Win(13);
  EXPECT_FALSE(IsNextLevelSuper());
}

}  // namespace

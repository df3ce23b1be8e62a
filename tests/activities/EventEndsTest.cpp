// Each event ends while its page is open, with something won and with nothing. The page leaves with it, or stays for what
// the player can still spend there; then nothing waits for the next start. MATCH3_EVENT_ENDS=1 prints what each brought.
#include <cstdio>
#include <cstdlib>

#include "activities/Activities.h"
#include "activities/CollectingEvent.h"
#include "activities/race/RaceHost.h"
#include "activities/TimeActivityControllerManager.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "core/EventDispatcher.h"
#include "events/pinata/PinataManager.h"
#include "events/waterrace/WaterRaceWindows.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "support/OfflinePhone.h"
#include "support/OverHome.h"
#include "support/WholeGame.h"

namespace {

using activities::ActivityManagerBase;
using activities::ActivityState;
using activities::TimeActivityControllerManager;
using player::User;
using tests::LeaveAllWindows;
using tests::Windows;

// OnlyPagesOf is static and outlives the test. The destructor empties it, or the next test would
// still show the pages of one event only.
struct EventAtHomeTest : tests::WholeGame {
  EventAtHomeTest() : WholeGame(true, 200) { LeaveAllWindows(); }
  ~EventAtHomeTest() override { TimeActivityControllerManager::OnlyPagesOf = {}; }

  // Sets the date forward. Zero or less changes nothing, so the date can't go back by it.
  static void Pass(double seconds) {
    if (seconds > 0) User::Instance().FixAppTime(User::Instance().AppTime.Get().AddSeconds(seconds));
  }
  // Jumps to a minute after the event's next opening and gives home three seconds to notice. A
  // negative number means that no opening is to come. An event that is open already just gets a
  // minute older.
  static bool Opens(ActivityManagerBase& event) {
    if (event.GetSecondsToNextOpen() < 0) return false;
    Pass(event.GetSecondsToNextOpen() + 60);
    Windows::Wait(3);
    return event.IsRunning();
  }
  static int Coins() {
    // Settles the rewards that were put off, so that the coins include them.
    rewards::DelayRewardManager::Instance().CheckSettle();
    return User::Instance().Gems;
  }
  static void LeaveCard() {
    for (const auto& window : tests::WindowsOverHome()) window->DestroyImmediately();
  }
  // Each name has a space before it, the first one too. The test below compares against such a
  // text.
  static std::string OverHome() {
    std::string names;
    for (const auto& window : tests::WindowsOverHome()) names += " " + window->ClassName();
    return names;
  }
  static void WinLevels(ActivityManagerBase& event, int levels) {
    for (int i = 0; i < levels; ++i) {
      event.OnLevelEnds(activities::LevelEnd::Won);
      // An event that collects keeps real and shown numbers, which are brought into line after
      // each win.
      if (auto* collecting = dynamic_cast<home::ICollectIconManager*>(&event))
        collecting->SyncRealData(), collecting->SyncTempData();
    }
  }
};

// The records of his other phone arrive while a prize waits at home.
TEST_F(EventAtHomeTest, ItsPrizeOutlastsAnotherPhonesRecords) {
  ActivityManagerBase& event = events::PinataManager::Instance();
  TimeActivityControllerManager::OnlyPagesOf = event.Def.ActivityName;
  ASSERT_TRUE(Opens(event));
  LeaveAllWindows();
  const int before = Coins();
  WinLevels(event, 8);
  // Tells the game that records from elsewhere have been applied, while the prize of the eight
  // wins is still to be shown.
  core::EventDispatcher::Notify(level::event::OnApplyDataEnd);
  Windows::Wait(5);
  EXPECT_FALSE(tests::WindowsOverHome().empty());
  LeaveAllWindows();
  EXPECT_GT(Coins(), before);
}

// No end is certain there, and the others stand still.
TEST_F(EventAtHomeTest, WithoutAConnectionAWinAfterTheEndBringsNobodyForward) {
  // His own points in the race, or -1 if he has no row.
  const auto score = [](const activities::RaceHost& race) {
    for (const auto& row : race.Progress().rows)
      if (row.isSelf) return row.score;
    return -1;
  };
  int raced = 0;
  for (ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    TimeActivityControllerManager::OnlyPagesOf = event->Def.ActivityName;
    auto* race = dynamic_cast<activities::RaceHost*>(event);
    if (!race || !Opens(*event)) continue;
    SCOPED_TRACE(event->Def.ActivityName);
    race->Start([] {}, "icon");
    WinLevels(*event, 1);
    LeaveAllWindows();
    // A race that isn't running would keep its score anyway, and the comparison below would say
    // nothing.
    ASSERT_EQ(race->Progress().step, activities::RaceStep::Running);
    const int before = score(*race);
    {
      // He is without a connection up to the closing brace, where this object goes.
      const tests::OfflinePhone phone;
      User::Instance().AppTimeIsValid = false;
      // Set directly and not by FixAppTime: the date lies a minute past the end but remains
      // unsure.
      User::Instance().AppTime = User::Instance().AppTime.Get().AddSeconds(event->RemainTime() + 60);
      WinLevels(*event, 2);
      EXPECT_EQ(score(*race), before);
    }
    Pass(60);
    LeaveAllWindows();
    ++raced;
  }
  // Keeps the test from passing because the loop has found no race.
  EXPECT_GE(raced, 3);
}

// It has ended while the level's card lay above it.
TEST_F(EventAtHomeTest, ARacesResultDoesntOpenUnderTheCloudsOnHisWayIntoALevel) {
  auto& race = events::WaterRaceActivityManager::Instance();
  TimeActivityControllerManager::OnlyPagesOf = race.Def.ActivityName;
  ASSERT_TRUE(Opens(race));
  race.Start([] {}, "icon");
  LeaveAllWindows();
  app::LoadingManager::Instance().ShowsViewIntoLevel = true;
  Windows::Click("gameLevel_Button");
  Windows::Wait(1);
  // As many wins as the race asks for decide it while the level's card is still open, so its
  // result has to wait.
  WinLevels(race, race.Goal());
  ASSERT_EQ(race.Progress().step, activities::RaceStep::Decided);
  LeaveCard();
  app::PlayLevel(200);
  bool isSeen = false;
  // Looks again and again until home is left and remembers any sight of the result. A single look
  // at the end would miss a window that came and went.
  EXPECT_TRUE(Comes([&] {
    isSeen |= events::UICtrlWaterRaceProgress::UICtrl() != nullptr;
    return !IsAtHome();
  }));
  EXPECT_FALSE(isSeen);
  // The manager is shared by all tests, so it gets its old setting back.
  app::LoadingManager::Instance().ShowsViewIntoLevel = false;
}

struct EventEndsTest : EventAtHomeTest, testing::WithParamInterface<int> {};

// Runs once for each number of wins and takes the events one after the other: open it, win, open
// its page, let the time run out, and compare the windows before and after.
TEST_P(EventEndsTest, WithItsPageOpen) {
  const bool isPrinted = std::getenv("MATCH3_EVENT_ENDS");
  int ended = 0;
  for (ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    const std::string name = event->Def.ActivityName;
    // Set before the event opens, so that no other event's page comes in between and blurs the
    // comparison.
    TimeActivityControllerManager::OnlyPagesOf = name;
    if (!event->Def.Page.Create || !Opens(*event)) continue;
    SCOPED_TRACE(name);
    LeaveAllWindows();
    WinLevels(*event, GetParam());
    const int before = Coins();
    event->OpenPageOnTap();
    Windows::Wait(2);
    const std::string open = OverHome();
    // One second past the end, with the page still open.
    Pass(event->RemainTime() + 1);
    Windows::Wait(1);
    tests::LetClocksRunOut();
    Windows::Wait(8);
    const std::string then = OverHome();
    const int state = int(event->State());
    // A guide is done first, and the limited task is about a level.
    const bool isStale = event->State() == ActivityState::OFF && then == open &&
                         open.find("UICtrlCommonGuide") == open.npos &&
                         open != " UICtrlBreakThroughLimitedRewardOpen";
    EXPECT_FALSE(isStale) << open;
    LeaveAllWindows();
    // Read after the windows are gone, so that what they pay on leaving is in it.
    const int after = Coins();
    if (isPrinted)
      std::printf("%s: %d -> %d, state %d\n   %s\n   %s\n", name.c_str(), before, after, state, open.c_str(),
                  then.c_str());
    ++ended;
  }
  // Many events are skipped for want of a page or an opening; this makes sure that enough remain.
  EXPECT_GT(ended, 20);
}

// The tests are numbered by place, not by wins: the one that ends in /1 has eight.
INSTANTIATE_TEST_SUITE_P(AfterWins, EventEndsTest, testing::Values(0, 8));

}  // namespace

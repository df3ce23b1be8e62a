// An invitation that nobody has seen comes again, however often the game is closed before its turn.
#include "activities/TimeActivityControllerManager.h"
#include "events/braverush/BraveRushManager.h"
#include "events/breakthrough/BreakThroughActivityBase.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/flydog/FlyDogActivityManager.h"
#include "events/oneshot/OneShotManager.h"
#include "events/propellerchase/PropellerChaseMgr.h"
#include "events/racevoyage/RaceVoyageManager.h"
#include "events/waterrace/WaterRaceActivityManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "support/LandVisitor.h"
#include "support/NestPlayer.h"
#include "support/OpeningOf.h"
#include "support/Phone.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;
using core::DateTime;
using tests::OpeningOf;
using enum ui::UIPopDefinitionEnum;

struct InvitationsTest : tests::TimedEvents {
  tests::Phone phone;
  InvitationsTest()
      : TimedEvents({"GlobalConfigTable", "HeadIconChooseTable", "RobotHeadIconTable",
                     "TimeSyntaxActivityConfigTable", "PosterWaterRaceTable", "WaterRaceRankTable",
                     "RaceVoyageTable", "PosterFlyDogTable", "CakeAdventureRewardTable",
                     "BreakThroughLimitedConfigTable", "BreakThroughLimitedRewardTable"}) {
    tests::LoadNestTables();
  }
  // What home has to say only waits.
  static void StartBehindAWindow() {
    activities::TimeActivityControllerManager::Instance().Init();
    app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
    Check();
  }
  // This stands for closing the game and opening it again: what isn't saved is gone, and the queue
  // has to be filled anew.
  static void StartAnewBehindAWindow() {
    End();
    Restart();
    StartBehindAWindow();
  }
};

TEST_F(InvitationsTest, WaitAgainAfterAStartThatHasNotShownThem) {
  user().FlyDogIsPop = false;
  const struct {
    activities::ActivityManagerBase& event;
    // Most cases name only the event. The two values after it then come from the event itself,
    // which works because members are initialised in the order of their declaration. Two cases
    // give their own invitation instead.
    ui::UIPopDefinitionEnum invitation = event.Def.Page.PopId;
    DateTime day = OpeningOf(event);
  } cases[] = {
      {RaceVoyageManager::Instance()},
      {OneShotManager::Instance()},
      {PropellerChaseMgr::Instance()},
      {CakeAdventureActivityManager::Instance()},
      {ChampionsClashActivityManager::Instance(), CHAMPIONS_CLASH_START},
      {WaterRaceActivityManager::Instance()},
      {FlyDogActivityManager::Instance()},
      {BraveRushManager::Instance()},
      {DragonNestMgr::Instance(), DRAGON_NEST_START},
  };
  for (const auto& [event, invitation, day] : cases) {
    SCOPED_TRACE(event.Def.ActivityName);
    for (const char* start : {"first", "second"}) {
      // The level can be set only after the first `Init`, and the start below runs `Init` once
      // more, now with the right day and level.
      user().FixAppTime(day);
      activities::TimeActivityControllerManager::Instance().Init();  // it says from which level on
      user().MaxLevel = event.OpenLevel();
      StartBehindAWindow();
      EXPECT_TRUE(event.IsOpen()) << start;
      // The second round is the one that matters: if an invitation counted as seen once it was
      // queued, it would be missing here.
      EXPECT_TRUE(ui::AutoPopUIManager::Instance().HasPop(invitation)) << start;
      // The second round ends with a restart too, so the next event meets a game that has just
      // begun.
      End();
      Restart();
    }
  }
}

TEST_F(InvitationsTest, TheFirstGiftOfTheBalloonAndTheLandsLaterRunsAreNotForgotten) {
  FlyDogActivityManager& dog = FlyDogActivityManager::Instance();
  auto& land = exploration::FogExplorationActivityManager::Instance();
  const auto has = [](ui::UIPopDefinitionEnum page) { return ui::AutoPopUIManager::Instance().HasPop(page); };
  user().FixAppTime(OpeningOf(dog));
  user().MaxLevel = dog.OpenLevel() + 1;
  // The invitation counts as shown, so what waits after three wins is the gift.
  user().FlyDogIsPop = true;
  StartBehindAWindow();
  GoTo(app::ENState::enGamePlay);
  for (int level = 0; level < 3; ++level) dog.OnLevelEnds(LevelEnd::Won);
  // The first look is at the queue of the running game, the second at that of a new start.
  for (int start = 0; start < 2; ++start) {
    EXPECT_TRUE(has(MAIN_FLYDOG)) << start;
    StartAnewBehindAWindow();
  }

  tests::UseSmallLand();
  user().FixAppTime(OpeningOf(land));
  // The level never goes down here, whichever of the two events opens later.
  user().MaxLevel = std::max(user().MaxLevel.Get(), land.OpenLevel());
  // With the first unlocking already shown, the page that waits must be that of a later run.
  exploration::FogExplorationActivityData::Instance().PopupData->HasShownFirstUnlockPopup = true;
  StartAnewBehindAWindow();
  for (int start = 0; start < 2; ++start) {
    ASSERT_TRUE(land.IsOpen());
    EXPECT_TRUE(has(FOG_EXPLORATION_ACTIVITY_START)) << start;
    StartAnewBehindAWindow();
  }
  // Only the page being shown ends the waiting. After that a new start doesn't queue it again.
  land.OnStartPageShown();
  StartAnewBehindAWindow();
  EXPECT_FALSE(has(FOG_EXPLORATION_ACTIVITY_START));
}

}  // namespace

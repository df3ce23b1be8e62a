// Won levels bring balls, and towers that are down bring prizes.
#include "config/ContentSource.h"
#include "engine/loop/Loop.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "events/knockball/KnockBallActivityManager.h"
#include "events/knockball/ui/KnockBallWindows.h"
#include "events/knockball/ui/UICtrlKnockBallActivityMain.h"
#include "rewards/ui/RewardWindows.h"
#include "support/KnockBallField.h"
#include "support/TimedEvents.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlEarnTips.h"

namespace {

using namespace events;
using core::DateTime, core::EventDispatcher;

// Plays the event as an account lives it: each test sets fields of data, moves the player's clock,
// works the page or the cannon, and then reads balls, levels and windows. The constructor has the
// levels and reward tables in place before Begin, which starts the event on them. Tests that set
// configId to 1 find the level begun once the page is open, while the others press the start
// button. Kill and Begin let a test tell apart what was saved from what only the running page
// knew.
struct KnockBallEventTest : tests::TimedEvents {
  KnockBallActivityManager& event = KnockBallActivityManager::Instance();
  KnockBallActivityData& data = KnockBallActivityData::Instance();
  tests::KnockBallField field;  // its things and levels

  KnockBallEventTest() : TimedEvents({"KnockBallLevelRewardTable", "TimeActivityExtendTable"}) {
    // These are the levels the tests really open: the first of the group, the one after it and the
    // sixth. They are stored in their byte form, so the game reads them as it reads its own
    // content.
    for (const int id : {100001, 100002, 100006})
      engine::Content::AddBuiltIn("tables/" + KnockBallLevelCode::GetLevelName(id),
                                  field.Read(id).level.ToBytes());
    tests::LoadRewardTables();
    user().MaxLevel = 30;
    // The tests count their days from here: two days on the run can still be played, five days on
    // its time is over.
    user().AppTime = DateTime(2026, 3, 6, 12);  // a Friday
    Begin();
  }
  // The first check comes while the old run's time has passed, the others after the way home, so
  // that the old run can close and the next one open.
  void NextRun() {
    user().AppTime = user().AppTime.Get().AddSeconds(14 * 86400);
    Check();
    GoTo(app::ENState::enMain);
    Check();
    Check();
  }
  // Whatever is open is closed first, so the page is built anew from the account as the test has
  // just set it. The wait lets it come up before anything is clicked.
  void OpenPage(int guideStep = 3) {
    data.guideStep = guideStep;
    ui::GUIManager::Instance().CloseAllUI();
    UICtrlKnockBallActivityMain::OpenUI();
    Wait(1.5f);
  }
  // Needs a configId of 1, as nobody presses the start button here. The four seconds are for the
  // cart's way to the tower.
  KnockBallMapRoot* OpenField() {
    OpenPage();
    Wait(4);
    return engine::Scene::All<KnockBallMapRoot>().back();
  }
  // Ends the page as if the game had been killed, so only what was saved during play is left. The
  // steps must come before configId is set again, or the page would still go with a level to
  // write.
  void Kill() {
    data.configId = 0;  // nothing is written as the page goes
    UICtrlKnockBallActivityMain::UICtrl()->DestroyImmediately();
    Step(2);
    data.configId = 1;
  }
  // Aims at the first thing in the scene, so at least one must be standing. The wait decides
  // whether the ball is still in the air or has done its work when the test goes on.
  static void Shoot(KnockBallMapRoot& map, float wait) {
    map.Cannon()->Fire(engine::Scene::All<KnockBallItem>().front()->GetNode().Position());
    Wait(wait);
  }
  // Seconds, short enough that a shot ball hasn't come to its end yet.
  static constexpr float kFlight = 0.2f;
  // Clears the tower without using a ball. The win follows in later steps, so callers must let
  // time pass before they look for it.
  static void KnockAllDown() {
    for (auto* thing : engine::Scene::All<KnockBallItem>()) KnockBallItemConfig::DespawnItem(*thing);
  }
};

TEST_F(KnockBallEventTest, WhoIsNewMayOpenOneLevelAtOnce) {
  ASSERT_TRUE(event.IsOpen());
  EXPECT_EQ(event.BallCount(), 25);
  EXPECT_EQ(event.NextLevelId(), 100001);
  event.AddBalls(3);
  EXPECT_EQ(event.BallCount(), 28);
  // Asking for 29 of 28 is refused as a whole and takes nothing, so the next 25 leave 28 - 25 = 3.
  EXPECT_FALSE(event.TryConsumeBalls(29));
  EXPECT_TRUE(event.TryConsumeBalls(25));
  EXPECT_EQ(event.BallCount(), 3);
}

TEST_F(KnockBallEventTest, WhoHasNeverComeIsNotCalledAtItsEnd) {
  ASSERT_TRUE(event.HasSpendableBalls());
  user().AppTime = user().AppTime.Get().AddSeconds(5 * 86400);
  for (int i = 0; i < 3; ++i) Check();
  // There are balls to spend, but the account never clicked the icon, so the run ends without its
  // last page. With iconClicked set that page does come, as a later test shows.
  EXPECT_FALSE(UICtrlKnockBallActivityMain::UICtrl());
  EXPECT_EQ(event.State(), ActivityState::OFF);
}

TEST_F(KnockBallEventTest, EachRunHasItsGroupOfLevels) {
  std::vector<int> groups;
  for (int run = 0; run < 10; ++run) {
    groups.push_back(event.CurrentGroupId());
    data.guideStep = 3;
    // With no balls left there is nothing to play out, and the run can make way for the next one.
    data.ballCount = 0;
    NextRun();
  }
  // The first eight runs take the groups in turn; the ninth and tenth no longer count on but get 1
  // and 3.
  EXPECT_EQ(groups, (std::vector<int>{1, 2, 3, 4, 5, 6, 7, 8, 1, 3})) << "in the end that of the run's theme";
}

TEST_F(KnockBallEventTest, ALevelIsPaidOnceAndAnOldRunChangesNothing) {
  // The index follows the furthest level: passing the second one first sets it to 2, and the first
  // one, reported later, can't lower it.
  event.RecordLevelPassed(100002, event.LoopNum());
  EXPECT_EQ(event.PassedLevelIndex(), 2);
  event.RecordLevelPassed(100001, event.LoopNum());
  EXPECT_EQ(event.PassedLevelIndex(), 2) << "it was passed already";
  const int coins = user().Gems;
  event.RecordLevelPassed(300001, event.LoopNum() - 1);
  EXPECT_EQ(event.CurrentGroupId(), 1);
  EXPECT_GT(user().Gems, coins) << "its prize is paid all the same";
}

TEST_F(KnockBallEventTest, WhoTriesAgainGetsMoreBallsAndHarderShots) {
  std::vector<int> bonus;
  std::vector<float> force;
  for (int i = 0; i < 5; ++i) {
    // Each entry without a win counts as one more try. The first gives no bonus and each later one
    // adds 5 balls, so the fifth has 4 * 5 = 20. The force stays at 1 for two tries and only then
    // grows. The win sets the bonus back to 0.
    event.NotifyLevelEntered(100004);
    bonus.push_back(event.CurrentLevelBonusBalls());
    force.push_back(event.CurrentBallMomentumScale());
  }
  EXPECT_EQ(bonus, (std::vector<int>{0, 5, 10, 15, 20}));
  EXPECT_EQ(force, (std::vector<float>{1, 1, 1.05f, 1.1f, 1.2f}));
  event.RecordLevelPassed(100004, event.LoopNum());
  EXPECT_EQ(event.CurrentLevelBonusBalls(), 0);
}

TEST_F(KnockBallEventTest, AWinCountsBeforeItIsShown) {
  OpenPage();
  const int before = event.BallCount();
  Click("LevelMenuStartBtn");
  Wait(2);
  EXPECT_EQ(event.BallCount(), before - event.LevelOpenCost());
  KnockAllDown();
  // Two steps are enough for the win to be recorded, while the result window has only just opened.
  // Closing the game during the show therefore can't cost the level. The window then goes without
  // a click, and the page offers the next level.
  Step(2);
  EXPECT_EQ(event.PassedLevelIndex(), 1);
  ASSERT_TRUE(UICtrlKnockBallLevelResult::UICtrl());
  Wait(6);
  EXPECT_FALSE(UICtrlKnockBallLevelResult::UICtrl());
  EXPECT_EQ(TextOf("LevelMenuStageText"), "Level 2");
}

TEST_F(KnockBallEventTest, WithoutBallsThePageTellsHowToGetSome) {
  // Less than a level costs to open, so the click brings the tips and leaves the 3 balls alone.
  data.ballCount = 3;
  OpenPage();
  Click("LevelMenuStartBtn");
  Wait(1);
  EXPECT_TRUE(ui::UICtrlEarnTips::UICtrl());
  EXPECT_EQ(event.BallCount(), 3);
}

TEST_F(KnockBallEventTest, ALevelThatCantBeReadTakesNoBalls) {
  // Takes the place of the good level from the constructor. The cost may be taken only after the
  // level has been read, or the player would pay for nothing.
  engine::Content::AddBuiltIn("tables/KnockBallLevel0100001", "no level");
  OpenPage();
  const int before = event.BallCount();
  Click("LevelMenuStartBtn");
  Wait(1);
  EXPECT_EQ(event.BallCount(), before);
}

// A ball for each shot: the account and the cannon are one count, and a level that was left goes on.
TEST_F(KnockBallEventTest, WithTheirOwnBallsPlayersGoOnWhereTheyLeft) {
  // With configId set the level starts without a click and without its opening cost, so both balls
  // are there for shots.
  data.configId = 1;
  data.ballCount = 2;
  OpenPage();
  Wait(4);  // the cart goes by itself
  auto* map = engine::Scene::All<KnockBallMapRoot>().back();
  ASSERT_EQ(map->State(), KnockBallMapRoot::GameState::Playing);
  for (int i = 0; i < 3; ++i) map->Cannon()->Fire({0, 2.6f, 0});
  EXPECT_EQ(event.BallCount(), 0);
  EXPECT_EQ(data.use_number, 2) << "an empty cannon doesn't shoot";
  // The third, empty shot may have opened the tips already. They are closed so that the check
  // after the wait can only see the ones that come by themselves.
  if (ui::UICtrlEarnTips::UICtrl()) ui::UICtrlEarnTips::CloseUI();
  Wait(5);
  EXPECT_TRUE(ui::UICtrlEarnTips::UICtrl()) << "it tells by itself how to get more";
  const int left = map->RemainingItems();
  // Unlike in Kill, configId is still set, so the page writes its snapshot as it goes.
  UICtrlKnockBallActivityMain::UICtrl()->DestroyImmediately();
  Step(2);
  ASSERT_TRUE(event.HasResumeSnapshot(100001));
  const auto level = event.TryTakeResumeSnapshot(100001);
  ASSERT_TRUE(level);
  EXPECT_EQ(level->CountItems(), left);
  EXPECT_EQ(event.BallCount(), 0) << "they have hit what they could";
}

TEST_F(KnockBallEventTest, AfterAKillTowerAndBallsAreThereAsTheyLastLayStill) {
  // Long enough for the ball to land and the tower to lie still, which is when a new state to
  // return to is saved.
  constexpr float kRest = 6;
  data.configId = 1;
  // Of 5 balls the first is in the air at the kill and comes back: 5. The next one comes to rest
  // and is spent: 4. Two more in flight make 2, and the kill gives both back: 4.
  data.ballCount = 5;
  Shoot(*OpenField(), kFlight);
  Kill();
  auto* map = OpenField();
  EXPECT_EQ(event.BallCount(), 5) << "the first ball, too";
  Shoot(*map, kRest);
  const int left = map->RemainingItems();
  // The second round shows that going back to the saved state doesn't use it up or change it.
  for (int time = 0; time < 2; ++time) {
    Shoot(*map, kFlight);
    Shoot(*map, kFlight);
    EXPECT_EQ(event.BallCount(), 2);
    Kill();
    if (time == 0) {
      StartAnew();  // its icon tells it already
      EXPECT_EQ(event.BallCount(), 4);
    }
    map = OpenField();
    EXPECT_EQ(event.BallCount(), 4);
    EXPECT_EQ(map->RemainingItems(), left);
  }
  KnockAllDown();
  Step(2);
  EXPECT_FALSE(event.HasResumeSnapshot(100001)) << "it is won";
}

TEST_F(KnockBallEventTest, BallsThatFlewAsTheGameWasClosedAreThereAfterItsEnd) {
  // iconClicked lets the event's last page come for this player; the one ball is then shot and is
  // in the air at the kill.
  data.configId = data.iconClicked = data.ballCount = 1;
  Shoot(*OpenField(), kFlight);
  ASSERT_EQ(event.BallCount(), 0);
  Kill();
  End();
  // The clock moves while the game is closed, so the next start finds the event already over, with
  // a ball to give back.
  user().AppTime = user().AppTime.Get().AddSeconds(5 * 86400);
  Begin();
  for (int i = 0; i < 3; ++i) Check();
  EXPECT_EQ(event.BallCount(), 1);
  EXPECT_TRUE(Comes<UICtrlKnockBallActivityMain>());
}

// What the level has cost isn't lost with the event's time.
TEST_F(KnockBallEventTest, ALevelThatWasBegunInTimeIsPlayedToItsEnd) {
  user().AppTime = user().AppTime.Get().AddSeconds(2 * 86400);
  OpenPage();
  Click("LevelMenuStartBtn");
  Wait(2);
  ASSERT_FALSE(event.HasSpendableBalls());
  // Five days in all, when the event is over. The level being played keeps the page open through
  // the checks; once it is won and no balls are left, the next check closes it.
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 3; ++i) Check();
  ASSERT_TRUE(UICtrlKnockBallActivityMain::UICtrl());
  KnockAllDown();
  Wait(8);
  EXPECT_EQ(event.PassedLevelIndex(), 1);
  Check();
  EXPECT_FALSE(UICtrlKnockBallActivityMain::UICtrl()) << "no balls are left for the next one";
  EXPECT_EQ(event.State(), ActivityState::OFF);
}

TEST_F(KnockBallEventTest, AfterItsTimeTheLastBallMayStillHit) {
  data.configId = data.ballCount = 1;
  OpenPage();
  Wait(4);
  auto* map = engine::Scene::All<KnockBallMapRoot>().back();
  // No wait: the time runs out while the last ball flies and the count is already 0. The level
  // must stay in play until that ball has had its chance.
  Shoot(*map, 0);
  user().AppTime = user().AppTime.Get().AddSeconds(5 * 86400);
  for (int i = 0; i < 3; ++i) Check();
  EXPECT_EQ(map->State(), KnockBallMapRoot::GameState::Playing);
  Wait(20);
  Check();
  EXPECT_FALSE(UICtrlKnockBallActivityMain::UICtrl());
}

// Home may put the page off to a later visit, and its icon leads there meanwhile.
TEST_F(KnockBallEventTest, ItsLastPageDoesNotComeOnceTheBallsAreSpent) {
  data.configId = data.iconClicked = 1;
  data.ballCount = 3;
  // Holds the pop-ups back, so the last page waits in the queue instead of opening.
  EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  user().AppTime = user().AppTime.Get().AddSeconds(5 * 86400);
  for (int i = 0; i < 3; ++i) Check();
  using ui::UIPopDefinitionEnum::KNOCK_BALL_ACTIVITY_SETTLE_MAIN;
  ASSERT_TRUE(ui::AutoPopUIManager::Instance().HasPop(KNOCK_BALL_ACTIVITY_SETTLE_MAIN));
  // The balls go while the page is waiting, so whether it is still wanted must be asked again when
  // its turn comes, not only when it was queued.
  data.ballCount = 0;
  EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  Wait(3);
  EXPECT_FALSE(UICtrlKnockBallActivityMain::UICtrl());
}

TEST_F(KnockBallEventTest, TheLastLevelsChestEndsTheEvent) {
  // Five passed levels make 100006 the next one, and the last of its group.
  data.passedLevelIndex = 5;
  event.MarkIconIntroduced(1784);  // its jars
  event.MarkIconIntroduced(1785);
  OpenPage();
  Click("LevelMenuStartBtn");
  Wait(2);
  KnockAllDown();
  Wait(8);
  EXPECT_TRUE(event.IsAllLevelsPassed());
  Wait(4);
  const int coins = user().Gems;
  Click("NormalBtn");
  Wait(3);
  EXPECT_GT(user().Gems, coins) << "they fly to the counter";
  // The clock hasn't moved: it is the chest of the last level that closes the event, before its
  // time.
  EXPECT_FALSE(event.IsOpen());
  EXPECT_FALSE(UICtrlKnockBallActivityMain::UICtrl());
}

}  // namespace

// The land under clouds without a picture: energy, what opens what, tasks and chapters, and how it ends.
#include "exploration/FogExplorationActivityManager.h"

#include <random>

#include "exploration/windows/FogExplorationWindows.h"
#include "exploration/windows/UICtrlFogExplorationBuyEnergy.h"
#include "exploration/windows/UICtrlFogExplorationTaskMain.h"
#include "rewards/RewardManager.h"
#include "shop/wares/ShopManager.h"
#include "storage/Wire.h"
#include "support/Content.h"
#include "support/LandVisitor.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace {

using namespace exploration;
using app::ENState;
using Item = FogExplorationItemData;

// Brings a player at level 22 into a running event on the small land. The topics are declared
// first and so are in place before the event is asked for. Most tests then open things, move the
// clock or restart the game, and compare energy, coins and state before and after.
struct FogExplorationTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  FogExplorationActivityManager& event = FogExplorationActivityManager::Instance();
  FogExplorationActivityData& data = FogExplorationActivityData::Instance();

  FogExplorationTest() {
    tests::UseSmallLand();
    user().MaxLevel = 22;
    Begin();
  }
  // FixAppTime also makes the time count as known again, so PassSeconds(0) is enough to end a
  // spell without a known time. Check lets the event notice the new time.
  void PassSeconds(double seconds) {
    user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
    Check();
  }
  // Restarts the game, so a test must not count on anything unsaved afterwards. Asking twice also
  // shows whether a restart pays again.
  int Coins() {  // with what is parked until it lands
    StartAnew();
    return user().Gems;
  }
};

TEST_F(FogExplorationTest, EnergyGrowsWithTheClock) {
  struct Case {
    int count, away, cap, left;
    int expected, moved;  // `since` by so much
    int next;
  };
  constexpr int kNow = 10000;
  // After 400 seconds two have grown at 180 each; the start moves on by 360 and the 40 left over
  // count towards the next, due in 140. After 1000 seconds five would make 53, so it stops at 50
  // and the start moves to now. 70 is above the cap and is neither cut nor raised, and a clock
  // that went back two hours costs nothing but starts the wait anew.
  for (const Case& each : {Case{48, 1000, 50, 0, 50, 1000, 180}, Case{10, 400, 50, 0, 12, 360, 140},
                           Case{10, 100, 50, 0, 10, 0, 80}, Case{70, 5000, 50, 0, 70, 5000, 180},
                           Case{10, -7200, 50, 0, 10, -7200, 180}}) {
    const GrownEnergy grown = Grow(each.count, kNow, kNow + each.away, each.cap, 180);
    EXPECT_EQ(grown.count, each.expected) << each.away;
    EXPECT_EQ(grown.since - kNow, each.moved) << each.away;
    EXPECT_EQ(grown.secondsToNext, each.next) << each.away;
  }
}

TEST_F(FogExplorationTest, BeginsFullAndGrowsAlsoWhileAway) {
  EXPECT_EQ(event.GetCurEnergyCount(), 50);
  ASSERT_TRUE(event.TryUnlockItem(1));
  EXPECT_EQ(event.GetCurEnergyCount(), 45);
  // Two whole intervals bring 45 to 47, and the 5 seconds over bring nothing yet.
  PassSeconds(2 * 180 + 5);
  EXPECT_EQ(event.GetCurEnergyCount(), 47);
  GoTo(ENState::enGamePlay);
  // A whole day would bring 480, but growth stops at the cap of 50.
  PassSeconds(86400);
  EXPECT_EQ(event.GetCurEnergyCount(), 50);
  GoTo(ENState::enMain);
  event.SyncRealData();  // a level is won
  EXPECT_EQ(event.GetCurEnergyCount(), 55) << "what is earned goes beyond what grows";
}

TEST_F(FogExplorationTest, GrowsInTheTunnelAndCountsTheTimeAwayOnceItIsKnown) {
  event.TryUnlockItem(1);
  Check();
  user().AppTimeIsValid = false;
  // Goes in steps of 5 seconds with a check after each, as a running game does. Small steps count
  // even while the time is not known.
  const auto play = [this](int seconds) {
    for (int i = 0; i < seconds; i += 5) {
      user().AppTime = user().AppTime.Get().AddSeconds(5);
      Check();
    }
  };
  play(185);
  EXPECT_EQ(event.GetCurEnergyCount(), 46);
  // 185 seconds are one interval and 5 seconds of the next.
  EXPECT_EQ(event.EnergyRegenTimer(), 175);
  user().AppTime = user().AppTime.Get().AddSeconds(360);  // the phone's clock says so
  play(5);
  // A jump of six minutes without a known time brings nothing for now, as anyone can set a phone's
  // clock.
  EXPECT_EQ(event.GetCurEnergyCount(), 46);
  PassSeconds(0);
  // Now the jump counts after all: 5 + 360 + 5 seconds since the last one are two intervals, and
  // 46 becomes 48.
  EXPECT_EQ(event.GetCurEnergyCount(), 48) << "370 seconds since the last one";
}

TEST_F(FogExplorationTest, NothingGrowsLaterForTheTimeInWhichItWasFull) {
  user().AppTimeIsValid = false;
  // The hour passes while the energy is full and the time is not known. Once it is known, that
  // hour must not be paid out for the 5 spent after it.
  user().AppTime = user().AppTime.Get().AddSeconds(3600);
  Check();
  ASSERT_TRUE(event.TryUnlockItem(1));
  PassSeconds(0);
  EXPECT_EQ(event.GetCurEnergyCount(), 45);
}

TEST_F(FogExplorationTest, AHandAtItsIconTakesThePlaceOfTheFirstStartPage) {
  const auto isStartDue = [] {
    return ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::FOG_EXPLORATION_ACTIVITY_START);
  };
  EXPECT_TRUE(event.NeedsIconGuide());
  EXPECT_FALSE(isStartDue());
  // Trying to open the start page during the guide must not use it up: it is due as soon as the
  // guide ends.
  event.TryShowStartPopup();  // he taps there
  event.OnIconGuideEnds();
  EXPECT_TRUE(isStartDue());
  EXPECT_FALSE(event.NeedsIconGuide());
}

TEST_F(FogExplorationTest, OpensEachThingOnceAndInOrder) {
  EXPECT_FALSE(event.TryUnlockItem(2)) << "1 stands before it";
  EXPECT_FALSE(event.TryUnlockItem(5)) << "it lies under clouds";
  ASSERT_TRUE(event.TryUnlockItem(1));
  EXPECT_FALSE(event.TryUnlockItem(1));
  // Thing 2 is paid in three parts, each with its own price, and the restart after the second
  // shows that the parts already paid are kept.
  for (const int price : {3, 5, 8}) {
    EXPECT_EQ(event.PriceOf(*event.Land().Find(2)), price);
    const int before = event.GetCurEnergyCount();
    ASSERT_TRUE(event.TryUnlockItem(2));
    EXPECT_EQ(before - event.GetCurEnergyCount(), price);
    if (price == 5) StartAnew();
  }
  EXPECT_FALSE(event.IsTaskCompleted(102));
  EXPECT_FALSE(event.TryUnlockItem(9));
  ASSERT_TRUE(event.TryUnlockItem(3));
  EXPECT_TRUE(event.IsCloudAreaUnlocked(1));
  EXPECT_EQ(event.GetCurrentChapter(), 2);
  // The chapter moves on with its last task, but the one to show stays behind, as its box has not
  // been opened yet.
  EXPECT_EQ(event.ChapterToShow(), 1);

  ASSERT_TRUE(event.TryUnlockItem(7));  // and 8 with it, whose task comes two regions later
  EXPECT_EQ(data.CurMapRegionId, 3);
  EXPECT_TRUE(event.IsTaskCompleted(301));
  ASSERT_TRUE(event.TryUnlockItem(9));
  EXPECT_TRUE(event.IsAllMapTasksCompleted());
  // These are 1, 2, 3, 7, 8 and 9; thing 2 counts once although it was paid three times.
  EXPECT_EQ(data.CurMapUnlockItemId.Count(), 6);
}

TEST_F(FogExplorationTest, AnyOrderFinishesTheLandAndNothingIsLost) {
  // A fixed seed, so an order that fails comes again in the next run.
  std::mt19937 random(7);
  const auto choose = [&](size_t choices) { return random() % choices; };
  tests::LandVisitor visitor(choose);
  constexpr int kOrders = 1000, kLying = 10 + 20 + 50, kBoxes = 100 + 250;
  const int coins = user().Gems;
  for (int i = 0; i < kOrders; ++i) {
    data.BeginLand(1);
    data.EnergyCount = 50;
    // The sums must start at zero together with the 50, or the balance checked below would not
    // come out.
    data.AnalysisData->AllConsumeEnergy = data.AnalysisData->AllEarnEnergy = 0;
    // One order in 50 is also broken off by restarts, after about a third of its steps.
    const bool isKilled = i % 50 == 0;
    while (visitor.Step()) {
      if (isKilled && !event.CanForceClose() && random() % 3 == 0) StartAnew();
    }
    ASSERT_TRUE(event.CanForceClose()) << "in order " << i;
    // 5 for thing 1, 3 + 5 + 8 for the parts of thing 2 and 4 for the rest: 25 in whatever order
    // they are opened.
    ASSERT_EQ(data.AnalysisData->AllConsumeEnergy, 5 + 3 + 5 + 8 + 4);
    ASSERT_EQ(event.GetCurEnergyCount(),
              50 - data.AnalysisData->AllConsumeEnergy + data.AnalysisData->AllEarnEnergy);
  }
  // 80 coins lie on the land and 350 are in its boxes, so 1000 orders bring 430,000. Counted only
  // here, after a restart, so that nothing is still parked.
  EXPECT_EQ(Coins() - coins, kOrders * (kLying + kBoxes));
}

// Who opens things before their turn may end two chapters at once.
TEST_F(FogExplorationTest, TheBoxOfEachChapterHoldsItsOwnGifts) {
  // Finishes the whole land before any box is opened, so both boxes are waiting and must come one
  // by one, 100 first and then 250.
  tests::LandVisitor([](size_t) { return size_t(0); }).Visit();
  for (const int coins : {100, 250}) {
    const int before = user().Gems;
    UICtrlFogExplorationTaskMain::OpenUI();
    Wait(1);
    Click("CloseBtn_btn");
    Wait(8);  // it opens by itself
    Click("NormalBtn");
    Wait(4);
    EXPECT_EQ(user().Gems - before, coins);
  }
}

// Its task is ticked off later, as the turn of its region comes.
TEST_F(FogExplorationTest, AGateOpensOnceTheThingsThatItWaitsForAreOpen) {
  std::vector<Item> things = tests::ThingsOfSmallLand();
  constexpr int kThing = 8, kGate = 9, kLaterTask = 301;
  // Ids begin at 1 and places in the list at 0. Thing 8 now belongs to a task of a later region,
  // and the gate waits for that task.
  things[kThing - 1] = {.ItemId = kThing,
                        .ItemUnlockType = FogExplorationItemUnlockType::CollectEnergyItem,
                        .IntParams = {1},
                        .TaskId = kLaterTask};
  things[kGate - 1].IntParams = {kLaterTask, 0};
  FogExplorationLand::Replace(1, FogExplorationLand(things));
  EXPECT_FALSE(event.TryUnlockItem(kGate));
  ASSERT_TRUE(event.TryUnlockItem(kThing));
  // The task itself is not ticked off yet, so the gate has to look at whether the task's things
  // are open. Going by the tick alone, it would stay shut.
  EXPECT_FALSE(event.IsTaskCompleted(kLaterTask));
  EXPECT_TRUE(event.TryUnlockItem(kGate));
}

// Wherever the player is as the time runs out, what still lies there is paid once.
TEST_F(FogExplorationTest, PaysWhatIsLeftOnceWhereverItEnds) {
  enum Where { Home, Level, Land, KilledAtHome };
  for (const Where where : {Home, Level, Land, KilledAtHome}) {
    SCOPED_TRACE(where);
    const int coins = Coins();
    ASSERT_EQ(event.State(), activities::ActivityState::ON);
    if (where == Level) GoTo(ENState::enGamePlay);
    if (where == Land) GoTo(ENState::enFogExploration);
    PassSeconds(7 * 86400);
    // Leaving the land settles the event at once, which is why no last page is expected at home in
    // this one case.
    if (where == Land) event.SettleLeaveAndClose();
    GoTo(ENState::enMain);
    Check();
    Wait(2);
    EXPECT_EQ(UICtrlFogExplorationFinish::UICtrl() != nullptr, where != Land);
    // Killed with the last page open and never touched: the coins still have to come, without any
    // click.
    if (where == KilledAtHome) StartAnew();
    if (where == Home || where == Level) {
      Click("CloseBtn");
      Wait(1);
      // Closing the page only leads to a question, and the event stays open until the answer is
      // no.
      EXPECT_EQ(event.State(), activities::ActivityState::SETTLE) << "his energy could open something";
      Click("No_Btn");
    }
    Wait(3);
    Check();
    EXPECT_EQ(event.State(), activities::ActivityState::OFF);
    EXPECT_EQ(Coins() - coins, 10);
    // The second call restarts the game once more and must find the same sum, or the rest was paid
    // again.
    EXPECT_EQ(Coins() - coins, 10);
    // The next run has to begin here, as each round expects the event to be on.
    user().FixAppTime(user().AppTime.Get().AddDays(7));  // the next one
    Check();
  }
}

// Its end may wait until after another level, as home says only so much at once.
TEST_F(FogExplorationTest, WhoComesTooLateIsToldBeforeHeGoesThere) {
  GoTo(ENState::enGamePlay);
  PassSeconds(7 * 86400);
  while (!ui::BetweenLevels::IsFull()) ui::BetweenLevels::OnShown(ui::BetweenLevels::InLevel);
  GoTo(ENState::enMain);
  Check();
  Wait(2);
  // Home has already shown as much as it may between two levels, so the page has to wait.
  EXPECT_FALSE(UICtrlFogExplorationFinish::UICtrl());
  data.IsAlreadyInMap = true;
  EXPECT_TRUE(event.TryShowEndFirst()) << "also to who knows the land";
  Wait(1);
  EXPECT_TRUE(UICtrlFogExplorationFinish::UICtrl());
  // Shown on the way to the land, the page does not count as seen, so it can still come at home
  // later.
  EXPECT_FALSE(data.PopupData->HasShownEndPopup.Get()) << "he may go again if the game ends there";
  ui::BetweenLevels::OnLevelOver();
}

// Its energy may just have been bought.
TEST_F(FogExplorationTest, TheLastVisitGoesOnAfterTheGameHasEndedThere) {
  PassSeconds(7 * 86400);
  Check();
  // Two rounds, as the page must come again after a restart even though the player had already
  // chosen to go to the land.
  for (int start = 0; start < 2; ++start) {
    ASSERT_TRUE(Comes<UICtrlFogExplorationFinish>());
    Click("JumpToMapBtn_btn");
    Wait(1);
    const int energy = event.GetCurEnergyCount();
    StartAnew();
    EXPECT_EQ(event.State(), activities::ActivityState::SETTLE);
    // A restart neither ends the last visit nor takes or adds energy.
    EXPECT_EQ(event.GetCurEnergyCount(), energy);
  }
}

TEST_F(FogExplorationTest, EnergyOfTheLastVisitIsSoldForThatVisit) {
  PassSeconds(7 * 86400);
  ASSERT_EQ(event.State(), activities::ActivityState::SETTLE);
  UICtrlFogExplorationBuyEnergy::OpenUI();
  EXPECT_TRUE(IsShown("EnergyRecoverText"));
  EXPECT_EQ(TextOf("EnergyRecoverText"), "Only for this visit");
}

TEST_F(FogExplorationTest, WrongSettingsCountAsMissing) {
  // Each value is judged by itself: the cap of 80 is taken although the interval beside it is
  // negative and falls back to 180. A tier with a negative price is dropped for the usual one.
  const tests::Topics wrong(R"({"poster-9xmqsayr0": {
    "energy_config": "{\"naturalCap\": 80, \"regenIntervalSec\": -5}",
    "energy_cion_buy": "{\"buy_energy\": [{\"minTimes\": 1, \"maxTimes\": 9, \"coin\": -100, \"energy\": 50}]}",
    "difficulty_config": "{\"difficulty_config\": [1.5, -2]}"}})");
  data.FogExplorationVxData->TakeSettings();
  EXPECT_EQ(event.GetEnergyNaturalCap(), 80);
  EXPECT_EQ(event.GetEnergyRegenIntervalSec(), 180);
  EXPECT_EQ(event.GetPassLevelBaseEnergy(), 5);
  EXPECT_EQ(event.GetNextCoinBuyEnergyTier()->coin, 1000);
  // The price of 5 times 1.5 is 7.5.
  EXPECT_EQ(event.PriceOf(*event.Land().Find(1)), 8) << "7.5 goes to the even neighbour";
  data.CurChapter = 2;
  // The factor of the second chapter is -2, which doesn't count, so the plain price of 5 remains.
  EXPECT_EQ(event.PriceOf(*event.Land().Find(1)), 5);
}

TEST_F(FogExplorationTest, EachPurchaseOfADayCostsMore) {
  user().Gems = 3500;
  ASSERT_TRUE(event.TryCoinBuyEnergy());
  ASSERT_TRUE(event.TryCoinBuyEnergy());
  // The first costs 1000 and the second 2000. Each brings 50 energy, also beyond the cap, and the
  // 500 left don't pay for a third.
  EXPECT_EQ(user().Gems, 500);
  EXPECT_EQ(event.GetCurEnergyCount(), 150);
  EXPECT_FALSE(event.TryCoinBuyEnergy());
  EXPECT_EQ(event.GetTodayCoinBuyEnergyCount(), 2);
  core::EventDispatcher::Notify(player::event::OnNewDay);
  // A new day takes the price back to the first step.
  EXPECT_EQ(event.GetNextCoinBuyEnergyTier()->coin, 1000);
}

// Somebody else has to agree to the payment.
struct LateEnergyTest : FogExplorationTest, tests::Purchases {
  static constexpr int kPack = 5612;
  // Returns while the payment is still open: 2 of its 5 seconds have passed, so the callers wait 6
  // more to see it arrive. Both bases have a Wait, so the name must say which is meant.
  int Pay() {  // what is in the pack
    Answer("deferred 5");
    Buy(kPack);
    Purchases::Wait(2);
    return shop::ShopManager::Instance().LookUpById(kPack)->Contents[0].rewardNum;
  }
};

TEST_F(LateEnergyTest, IsHadAtOnceInTheLand) {
  GoTo(ENState::enFogExploration);
  // The energy is read before the purchase begins, as the two are set up from left to right.
  const int before = event.GetCurEnergyCount(), paid = Pay();
  ASSERT_GT(paid, 0);
  EXPECT_EQ(event.GetCurEnergyCount(), before);
  Purchases::Wait(6);
  EXPECT_EQ(event.GetCurEnergyCount(), before + paid);
}

TEST_F(LateEnergyTest, WaitsForTheNextRun) {
  const int paid = Pay();
  event.SettleLeaveAndClose();
  ASSERT_EQ(event.State(), activities::ActivityState::OFF);
  // The payment arrives while no run is on, so its energy has to be kept apart until the next one
  // begins.
  Purchases::Wait(6);
  StartAnew();
  PassSeconds(14 * 86400);
  ASSERT_EQ(event.State(), activities::ActivityState::ON);
  EXPECT_EQ(event.GetCurEnergyCount(), 50 + paid);
  // Handed over in full, so that a later run can't get it again.
  EXPECT_EQ(data.EnergyBetweenRuns, 0);
}

// Home says "Thank you" before it shows the page of the land's end.
TEST_F(LateEnergyTest, IsNotLostWithARunWhoseLastPageIsStillToCome) {
  const int paid = Pay();
  PassSeconds(event.RemainTime() + 1);
  // The run is over but not yet closed as the payment arrives. Its energy belongs to the next run,
  // not to this one that is about to end.
  Purchases::Wait(6);
  ASSERT_TRUE(event.IsSettling());
  GoTo(ENState::enFogExploration);
  const int before = event.GetCurEnergyCount();
  event.CreditEnergy(20);
  EXPECT_EQ(event.GetCurEnergyCount(), before + 20) << "to be spent on this last visit";
  GoTo(ENState::enMain);
  event.SettleLeaveAndClose();
  Check();
  PassSeconds(7 * 86400);
  ASSERT_EQ(event.State(), activities::ActivityState::ON);
  // Only the bought energy came along; the 20 credited for the last visit ended with it.
  EXPECT_EQ(event.GetCurEnergyCount(), 50 + paid);
}

// As another program writes it: numbers of a list in one field, and a field that nobody knows.
TEST(FogExplorationItemTest, ReadsWhatItAndOthersWrite) {
  std::vector<Item> items = tests::ThingsOfSmallLand();
  // A negative number and one too large for a single byte, as both take a longer form when
  // written.
  items[0].IntParams = {-1, 300};
  items[0].UnlockPerform.emplace().PerformType = FogItemUnlockPerformType::CameraMove;
  items[0].UnlockPerform->Params = {{.Key = "EndPos", .VecVal = {1, 2, 3}}, {.Key = "EndPos"}};
  EXPECT_EQ(ItemsFromBytes(ItemsToBytes(items)), items);
  // The second "EndPos" has no numbers and must not hide the first.
  EXPECT_EQ(items[0].UnlockPerform->GetVector("EndPos"), engine::Vec3(1, 2, 3));

  std::string item, file;
  storage::Put(item, 1, 12);
  // All numbers of the list stand in one field here, and must come out as 5 and 300.
  storage::PutBytes(item, 18, "\x05\xAC\x02");
  // The field that nobody knows has to be skipped without losing what was read before it.
  storage::Put(item, 25, 1);
  storage::PutBytes(file, 1, item);
  const std::vector<Item> read = ItemsFromBytes(file);
  ASSERT_EQ(read.size(), 1u);
  EXPECT_EQ(read[0].ItemId, 12);
  EXPECT_EQ(read[0].IntParams, (std::vector{5, 300}));
}

}  // namespace

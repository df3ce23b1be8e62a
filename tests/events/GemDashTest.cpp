// The gem dash: what the five have taken equals the pool, and the player's share is his however a round ends.
#include "activities/TimeActivityControllerManager.h"
#include "engine/ui/Canvas.h"
#include "events/gemdash/GemDashWindows.h"
#include "rewards/flight/RewardMoveManager.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using namespace events;
using activities::TimeActivityControllerManager;
using app::ENState;
using core::DateTime;
using enum GemDashRoundState;

// Plays rounds in which five lanes share a pool of gems, and checks that the player's lane, the
// first, reaches his balance once. A round goes from Playing to Completed when its pool is used up
// or its time is over, and OnSettlementConfirmed() leads back to WaitingToStart. Win() moves the
// player's lane, while the others follow the clock, which the tests set themselves. Most of them
// start in a level, where no page comes, and go home when one is expected.
struct GemDashTest : tests::TimedEvents {
  GemDashManager& dash = GemDashManager::Instance();
  GemDashData& data = GemDashData::Instance();

  GemDashTest()
      : TimedEvents({"GemDashConfigTable", "GemDashBotPresetTable", "GemDashExchangeTable",
                     "RobotHeadIconTable", "HeadIconChooseTable"}) {
    user().MaxLevel = 60;
    user().FixAppTime(DateTime(2026, 5, 4, 12));  // a Monday
    Begin();
    GoTo(ENState::enGamePlay);
  }
  // Stands for a won level without playing one. In the first round of a day it brings 50 gems:
  // five wins make 250.
  void Win() {
    dash.SyncRealData();
    dash.SyncTempData();
  }
  // FixAppTime() also makes the time known again after AppTimeIsValid was set to false, so a step
  // of one second is enough to end being offline.
  static void Pass(int seconds) { user().FixAppTime(user().AppTime.Get().AddSeconds(seconds)); }
  int Taken() const {
    int sum = 0;
    for (const GemDashLane& lane : dash.Lanes()) sum += lane.tokens;
    return sum;
  }
  // By itself, on this visit to home.
  static bool PageComes() {
    Check();
    Wait(2);
    // Read before the windows are closed, or the answer would be lost. Closing them lets the next
    // call tell whether the page comes anew.
    const bool isOpen = UICtrlGemDashMain::UICtrl();
    ui::GUIManager::Instance().CloseAllUI();
    Wait(1);
    return isOpen;
  }
};

TEST_F(GemDashTest, RoundsEndAndTheFiveHaveTakenThePool) {
  ASSERT_TRUE(dash.IsOpen());
  int balance = 0;
  // Varied by round number: every seventh goes without a win, every fifth has a new start in the
  // middle, and every third takes steps of 200 seconds instead of 900. Round 15, for example, has
  // wins, a new start and short steps.
  for (int round = 1; round <= 60; ++round) {
    // Later rounds of a day cost coins, so each one begins with enough of them.
    user().Gems = 1000;
    ASSERT_TRUE(dash.StartRound()) << round;
    EXPECT_FALSE(dash.StartRound()) << "once";
    for (int i = 0; dash.GetCurrentRoundState() == Playing; ++i) {
      ASSERT_LT(i, 1000) << "the round never ends";
      if (round % 7 > 0 && i % 3 == 0) Win();
      if (round % 5 == 0 && i == 4) StartAnew();
      Pass(round % 3 == 0 ? 200 : 900);
      dash.UpdateBotProgress();
    }
    EXPECT_EQ(Taken(), dash.CurrentPoolTotal()) << round;
    balance += dash.Lanes().front().tokens;
    EXPECT_EQ(dash.CurrentBalance(), balance) << round;
    // Turns the clock back before the round is confirmed; otherwise sixty rounds would outlast the
    // day and the event.
    user().FixAppTime(DateTime(2026, 5, 4, 12));  // still the first day
    dash.OnSettlementConfirmed();
    EXPECT_EQ(dash.GetCurrentRoundState(), WaitingToStart);
  }
}

TEST_F(GemDashTest, HowARoundEndedIsToldBeforeWhatIsNew) {
  ASSERT_TRUE(dash.StartRound());
  while (dash.GetCurrentRoundState() == Playing) Win();
  End();
  Restart();
  bool hasNews = false;
  ui::AutoPopConfig news = ui::AutoPopUIManager::CreateConfig<UICtrlGemDashInstruction>(
      ui::UIPopDefinitionEnum::FEATURE_PREVIEW_POP);
  news.OpenCallback = [&] { hasNews = true; };
  // The news is queued before Begin() and so has the better start, yet the page of the finished
  // round has to come first.
  ui::AutoPopUIManager::Instance().OpenUI(std::move(news));
  Begin();
  EXPECT_TRUE(UICtrlGemDashMain::UICtrl());
  EXPECT_FALSE(hasNews);
}

// The others stand still meanwhile, and take their share afterwards.
TEST_F(GemDashTest, GemsWonWithoutANetworkAreThePlayersOnceTheOthersHaveTakenTheirs) {
  // The network returns once within the event, after 300 seconds, and once four days later, when
  // it is over.
  for (const bool isEventOver : {false, true}) {
    ASSERT_TRUE(dash.StartRound());
    const int before = dash.CurrentBalance();
    // From here on the others stand still, so his wins alone empty the pool.
    user().AppTimeIsValid = false;
    while (dash.CurrentPoolRemaining() > 0) Win();
    GoTo(ENState::enMain);
    UICtrlGemDashMain::OpenUI();
    Wait(3);
    EXPECT_FALSE(UICtrlGemDashResult::UICtrl());
    // The round can't be settled yet, so nothing may be credited.
    EXPECT_EQ(dash.CurrentBalance(), before);
    const auto tubes = engine::Scene::All<UIItemGemDashPipe>();
    EXPECT_TRUE(std::ranges::any_of(tubes, [this](const auto* tube) {
      return *tube->TokenCount_txt->text == std::to_string(dash.Lanes().front().tokens);
    })) << "it takes more than it holds";
    ui::GUIManager::Instance().CloseAllUI();

    // Kept now, because what his lane holds afterwards isn't read again when the event is over.
    const int won = dash.Lanes().front().tokens;
    Pass(isEventOver ? 4 * 86400 : 300);
    Check();
    // Within the event the others still take their share of the pool, so his lane may hold less
    // than he won and is read again. After its end he is credited with what he had won.
    const int own = isEventOver ? won : dash.Lanes().front().tokens;
    EXPECT_GT(own, 0);
    EXPECT_EQ(dash.CurrentBalance(), before + own);
    EXPECT_EQ(dash.IsSettling(), isEventOver);
    if (isEventOver) break;
    Wait(5);
    EXPECT_TRUE(UICtrlGemDashResult::UICtrl());
    dash.OnSettlementConfirmed();
    ui::GUIManager::Instance().CloseAllUI();
  }
}

// The others take the last gems while he is away. Until he has confirmed that, his wins bring none.
TEST_F(GemDashTest, HomeTellsOnEachVisitThatARoundIsOverUntilItIsSeen) {
  ASSERT_TRUE(dash.StartRound());
  End();
  Restart();
  // Set before Begin(), so that the first visit already finds the time unknown.
  user().AppTimeIsValid = false;
  Begin();
  EXPECT_FALSE(PageComes()) << "the time isn't known";
  // Half a day is enough for the others to empty the pool, and it makes the time known again.
  Pass(86400 / 2);
  EXPECT_TRUE(PageComes());
  EXPECT_FALSE(PageComes()) << "once";
  GoTo(ENState::enGamePlay);
  // A level is begun and won while the finished round is unconfirmed; the next visit to home has
  // to tell of it once more.
  dash.OnLevelBegins();
  Win();
  GoTo(ENState::enMain);
  EXPECT_TRUE(PageComes());
  dash.OnSettlementConfirmed();
  ASSERT_TRUE(dash.StartRound());
  EXPECT_FALSE(PageComes()) << "another one runs";
}

TEST_F(GemDashTest, APageThatIsOpenGoesOnToTheResultOnceTheTimeIsKnown) {
  ASSERT_TRUE(dash.StartRound());
  user().AppTimeIsValid = false;
  while (dash.CurrentPoolRemaining() > 0) Win();
  GoTo(ENState::enMain);
  dash.OpenPageOnTap();
  Wait(3);
  ASSERT_TRUE(UICtrlGemDashMain::UICtrl());
  ASSERT_FALSE(UICtrlGemDashResult::UICtrl());
  // One second hardly moves the others; what matters is that the time is known again.
  Pass(1);
  ASSERT_TRUE(Comes<UICtrlGemDashResult>());
  UICtrlGemDashResult::UICtrl()->OnClickClose();
  Wait(2);
  EXPECT_EQ(dash.GetCurrentRoundState(), WaitingToStart);
  dash.OnStoreSeen();
  PressBack();
  for (int i = 0; i < 3; ++i) Check();
  // Asks the queue and not the screen, since a notice that still waited there would come later.
  EXPECT_FALSE(ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::GEM_DASH_ROUND_OVER))
      << "not a second time";
}

TEST_F(GemDashTest, NoRoundFollowsTheLastResultOnceItIsOver) {
  ASSERT_TRUE(dash.StartRound());
  while (dash.CurrentPoolRemaining() > 0) Win();
  GoTo(ENState::enMain);
  dash.OpenPageOnTap();
  ASSERT_TRUE(Comes<UICtrlGemDashResult>());
  // One second past the end, while the result is still open.
  Pass(int(dash.RemainTime()) + 1);
  Check();
  UICtrlGemDashResult::UICtrl()->OnClickClose();
  Wait(2);
  // Closing the result would otherwise lead back to the page, where a new round could be started.
  EXPECT_FALSE(UICtrlGemDashMain::UICtrl());
}

// The others finish the round while he looks at the store, and the event is over before he goes on.
TEST_F(GemDashTest, ItsPageMayGoWhileTheStoreLiesOverIt) {
  dash.OnStoreSeen();
  ASSERT_TRUE(dash.StartRound());
  GoTo(ENState::enMain);
  dash.OpenPageOnTap();
  Wait(3);
  UICtrlGemDashMain::UICtrl()->OpenStore("icon");
  Wait(1);
  // Takes the page away beneath the open store, whose own closing then has to manage without it.
  UICtrlGemDashMain::UICtrl()->DestroyImmediately();
  Wait(1);
  UICtrlGemDashStore::UICtrl()->Destroy();
  Wait(1);
  EXPECT_FALSE(UICtrlGemDashStore::UICtrl());
}

TEST_F(GemDashTest, NobodyIsInvitedWhoComesBackFromALevelThatOutlastedIt) {
  Pass(4 * 86400);
  Check();
  // The event ended during the level, so its state has changed before the new start.
  ASSERT_EQ(dash.State(), activities::ActivityState::WAIT_SETTLE);
  StartAnew();
  Wait(3);
  EXPECT_FALSE(UICtrlGemDashMain::UICtrl());
}

// Its day begins at eight, and without a network no new rounds are there.
TEST_F(GemDashTest, InTheMorningItsPageComesToWhoHasLeftTheGameOpen) {
  GoTo(ENState::enMain);
  EXPECT_TRUE(PageComes()) << "the first day";
  EXPECT_FALSE(PageComes()) << "once";
  // One o'clock on the 5th still belongs to the day of the 4th, whose page was already shown.
  user().FixAppTime(DateTime(2026, 5, 5, 1));
  EXPECT_FALSE(PageComes()) << "by night";
  // Assigned directly and not by FixAppTime(), which would make the time known: it is past eight,
  // but that can't be relied on.
  user().AppTime = DateTime(2026, 5, 5, 9);
  user().AppTimeIsValid = false;
  EXPECT_FALSE(PageComes()) << "offline";
  user().FixAppTime(DateTime(2026, 5, 5, 9));
  EXPECT_TRUE(PageComes());
  EXPECT_FALSE(PageComes());
}

TEST_F(GemDashTest, TheStoreFollowsARoundAtOnceAndTheLastOneEndsTheEvent) {
  // An ASSERT in a lambda leaves only the lambda, so the test itself would go on after a failure
  // here.
  const auto finishRound = [&] {
    ASSERT_TRUE(dash.StartRound());
    while (dash.GetCurrentRoundState() == Playing) Win();
    dash.OnSettlementConfirmed();
  };
  for (const bool isOpen : {true, false}) {
    if (isOpen) GoTo(ENState::enMain), dash.OpenPageOnTap(), Wait(2);
    finishRound();
    // A single step: the store has to be there at once, not after a wait.
    Step();
    EXPECT_EQ(UICtrlGemDashStore::UICtrl() != nullptr, isOpen) << "over its page; else it waits";
    if (isOpen) ui::GUIManager::Instance().CloseAllUI(), GoTo(ENState::enGamePlay);
    // Makes the second pass like the first: a first round, with a store that hasn't been opened.
    data.hasOpenedStore = false;
    data.currentRound = 1;
  }
  Pass(4 * 86400);
  GoTo(ENState::enMain);
  for (int i = 0; i < 30 && dash.IsOpen(); ++i) {
    Wait(3);
    Check();
    // Which window comes next depends on what he has left, so whichever button is shown gets
    // pressed; the limit of 30 ends the loop if the event never closes.
    for (const char* button : {"NormalBtn", "No_Btn", "LeaveBtn"}) {
      if (IsShown(button)) Click(button);
    }
    if (UICtrlGemDashStore::UICtrl()) PressBack();
  }
  EXPECT_FALSE(dash.IsOpen());
  EXPECT_EQ(dash.CurrentBalance(), 0) << "the rest became boosters";
}

TEST_F(GemDashTest, APaidRoundTakesCoinsOnlyWhenItBegins) {
  // The third round costs 300 coins: with 100 it is refused and nothing is taken, with 400 it
  // begins and 100 are left.
  data.currentRound = 3;
  user().Gems = 100;
  EXPECT_FALSE(dash.StartRound());
  EXPECT_EQ(user().Gems, 100);
  user().Gems = 400;
  EXPECT_TRUE(dash.StartRound());
  EXPECT_EQ(user().Gems, 100);
}

TEST_F(GemDashTest, AnotherDayBeginsOnceTheRoundHasBeenPlayed) {
  ASSERT_TRUE(dash.StartRound());
  for (int i = 0; i < 5; ++i) Win();
  // From Monday noon to nine on Tuesday, past the start of the next day at eight, while the round
  // is still unconfirmed.
  Pass(21 * 3600);
  Check();
  EXPECT_EQ(dash.GetCurrentRoundState(), Completed) << "the others were at it all night";
  EXPECT_EQ(dash.CurrentBalance(), 250);
  dash.OnSettlementConfirmed();
  // Confirming it begins the new day's count of rounds but keeps the balance.
  EXPECT_EQ(dash.CurrentRound(), 1);
  EXPECT_EQ(dash.CurrentBalance(), 250);
}

TEST_F(GemDashTest, ARoundThatBeganOnAnotherPhoneIsPaidHere) {
  const auto play = [&] {
    // The limit keeps a round that doesn't end from holding up the test; the comparisons after it
    // would then fail.
    for (int i = 0; i < 1000 && dash.GetCurrentRoundState() == Playing; ++i) Win();
  };
  ASSERT_TRUE(dash.StartRound());
  play();
  const int balance = dash.CurrentBalance();
  ASSERT_GT(balance, 0);
  // The finished round is confirmed and the next one begun after this change; the second change
  // comes while that one runs, so it is finished on another phone than it began on.
  ChangePhone();
  dash.OnSettlementConfirmed();
  Pass(24 * 3600);
  Check();
  // Both rounds are number 1 of their day. The number alone must not make the second one pass for
  // the one already paid, or the balance wouldn't grow.
  ASSERT_EQ(dash.CurrentRound(), 1) << "of another day";
  ASSERT_TRUE(dash.StartRound());
  ChangePhone();
  play();
  EXPECT_GT(dash.CurrentBalance(), balance);
}

TEST_F(GemDashTest, GemsAreExchangedAndTheRestBecomesBoosters) {
  data.playerBalance = 760;
  EXPECT_TRUE(dash.TryExchange(1).empty()) << "too dear";
  // Each of the two costs 350 gems: 760 - 2 * 350 = 60.
  EXPECT_FALSE(dash.TryExchange(3).empty());
  EXPECT_FALSE(dash.TryExchange(3).empty());
  EXPECT_TRUE(dash.TryExchange(3).empty()) << "sold out";
  EXPECT_EQ(dash.CurrentBalance(), 60);
  data.playerBalance = 420;
  ASSERT_TRUE(dash.StartRound());
  Win();
  // Four days after the start the event is over. The win of 50 is added to the 420, which makes
  // 470.
  user().FixAppTime(DateTime(2026, 5, 8, 12));
  GoTo(ENState::enMain);
  Check();
  EXPECT_EQ(dash.CurrentBalance(), 470) << "the running round ended with what he had";
  // Goes on through the windows of the end until nothing is left to settle, thirty steps at most.
  for (int i = 0; i < 30 && dash.IsSettling(); ++i) {
    Wait(3);
    if (IsShown("NormalBtn")) {
      Click("NormalBtn");
    } else if (IsShown("No_Btn")) {
      Click("No_Btn");  // leaves, though there is something to be had
    } else if (IsShown("LeaveBtn")) {
      Click("LeaveBtn");  // and has seen what
    } else {
      PressBack();
    }
  }
  Check();
  EXPECT_FALSE(dash.IsOpen());
  EXPECT_EQ(dash.CurrentBalance(), 0);
}

// He was at home as it ended: its last store waits for his next visit.
TEST_F(GemDashTest, ALevelWonBeforeItsLastStoreTakesNoGems) {
  // Keeps the pages of other events from taking the place of the store. The setting is shared by
  // all tests of the process and is therefore cleared at the end.
  TimeActivityControllerManager::OnlyPagesOf = dash.Def.ActivityName;
  GoTo(ENState::enMain);
  dash.OpenPageOnTap();
  Wait(2);
  ui::GUIManager::Instance().CloseAllUI();
  data.playerBalance = 500;
  Pass(4 * 86400);
  while (!dash.IsSettling()) TimeActivityControllerManager::Instance().OnFixedUpdate();
  Wait(3);
  // Settling has begun, but the store doesn't open during the visit in which the event ended.
  ASSERT_FALSE(UICtrlGemDashStore::UICtrl());
  GoTo(ENState::enGamePlay);
  // With the event over no round is running, so the balance has to stay at 500.
  Win();
  GoTo(ENState::enMain);
  ASSERT_TRUE(Comes<UICtrlGemDashStore>());
  EXPECT_EQ(dash.CurrentBalance(), 500);
  UICtrlGemDashStore::UICtrl()->Destroy();
  Wait(2);
  Click("NormalBtn");  // boosters for them
  Wait(3);
  EXPECT_EQ(dash.CurrentBalance(), 0);
  TimeActivityControllerManager::OnlyPagesOf.clear();
}

// He taps anywhere to go on.
TEST_F(GemDashTest, TheLessonOfItsStoreBuysNothing) {
  GoTo(ENState::enMain);
  // Plenty of gems, so that a tap that got through to the button would show in the balance.
  data.playerBalance = 5000;
  UICtrlGemDashStore::OpenUI();
  Wait(3);
  ASSERT_TRUE(ui::CommonGuideHelper::IsGuiding());
  // The place of the price is where a stray tap would do harm, so the taps that lead through the
  // lesson go exactly there.
  const engine::Vec2 price = engine::Canvas::MiddleOnScreen(*Find("Exchange_btn"));
  for (int step = 0; step < 3; ++step) TapAt(price), Wait(1);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  EXPECT_EQ(dash.CurrentBalance(), 5000);
}

// The button says "Play" at once.
TEST_F(GemDashTest, TwoQuickTapsBeginARoundAndStayThere) {
  const tests::Phone phone;
  GoTo(ENState::enMain);
  dash.OpenPageOnTap();
  Wait(3);
  // Measured once, before the first tap, so that the second one hits the same place whatever is
  // there by then.
  const engine::Vec2 start = engine::Canvas::MiddleOnScreen(*Find("Start_btn"));
  // No wait in between: the second tap comes before the page has had time to change.
  for (int tap = 0; tap < 2; ++tap) TapAt(start);
  Wait(1);
  EXPECT_EQ(dash.GetCurrentRoundState(), Playing);
  EXPECT_TRUE(UICtrlGemDashMain::UICtrl());
}

TEST_F(GemDashTest, BoughtGemsLandWhereTheyAreCounted) {
  UICtrlGemDashMain::OpenUI();
  // Opened over the page, so both have a count to keep up to date.
  UICtrlGemDashStore::OpenUI();
  Wait(1);
  const int before = dash.CurrentBalance();
  // The purchase and the flight that shows it are separate steps; the count is read three seconds
  // after the flight began.
  dash.OnBought({.ware = std::make_shared<shop::StoreWaresInfo>(),
                 .contents = {{boosters::BoostProductId::GemDashGem, 300}}});
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = boosters::BoostProductId::GemDashGem});
  Wait(3);
  EXPECT_EQ(TextOf("GemsCount_txt"), std::to_string(before + 300));
  UICtrlGemDashStore::CloseUI();
  Wait(1);
  EXPECT_EQ(TextOf("GemsCount_txt"), std::to_string(before + 300)) << "on the page below, too";
}

// In the store, or where they are sold.
TEST_F(GemDashTest, GemsThatArePaidInItsLastMinuteCanStillBeSpent) {
  const std::function<void()> pages[] = {[] { UICtrlGemDashStore::OpenUI(); },
                                         [] { UICtrlGemDashOffer::OpenUI(); }};
  for (const auto& open : pages) {
    GoTo(ENState::enMain);
    // Uses up the pages that other events have waiting, so that none of them gets in the way of
    // the store later.
    for (int pages = 0; pages < 5; ++pages) PageComes();  // of other events, too
    ASSERT_TRUE(dash.IsRunning());
    open();
    Wait(1);
    ui::UICtrlCommonConfirmTip::OpenUI({});  // he is paying: it waits
    Wait(1);
    Pass(4 * 86400);
    // Several checks, so that settling has begun, and the window over the page has held it up,
    // before the gems arrive.
    for (int second = 0; second < 5; ++second) Check();
    ASSERT_TRUE(dash.IsSettling());
    dash.OnBought({.ware = std::make_shared<shop::StoreWaresInfo>(),
                   .contents = {{boosters::BoostProductId::GemDashGem, 300}}});
    EXPECT_EQ(dash.CurrentBalance(), 300);
    ui::UICtrlCommonConfirmTip::CloseUI();
    // If the offer was open, the store comes only once that has gone. Otherwise the store is open
    // already and is closed directly below.
    if (auto* offer = UICtrlGemDashOffer::UICtrl()) {
      offer->Destroy();
      ASSERT_TRUE(Comes<UICtrlGemDashStore>());
    }
    UICtrlGemDashStore::UICtrl()->Destroy();
    Wait(2);
    Click("NormalBtn");  // boosters for them
    Wait(3);
    // 4 + 24 days make four weeks, so the second page is tried on a Monday of a new run.
    Pass(24 * 86400);
  }
}

TEST_F(GemDashTest, GemsThatArePaidBetweenTwoRunsAreThereInTheNext) {
  const shop::Purchase pack{.ware = std::make_shared<shop::StoreWaresInfo>(),
                            .contents = {{boosters::BoostProductId::GemDashGem, 300}},
                            .isLate = true};
  dash.OnBought(pack);
  EXPECT_EQ(dash.CurrentBalance(), 300);
  // A balance that differs from the 300 of a pack: the next run has to show 300 and not 350, so
  // the rest of this run isn't carried over with the late purchase.
  data.playerBalance = 50;
  GoTo(ENState::enMain);
  // Four days end a run and 24 more begin the next, twice over. The pack is bought while the event
  // is closed, and the balance is emptied in the first new run so that its 300 can't be mistaken
  // for those of the second.
  for (const int days : {4, 24, 4, 24}) {
    Pass(days * 86400);
    for (int second = 0; second < 3; ++second) Check();
    ASSERT_EQ(dash.IsOpen(), days == 24);
    if (days == 24) {
      EXPECT_EQ(dash.CurrentBalance(), 300);
      data.playerBalance = 0;
    } else {
      dash.OnBought(pack);
    }
  }
}

}  // namespace

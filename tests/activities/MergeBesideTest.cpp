// What runs beside the boards of the merging events: the boost, the pass and the bubbles.
#include <filesystem>
#include <random>
#include <thread>

#include "activities/merge/boost/MergeBoostManager.h"
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"
#include "activities/merge/bubbles/MergeBubbles.h"
#include "activities/merge/bubbles/UIItemMergeBubbleBar.h"
#include "activities/merge/pass/UICtrlMergePassMain.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "config/ContentSource.h"
#include "engine/files/Files.h"
#include "engine/loop/Time.h"
#include "home/icons/HomePageIconManager.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/UICtrlTab.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "rewards/DelayRewardManager.h"
#include "support/CastleRun.h"
#include "support/Content.h"
#include "support/KilledProcess.h"
#include "support/MissingPictures.h"
#include "support/Purchases.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace {

using namespace activities;
using boosters::BuffSystemManager;
using core::DateTime;

// ---------------------------------------------------------------- the boost

struct MergeBoostTest : tests::CastleRun {
  MergeBoostManager& boost = MergeBoostManager::Instance();
  MergeBoostData& kept = MergeBoostData::Instance();
  // The effect is put into the settings as bare text, so it arrives as a number; a derived fixture
  // passes "1" to have no boost.
  explicit MergeBoostTest(const std::string& effect = "2")
      : CastleRun("{\"poster-a0szljfxz\": {\"boost_effect\": " + effect + "}}") {}
  // The clock is set before `Check`, which opens the boost by the new day. Only then are the other
  // pages cleared away.
  void Sunday() {
    user().FixAppTime(DateTime(2026, 4, 19, 12));
    Check();
    SkipOthers();
  }
  static void SkipOthers() {  // the pages of events that run as well
    // Cancelling takes the other pages out of the queue, so that none of them comes up in front of
    // the boost's own.
    for (const auto& pop : config::GameTable::AutoPopTableAsset.Rows())
      if (pop.id != int(ui::UIPopDefinitionEnum::MERGE_BOOST_ACTIVATE))
        ui::AutoPopUIManager::Instance().CancelUI(pop.id);
    // Closing everything would take the boost's page along, so it happens only when that page
    // isn't up. The wait afterwards gives it time to come.
    if (!UICtrlMergeBoostActivate::UICtrl()) ui::GUIManager::Instance().CloseAllUI();
    Wait(2);
  }
  int Collected(int count) const { return BuffSystemManager::GetFinalCollectCount(castle, count).count; }
};

TEST_F(MergeBoostTest, OnSundaysLevelsBringTwiceAsMuchToTheBoard) {
  EXPECT_FALSE(boost.IsBoostActive());
  Sunday();
  ASSERT_TRUE(boost.IsBoostActive());
  EXPECT_TRUE(UICtrlMergeBoostActivate::UICtrl());
  EXPECT_EQ(Collected(7), 7) << "the level began before";
  // The factor is fixed on entering a level. Until then the seven count as seven although the
  // boost is active, and from here on they count as fourteen.
  BuffSystemManager::Instance().OnEntryLevel();
  EXPECT_EQ(Collected(7), 14);
  boost.OnHostCollectOver(7);
  EXPECT_EQ(kept.boostLevelNum, 1);
  EXPECT_EQ(kept.boostMergeNum, 4);
  // What was shown is kept over a restart, so the page doesn't return within the same run.
  StartAnew();
  SkipOthers();
  EXPECT_FALSE(UICtrlMergeBoostActivate::UICtrl()) << "once a run";
}

TEST_F(MergeBoostTest, ItsBadgeStaysOnTheIconThatItHelps) {
  Sunday();
  ui::GUIManager::Instance().CloseAllUI();
  Step(2);
  // The icons are registered from this table, so it has to be loaded before, and the tab opened
  // after.
  tests::LoadTables({"HomePageIconTable"});
  home::HomePageIconManager::Instance().RegisterAll();
  home::UICtrlTab::OpenUI();
  Wait(2);
  engine::Node* icon = home::UICtrlHomePageIconGroup::IconAtHome(castle.IconType());
  ASSERT_TRUE(icon && IsShown("MergeBoostBadge_img"));
  const auto badge = [] { return Find("MergeBoostBadge_img")->Position().x; };
  const float before = badge(), there = icon->Position().x;
  // Only the icon is moved, three to the left. The badge has to cover the same way within a step;
  // its own place alone would not show whether it follows.
  icon->SetPosition(icon->Position() + engine::Vec3{-3, 0, 0});
  Step(1);
  EXPECT_NEAR(badge() - before, icon->Position().x - there, 0.01f);
  EXPECT_LT(badge(), before);
  // With the last piece made and the final reward taken, the event has no more use for a boost,
  // and the badge goes although the icon may stay.
  data.curProgress = 12;  // all is made
  data.catalogData->finalRewardClaimed = true;
  Wait(1.2f);
  EXPECT_FALSE(IsShown("MergeBoostBadge_img"));
  // The manager outlives the test, so it is left without icons.
  home::HomePageIconManager::Instance().RegisterAll({});
}

// After an update of the game.
TEST_F(MergeBoostTest, ItGoesOnWhilePicturesOfItsEventComeAndTellsOfItselfWithThem) {
  tests::MissingPictures pictures{{"hotfixmerge5activitycommon"}};
  Sunday();
  EXPECT_FALSE(UICtrlMergeBoostActivate::UICtrl());
  // Another activity closes while the pictures are missing. The boost has to stay on and keep its
  // factor of two for the next level.
  core::EventDispatcher::Notify(activities::event::OnActivityClosed, 18);
  ASSERT_EQ(boost.State(), ActivityState::ON);
  EXPECT_EQ(boost.ForNextLevel(), 2);
  pictures.canCome = true;
  castle.IsOpen();  // whoever asks begins the download anew
  // Its two seconds of waiting let the pictures arrive and the page come up.
  SkipOthers();
  EXPECT_TRUE(UICtrlMergeBoostActivate::UICtrl());
}

TEST_F(MergeBoostTest, ThereIsNoneWithoutAnEventThatNeedsIt) {
  // The event is finished before Sunday comes, so the boost has nobody to help when it would open.
  data.curProgress = 12;
  data.catalogData->finalRewardClaimed = true;
  Sunday();
  EXPECT_FALSE(boost.IsOpen());
}

struct NoMergeBoostTest : MergeBoostTest {
  NoMergeBoostTest() : MergeBoostTest("1") {}
};
TEST_F(NoMergeBoostTest, TimesOneIsNoBoost) {
  Sunday();
  EXPECT_EQ(boost.State(), ActivityState::None);
}

// ---------------------------------------------------------------- the pass

struct MergePassTest : tests::CastleRun, tests::Purchases {
  MergePassManager& pass = MergePassManager::Instance();
  MergePassData& kept = MergePassData::Instance();
  using CastleRun::Wait;
  // One kind of reward may lie in the box in several entries, so their counts are added up.
  static int Parked(int item) {
    int count = 0;
    for (const auto& parked : rewards::DelayRewardManager::Instance().Box())
      if (parked.BoosterID == item) count += parked.BoosterCount;
    return count;
  }
  // The bed is laid anew for each call. As the pair is one level lower, `item` must be at least 2;
  // less would merge nothing.
  void Make(int item) {  // out of two of the one before
    Set({{0, item - 1}, {1, item - 1}});
    castle.Drag(0, 1);
  }
};

TEST_F(MergePassTest, EachTaskHasAPrizeAndOneMoreForWhoHasPaid) {
  ASSERT_EQ(kept.items.Count(), 12);
  MergePassTaskItem& first = kept.items[0];
  EXPECT_TRUE(pass.Claim(first, MergePassManager::Free).empty());
  const int coins = user().Gems;
  // The new 2 fulfils the first task. The claim just before it came back empty and must not have
  // used up the prize.
  Make(2);
  EXPECT_EQ(pass.GetGreenNoticeNum(), 1);
  EXPECT_EQ(pass.Claim(first, MergePassManager::Free).size(), 1u);
  EXPECT_TRUE(pass.Claim(first, MergePassManager::Free).empty());
  // The paid side stays shut without a purchase, and the refused claim costs nothing: after
  // buying, the same task still yields its 400, which with the free 50 makes 450.
  EXPECT_TRUE(pass.Claim(first, MergePassManager::Paid).empty());
  EXPECT_EQ(user().Gems, coins + 50);
  pass.OnBought({.offer = MergePassManager::Run()});
  EXPECT_EQ(pass.Claim(first, MergePassManager::Paid).size(), 1u);
  EXPECT_EQ(user().Gems, coins + 450);
}

TEST_F(MergePassTest, WhatWasNotTakenIsGivenOnceAtTheEnd) {
  Make(2);
  Make(3);
  // Bed and harvest are emptied so that nothing left over is paid out with the pass.
  Set({});
  data.harvestData->leftHarvestItemNum = 0;
  pass.OnBought({.offer = MergePassManager::Run()});
  const int coins = user().Gems;
  EndRun();
  StartAnew();
  // Other prizes may be paid at the same time, so 450 is only the least: 50 free and 400 paid for
  // the first task.
  EXPECT_GE(user().Gems, coins + 450);
  EXPECT_TRUE(kept.isSettle);
  const int after = user().Gems;
  StartAnew();
  EXPECT_EQ(user().Gems, after);
  // This purchase arrives when the run is settled. It isn't lost, but kept for the next run.
  pass.OnBought({.offer = "63:1"});
  EXPECT_TRUE(kept.isNextVip) << "too late: it opens the next one";
}

// The game was closed as the run ended, and the next one begins.
TEST_F(MergePassTest, AnotherRunPaysWhatWasEarnedInTheLastOneFirst) {
  Make(2);
  pass.OnBought({.offer = MergePassManager::Run()});
  // With the number set back by one, the kept data look like those of the run before, and opening
  // has to settle them first.
  kept.loopNum = kept.loopNum - 1;
  const int coins = user().Gems;
  pass.OnActivityOpened(castle);
  // The prizes are parked before the tasks are renewed; the other way round nobody would know what
  // was earned. The coins stay the same until the page is confirmed.
  EXPECT_EQ(Parked(11), 50 + 400);
  EXPECT_FALSE(pass.IsVip());
  EXPECT_EQ(kept.items.Count(), 12);
  EXPECT_FALSE(kept.items[0].freeClaimed);
  EXPECT_EQ(user().Gems, coins);
  GoTo(app::ENState::enMain);
  // Other pages may lie in front, so up to eight are closed by the back key until the button is
  // there.
  for (int i = 0; i < 8 && !IsShown("NormalBtn"); ++i) {
    PressBack();
    Wait(2);
  }
  EXPECT_EQ(TextOf("TitleText"), "Merge Pass");
  Click("NormalBtn");
  Wait(5);
  // The button moves the prizes out of the box and to the player, so the box is empty and the
  // coins have grown by the same 450.
  EXPECT_EQ(Parked(11), 0);
  EXPECT_EQ(user().Gems, coins + 450);
}

TEST_F(MergePassTest, WhoComesBackOnlyInTheNextRunIsPaidOnceForTheLastOne) {
  Make(2);
  Set({});
  data.harvestData->leftHarvestItemNum = 0;
  data.isClickedIcon = true;
  const int coins = user().Gems;
  End();
  // The clock moves while the game is closed, so the end of the old run and the start of the new
  // one are both found at the next start.
  user().FixAppTime(core::DateTime(2026, 6, 10, 12));
  Begin();
  Check();
  castle.GiveUpTokens();  // the last page was closed
  Check();
  EXPECT_EQ(castle.State(), ActivityState::ON) << "the next one runs";
  constexpr int kBook = 40;  // for two new pieces
  // Coins may already be with the player or still be parked. The sum counts both, so it holds
  // either way and would show a double payment.
  EXPECT_EQ(user().Gems + Parked(11), coins + 50 + kBook);
}

// A parent had to agree first, or the phone ended the game behind the store's page.
TEST_F(MergePassTest, WhoPaysAsItsEventEndsHasWhatWasEarned) {
  for (const bool isEarned : {false, true}) {
    SCOPED_TRACE(isEarned);
    // The same event is closed twice in this test, so the marks of the first round are taken away.
    kept.isSettle = kept.isNextVip = false;
    if (isEarned) Make(2);
    // The run is noted before closing, since the purchase must name the run for which it was
    // begun.
    const std::string run = MergePassManager::Run();
    pass.OnActivityClosed(castle);
    ASSERT_TRUE(kept.isSettle);
    const int before = Parked(11), pages = ui::AutoPopUIManager::Instance().PopCount();
    pass.OnBought({.offer = run});
    // With the first task done, the late purchase brings its 400 at once, with one page more. With
    // nothing done it brings no prize and makes the next run a paid one, so the money counts
    // exactly once.
    EXPECT_EQ(Parked(11), before + (isEarned ? 400 : 0));
    EXPECT_EQ(ui::AutoPopUIManager::Instance().PopCount(), pages + isEarned)
        << "beside that of the free side";
    EXPECT_EQ(kept.isNextVip, !isEarned);
  }
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  ui::GUIManager::Instance().CloseAllUI();
}

// The event's time is over, but home hasn't closed it yet.
TEST_F(MergePassTest, WhoPaysForARunThatBringsNothingMoreHasTheNextOne) {
  // This stands for the change from one run to the next: the old one is settled before the new one
  // opens.
  const auto closeAndOpen = [this] {
    pass.OnActivityClosed(castle);
    pass.OnActivityOpened(castle);
  };
  pass.OnBought({.offer = MergePassManager::Run()});
  closeAndOpen();
  // No task was done, so the purchase brought nothing and goes over to the new run.
  EXPECT_TRUE(pass.IsVip());
  Make(2);
  closeAndOpen();
  // In that run the first task is done and paid, which uses the purchase up.
  EXPECT_FALSE(pass.IsVip()) << "that one has paid a prize";
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  ui::GUIManager::Instance().CloseAllUI();
}

// Nobody pays for an empty side.
TEST_F(MergePassTest, OnceItsEventIsOverItIsSoldForWhatWasEarned) {
  Answer("paid");
  // The clock goes back for the second round. While the event runs the pass is sold in both; once
  // its time is over, only a prize already earned keeps it on sale.
  for (const bool isEarned : {false, true}) {
    if (isEarned) Make(2);
    user().FixAppTime(DateTime(2026, 4, 15, 12));
    EXPECT_TRUE(pass.IsSold());
    user().FixAppTime(DateTime(2026, 4, 21, 12));
    EXPECT_EQ(pass.IsSold(), isEarned);
  }
}

TEST_F(MergePassTest, WhoPlaysOnFromABoardThatIsOverSeesItsLastPrizesFirst) {
  // The play button leads to a level, so one is added to the content from the test's files under
  // its encoded name.
  const auto level = config::EncodeContent("levels/000090.txt", tests::ReadContent("levels/000090.txt"));
  engine::Content::AddBuiltIn(level.name, level.bytes);
  OpenPage();
  Make(2);
  // Board and final reward are both done, so leaving the page closes the event.
  data.curProgress = castle.GetMaxProgress();
  data.catalogData->finalRewardClaimed = true;
  Click("PlayBtn");
  Wait(1);
  // The question whether to leave may or may not come, and both ways lead on.
  if (ui::UICtrlCommonQuit::UICtrl()) Click("No_Btn");  // leave
  Wait(2);
  EXPECT_EQ(castle.State(), ActivityState::OFF);
  EXPECT_TRUE(IsShown("NormalBtn"));
  // The prizes hold back the window of the level; it must wait, but not be lost.
  EXPECT_FALSE(level::UICtrlMenuPlayBase::UICtrl());
  // There may be more than one page of prizes. Each is confirmed, with at most five tries, until
  // the level's window follows.
  for (int i = 0; i < 5 && !level::UICtrlMenuPlayBase::UICtrl(); ++i) {
    if (IsShown("NormalBtn")) Click("NormalBtn");
    Wait(3);
  }
  EXPECT_TRUE(level::UICtrlMenuPlayBase::UICtrl());
}

TEST_F(MergePassTest, ATapOnItsIconOpensIt) {
  OpenPage();
  Wait(1);
  Click("PassIcon");
  Wait(1);
  EXPECT_TRUE(UICtrlMergePassMain::UICtrl());
}

TEST_F(MergePassTest, WhoComesByHimselfIsNotLedThereAgain) {
  OpenPage();
  // This opening is only queued. He is there by his own tap first, and after he closes the page
  // the queued one must not open it again.
  castle.TryPopMainUI([] { UICtrlMergePassMain::OpenUI(); }, false);
  Click("PassIcon");
  Wait(1);
  ASSERT_TRUE(UICtrlMergePassMain::UICtrl());
  UICtrlMergePassMain::UICtrl()->Destroy();
  Wait(3);
  EXPECT_FALSE(UICtrlMergePassMain::UICtrl());
}

TEST_F(MergePassTest, ItsPageShowsWhatIsDoneAndTakesIt) {
  Make(2);
  UICtrlMergePassMain::OpenUI();
  Wait(2);
  const int coins = user().Gems;
  // One tap takes the free prize of 50 without a purchase.
  Click("Claim");
  Wait(2);
  EXPECT_EQ(user().Gems, coins + 50);
  PressBack();
  Wait(1);
  EXPECT_FALSE(UICtrlMergePassMain::UICtrl());
}

// ---------------------------------------------------------------- the bubbles

struct MergeBubbleTest : tests::CastleRun {
  MergeBubbles& bubbles = MergeBubbles::Instance();
  MergeBubbleData& kept = MergeBubbleData::Instance();
  // `config_id` is itself JSON written as text, hence the escaped quotes. Level 4 has a
  // probability of 0 and level 5 one of 100, so the tests don't hang on chance.
  MergeBubbleTest()
      : CastleRun(R"({"poster-a130zi0y4": {"bubble_switch": true, "config_id":
            "{\"4\": {\"price\": 100, \"probability\": 0}, \"5\": {\"price\": 200, \"probability\": 100}}"}})") {
  }
  // Two pieces of the level before are merged, so a bubble can come only from that merge. Since 0
  // means none, a bubble in cell 0 would go unnoticed.
  int BubbleAfter(int level) {  // its cell; 0: there is none
    Set({{20, level - 1}, {21, level - 1}});
    castle.Drag(20, 21);
    for (const MergeCell& cell : castle.Cells())
      if (cell.IsBubble()) return cell.index;
    return 0;
  }
};

TEST_F(MergeBubbleTest, TheFirstIsAGiftTheNextCostsAndLeadsOn) {
  // The probability for level 4 is 0, so a bubble here can only be the gift, and its price is 0 in
  // spite of the 100 in the settings.
  int cell = BubbleAfter(4);
  ASSERT_NE(cell, 0);
  const int coins = user().Gems = 1000;
  EXPECT_EQ(bubbles.PriceOf(castle, cell), 0);
  EXPECT_FALSE(bubbles.TryBuy(castle, cell).empty());
  EXPECT_EQ(At(cell), 4);
  // Buying the gift notes 5 as the next level in the chain, and a merge to 5 then brings the
  // bubble that costs 200.
  EXPECT_EQ(kept.chainNextLevel, 5);
  cell = BubbleAfter(5);
  ASSERT_NE(cell, 0) << "it leads on";
  EXPECT_FALSE(bubbles.TryBuy(castle, cell).empty());
  EXPECT_EQ(user().Gems, coins - 200);
  // The gift is gone, and without it the probability of 0 holds.
  EXPECT_EQ(BubbleAfter(4), 0);
  EXPECT_EQ(BubbleAfter(3), 0) << "not for that";
}

TEST_F(MergeBubbleTest, ATapThatWasMeantForTheWorkshopsBuysNothingAndBringsThemBack) {
  OpenPage();
  const int cell = BubbleAfter(4);
  // The bar appears after some steps of the page, and the test taps as soon as it does, like
  // someone who aimed at what was there before.
  for (int i = 0; i < 200 && !IsShown("BuyBubbleBtn"); ++i) Step();
  // The bar is looked up while it is shown, since the test needs it again after the tap has hidden
  // it.
  auto* bar = Find("BubbleBar")->Get<UIItemMergeBubbleBar>();
  Click("BuyBubbleBtn");
  EXPECT_FALSE(IsShown("BuyBubbleBtn"));
  bar->Offer(cell);  // the board is full: he is told what can be spared
  // The bar has just come up again, so this tap doesn't buy either. After 1.1 seconds the same tap
  // does.
  Click("BuyBubbleBtn");
  EXPECT_TRUE(castle.CellAt(cell)->IsBubble());
  Wait(1.1f);
  Click("BuyBubbleBtn");
  EXPECT_EQ(At(cell), 4);
}

TEST_F(MergeBubbleTest, ItChangesPlacesAndNeverOutlivesTheGame) {
  int cell = BubbleAfter(4);
  EXPECT_TRUE(bubbles.BurstExpired(castle).empty());
  // The remaining time goes along with the bubble: asked by its new cell, it still has more than
  // 80 seconds.
  castle.Drag(21, cell);  // they change places
  EXPECT_GT(bubbles.GetBubbleRemainSeconds(21), 80);
  // This drops the time kept for the cell while the bubble itself stays on the board. One without
  // a time counts as expired, so it bursts and its cell is empty.
  bubbles.OnBubbleGone(21);  // a new start knows nothing of it
  EXPECT_EQ(bubbles.BurstExpired(castle).size(), 1u);
  EXPECT_EQ(At(21), 0);
}

}  // namespace

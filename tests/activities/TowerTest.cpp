// The Magic Tower: ice, what merges shake out, its boxes, and a machine that makes the crystal.
#include "activities/merge/bubbles/MergeBubbles.h"
#include "activities/merge/pass/MergePassManager.h"
#include "activities/merge/tower/Merge4ActivityManager.h"
#include "activities/merge/tower/Merge4ActivityWindows.h"
#include "activities/TimeActivityControllerManager.h"

#include <map>
#include <random>

#include "home/profile/UICtrlSpecialHeadFramePreview.h"
#include "player/UserAvatarData.h"
#include "rewards/DelayRewardManager.h"
#include "support/MergePlayer.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace {

using namespace activities;
using core::DateTime;
using enum MergeStep::Kind;

// Plays a merge board through its manager and reads the outcome from the steps returned, the saved
// data and the parked rewards. Tests lay items straight into the cells with Set or Fill and fix
// the number of waiting drops with Drops. Then they tap or drag and look at the cells with At.
// Prizes are counted by Parked, as they wait in a box of their own before they are paid. EndRun
// takes the event past its time and through its settling.
struct TowerTest : tests::TimedEvents {
  Merge4ActivityManager& tower = Merge4ActivityManager::Instance();
  Merge4ActivityData& data = Merge4ActivityData::Instance();

  TowerTest()
      : TimedEvents({"Merge4ActivityItemTable", "Merge4ActivityMapTable", "TimeActivityExtendTable"}) {
    user().MaxLevel = 70;
    user().FixAppTime(DateTime(2026, 4, 29, 12));  // a Wednesday
    Begin();
  }
  // Nothing but these on the floor; by cell.
  void Set(const std::vector<std::pair<int, int>>& items) {
    // Both ids are cleared: blockItemId is what lies in the cell, and an itemId left beside it
    // would keep the new item under ice.
    for (auto& cell : data.boardData->items.List()) cell->itemId = cell->blockItemId = 0;
    for (const auto& [index, item] : items) data.boardData->items[index].blockItemId = item;
  }
  void Fill(int item) {
    std::vector<std::pair<int, int>> all;
    for (int i = 0; i < 48; ++i) all.emplace_back(i, item);
    Set(all);
  }
  // The cell is used unchecked, so the board must be laid out and the index must lie on it, from 0
  // to 47.
  int At(int index) const { return tower.CellAt(index)->item; }
  void Drops(int count) {
    // The bottle isn't empty at the start of a run, so it is cleared first to leave exactly count
    // drops.
    data.freeItems.Clear();
    tower.AddResourceItemNum(count);
  }
  static int Parked(int id) {
    int count = 0;
    for (const auto& parked : rewards::DelayRewardManager::Instance().Box())
      if (parked.BoosterID == id) count += parked.BoosterCount;
    return count;
  }
  // The first Check notices that the time is over, but drops that are left keep the event
  // settling. Giving them up lets the second Check turn it off.
  void EndRun() {
    data.isClickedIcon = true;
    user().FixAppTime(DateTime(2026, 5, 5, 12));
    Check();
    tower.GiveUpTokens();  // the last page was closed
    Check();
  }
};

TEST_F(TowerTest, DropsComeOntoTheFirstFreeCellFromTheTop) {
  ASSERT_EQ(tower.Cells().size(), 48u);
  EXPECT_EQ(tower.GetResourceItemNum(), 3);
  EXPECT_EQ(tower.TapSource().front().cell, 24) << "the upper half is ice";
  EXPECT_EQ(tower.TapSource().front().cell, 25);
  EXPECT_EQ(tower.Drag(24, 25).front().kind, Merged);
  EXPECT_EQ(tower.GetCurProgress(), 2);
  // With all 48 cells taken, a tap returns no steps and the third of the three drops stays in the
  // bottle.
  Fill(12);
  EXPECT_TRUE(tower.TapSource().empty());
  EXPECT_EQ(tower.GetResourceItemNum(), 1) << "nothing is spent";
}

TEST_F(TowerTest, BoxesAndWhatIsFarOnLeaveTheBottleFirst) {
  Set({});
  // These six join the three drops of the start, so the loop below takes six out and stops with
  // three left.
  for (const int item : {1, 27, 41, 3, 22, 5}) tower.AddMergePassItem(item, 1);
  std::vector<int> order;
  while (tower.GetFreeNum() > 3) order.push_back(tower.TapSource().front().item);
  EXPECT_EQ(order, (std::vector{41, 5, 3, 22, 27, 1}));
}

// Two drops as a spark, once the tenth step was made.
TEST_F(TowerTest, TwoDropsAtOnceAreASpark) {
  Set({});
  Drops(5);
  EXPECT_FALSE(tower.IsPopDoubleNew());
  // Having found the tenth step is what unlocks the choice; with the flag set, a tap uses up two
  // drops and brings one item of the second step. Five drops thus give 2, 2 and 1.
  data.unlockItems.Add(10);
  EXPECT_TRUE(tower.IsPopDoubleNew());
  tower.SetPopDoubleFlag(1);
  EXPECT_EQ(tower.SwitchPopDouble(), 2);
  std::vector<int> came;
  while (tower.GetFreeNum() > 0) came.push_back(tower.TapSource().front().item);
  EXPECT_EQ(came, (std::vector{2, 2, 1})) << "the last one comes alone";
}

TEST_F(TowerTest, WhatFindsNoRoomWaitsWhereItCameOut) {
  Fill(12);
  // An 8 shakes out a 6 and a booster.
  data.boardData->items[10].blockItemId = data.boardData->items[11].blockItemId = 7;
  data.boardData->items[40].blockItemId = 31;
  data.curProgress = 8;
  // The 8 is made in cell 11 and frees cell 10, which the 6 takes. No cell is left for the 22, so
  // it waits in cell 11 with the 8.
  tower.Drag(10, 11);
  EXPECT_EQ(At(10), 6);
  EXPECT_EQ(data.boardData->items[11].pendingOutputItems.List(), std::vector{22});
  StartAnew();
  tower.Drag(11, 12);  // it goes with its thing
  EXPECT_EQ(data.boardData->items[12].pendingOutputItems.List(), std::vector{22});
  // Tapping the 31 cashes it in and empties cell 40, and the 22 that waited in cell 12 moves there
  // in the same call.
  const MergeSteps steps = tower.Tap(40);
  EXPECT_EQ(steps.back().kind, Placed) << "there is room now";
  EXPECT_EQ(At(40), 22);
  EXPECT_TRUE(data.boardData->items[12].pendingOutputItems.IsEmpty());
}

TEST_F(TowerTest, WhatIsLeftIsPaidOnceAlsoWhatStillWaits) {
  Set({{30, 31}, {31, 41}, {32, 5}});
  data.boardData->items[32].pendingOutputItems.Add(31);
  data.boardData->items[33].blockItemId = 31, data.boardData->items[33].itemId = 1;  // under ice
  data.freeItems.Clear();
  const int found = data.unlockItemsWaitReward.Count();
  // Without rewards for found items the last term of the sum below would be zero and prove
  // nothing.
  ASSERT_GT(found, 0);
  EndRun();
  EXPECT_EQ(tower.State(), ActivityState::OFF);
  EXPECT_TRUE(tower.Cells().empty());
  // 200 each come from the 31 on the board and the 31 that waited, and 100 from the box 41. The 5
  // brings nothing, and neither does the 31 under ice.
  EXPECT_EQ(Parked(11), 200 + 200 + 100 + 5 * found);
  EXPECT_TRUE(tower.Tap(30).empty());
}

// A copy in a bubble can be had as long as the board is there, and not a moment longer.
TEST_F(TowerTest, ItsTimeMayEndDuringTheChoiceOfABubble) {
  MergeBubbles& bubbles = MergeBubbles::Instance();
  Set({});
  tower.PutBubble(31, 24);
  tower.PutBubble(31, 30);
  data.isClickedIcon = true;
  user().FixAppTime(DateTime(2026, 5, 5, 12));
  Check();
  ASSERT_TRUE(tower.IsSettling()) << "drops are left";
  EXPECT_EQ(bubbles.TryBuy(tower, 24).front().kind, Freed);
  const int found = data.unlockItemsWaitReward.Count();
  EndRun();
  // Only the copy from cell 24 was bought, so it alone adds its 200. The bubble in cell 30 goes
  // with the board and is not paid.
  EXPECT_EQ(Parked(11), 200 + 5 * found) << "for the one that was bought";
  EXPECT_TRUE(bubbles.TryBuy(tower, 30).empty());
}

TEST_F(TowerTest, TheBackKeyLeavesABubbleBeforeThePage) {
  Set({});
  auto* page = UICtrlMerge4ActivityMain::OpenUI();
  Wait(1);
  home::UICtrlSpecialHeadFramePreview::CloseUI();  // it names the last prize
  tower.PutBubble(31, 24);
  page->View()->Board->OnTouched(24);
  ASSERT_TRUE(IsShown("BuyBubbleBtn"));
  PressBack();
  EXPECT_FALSE(IsShown("BuyBubbleBtn"));
  // The same page is still open, so one press closed only the choice.
  EXPECT_EQ(UICtrlMerge4ActivityMain::UICtrl(), page);
}

TEST_F(TowerTest, ABoxThatIsTappedPays) {
  Set({{30, 41}});
  EXPECT_EQ(tower.Tap(30).front().rewards.size(), 2u);
  EXPECT_EQ(Parked(11), 100);
  EXPECT_EQ(At(30), 0);
}

// A leap over a step gives its prize, too.
TEST_F(TowerTest, TheTenthAndEleventhStepOpenBoxesAndTheCrystalWritesTheName) {
  Set({{24, 10}, {25, 10}, {26, 11}});
  // Two 10s make an 11, so progress goes from 9 to 11 in one merge. Step 10 pays 100 and step 11
  // pays 250, each as a Reached step of its own.
  data.curProgress = 9;
  const MergeSteps steps = tower.Drag(24, 25);
  std::vector<size_t> prizes;
  for (const MergeStep& step : steps)
    if (step.kind == Reached) prizes.push_back(step.rewards.size());
  EXPECT_EQ(prizes, (std::vector<size_t>{2, 4}));
  EXPECT_EQ(Parked(11), 100 + 250);
  const MergeSteps last = tower.Drag(25, 26);
  EXPECT_EQ(last.back().kind, Finished);
  EXPECT_TRUE(tower.IsAllFinished());
  EXPECT_TRUE(player::UserAvatarData::Instance().nameStyleList.Contains(30121));
  EXPECT_EQ(Parked(11), 100 + 250 + 1000);
}

TEST_F(TowerTest, ThePageComesTwiceADayToWhoHasNotFoundIt) {
  struct Probe : Merge4ActivityManager {
    // Naming the method through a derived class gives access to a protected member, and the
    // pointer can then be called on the real manager.
    static bool IsDue(Merge4ActivityManager& tower) { return (tower.*&Probe::IsPopDueByLevels)(); }
  };
  // Each question also moves the player to that level, so the order of the calls matters. From 70
  // the page is not due at 73 but is at 74.
  const auto due = [&](int level) {
    user().MaxLevel = level;
    return Probe::IsDue(tower);
  };
  EXPECT_FALSE(due(70));
  EXPECT_FALSE(due(73));
  EXPECT_TRUE(due(74));
  EXPECT_TRUE(due(80)) << "until it has opened";
  data.dailyPopFlag = 1;
  EXPECT_FALSE(due(80));
  EXPECT_TRUE(due(90));
  // With 1 a second page can still come that day, with 3 none. The next date makes it possible
  // again, and a click on the icon ends it for good.
  data.dailyPopFlag = 3;
  EXPECT_FALSE(due(120));
  user().FixAppTime(DateTime(2026, 4, 30, 12));
  EXPECT_FALSE(due(121));
  EXPECT_TRUE(due(125));
  data.isClickedIcon = true;
  EXPECT_FALSE(due(190));
}

TEST_F(TowerTest, ItsLastPrizeIsNotPraisedOnceItsTimeIsOver) {
  TimeActivityControllerManager::OnlyPagesOf = tower.Def.ActivityName;
  Drops(3);
  data.isClickedIcon = true;
  user().FixAppTime(DateTime(2026, 5, 5, 12));
  StartAnew();
  EXPECT_TRUE(Comes<UICtrlMerge4ActivityMain>()) << "for the drops";
  Wait(2);
  EXPECT_FALSE(home::UICtrlSpecialHeadFramePreview::UICtrl());
  // The filter is static and would hold back the pages of other events in later tests.
  TimeActivityControllerManager::OnlyPagesOf.clear();
}

// Who has made the crystal can still merge coins for the pass, though the bottle is empty.
struct FinishedTowerTest : TowerTest {
  const tests::Topics topics{R"({"poster-9tqs70ben": {"switch": true}})"};
  FinishedTowerTest() {
    tests::LoadTables({"MergePassTable"});
    MergePassManager::Instance().OnActivityOpened(tower);
    data.curProgress = data.maxProgress;
    data.curGuideStep = 3;
    data.isClickedIcon = true;
    // With the bottle empty and the last step made, only the coins on the board can keep the event
    // going.
    data.freeItems.Clear();
  }
};

TEST_F(FinishedTowerTest, ItEndsOnceThePassCanHaveNoMoreOfIt) {
  // Two coins of the second step, then one of the third. The game was closed there.
  Set({{30, 27}, {31, 27}, {32, 27}, {33, 27}});
  StartAnew();
  ASSERT_TRUE(Comes<UICtrlMerge4ActivityMain>());
  Wait(1);
  Click("CloseBtn");
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl());
  EXPECT_EQ(TextOf("TicketRemain_Text_simple"), "2");
  Click("Yes_Btn");  // stay
  Wait(1);
  // The pairs of 27 become two coins of the second step and these one of the third. Nothing is
  // left to merge, so closing the page now ends the event without asking.
  for (const auto& [from, to] : {std::pair{30, 31}, {32, 33}, {31, 33}}) tower.Drag(from, to);
  Click("CloseBtn");
  Wait(1);
  EXPECT_FALSE(ui::UICtrlCommonQuit::UICtrl());
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "The event is over. Until next time!");
  EXPECT_EQ(tower.State(), ActivityState::OFF);
}

TEST_F(TowerTest, ABrokenBoardIsLaidOutAnew) {
  data.boardData->items.RemoveAt(47);
  StartAnew();
  EXPECT_EQ(tower.Cells().size(), 48u);
}

TEST_F(TowerTest, NothingIsLostOrDoubledByAKill) {
  tests::MergePlayer machine{tower};
  for (int act = 0; act < 150; ++act) {
    // When the machine finds no move it gets four more drops, so each round has something that a
    // restart could lose.
    if (!machine.Act()) tower.AddResourceItemNum(4);
    const std::vector<MergeCell> cells = tower.Cells();
    const std::vector<int> waiting = data.freeItems.List();
    const int coins = user().Gems;
    StartAnew();
    ASSERT_EQ(tower.Cells(), cells) << act;
    ASSERT_EQ(data.freeItems.List(), waiting);
    // Coins may grow over a restart but never shrink, while cells and waiting drops must match
    // exactly.
    ASSERT_GE(user().Gems, coins);
  }
}

struct TowerRestart : Merge4ActivityManager {
  // Begin is reached through a derived class in the same way as in the test of the daily pages.
  static void Do(Merge4ActivityManager& tower) { (tower.*&TowerRestart::Begin)(1, 1, 6131, 1); }
};

TEST_F(TowerTest, AMachineMakesTheCrystalInFiveDaysAndIsNeverStuck) {
  tests::ExpectWinsToTheLastStep(
      tower, [this] { TowerRestart::Do(tower); }, 45, 95);
}

}  // namespace

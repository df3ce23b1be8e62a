// The board of the merging events: what a push, a tap or an opened region leads to, in one go.
#include "activities/merge/bakery/Merge3ActivityManager.h"

#include <random>

#include "rewards/DelayRewardManager.h"
#include "support/MergePlayer.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace activities;
using core::DateTime;
using enum MergeStep::Kind;

// Manager and data are singletons, so a test writes the state it needs straight into data and
// looks at the outcome through bakery.
struct MergeBoardTest : tests::TimedEvents {
  Merge3ActivityManager& bakery = Merge3ActivityManager::Instance();
  Merge3ActivityData& data = Merge3ActivityData::Instance();

  MergeBoardTest()
      : TimedEvents({"Merge3ActivityItemTable", "Merge3ActivityMapTable", "TimeActivityExtendTable"}) {
    user().MaxLevel = 50;
    user().FixAppTime(DateTime(2026, 4, 1, 12));  // a Wednesday
    Begin();
  }
  // The whole counter, the top row first; "/1" after an item is a mask.
  void Set(const std::vector<std::pair<int, int>>& items) {
    // Masks and closed regions go with the items, so cells that aren't named end up empty and
    // free. Progress, logs and the things that wait stay as they are; a test that depends on them
    // sets them itself.
    for (auto& cell : data.boardData->items.List())
      cell->itemId = cell->blockItemId = cell->cloudRegionId = 0;
    for (const auto& [index, item] : items) data.boardData->items[index].itemId = item;
  }
  int At(int index) const { return bakery.CellAt(index)->item; }
  static std::vector<MergeStep::Kind> Kinds(const MergeSteps& steps) {
    std::vector<MergeStep::Kind> kinds;
    for (const MergeStep& step : steps) kinds.push_back(step.kind);
    return kinds;
  }
};

TEST_F(MergeBoardTest, APushMovesSwapsOrMerges) {
  // Cell 9 is empty, so the first push only moves. On cell 2 lies another item, so the two change
  // places, and the 1 then in cell 2 can merge with the one in cell 1.
  Set({{0, 1}, {1, 1}, {2, 2}, {3, 25}, {4, 13}, {5, 13}});
  EXPECT_EQ(Kinds(bakery.Drag(0, 9)), std::vector{Moved});
  EXPECT_EQ(Kinds(bakery.Drag(9, 2)), std::vector{Swapped});
  EXPECT_EQ(At(9), 2);
  const MergeSteps merged = bakery.Drag(2, 1);
  ASSERT_EQ(merged.front().kind, Merged);
  EXPECT_EQ(At(1), 2);
  EXPECT_EQ(At(2), 0);
  EXPECT_EQ(bakery.GetCurProgress(), 2);
  EXPECT_EQ(Kinds(bakery.Drag(4, 5)), std::vector{Swapped}) << "nothing comes after the cake";
  // In order: onto the 25, the 25 itself, onto its own cell, past the last cell, from before the
  // first one, and from an empty cell. None of them may yield a step.
  for (const auto& [from, to] : {std::pair(1, 3), {3, 8}, {1, 1}, {1, 49}, {-1, 1}, {20, 1}})
    EXPECT_TRUE(bakery.Drag(from, to).empty()) << from << " to " << to;
}

TEST_F(MergeBoardTest, MasksWearOffByMergesBesideThemAndTheLastLayerByOneOnThem) {
  // A row has seven cells: 16 lies right below 9, and 10 to the right of it, so a merge on 9
  // touches both.
  Set({{8, 1}, {9, 1}, {16, 5}, {10, 2}, {2, 3}});
  data.boardData->items[16].blockItemId = 2;
  data.boardData->items[10].blockItemId = 1;
  EXPECT_TRUE(bakery.Drag(2, 10).empty()) << "not its twin";
  bakery.Drag(8, 9);
  // The merge on 9 took one of the two layers here. The single layer on 10 withstood the same
  // merge; only the 2 pushed onto its twin there removes it, and makes a 3.
  EXPECT_EQ(bakery.CellAt(16)->mask, 1);
  EXPECT_EQ(bakery.CellAt(10)->mask, 1);
  EXPECT_TRUE(bakery.Drag(10, 9).empty()) << "it isn't free";
  const MergeSteps steps = bakery.Drag(9, 10);
  EXPECT_EQ(Kinds(steps), (std::vector{Merged, Unmasked, Reached}));
  EXPECT_EQ(bakery.CellAt(10)->mask, 0);
  EXPECT_EQ(At(10), 3);
}

TEST_F(MergeBoardTest, WhatAMergeReleasesLiesNearestToItOrWaits) {
  std::vector<std::pair<int, int>> full;
  for (int i = 0; i < 49; ++i) full.emplace_back(i, 12);
  full[24].second = full[25].second = 4;  // becomes 5, which releases a booster
  Set(full);
  // As far as item 12 has been reached already, so the new 5 adds no Reached to the steps compared
  // below.
  data.curProgress = 12;
  EXPECT_FALSE(bakery.HasRoom());
  EXPECT_TRUE(bakery.TapSource().empty());
  EXPECT_EQ(bakery.GetResourceItemNum(), 1) << "nothing is spent";
  MergeSteps steps = bakery.Drag(24, 25);
  EXPECT_EQ(Kinds(steps), (std::vector{Merged, Placed}));
  // The merge happens on 25 and empties 24, the only free cell of the whole counter, so the
  // booster has to land there.
  EXPECT_EQ(steps[1].cell, 24);
  data.boardData->items[0].itemId = 28;  // a bag with three things
  steps = bakery.Tap(0);
  // Taking the bag frees just its own cell: one of the three things fits in, the other two wait.
  EXPECT_EQ(Kinds(steps), (std::vector{Taken, Placed, Kept, Kept}));
  EXPECT_EQ(bakery.GetFreeNum(), 2);
}

TEST_F(MergeBoardTest, ABoosterChoosesTwoPrizesAndGivesTheOnlyOneThereIs) {
  Set({{0, 18}, {1, 17}, {2, 23}});
  const int coins = user().Gems;
  EXPECT_EQ(bakery.Tap(0).front().rewards.size(), 2u);
  EXPECT_TRUE(bakery.Tap(1).empty()) << "it isn't complete yet";
  bakery.Tap(2);
  // The coins were noted before the first tap, so this also shows that offering the choice of two
  // prizes pays none.
  EXPECT_EQ(user().Gems, coins + 200);
  EXPECT_EQ(At(2), 0);
  EXPECT_TRUE(bakery.Tap(2).empty());
}

// The map's last rows, too, and what has left the counter waits behind the button.
TEST_F(MergeBoardTest, ALeapOpensAllRegionsOnItsWay) {
  Set({{0, 11}, {1, 11}, {8, 3}});
  const MergeSteps steps = bakery.Drag(0, 1);
  EXPECT_EQ(std::ranges::count(steps, Opened, &MergeStep::kind), 8);
  EXPECT_EQ(std::ranges::count(steps, RowsMoved, &MergeStep::kind), 4);
  EXPECT_EQ(data.curUnlockingCloudRegion, 9);
  // Four moves have taken eight rows away. Indices count on from the map's start, so the first
  // cell is now 8 × 7 = 56, while the counter still has 49 cells.
  EXPECT_EQ(data.boardData->beginRowIndex, 8);
  EXPECT_EQ(bakery.Cells().front().index, 56);
  EXPECT_EQ(bakery.Cells().size(), 49u);
  EXPECT_TRUE(std::ranges::count(data.freeItems.List(), 12)) << "what was just made stood in a row that left";
  EXPECT_TRUE(std::ranges::count(data.freeItems.List(), 3));
  // Both are read before placing, which takes the next thing out of the queue and shortens it.
  const int waiting = bakery.GetFreeNum(), next = bakery.GetFreeItem();
  EXPECT_EQ(bakery.PlaceFreeItem().front().item, next);
  EXPECT_EQ(bakery.GetFreeNum(), waiting - 1);
}

TEST_F(MergeBoardTest, SeveralLogsAtATimeBakeWhatTheyWouldMergeInto) {
  Set({});
  data.curProgress = 5;
  data.leftResourceItemNum = 40;
  bakery.SetPopDoubleFlag(8);
  // With 40 logs the wish for eight falls back to four, for which 32 are enough.
  EXPECT_EQ(bakery.GetEffectivePopDoubleFlag(), 4) << "64 are needed for eight";
  data.resourceZoneLevel = 3;
  const MergeSteps steps = bakery.TapSource();
  EXPECT_EQ(steps.size(), 3u);
  // Four logs stand for four of item 1: they would make two of item 2, and those one of item 3.
  EXPECT_EQ(steps[0].item, 3);
  EXPECT_EQ(steps[0].cell, 42) << "the top left";
  EXPECT_EQ(bakery.GetResourceItemNum(), 36);
  data.leftResourceItemNum = 32;
  EXPECT_EQ(bakery.TapSource().front().item, 3) << "four are paid, though fewer than 32 are left then";
  EXPECT_EQ(bakery.GetResourceItemNum(), 28);
  data.leftResourceItemNum = 64;
  // The wish for eight is still set, so the round starts from one again; 64 logs allow every
  // choice.
  bakery.SetPopDoubleFlag(1);
  std::vector<int> choices;
  for (int i = 0; i < 4; ++i) choices.push_back(bakery.SwitchPopDouble());
  EXPECT_EQ(choices, (std::vector{2, 4, 8, 1}));
}

TEST_F(MergeBoardTest, WhatIsLeftIsPaidOnceByItsWorth) {
  Set({{0, 23}, {1, 21}, {2, 25}, {3, 17}, {4, 5}});  // 32 and 8 points of coins, a box, 16 of boosters
  data.freeItems.Add(17);                             // and 16 more
  data.isClickedIcon = true;
  data.leftResourceItemNum = 0;
  user().FixAppTime(DateTime(2026, 4, 7, 12));
  Check();
  // The second check must find nothing left to pay, or the exact sum of coins below would double.
  Check();
  EXPECT_EQ(bakery.State(), ActivityState::OFF);
  EXPECT_TRUE(bakery.Cells().empty());
  EXPECT_EQ(bakery.GetFreeNum(), 0);
  int coins = 0, others = 0;
  for (const auto& parked : rewards::DelayRewardManager::Instance().Box())
    (parked.BoosterID == 11 ? coins : others) += parked.BoosterCount;
  // 32 points give 200 coins, so 8 points give 50. The exact sum also shows that the 5 brings no
  // coins.
  EXPECT_EQ(coins, 200 + 50);
  EXPECT_GE(others, 3) << "the box's, and two of the boosters";
}

// Unless a setting asks for one.
TEST_F(MergeBoardTest, TwoBoardsTakeTurns) {
  std::vector<int> boards;
  for (int week = 0; week < 20; ++week) {
    // Only a change of board is noted, so weeks that bring no other one add nothing. In the first
    // week the list is still empty, and back() must not be asked.
    if (const int loop = data.loopNum; loop > 0 && (week == 0 || data.mapVxId != boards.back()))
      boards.push_back(data.mapVxId);
    data.leftResourceItemNum = 0;
    user().FixAppTime(DateTime(2026, 4, 1, 12).AddSeconds((week + 1) * 7 * 86400));
    for (int i = 0; i < 3; ++i) Check();
  }
  ASSERT_GE(boards.size(), 3u);
  boards.resize(3);
  EXPECT_EQ(boards, (std::vector{1, 2, 1}));
}

// Begin can be named through a derived class, and the member pointer then works on the manager
// itself, so no object of this type is needed.
struct BakeryRestart : Merge3ActivityManager {
  static void Do(Merge3ActivityManager& bakery, int board) {
    (bakery.*&BakeryRestart::Begin)(1, 1, 5031, board);
  }
};

// Of all chains, counted in their lowest things: a merge leaves it as it is.
int64_t WorthOf(const MergeGame& game, int item) {
  const MergeItem* row = game.ItemOf(item);
  // Two of level 3 count 8 + 8 = 16, just what one of level 4 counts. An empty cell, or an item
  // above 23, counts nothing.
  return row && game.CheckBlockCanMerge(*game.ItemOf(1)) && row->ID <= 23 ? int64_t(1) << row->Level : 0;
}
// Things that wait are counted too, so the sum stays the same when one goes from the counter into
// the queue or back.
int64_t WorthOf(const MergeGame& game) {
  int64_t worth = 0;
  for (const MergeCell& cell : game.Cells()) worth += WorthOf(game, cell.item);
  for (int item : game.Stored().freeItems) worth += WorthOf(game, item);
  return worth;
}

// A hard level counts for three, a super hard one for five.
TEST_F(MergeBoardTest, AMachineBakesTheCakeInFiveDaysAndIsNeverStuck) {
  // The fixed seed gives the same series of level difficulties each time.
  std::mt19937 luck(7);
  std::map<int, int> runsByWins;
  const char* more = std::getenv("MERGE_RUNS");  // 1000 take four minutes
  const int runs = more ? std::atoi(more) : 30;
  for (int run = 0; run < runs; ++run) {
    BakeryRestart::Do(bakery, run % 2 + 1);
    tests::MergePlayer machine{bakery};
    int64_t worth = WorthOf(bakery);
    int waiting = 0, logs = 1;
    // Keeps books on the worth from the reported steps alone and compares them with the board
    // after each act. A failed ASSERT leaves only this lambda; the check for failures at the end
    // of a run stops the others.
    machine.onAct = [&](const MergeSteps& steps) {
      ASSERT_FALSE(steps.empty());
      // The queue got shorter and no log was spent: the thing placed was counted before, so what
      // its Placed step adds is taken off again.
      const bool isOutOfStore = bakery.GetFreeNum() < waiting && bakery.GetResourceItemNum() == logs;
      for (const MergeStep& step : steps) {
        // Something kept that comes from a cell was already counted there; only what is new adds
        // to the worth.
        if (step.kind == MergeStep::Placed || (step.kind == MergeStep::Kept && step.cell < 0))
          worth += WorthOf(bakery, step.item);
        if (step.kind == MergeStep::Taken) worth -= WorthOf(bakery, step.item);
      }
      if (isOutOfStore) worth -= WorthOf(bakery, steps.front().item);
      const bool hasMoved = std::ranges::count(steps, MergeStep::RowsMoved, &MergeStep::kind) > 0;
      // Once rows have moved, the sum is taken anew, so such an act isn't checked against the
      // books.
      if (hasMoved) worth = WorthOf(bakery);
      ASSERT_EQ(WorthOf(bakery), worth) << "run " << run;
      waiting = bakery.GetFreeNum(), logs = bakery.GetResourceItemNum();
    };
    int wins = 0;
    // The limit ends a run that never finishes; its 200 wins then break the upper bound of 100.
    for (; !bakery.IsAllFinished() && wins < 200; ++wins) {
      while (machine.Act()) {}
      const unsigned level = luck() % 10;
      bakery.AddResourceItemNum(level == 0 ? 5 : level == 1 ? 3 : 1);
      // Without this, the logs just won would hide that the next act takes something out of the
      // queue.
      logs = bakery.GetResourceItemNum();
    }
    ASSERT_EQ(machine.deleted, 0) << "run " << run << ": a board without a move";
    ++runsByWins[wins];
    if (HasFailure()) break;
  }
  std::string table;
  for (const auto& [wins, count] : runsByWins)
    table += std::to_string(wins) + " wins: " + std::to_string(count) + " runs\n";
  // The map is sorted by wins, so its ends are the fastest and the slowest run.
  EXPECT_GE(runsByWins.begin()->first, 50) << table;
  EXPECT_LE(runsByWins.rbegin()->first, 100) << table;
  if (more) std::printf("%s", table.c_str());
}

}  // namespace

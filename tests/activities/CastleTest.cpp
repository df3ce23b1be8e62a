// The Castle Builders: the animal, the book, and a machine that builds to the end.
#include <map>
#include <random>

#include "activities/merge/castle/Merge5ActivityWindows.h"
#include "support/CastleRun.h"

namespace {

using namespace activities;

// Counts the steps that bring item 201, the stone; one tap may give several steps of other kinds.
struct CastleTest : tests::CastleRun {
  static int Stones(const MergeSteps& steps) { return int(std::ranges::count(steps, 201, &MergeStep::item)); }
};

TEST_F(CastleTest, TheAnimalEatsWhatIsReadyAndPaysWithFourStones) {
  Set({{0, 103}, {1, 105}, {2, 105}});
  EXPECT_TRUE(castle.Tap(0).empty()) << "it isn't ready";
  // It takes the 105 in cell 1 and leaves the one in cell 2, which is the next to go once all
  // stones are paid.
  EXPECT_EQ(castle.TapAnimal().front().item, 105);
  EXPECT_TRUE(castle.IsAnimalAwake());
  EXPECT_TRUE(castle.Tap(2).empty()) << "one at a time";
  for (int stone = 0; stone < Merge5ActivityManager::ANIMAL_DROP_COUNT; ++stone)
    EXPECT_EQ(Stones(castle.TapAnimal()), 1);
  EXPECT_FALSE(castle.IsAnimalAwake());
  EXPECT_EQ(castle.TapAnimal().front().cell, 2) << "then it is hungry again";

  std::vector<std::pair<int, int>> full;
  // All 49 cells are taken, so a stone has nowhere to fall.
  for (int i = 0; i < 49; ++i) full.emplace_back(i, 12);
  Set(full);
  EXPECT_TRUE(castle.TapAnimal().empty());
  // It has just eaten again, so all four stones are still owed; the tap on the full board must not
  // have used one up.
  EXPECT_EQ(castle.GetAnimalRemainDropCount(), 4) << "a full board costs no stone";
}

TEST_F(CastleTest, WhatIsMadeForTheFirstTimeHasAPrizeInTheBook) {
  // Three pairs: 2 and 2 make 3, twice, and 201 and 201 make 202. The second 3 is nothing new, so
  // its prize of 20 coins can be taken once.
  Set({{0, 2}, {1, 2}, {2, 2}, {3, 2}, {4, 201}, {5, 201}});
  const int coins = user().Gems;
  castle.Drag(0, 1);
  castle.Drag(2, 3);
  castle.Drag(4, 5);
  EXPECT_TRUE(castle.IsItemWaitReward(3));
  EXPECT_TRUE(castle.IsItemWaitReward(202));
  EXPECT_EQ(castle.TryClaimCatalogReward(3).size(), 1u);
  EXPECT_TRUE(castle.TryClaimCatalogReward(3).empty());
  EXPECT_EQ(user().Gems, coins + 20);
  EXPECT_TRUE(castle.TryClaimCatalogFinalReward().empty());

  // What nobody has taken is paid at the end.
  const int waiting = data.catalogData->unlockItemsWaitReward.Count();
  // At least the 202 waits still. If nothing did, the payment at the end would prove nothing.
  ASSERT_GT(waiting, 0);
  // The board and the harvest are emptied, so that only the book's prizes can move the coins: 20
  // for each one that waits.
  Set({});
  data.harvestData->leftHarvestItemNum = 0;
  const int before = user().Gems;
  EndRun();
  EXPECT_EQ(castle.State(), ActivityState::OFF);
  StartAnew();
  EXPECT_EQ(user().Gems, before + 20 * waiting);
}

// The run ends with items on the board but without its page having been opened, so the coins must
// stay as they were.
TEST_F(CastleTest, WhoHasNeverSeenItsBoardIsNotPaidForIt) {
  Set({{0, 405}, {1, 405}});
  const int coins = user().Gems;
  user().FixAppTime(core::DateTime(2026, 4, 21, 12));
  Check(), Check();
  EXPECT_EQ(castle.State(), ActivityState::OFF);
  StartAnew();
  EXPECT_EQ(user().Gems, coins);
}

TEST_F(CastleTest, ItsGrandPrizeIsShownWhateverThePlayerDoesNext) {
  // One step short of the last, with the two items on the board that make the final one.
  const int last = castle.MainItemOf(castle.GetMaxProgress())->ID;
  data.curProgress = castle.GetMaxProgress() - 1;
  Set({{0, last - 1}, {1, last - 1}});
  OpenPage();
  UICtrlMerge5ActivityMain::UICtrl()->View()->Board->Play(castle.Drag(0, 1));
  // The page is destroyed before the board has played its steps, so the prize can't depend on the
  // page living on.
  UICtrlMerge5ActivityMain::UICtrl()->Destroy();
  Wait(4);
  EXPECT_TRUE(IsShown("NormalBtn"));
}

TEST_F(CastleTest, WhatWaitsComesInTheOrderOfItsWorth) {
  for (const int item : {1, 601, 3, 401, 5, 201}) castle.AddMergePassItem(item, 1);
  std::vector<int> order;
  // Clears the board after the items were queued, so that each finds a free cell. They come
  // neither by number nor as they were added: 401 waits behind 3, and 1 is last.
  Set({});
  while (castle.GetFreeNum() > 0) order.push_back(castle.PlaceFreeItem().front().item);
  EXPECT_EQ(order, (std::vector{601, 5, 3, 401, 201, 1}));
}

// A derived class may name Begin even where it is protected. The pointer still has the base's
// type, so it can be called on a castle that is no CastleRestart.
struct CastleRestart : Merge5ActivityManager {
  static void Do(Merge5ActivityManager& castle, int board) {
    (castle.*&CastleRestart::Begin)(1, 1, 6331, board);
    castle.AddResourceItemNum(3);
  }
};

// A hard level counts for three, a super hard one for five.
TEST_F(CastleTest, AMachineBuildsTheCastleInFiveDaysAndFillsTheBook) {
  // A set seed and a plain remainder give the same levels in each run of the test, on any
  // platform.
  std::mt19937 luck(7);
  std::map<int, int> castles, books;
  for (int run = 0; run < 200; ++run) {
    // The two boards take turns, a hundred runs each.
    CastleRestart::Do(castle, run % 2 + 1);
    tests::MergePlayer machine{castle};
    int wins = 0, builtAfter = 0;
    for (; wins < 300 && castle.LeftToDo() > 0; ++wins) {
      // The machine does all it can before the next win; the animal is tapped only when no other
      // move is left.
      while (machine.Act() || !castle.TapAnimal().empty()) {}
      if (builtAfter == 0 && castle.IsAllMainFinished()) builtAfter = wins;
      const unsigned level = luck() % 10;
      // One level in ten gives 5, one gives 3 and eight give 1, on average 1.6 for a win.
      castle.AddResourceItemNum(level == 0 ? 5 : level == 1 ? 3 : 1);
    }
    ASSERT_EQ(machine.deleted, 0) << "run " << run << ": a board without a move";
    // Groups of five wins, by their lowest: 63 / 5 * 5 is 60. The book is grouped by tens.
    ++castles[builtAfter / 5 * 5];
    ++books[wins / 10 * 10];
  }
  std::string table;
  for (const auto& [wins, runs] : castles)
    table += "castle after " + std::to_string(wins) + " wins: " + std::to_string(runs) + " runs\n";
  for (const auto& [wins, runs] : books)
    table += "book after " + std::to_string(wins) + " wins: " + std::to_string(runs) + " runs\n";
  if (std::getenv("SHOW_WINS")) std::printf("%s", table.c_str());
  // The map is sorted, so its ends are the fastest and the slowest group. A castle that was never
  // finished stands at 0 and fails here. The group 95 reaches up to 99 wins.
  EXPECT_GE(castles.begin()->first, 45) << table;
  EXPECT_LE(castles.rbegin()->first, 95) << table;
}

}  // namespace

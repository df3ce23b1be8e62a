// Obstacles that follow a path of cells: ivy, rolls of mints, cows, saucers; and bears under the ice.
#include "config/level/TargetData.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// The guids are row * 9 + column, so 9 to 12 are columns 0 to 3 of row 1, linked from left to
// right.
TEST(IvyTest, BreaksOffWhereItsStemBreaks) {
  BoardGame game(R"(target 217 1
data 9 ivyPathData {"groupId": 1, "preGuid": -1, "nextGuid": 10}
data 10 ivyPathData {"groupId": 1, "preGuid": 9, "nextGuid": 11}
data 11 ivyPathData {"groupId": 1, "preGuid": 10, "nextGuid": 12}
data 12 ivyPathData {"groupId": 1, "preGuid": 11, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b
  {217} {217} {220} {219} b
  b y b y b
  y b y b y
  b y b y b)"));
  // The hit at column 1 also takes what hangs on behind it, columns 2 and 3. Only the first cell
  // is left, and the target stays open until that one is hit as well.
  Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(game.Count(IsIvy), 1) << game.Picture();
  EXPECT_TRUE(game.Map().IsTargetNeeded(BlockerID::ivy_a_id));
  Hit(game.At(1, 0));
  game.Rest();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::ivy_a_id));
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(MintSugarBagTest, PopsAtItsOpenEndOnceWhereverAMatchHitsIt) {
  BoardGame game(R"(data 9 mintData {"prevGuid": -1, "nextGuid": 10}
data 10 mintData {"prevGuid": 9, "nextGuid": 11}
data 11 mintData {"prevGuid": 10, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b
  {138} {138} {138} y b
  b y b y b
  y b y b y
  b y b y b)"));
  // The three hits come in one frame and on all three cells, the open end not even first. They
  // must work as a single one: the bag at column 0 pops, two bags stay and one mint sugar appears.
  for (int col : {2, 0, 1}) Hit(game.At(1, col));
  game.Rest();
  EXPECT_FALSE(game.At(1, 0).MiddleBlocker()) << game.Picture();
  EXPECT_EQ(game.Count(IsMintSugarBag), 2);
  EXPECT_EQ(game.Count(IsMintSugar), 1);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// The path runs 9, 10, 19, 20, that is (1, 0), (1, 1), (2, 1), (2, 2), so it has a bend. Hits on
// its last and on its first cell must both be taken, the second while the first is still at work.
TEST(CowMachineTest, ShootsACowForEachHitAndFallsApart) {
  BoardGame game(R"(target 390 3
data 9 cowMachinePathData {"groupId": 1, "preGuid": -1, "nextGuid": 10}
data 10 cowMachinePathData {"groupId": 1, "preGuid": 9, "nextGuid": 19}
data 19 cowMachinePathData {"groupId": 1, "preGuid": 10, "nextGuid": 20}
data 20 cowMachinePathData {"groupId": 1, "preGuid": 19, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b
  {389} _ y b y
  b _ _ y b
  y b y b y
  b y b y b)"));
  auto isCow = [](int id) { return id == BlockerID::cow_b_id; };
  Hit(game.At(2, 2));
  Hit(game.At(1, 0));  // before the first has ended
  game.Rest();
  EXPECT_EQ(game.Count(isCow), 2) << game.Picture();
  // Two hits have shortened the machine from its far end, whichever cell they fell on.
  EXPECT_EQ(game.At(2, 1).MiddleBlocker(), nullptr);
  Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(game.Count(isCow), 3);
  EXPECT_EQ(game.At(1, 0).MiddleBlocker(), nullptr) << game.Picture();
  // The cows have only been put on the board. Until they are collected, all three are still
  // missing.
  EXPECT_EQ(game.Missing(BlockerID::cow_a_id), 3);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// The machine and the cookies below it fill the whole board, so a cow finds no place. The target
// must be given up for it, or it would stay open with no cow left to come.
TEST(CowMachineTest, ForgetsACowThatHasNowhereToLand) {
  BoardGame game(R"(target 390 1
data 0 cowMachinePathData {"groupId": 1, "preGuid": -1, "nextGuid": 1}
data 1 cowMachinePathData {"groupId": 1, "preGuid": 0, "nextGuid": -1}
)" + PlainLevel(R"(  {389} _
  2 2)"));
  Hit(game.At(0, 0));
  game.Rest();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::cow_a_id)) << game.Picture();
}

// The path is (1, 0), (1, 1), (1, 2), (2, 2), (3, 2), with a saucer at each end and (1, 2) in the
// middle.
TEST(UFOTest, SaucersMeetInTheMiddle) {
  BoardGame game(R"(target 295 1
data 9 ufoPathData {"groupId": 1, "preGuid": -1, "nextGuid": 10}
data 10 ufoPathData {"groupId": 1, "preGuid": 9, "nextGuid": 11}
data 11 ufoPathData {"groupId": 1, "preGuid": 10, "nextGuid": 20}
data 20 ufoPathData {"groupId": 1, "preGuid": 11, "nextGuid": 29}
data 29 ufoPathData {"groupId": 1, "preGuid": 20, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b
  {295} _ _ b y
  b y _ y b
  y b _ b y
  b y b y b)"));
  Hit(game.At(1, 1));  // the line feels nothing
  game.Rest();
  EXPECT_TRUE(game.At(1, 0).MiddleBlocker());
  // One hit on each end pushes both saucers inwards, which empties the end cells. The middle still
  // holds its piece of the line, so one more hit is needed to bring them together.
  Hit(game.At(1, 0));
  Hit(game.At(3, 2));
  game.Rest();
  EXPECT_EQ(game.At(1, 0).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.At(3, 2).MiddleBlocker(), nullptr);
  EXPECT_EQ(game.At(1, 2).MiddleBlocker()->Id(), BlockerID::ufo_b_id);
  EXPECT_EQ(game.Faults(), "");
  Hit(game.At(2, 2));
  game.Rest();
  EXPECT_EQ(game.Count(IsUFO), 0) << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::ufo_id));
  EXPECT_EQ(game.Faults(), "");
}

TEST(UFOTest, ARocketAlongTheLinePushesBothSaucers) {
  // The rocket starts once to the left and once to the right of the line, so each saucer is the
  // first to be reached in one of the runs. A single pass must be enough to remove both.
  for (const int col : {0, 5}) {
    BoardGame game(R"(target 295 1
data 10 ufoPathData {"groupId": 1, "preGuid": -1, "nextGuid": 11}
data 11 ufoPathData {"groupId": 1, "preGuid": 10, "nextGuid": 12}
data 12 ufoPathData {"groupId": 1, "preGuid": 11, "nextGuid": 13}
data 13 ufoPathData {"groupId": 1, "preGuid": 12, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b y
  r {295} _ _ _ r
  b y b y b y)"));
    game.At(1, col).UpdateToSpecial(BlockerID::horizontal, {.needFalling = false});
    game.Tap(1, col);
    EXPECT_EQ(game.Count(IsUFO), 0) << col << "\n" << game.Picture();
    EXPECT_EQ(game.Faults(), "") << col;
  }
}

TEST(GummyBearTest, IsFreeOnceAllItsIceIsGone) {
  const struct {
    int id, rows, cols;
  } cases[] = {{BlockerID::gummy_bear_a_id, 2, 1}, {BlockerID::pity_window_2x2_id, 2, 2}};
  for (const auto& c : cases) {
    const std::string id = std::to_string(c.id);
    BoardGame game("target " + id + " 1\n" +
                   PlainLevel("b y b y b\ny b{" + id + "} y b y\nb y b y b\ny b y b y\nb y b y b\n"));
    for (int i = 0; i < c.rows * c.cols; ++i) {
      // Checked before the ice of each cell goes, so a bear that leaves while some of its cells
      // are still covered makes the test fail.
      EXPECT_TRUE(game.Map().IsTargetNeeded(c.id)) << game.Picture();
      // Turns the running number into a cell, row by row from (1, 1). For the 2 by 2 bear, i = 3
      // gives (2, 2); for the one of a single column, i = 1 gives (2, 1).
      Tiled& cell = game.At(1 + i / c.cols, 1 + i % c.cols);
      // The bottom blocker is read anew in each round, as ice may have several layers. The loop
      // ends when the cell has none left.
      for (Blocker* ice; (ice = cell.BottomBlocker());) {
        ice->DecrHP();
        cell.DestroyBlocker(ice->Id(), false, false);
        game.Rest();
      }
    }
    EXPECT_FALSE(game.Map().IsTargetNeeded(c.id)) << game.Picture();
    EXPECT_EQ(game.Count(IsGummyBear), 0);
    EXPECT_EQ(game.Faults(), "") << game.Picture();
  }
}

// Half free, and as it jumps.
TEST(GummyBearTest, LeavesWithTheLevel) {
  // With one row cleared, the bear is still held by the ice of its second cell. With two it is
  // free and has just begun to leave.
  for (const int rows : {1, 2}) {
    BoardGame game("target 91 1\n" +
                   PlainLevel("b y b y b\ny b{91} y b y\nb y b y b\ny b y b y\nb y b y b\n"));
    // A BlockerRef can be asked later whether its blocker still exists, which a plain pointer
    // could not tell once the bear is gone.
    const BlockerRef bear = &game.At(2, 1).BelowBottomBlocker()->Entity();
    for (int row = 1; row <= rows; ++row) {
      // The rest comes before each row and not after the last one. That way the bear has had only
      // the single step below since its last ice went, and is still there when the level is quit.
      game.Rest();
      while (Blocker* ice = game.At(row, 1).BottomBlocker()) {
        ice->DecrHP();
        game.At(row, 1).DestroyBlocker(ice->Id(), false, false);
      }
    }
    game.Step();
    EXPECT_TRUE(bool(bear)) << rows;
    game.Level().OnQuit(false);
    EXPECT_FALSE(bool(bear)) << rows;
  }
}

}  // namespace
}  // namespace tests

// Obstacles that follow a path of cells: ivy, rolls of mints; and bears under the ice.
#include "board/TargetData.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

int Count(BoardGame& game, bool (*is)(int id)) {
  int count = 0;
  for (const Blocker* blocker : game.Map().AllBlockers()) count += is(blocker->Id());
  return count;
}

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
  Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(Count(game, IsIvy), 1) << game.Picture();
  EXPECT_TRUE(game.Map().IsTargetNeeded(BlockerID::ivy_a_id));
  Hit(game.At(1, 0));
  game.Rest();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::ivy_a_id));
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(MintSugarBagTest, PopsAtItsOpenEndWhereverItIsHit) {
  BoardGame game(R"(data 9 mintData {"prevGuid": -1, "nextGuid": 10}
data 10 mintData {"prevGuid": 9, "nextGuid": 11}
data 11 mintData {"prevGuid": 10, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b
  {138} {138} {138} y b
  b y b y b
  y b y b y
  b y b y b)"));
  Hit(game.At(1, 2));
  game.Rest();
  EXPECT_FALSE(game.At(1, 0).MiddleBlocker()) << game.Picture();
  EXPECT_EQ(Count(game, IsMintSugarBag), 2);
  EXPECT_EQ(Count(game, IsMintSugar), 1);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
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
      EXPECT_TRUE(game.Map().IsTargetNeeded(c.id)) << game.Picture();
      Tiled& cell = game.At(1 + i / c.cols, 1 + i % c.cols);
      for (Blocker* ice; (ice = cell.BottomBlocker());) {
        ice->DecrHP();
        cell.DestroyBlocker(ice->Id(), false, false);
        game.Rest();
      }
    }
    EXPECT_FALSE(game.Map().IsTargetNeeded(c.id)) << game.Picture();
    EXPECT_EQ(Count(game, IsGummyBear), 0);
    EXPECT_EQ(game.Faults(), "") << game.Picture();
  }
}

}  // namespace
}  // namespace tests

// Grape juice that flows on, the press and the candy machine that pour it, and the nest that leaves at the
// end of its way.
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/map/TargetData.h"
#include "board/map/TiledMap.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

int Full(BoardGame& game) {
  int count = 0;
  for (const auto& tiled : game.Map().TiledArray()) {
    const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(tiled->BottomBlocker());
    count += juice && juice->HasJuice();
  }
  return count;
}

int Missing(BoardGame& game) {
  return game.Map().GetFistTargetDataById(BlockerID::grape_juice_id)->needCollect;
}

TEST(GrapeJuiceTest, FlowsUnderTheWholeMatch) {
  BoardGame game("target 199 20\n" + PlainLevel(R"(  b y b y b
  r{199} r y r b
  y b r y y
  - - - - -)"));
  EXPECT_EQ(Full(game), 1);
  game.Swipe(2, 2, Direction::Up);  // four reds, the first of them on juice
  EXPECT_GE(Full(game), 4) << game.Picture();
  EXPECT_EQ(Missing(game), 20 - (Full(game) - 1)) << "each cell that filled counts";
  EXPECT_EQ(game.Faults(), "");
}

TEST(GrapeJuiceTest, StaysDryWithoutASource) {
  BoardGame game("target 199 20\n" + PlainLevel(R"(  b y b y b
  r r y r b
  y b r y y
  - - - - -)"));
  game.Swipe(2, 2, Direction::Up);
  EXPECT_EQ(Full(game), 0);
  EXPECT_EQ(Missing(game), 20);
}

TEST(GrapeCascadeTest, PoursIntoEmptyCellsNoMoreThanAreWanted) {
  for (int wanted : {3, 20}) {
    BoardGame game("target 199 " + std::to_string(wanted) + "\n" + PlainLevel(R"(  b y b y b
  y {357} . b y
  b . . y b
  y b y b y)"));
    for (int i = 0; i < 5; ++i) Hit(game.At(1, 1));
    game.Rest();
    EXPECT_EQ(Full(game), std::min(wanted, 5)) << game.Picture();
    EXPECT_EQ(game.At(1, 1).MiddleBlocker(), nullptr);
    EXPECT_EQ(game.Faults(), "");
  }
}

struct CandiesTest : testing::Test {
  // An arm to the right, and one that leads down and round a corner.
  BoardGame game{R"(target 199 20
data 10 candiesPathData {"groupId": 1}
data 11 candiesPathData {"groupId": 1, "preGuid": 10, "nextGuid": 12}
data 12 candiesPathData {"groupId": 1, "preGuid": 11, "nextGuid": -1}
data 19 candiesPathData {"groupId": 1, "preGuid": 10, "nextGuid": 28}
data 28 candiesPathData {"groupId": 1, "preGuid": 19, "nextGuid": 29}
data 29 candiesPathData {"groupId": 1, "preGuid": 28, "nextGuid": -1}
)" + PlainLevel(R"(  b y b y b
  y {254} _ _ y
  b _ b y b
  y _ _ b y
  b y b y b)")};
  int PartsLeft() {
    int parts = 0;
    for (const auto& tiled : game.Map().TiledArray())
      parts += tiled->MiddleBlocker() && IsCandiesBlocker(tiled->MiddleBlocker()->Id());
    return parts;
  }
};

TEST_F(CandiesTest, EmptiesItsArmsAndPoursJuiceAlongItsRowAndColumn) {
  Hit(game.At(1, 2));  // at the near end: it is the far one that goes
  Hit(game.At(3, 1));
  game.Rest();
  EXPECT_EQ(game.At(1, 3).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.At(3, 2).MiddleBlocker(), nullptr);
  EXPECT_EQ(PartsLeft(), 4);
  for (int i = 0; i < 3; ++i) Hit(game.At(1, 1));  // the machine itself: any arm
  game.Rest();
  EXPECT_EQ(PartsLeft(), 0) << game.Picture();
  EXPECT_EQ(Full(game), 9);
  EXPECT_EQ(Missing(game), 11);
  EXPECT_TRUE(game.Level().ForbidSquareTiledList.empty());  // planes may choose its cell again
  EXPECT_EQ(game.Faults(), "");
}

// What reaches several of its cells at once empties each arm once, and leaves the machine alone.
TEST_F(CandiesTest, TakesOneHitOfAnEffectOnEachArm) {
  game.At(0, 3).UpdateToSpecial(BlockerID::package, {.needTarget = false});
  game.Tap(0, 3);
  EXPECT_EQ(PartsLeft(), 5) << game.Picture();
  game.At(2, 0).UpdateToSpecial(BlockerID::package, {.needTarget = false});
  game.Tap(2, 0);
  EXPECT_EQ(PartsLeft(), 3) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(BatNestTest, LetsOutItsBatsAtTheEndOfItsWay) {
  BoardGame game(PlainLevel(R"(  b _ b y
  y {301} y b
  b 1 b y
  y 1 y b)"));
  for (int row : {2, 3}) Hit(game.At(row, 1));
  game.Rest();
  int bats = 0;
  for (const Blocker* blocker : game.Map().AllBlockers()) bats += IsBat(blocker->Id());
  EXPECT_EQ(bats, 2) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

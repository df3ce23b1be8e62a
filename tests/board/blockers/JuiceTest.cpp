// Grape juice that flows on, the press that pours it, and the nest that leaves at the end of its way.
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/TargetData.h"
#include "board/TiledMap.h"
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

// Belts: where they carry things, and that nothing can stop them for good.
#include "board/conveyors/ConveyerManager.h"
#include "board/conveyors/ConveyorBlockerMono.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "config/level/LevelSource.h"
#include "support/MotionFixture.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// A move anywhere makes the belts carry on: the swap at the lower edge gives three reds.
constexpr const char* kLevel = R"(
moves 9
target 2 9
colors red green blue yellow purple
board
  b y p b
  y g 1 y
  b y g p
  r r g r

belts
  . . . .
  > > v .
  ^ < < .
  . . . .
)";

TEST(ConveyorTest, CarriesEverythingOneCellOn) {
  BoardGame game(kLevel);
  ASSERT_EQ(game.Picture(), "b y p b\ny g 1 y\nb y g p\nr r g r\n");
  game.Swipe(3, 2, Direction::Right);
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8);
  const std::string after = game.Picture();
  EXPECT_TRUE(game.At(2, 2).MiddleBlocker() && game.At(2, 2).MiddleBlocker()->Id() == BlockerID::cookies_a_id)
      << after;
  EXPECT_EQ(game.Faults(), "") << after;
}

TEST(ConveyorTest, WhatLeavesALineComesInAtItsBeginning) {
  BoardGame game(R"(
moves 9
target 2 9
colors red green blue yellow purple
board
  b y b 1
  y g p y
  b y g p
  r r g r

belts
  > > > >
)");
  game.Swipe(3, 2, Direction::Right);
  EXPECT_TRUE(game.At(0, 0).MiddleBlocker()) << game.Picture();
  EXPECT_EQ(game.At(0, 3).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// A trunk stands on two cells. Where both are carried to the right it rides along; where only one is, it stays, and
// the belt leads past it.
TEST(ConveyorTest, CarriesATrunkWholeOrNotAtAll) {
  for (const bool areBoth : {true, false}) {
    std::string level =
        "moves 9\ntarget red 99\ncolors red green blue yellow purple\nboard\n"
        "b _ y p b y g\ny {386} p g y b p\nb y g p b g y\ng b y r r p r\n\nbelts\n";
    level += areBoth ? "> > > > > > >\n" : ". . . . . . .\n";
    level += "> > > > > > >\n";
    BoardGame game(level);
    const Blocker* trunk = game.At(1, 1).CanMoveBlocker;
    ASSERT_TRUE(trunk && trunk->IsMovableMultiTiledBlk()) << game.Picture();
    game.Swipe(3, 5, Direction::Right);
    const int col = areBoth ? 2 : 1;
    for (const int row : {0, 1}) EXPECT_EQ(game.At(row, col).CanMoveBlocker, trunk) << game.Picture();
    for (const auto& tiled : game.Map().TiledArray()) {
      EXPECT_TRUE(tiled->CanMoveBlocker || !tiled->IsValidTiled()) << game.Picture();
    }
    EXPECT_EQ(game.Faults(), "") << game.Picture();
  }
}

// A belt whose record doesn't lead back to its first cell ends where it breaks off.
TEST(ConveyorTest, AnOpenBeltPlaysOn) {
  for (int next : {-1, 9 + 1}) {  // nowhere; back into itself
    config::LevelScriptableData level = config::ParseLevel(kLevel);
    level.GetTiled(2, 2).conveyerData->nextTiledGUID = next;
    BoardGame game(level, 1);
    game.Swipe(3, 2, Direction::Right);
    EXPECT_TRUE(game.Level().IsReady()) << game.Picture();
    EXPECT_EQ(game.Faults(), "");
  }
}

struct BeltViewTest : MotionFixture {};

TEST_F(BeltViewTest, AnArrowRunsRoundACornerToWhereTheNextOneStood) {
  auto* belt = engine::Node::Create("belt")->Add<ConveyorBlockerMono>();
  const engine::Vec3 right(1, 0), down(0, -1);
  belt->Show(right, right, down, {});
  const engine::Node& arrow = *belt->GetNode().Find("belt_arrow");
  belt->Run(0, 0.256f);
  engine::Loop::RunSteps(15);
  EXPECT_LT((arrow.LocalPosition() - (right + down * 0.5f)).Length(), 0.1f);
  engine::Loop::RunSteps(3);
  EXPECT_LT((arrow.LocalPosition() - right * 0.5f).Length(), 0.01f);
}

TEST(ConveyorTest, MovesAgainAfterALevelWasLeftOnTheWay) {
  BoardGame game(kLevel);
  game.Level().OnBeginDrag(3, 2, Direction::Right);
  for (int i = 0; i < 1000 && !FSM::Instance().IsConveyorMove; ++i) game.Step();
  game.Step(5);
  ASSERT_FALSE(FSM::Instance().IsFinished());
  ASSERT_TRUE(game.Level().PrepareGame(1));
  game.Level().PlayGame();
  game.Rest();
  game.Swipe(3, 2, Direction::Right);
  EXPECT_TRUE(game.At(2, 2).MiddleBlocker()) << game.Picture();
}

}  // namespace
}  // namespace tests

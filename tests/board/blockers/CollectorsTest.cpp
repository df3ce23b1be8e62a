// Obstacles that are fed: each gets what it wants and then does what it is there for.
#include "board/blockers/core/BlockerManager.h"
#include "board/map/TiledMap.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// Offers the obstacle there so many pieces of this colour; whether it took the last one.
bool Feed(BoardGame& game, Tiled& tiled, int color, int count) {
  // The pieces never come from the board: each is built for the offer and given back afterwards,
  // whether it was taken or not. Cell (3, 3) has to exist, so a board needs at least four rows and
  // columns. The game rests only after the last piece, so all of them are offered in one go.
  bool isTaken = false;
  for (int i = 0; i < count; ++i) {
    Blocker* piece = BlockerManager::Instance().Build(color, &game.At(3, 3));
    isTaken = tiled.MatchBlocker()->Entity().TryCollect(*piece);
    piece->OnDestroyObj(false);
  }
  game.Rest();
  return isTaken;
}

// The basket wants 3 pieces and covers two by two cells. Blue is refused, two reds leave it shut,
// and the third opens it. The far corner (1, 1) is looked at, because the cover must lie on, and
// leave, more than the cell where the basket is drawn.
TEST(PicnicBasketTest, OpensOverItsPiecesOnceItIsFull) {
  BoardGame game(R"(moves 9
target 159 1
colors red green blue yellow
data PicnicBasketBlockDataList {"BlockId": 159, "Num": 3, "Row": 2, "Col": 2, "TiledGuid": 0}
board
  b{159} y b y b
  y b y b y
  b r b r b
  r b r b r)");
  EXPECT_FALSE(Feed(game, game.At(0, 0), BlockerID::baseblueid, 1));
  EXPECT_TRUE(Feed(game, game.At(0, 0), BlockerID::baseredid, 2));
  EXPECT_NE(game.At(1, 1).TopTopBlocker(), nullptr) << game.Picture();
  EXPECT_FALSE(game.At(1, 1).CanSwitch());
  EXPECT_TRUE(Feed(game, game.At(0, 0), BlockerID::baseredid, 1));
  EXPECT_EQ(game.At(1, 1).TopTopBlocker(), nullptr) << game.Picture();
  EXPECT_TRUE(game.At(0, 0).CanSwitch());
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::picnic_basket_a_id));
  EXPECT_EQ(game.Faults(), "");
}

// The first layer takes two of colour 8, which is red, the second one of colour 10, which is blue.
// So blue is refused at first, and a third red is refused later, when its layer is full. Cell (0,
// 2) is in the last of the three covered columns.
TEST(SuitcaseTest, WantsOneColorAfterTheOther) {
  BoardGame game(R"(moves 9
target 374 1
colors red green blue yellow
data SuitcaseTiledBlockDataList {"TiledGuid": 0, "LayerCount": 2, "Row": 2, "Col": 3, "CollectDataList": [{"ColorId": 8, "Num": 2}, {"ColorId": 10, "Num": 1}]}
board
  y{374} y g y b
  y g y g y
  b r b r b
  r b r b r)");
  EXPECT_FALSE(Feed(game, game.At(0, 0), BlockerID::baseblueid, 1)) << "blue comes later";
  EXPECT_TRUE(Feed(game, game.At(0, 0), BlockerID::baseredid, 2));
  EXPECT_NE(game.At(0, 2).TopTopBlocker(), nullptr) << game.Picture();
  EXPECT_FALSE(Feed(game, game.At(0, 0), BlockerID::baseredid, 1));
  EXPECT_TRUE(Feed(game, game.At(0, 0), BlockerID::baseblueid, 1));
  EXPECT_EQ(game.At(0, 2).TopTopBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(BoxingGloveTest, ClearsAllToTheEdgeOfTheBoard) {
  // A guid counts nine cells to a row, however narrow the board is: 9 is row 1, column 0, and 13
  // is row 1, column 4. Way 4 clears to the right and 3 to the left. The first two boards have a
  // gap in the row that the punch must get across; in the third only the glove itself has to go.
  const struct {
    int guid, way;
    std::string board;
  } cases[] = {{9, 4, "  b y b y b y\n  {206} _ 5 - 5 1\n  r b r b r b\n  y r y r y r"},
               {13, 3, "  b y b y b y\n  5 - 5 1 {206} _\n  r b r b r b\n  y r y r y r"},
               {0, 4, "  {206} _ b g\n  b r y b\n  r b b y\n  y r y g"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.board);
    BoardGame game("data BoxingGloveBlockerDataList {\"Num\": 2, \"ColorId\": 8, \"Direction\": " +
                   std::to_string(c.way) + ", \"TiledGuid\": " + std::to_string(c.guid) + "}\n" +
                   PlainLevel(c.board));
    Feed(game, *game.Map().GetTiledByGUID(c.guid), BlockerID::baseredid, 2);
    for (const auto& tiled : game.Map().TiledArray())
      EXPECT_EQ(tiled->MiddleBlocker(), nullptr) << game.Picture();
    // The cells on the glove's way are kept in the level, so they must be forgotten once it is
    // done.
    EXPECT_TRUE(game.Level().BoxGlovesPathTiledList.empty());
    EXPECT_EQ(game.Faults(), "");
  }
}

TEST(CubeCollectorTest, IsClosedUntilItHasItsCubes) {
  BoardGame game(R"(moves 9
target 329 1
colors red green blue yellow
data GenericObstacleDataList {"TiledGuid": 0, "StartRandomIndex": 2}
board
  {329} _ b {331}
  _     _ y b
  b     y b y)");
  // While it is closed, a hit changes nothing, so the five hits below count only from the time it
  // is open.
  Hit(game.At(0, 0));
  EXPECT_EQ(game.At(0, 0).MiddleBlocker()->Id(), BlockerID::mammoth_close_id);
  Hit(game.At(0, 3));
  game.Rest();
  EXPECT_NE(game.At(0, 3).MiddleBlocker(), nullptr) << "one more is wanted";
  Hit(game.At(0, 3));
  game.Rest();
  EXPECT_EQ(game.At(0, 3).MiddleBlocker(), nullptr) << "and now none\n" << game.Picture();
  // The check before each hit proves that it takes all five and no fewer, and stops the test
  // before it hits a cell that is already empty.
  for (int i = 0; i < 5; ++i) {
    ASSERT_NE(game.At(1, 1).MiddleBlocker(), nullptr) << "after " << i << " hits\n" << game.Picture();
    Hit(game.At(1, 1));
    game.Rest();
  }
  EXPECT_EQ(game.At(1, 1).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::mammoth_close_id));
  EXPECT_EQ(game.Faults(), "");
}

// The one on the right has Index 1 and the one on the left Index 2, so the first cube serves the
// right one, although the other is drawn and listed before it.
TEST(FlamethrowerTest, ServesTheFirstOneAndExplodesInTurn) {
  BoardGame game(R"(moves 9
target 349 2
colors red green blue yellow
data GenericObstacleDataList {"TiledGuid": 0, "StartRandomIndex": 1, "Index": 2}
data GenericObstacleDataList {"TiledGuid": 2, "StartRandomIndex": 1, "Index": 1}
board
  {349} _ {349} _ b {351}
  _     _ _     _ y b
  _     _ _     _ b y
  b     y b     y r {351})");
  auto breakCube = [&](int row, int col) {
    for (int i = 0; i < 2; ++i) Hit(game.At(row, col));
    game.Rest();
  };
  breakCube(3, 5);
  EXPECT_EQ(game.At(0, 0).MiddleBlocker()->Id(), BlockerID::flamethrower_close_id);
  EXPECT_EQ(game.At(0, 2).MiddleBlocker()->Id(), BlockerID::flamethrower_open_id) << game.Picture();
  // The next cube may be anywhere by now, so it is searched for. The loop must end after the first
  // one found, since breaking it plays the game on and changes the cells that are being walked
  // through.
  for (const auto& tiled : game.Map().TiledArray()) {
    if (tiled->CanMoveBlocker && tiled->CanMoveBlocker->Id() == BlockerID::flamthrower_cube_id) {
      breakCube(tiled->Row(), tiled->Col());
      break;
    }
  }
  // The hits on both alternate without a rest in between, so the two are finished at nearly the
  // same time and have to explode in turn.
  for (int i = 0; i < 5; ++i) {
    Hit(game.At(2, 1));
    Hit(game.At(2, 3));
  }
  game.Rest();
  EXPECT_EQ(game.At(2, 1).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.At(2, 3).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(VacuumTest, SucksInTheBandBeforeIt) {
  BoardGame game(R"(moves 9
target 364 1
colors red green blue yellow
data GenericObstacleDataList {"TiledGuid": 0, "StartRandomIndex": 1024}
board
  {364} 1 1 b {365}
  _     1 b y b
  y     1 r b y)");
  // One hit on the cube at the far end is enough. The vacuum covers rows 0 and 1 of the first
  // column, so what stands in those rows is sucked in, (0, 2) and (1, 1) among them, while (2, 1)
  // lies below the band and stays.
  Hit(game.At(0, 4));
  game.Rest();
  EXPECT_EQ(game.At(0, 0).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.At(0, 2).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.At(1, 1).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_NE(game.At(2, 1).MiddleBlocker(), nullptr) << "it is two cells high\n" << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::vacuum_id));
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

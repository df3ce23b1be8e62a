// Covers, and what acts in groups.
#include "board/map/TiledMap.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// Goes through each cell's list and leaves out CanMoveBlocker, so for pieces that move the tests
// ask game.Count. An obstacle over several cells counts once for each cell that lists it, and two
// fitting ones in one cell count as two.
int CellsWith(BoardGame& game, bool (*is)(int id)) {
  int count = 0;
  for (const auto& tiled : game.Map().TiledArray()) {
    for (const Blocker* blocker : tiled->BlockerList) count += is(blocker->Id());
  }
  return count;
}
constexpr bool IsCandy(int id) { return id == BlockerID::candy_id; }

TEST(EnergyBallTest, TakesItsNeighboursAlongWhenItIsFull) {
  BoardGame game(PlainLevel("  1 2 1 b\n  1 {290} 1 1\n  1 1 1 b"));
  // Nine cookies lie there, eight of them around the ball. One hit fills it and each neighbour
  // loses a layer: seven go, the 2 above it stays with one layer less, and so does the one at (1,
  // 3), which is out of reach.
  Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsCookie), 2) << "the stronger one, and the one beyond\n" << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(OrangeJamJarTest, MakesBagsAroundItAndWrapsThoseThatAreThere) {
  BoardGame game("target 63 5\n" + PlainLevel("  {200} b{53} y V\n  y b y b\n  b y b y"));
  Hit(game.At(0, 0));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsCandy), 2) << "its own cell and the one below\n" << game.Picture();
  EXPECT_EQ(game.At(0, 1).TopBlocker()->CurHP, 2) << "wrapped once more";
  // The rocket only serves to play a move. At its end the target of 5 comes down to the 2 candies
  // that the board can still give.
  game.Tap(0, 3);
  EXPECT_EQ(game.Missing(BlockerID::candy_id), 2);
  Hit(game.At(1, 0));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsCandy), 1) << "it went with its bag\n" << game.Picture();
  EXPECT_EQ(game.Missing(BlockerID::candy_id), 1);
  EXPECT_EQ(game.Faults(), "");
}

// Columns 0 to 3 share one string and column 4 has its own. One hit takes the whole first string,
// though its ribbons have different ids, and all of them count for the same target: 5 - 4 = 1.
TEST(RibbonsTest, GoOffOneAfterTheOtherInTheirOwnGroup) {
  std::string groups;
  for (int col = 0; col < 5; ++col)
    groups += "data " + std::to_string(col) + " ribbonsData {\"id\": " + (col < 4 ? "1" : "2") + "}\n";
  BoardGame game("target 64 5\n" + groups +
                 PlainLevel("  {64} {66} {65} {64} {64}\n  b y b y b\n  y b y b y"));
  Hit(game.At(0, 0));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsRibbons), 1) << game.Picture();
  EXPECT_NE(game.At(0, 4).MiddleBlocker(), nullptr) << "it belongs to another string";
  EXPECT_EQ(game.Missing(BlockerID::ribbons_a_id), 1);
  EXPECT_EQ(game.Faults(), "");
}

TEST(LampTest, StaysUntilTheWholeRowIsOut) {
  BoardGame game(
      "target 192 2\ndata 0 lampPathData {\"groupId\": 1}\ndata 1 lampPathData {\"groupId\": 1}\n" +
      PlainLevel("  {192} {192} b y\n  b y b y\n  y b y b"));
  // A lamp counts as soon as it is hit, but keeps standing until the last of its group is hit,
  // too. So the target is down to 1 while both cells are still filled, and nothing may be counted
  // again when they go.
  Hit(game.At(0, 0));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsLamp), 2);
  EXPECT_EQ(game.Missing(BlockerID::lamp_id), 1);
  EXPECT_FALSE(game.At(0, 0).CheckCanUseBoost()) << "a hammer would be wasted on it";
  EXPECT_TRUE(game.At(0, 1).CheckCanUseBoost());
  Hit(game.At(0, 1));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsLamp), 0) << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::lamp_id)) << "each counts once";
  EXPECT_EQ(game.Faults(), "");
}

TEST(LightTest, GoesOffAgainAfterTheNextMove) {
  BoardGame game(PlainLevel("  {191} b y H\n  b y b y\n  y b y H\n  b y b H"));
  Tiled* tiled = &game.At(0, 0);
  Hit(*tiled);
  game.Rest();
  EXPECT_EQ(tiled->CanMoveBlocker->Id(), BlockerID::openlight_id);
  game.Tap(3, 3);
  // The rocket has cleared the bottom row and pieces have fallen, so the lamp may be in another
  // cell than before and is looked up again.
  for (const auto& cell : game.Map().TiledArray()) {
    if (cell->CanMoveBlocker && IsLight(cell->CanMoveBlocker->Id())) tiled = cell.get();
  }
  EXPECT_EQ(tiled->CanMoveBlocker->Id(), BlockerID::light_id) << game.Picture();
  // It is off again, so it needs two hits once more: one to switch it on, one to remove it.
  Hit(*tiled);
  Hit(*tiled);
  game.Rest();
  EXPECT_FALSE(tiled->CanMoveBlocker && IsLight(tiled->CanMoveBlocker->Id())) << game.Picture();
}

// A second swipe that is taken back meanwhile doesn't look at the lamps anew.
TEST(LightTest, OneThatAMoveSwitchesOnStaysOn) {
  BoardGame game(PlainLevel("  {191} b y H\n  b y b y\n  y b y b\n  b y b y"));
  game.Level().OnDoubleClick(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 3);
  Tiled* lamp = &game.At(0, 0);
  // The swipe must come while the rocket's move still goes on, so this steps just until the lamp
  // is on. The limit of 200 ends the loop if it never is, and the check below then tells.
  for (int step = 0; lamp->CanMoveBlocker->Id() != BlockerID::openlight_id && step < 200; ++step) game.Step();
  ASSERT_EQ(lamp->CanMoveBlocker->Id(), BlockerID::openlight_id);
  game.Swipe(3, 0, Direction::Right);
  EXPECT_EQ(game.Count(BlockerID::openlight_id), 1) << game.Picture();
}

TEST(WaterMirrorTest, IsHitAtItsRimAndCountsOnce) {
  std::string groups;
  // Nine cells to a row again: 0, 1, 2, then 9, 10, 11 and 18, 19, 20 make a square of three by
  // three that belongs together.
  for (int guid : {0, 1, 2, 9, 10, 11, 18, 19, 20})
    groups += "data " + std::to_string(guid) + " waterMirrorData {\"id\": 0}\n";
  BoardGame game("target 336 2\n" + groups + PlainLevel(R"(  b{335} y{335} b{335} y
  y{336} b{336} y{336} b
  b{335} y{335} b{335} y)"));
  Hit(game.At(1, 1));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsWaterMirror), 9) << "its middle holds";
  Hit(game.At(0, 1));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsWaterMirror), 9) << "one hit is left there";
  // The rim's hits add up over its cells: this is the second one, though on another cell than the
  // first. All nine cells go at once and count as one, 2 - 1 = 1.
  Hit(game.At(1, 0));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsWaterMirror), 0) << game.Picture();
  EXPECT_EQ(game.Missing(BlockerID::water_mirror_e_id), 1);
  EXPECT_EQ(game.Faults(), "");
}

TEST(BlindsTest, RollUpLineByLineTowardsTheirRoll) {
  BoardGame game(
      R"(data BlindsBlockDataList {"BlockId": 198, "Row": 3, "Col": 2, "TiledGuid": 1, "Direction": 1})"
      "\ntarget 198 1\n" +
      PlainLevel("  b y{198} b y\n  y b y b\n  b y b y\n  g r g r"));
  // One letter for each covered row, from the top, read in the first of the two covered columns.
  auto covered = [&] {
    std::string rows;
    for (int row = 0; row < 3; ++row) rows += game.At(row, 1).TopTopBlocker() ? 'x' : '.';
    return rows;
  };
  Hit(game.At(0, 2));
  game.Step(2);
  Hit(game.At(0, 1));  // while it still rolls: it goes on with the next line
  // Both hits are taken, but no line has gone yet. The two lines go while the game rests, from the
  // bottom up, as the roll is in row 0: "xxx" becomes "x..".
  EXPECT_EQ(covered(), "xxx");
  game.Rest();
  EXPECT_EQ(covered(), "x..") << game.Picture();
  EXPECT_TRUE(game.Map().IsTargetNeeded(BlockerID::blinds_id));
  Hit(game.At(0, 1));
  game.Rest();
  EXPECT_EQ(covered(), "...") << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::blinds_id));
  EXPECT_EQ(game.Faults(), "");
}

TEST(SacredStoneTest, LiftsOffWithItsLastCoin) {
  BoardGame game("target 340 1\n" + PlainLevel("  {341} _ b y\n  b y b y\n  y b y b"));
  // The coins belong to the stone and not to a cell: the hits go to its two cells in turn, and
  // after three of them both cells are still covered. The fourth, on either, lifts it off both.
  for (int i = 0; i < 3; ++i) Hit(game.At(0, i % 2));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsSacredStone), 2) << game.Picture();
  Hit(game.At(0, 1));
  game.Rest();
  EXPECT_EQ(CellsWith(game, IsSacredStone), 0) << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::sacred_stone_a_id));
  EXPECT_EQ(game.Faults(), "");
}

TEST(PenguinSnowTest, LeavesSnowInItsWholeColumn) {
  BoardGame game("target 400 9\n" + PlainLevel("  b y b y\n  {399}{400} b y b\n  b{5} y b y\n  _ b y b"));
  game.Rest();
  Hit(game.At(3, 0));
  game.Rest();
  // Gives 0 where there is no floor, so that a missing one fails the comparison and doesn't end
  // the test.
  auto floorAt = [&](int row) {
    const Blocker* floor = game.At(row, 0).BottomBlocker();
    return floor ? floor->Id() : 0;
  };
  EXPECT_EQ(floorAt(0), BlockerID::snow_ground_b_id) << game.Picture();
  EXPECT_EQ(floorAt(1), BlockerID::snow_ground_b_id) << "deeper now";
  EXPECT_EQ(floorAt(2), BlockerID::bottom_c_id) << "grass keeps it off";
  EXPECT_EQ(floorAt(3), BlockerID::snow_ground_b_id);
  EXPECT_EQ(game.Faults(), "");
}

// There is more than the level asks for.
TEST(PenguinSnowTest, SnowOnDeepSnowTakesNothingOffTheTarget) {
  BoardGame game("target 400 3\n" + PlainLevel("  {399} b y V\n  b y b y\n  {399} b y b\n  _ y b y"));
  Hit(game.At(3, 0));
  game.Rest();
  ASSERT_EQ(game.Count(BlockerID::penguin_snow_id), 0) << game.Picture();
  // The move gives the level a chance to correct its target. Snow lies on four cells, more than
  // the 3 asked for, so nothing may be lowered, and snow laid on snow that is already deep must
  // not count as collected either.
  game.Tap(0, 3);
  EXPECT_EQ(game.Missing(BlockerID::snow_ground_a_id), 3) << game.Picture();
}

// The second one lays its snow onto what is left of the first one's.
TEST(PenguinSnowTest, TheLevelAsksForNoMoreSnowThanThereIs) {
  BoardGame game("target 400 8\n" + PlainLevel("  {399} b y V\n  b y b y\n  {399} b y b\n  _ y b y"));
  // Asked for anew each time, as a hit or new snow may put another floor into the cell.
  auto snowAt = [&](int row) { return game.At(row, 0).BottomBlocker(); };
  for (int row = 0; row < 4; ++row) {
    ASSERT_TRUE(snowAt(row)) << game.Picture();
    snowAt(row)->DecrHP();
    snowAt(row)->Destroy(&game.At(row, 0));  // one layer of two
  }
  Hit(game.At(3, 0));
  game.Rest();
  ASSERT_EQ(game.Count(BlockerID::penguin_snow_id), 0) << game.Picture();
  game.Tap(0, 3);
  EXPECT_EQ(game.Missing(BlockerID::snow_ground_a_id), 4) << game.Picture();
  // Four cells hold snow and the level asks for four, so each cell that really loses its floor
  // takes exactly one off, down to 0.
  for (int row = 0; row < 4; ++row) snowAt(row)->OnRealDestroy(&game.At(row, 0));
  EXPECT_EQ(game.Missing(BlockerID::snow_ground_a_id), 0);
}

// A move that leaves the sand alone brings one out; a hit sends it home, and that move brings none.
TEST(HermitCrabTest, ComesOutOfSandThatNobodyCleared) {
  BoardGame game(PlainLevel(R"(  r r y r b
  y b r y y
  b{317} y{317} b y b
  y{317} b{317} y b y)"));
  auto isCrab = [](int id) { return id == BlockerID::hermit_crab_id; };
  game.Swipe(1, 2, Direction::Up);
  ASSERT_EQ(CellsWith(game, isCrab), 1) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
  for (const auto& tiled : game.Map().TiledArray()) {
    if (!tiled->MiddleBlocker()) continue;
    // The rocket in the top row makes a move far away from the sand. The hit on the crab comes
    // just before it and belongs to that move, or else the untouched sand would bring out another
    // one. The loop ends there, as the board has changed.
    game.At(0, 4).UpdateToSpecial(BlockerID::horizontal, {.needTarget = false});
    Hit(*tiled);
    game.Tap(0, 4);
    break;
  }
  EXPECT_EQ(CellsWith(game, isCrab), 0) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(MagicRabbitTest, ComesOutWhereItCanDealMostCards) {
  BoardGame game("target 403 5\n" + PlainLevel(R"(  {402}{404} b y b y V y
  b y b y b y b
  y b{403} y b y b y
  b y b y b y b
  y b y b y b y
  b y b y b y b{403})"));
  game.Tap(0, 5);
  EXPECT_EQ(game.At(0, 0).MiddleBlocker(), nullptr) << game.Picture();
  ASSERT_NE(game.At(2, 1).MiddleBlocker(), nullptr) << "there are more free cells than in the corner";
  EXPECT_TRUE(game.At(2, 1).MiddleBlocker()->Id() == BlockerID::magic_rabbit_id);
  const int cards = CellsWith(game, IsMagicRabbitGround);
  EXPECT_GT(cards, 15) << game.Picture();
  // Three cells have their ground from the start: the rabbit's own and the two marked 403. Each
  // card dealt beyond these raises the target of 5 by one, so 20 cards would make 5 + 20 - 3 = 22.
  EXPECT_EQ(game.Missing(BlockerID::magic_rabbit_ground_a_id), 5 + cards - 3);
  EXPECT_EQ(game.Faults(), "");
}

TEST(MapTest, IsOpenedBoardByBoardAndThenRollsUp) {
  BoardGame game(R"(moves 9
target 313 1
colors red green blue yellow
data MapBlockDataList {"BlockId": 313, "Row": 2, "Col": 2, "TiledGuid": 0}
board
  b{313} y {314} {314}
  y b y b
  {314} y b {314}
  y b y {314})");
  int broken = 0;
  // The map has two by two boards and each broken jar opens one, so it must still lie there after
  // 0, 1, 2 and 3 jars and be gone after the fourth. The fifth jar at (3, 3) isn't needed.
  for (auto [row, col] : {std::pair(0, 2), {0, 3}, {2, 0}, {2, 3}}) {
    EXPECT_NE(game.At(0, 0).TopTopBlocker(), nullptr) << "after " << broken << " jars\n" << game.Picture();
    Hit(game.At(row, col));
    game.Rest();
    ++broken;
  }
  EXPECT_EQ(game.At(0, 0).TopTopBlocker(), nullptr) << game.Picture();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::map_id));
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

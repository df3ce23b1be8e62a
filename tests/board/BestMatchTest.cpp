// Where square pieces fly.
#include "board/effects/targets/BestMatchFacade.h"
#include "config/level/LevelSource.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using board::BestMatchFacade;
using board::BlockerID::horizontal;
using board::BlockerID::package;

// The target is pasted in as it stands, so a caller can add whole lines behind it, such as a
// second "target" line or a "data" line. Board rows bring their own line breaks.
std::string Level(std::string_view target, std::string_view board) {
  return "moves 9\ntarget " + std::string(target) + "\ncolors red green blue yellow\nboard\n" +
         std::string(board);
}

TEST(BestMatchTest, PrefersWhatTheLevelNeeds) {
  // Just two reds stand here, at row 1, column 3 and at row 3, column 4, so a search for two has
  // to return both.
  BoardGame game(Level("red 9", "g b y g b y\nb y g r y g\ng g b y g b\ny b g y r y\n"));
  for (board::SquareTarget& target : BestMatchFacade::GetBestTileds(2)) {
    EXPECT_EQ(target.tiled->CanMoveBlocker->Id(), board::BlockerID::baseredid);
    // The list dies with the loop, but its holds must not: the next search still has to find both
    // reds taken. A hold ends with Release.
    EXPECT_TRUE(target.tiled->IsSquareTarget());  // so that the second goes elsewhere
  }
  // With no red left free, any will do.
  const auto third = BestMatchFacade::GetBestTileds(1);
  ASSERT_EQ(third.size(), 1u);
  EXPECT_NE(third[0].tiled->CanMoveBlocker->Id(), board::BlockerID::baseredid);
}

TEST(BestMatchTest, GoesWhereTheLevelSaysFirst) {
  BoardGame game(Level("red 9", "g b y g b y\nb y g r y g\ny g b 1 g b\ng b y g r y\n"));
  const int crate = game.At(2, 3).Guid();
  // The list holds guids in order of preference. The crate at row 2, column 3 comes first, ahead
  // of the red that the target asks for; the second entry is a plain green piece.
  game.Map().SquareTargetTiledLst = {crate, game.At(0, 0).Guid()};
  const auto found = BestMatchFacade::GetBestTileds(1);
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0].tiled->Guid(), crate);
  EXPECT_TRUE(game.Map().SquareTargetTiledLst.empty());  // the other holds no obstacle any more
}

// It is held for the plane by then, but something else still strikes it.
TEST(BestMatchTest, FliesOnWhenItsTargetBurstsUnderIt) {
  BoardGame game(Level("cookie", "S b y g b 1\nb y g b y g\ny g b y g b\ng b y g b 1\n"));
  // The level wants map coordinates here, while At counts from the board's own corner, so the top
  // row and left column stand for cell (0, 0).
  game.Level().OnDoubleClick(game.Map().BoardTopRow(), game.Map().BoardLeftCol());
  board::Tiled* aim = nullptr;
  for (int step = 0; !aim && step < 200; ++step) {
    game.Step();
    // Either crate may be chosen, so both are watched until one is marked. The limit of 200 steps
    // ends the wait if no plane ever takes aim.
    for (int row : {0, 3}) aim = game.At(row, 5).Marked() ? &game.At(row, 5) : aim;
  }
  ASSERT_NE(aim, nullptr);
  // This breaks the marked crate while the plane is on its way. The win below then needs the plane
  // to turn to the other crate.
  Hit(*aim);
  game.Rest();
  EXPECT_EQ(game.Level().State, board::CurLevelState::Win) << game.Picture();
}

// A large obstacle takes as many planes as it can take hits; the others look elsewhere.
TEST(BestMatchTest, SendsNoMorePlanesThanHitsAreLeft) {
  struct {
    const char* target;
    const char* row;  // where it stands: a safe's upper half, or a whole column that lies down
    const char* below;
    // How many of five planes may go to the obstacle. With 3, as for {212}, the other two must
    // find cells elsewhere.
    int hits;
  } constexpr cases[] = {{"210", "y b {210} _ y b", "b y _ _ b y", 1},
                         {"210", "y b {212} _ y b", "b y _ _ b y", 3},
                         {"216", "y b {216} _ _ b", "b y g y g y", 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.row);
    config::LevelScriptableData level =
        config::ParseLevel(Level(c.target + std::string(" 1"),
                                 "b y g b y g\n" + std::string(c.row) + "\n" + c.below + "\ny b y g b y\n"));
    int place = 0;
    // Looks for the first cell whose front block has an id of 200 or more, which is the obstacle's
    // own. Empty cells are passed over first, as front() must not be called on an empty list.
    while (level.tiledData[size_t(place)].blockDataList.empty() ||
           level.tiledData[size_t(place)].blockDataList.front().id < 200)
      ++place;
    level.RomanColumnList.push_back(
        {.TotalCount = 3, .Direction = int(board::Direction::Right), .Index = place});
    BoardGame game(level, 1);
    // A large obstacle covers several cells, and a target may be any of them. Entity() leads from
    // each part to the one obstacle, so comparing addresses counts planes for the whole of it.
    const board::Blocker* obstacle = &game.At(1, 2).MatchBlocker()->Entity();
    int planes = 0;
    const auto targets = BestMatchFacade::GetBestTileds(5);
    for (const board::SquareTarget& target : targets)
      planes += &target.tiled->MatchBlocker()->Entity() == obstacle;
    // Planes that the obstacle can't use are sent elsewhere, not dropped, so the list keeps its
    // full length.
    EXPECT_EQ(targets.size(), 5u);
    EXPECT_EQ(planes, c.hits);
  }
}

TEST(BestMatchTest, FeedsAnObstacleThatEatsPieces) {
  // The target names the obstacle, not a colour. The only red is at row 2, column 3, so the search
  // has to get from the obstacle to the pieces it takes.
  BoardGame game(Level("152 1", "{152} _ b y g y\n_ _ y b y b\nb y g r y g\ny b y g b y\n"));
  const auto found = BestMatchFacade::GetBestTileds(1);
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0].tiled->CanMoveBlocker->Id(), board::BlockerID::baseredid);
  EXPECT_GT(game.Level().CollectColorCount[board::BlockerID::baseredid], 0) << "more of them drop in";
}

// A vacuum cleaner wants them, though it is no target itself.
TEST(BestMatchTest, OpensABoxOfDustBeforeItTakesPlainPieces) {
  BoardGame game(
      Level("cookie 3\ndata GenericObstacleDataList {\"TiledGuid\": 9, \"StartRandomIndex\": 4024}",
            "y b y b y b y\n{364} g b g b g b\n_ b g b g b g\ny b {365} b y b y\n"));
  // Cookies are the level's target but none stands on this board, so nothing that is wanted
  // directly competes with the box at row 3, column 2.
  const auto found = BestMatchFacade::GetBestTileds(1);
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0].tiled, &game.At(3, 2)) << game.Picture();
}

// One hit that brings much down comes before boxes, however many of these are wanted.
TEST(BestMatchTest, GoesWhereMostHangsTogether) {
  // Each row names the one cell that must win. In the lamp case string 2 has a single lamp left
  // and string 1 has two, so (1, 0) comes before (1, 2) and (1, 3). For the hat it is the cell
  // right above it.
  struct {
    const char* what;
    const char* target;
    const char* board;
    int row, col;
  } constexpr cases[] = {
      {"the firecracker that is about to go off", "64 3",
       "1 b y 1 b y\n{66} {66} {64} g y g\nb y g b 1 b\n\ngroups ribbons\n. . . . . .\n1 1 1 . . .\n. . . . "
       ". .\n",
       1, 2},
      {"the last lamp of a string", "192 3",
       "1 b y 1 b y\n{192} g {192} {192} y g\nb y g b 1 b\n\ngroups lamps\n. . . . . .\n2 . 1 1 . .\n. . . . "
       ". .\n",
       1, 0},
      {"where a stem is thin", "217 1",
       "1 b y 1 b y\n{219} {217} {218} {218} y g\nb y g b 1 b\n\npath ivy\n. . . . . .\n> > > o . .\n. . . . "
       ". .\n",
       1, 1},
      {"the rim of a pond where it is about to break", "336 1",
       "1 b y 1 b y\ny{335} g{336} y g y g\nb y g b 1 b\n\ngroups mirrors\n. . . . . .\n1 1 . . . .\n. . . . "
       ". .\n",
       1, 1},
      {"what falls into a hat", "76 1\ndata MagicBatWeight {\"BlockId\": 23, \"WeightRightValue\": 1}",
       "y b y g b y\ng {76} y g y g\nb y g b y b\n", 0, 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    // The second target line makes boxes wanted as well. The first four boards hold three of them,
    // so the expected cell has to beat a real rival there.
    BoardGame game(Level(std::string(c.target) + "\ntarget cookie 3", c.board));
    const auto found = BestMatchFacade::GetBestTileds(1);
    ASSERT_EQ(found.size(), 1u);
    // Cells are compared by address. On failure the map position is turned back into board rows
    // and columns, to match the table above.
    EXPECT_EQ(found[0].tiled, &game.At(c.row, c.col))
        << found[0].tiled->Row() - game.Map().BoardTopRow() << " "
        << found[0].tiled->Col() - game.Map().BoardLeftCol();
  }
}

TEST(BestMatchTest, BringsJuiceToADryFloor) {
  // Every cell but row 1, column 2 has {199} already, so that is the only dry one. The box is at
  // (0, 0).
  BoardGame game(Level("199 3", "1{199} b{199} y{199} b{199}\ny{199} g{199} b g{199}\n"));
  for (bool carriesJuice : {false, true}) {
    auto found = BestMatchFacade::GetBestTileds(1, carriesJuice);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].tiled, carriesJuice ? &game.At(1, 2) : &game.At(0, 0));  // else to the box
    // Without this the first round's hold would still be there in the second, and the two searches
    // would not start alike.
    found[0].Release();
  }
}

TEST(BestMatchTest, CarriesALineToTheFullestRow) {
  // Row 1 holds three reds and row 3 two; the other rows have none.
  BoardGame game(Level("red 9", "g b y g b y\nr y r r y b\ny g b y g b\ng b r g r y\n"));
  board::SquareTarget first = BestMatchFacade::GetBestTiledByCompose(horizontal);
  EXPECT_EQ(first.tiled->Row(), game.At(1, 0).Row());
  // That row is left to the first one until its line is through.
  board::SquareTarget second = BestMatchFacade::GetBestTiledByCompose(horizontal);
  EXPECT_EQ(second.tiled->Row(), game.At(3, 0).Row());
  // Row 1 is free again from here, while row 3 is still held by the second target.
  first.Release();
  EXPECT_EQ(BestMatchFacade::GetBestTiledByCompose(horizontal).tiled->Row(), game.At(1, 0).Row());
}

// A home is worth more than the way that those who are out already still have to go.
TEST(BestMatchTest, CarriesALineToWhereOthersAreStillInside) {
  struct {
    const char* target;
    const char* board;
    // The topmost row that is accepted; lower ones pass too. With 3 on a board of four rows only
    // the last will do, with 1 just the top row is ruled out.
    int row;
  } constexpr cases[] = {
      {"385 4", "y b {385} g b y\ng y b g y b\nb g y b g y\ny {382} g {382} b y\n", 3},  // eggs, and a dragon
      {"penguin 4", "y b i i b y\ng y b g y b\n{10002} _ y b g y\n_ _ g y b g\n", 1},  // a house counts once
      {"400 4", "y {399} b g {399} y\ng y b g y b\nb g y b g y\ny b g y b g\n", 1},  // the snow comes by them
  };
  for (const auto& c : cases) {
    BoardGame game(Level(c.target, c.board));
    const board::SquareTarget target = BestMatchFacade::GetBestTiledByCompose(horizontal);
    // The target can come back without a cell, and the next line reads through it.
    ASSERT_TRUE(target.tiled) << c.target;
    EXPECT_GE(target.tiled->Row(), game.At(c.row, 0).Row()) << c.target;
  }
}

TEST(BestMatchTest, KnowsEachStageOfATarget) {
  struct {
    const char* what;
    const char* target;
    const char* board;
    // Again the topmost row accepted. For the ice, row 0 has one {221} and row 2 has three {222},
    // which must count for target 221 as well.
    int row;
  } constexpr cases[] = {
      {"thick ice", "221 9", "y b{221} g b y\ng y b g y\nb{222} g{222} y{222} b g\ny b g b y\n", 2},
      {"snow comes by a penguin further up", "400 4",
       "y {399} b g b y\ng y b g y b\nb g y b g y\ny b y b g b\n", 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    BoardGame game(Level(c.target, c.board));
    EXPECT_GE(BestMatchFacade::GetBestTiledByCompose(horizontal).tiled->Row(), game.At(c.row, 0).Row());
  }
}

TEST(BestMatchTest, CarriesABombToTheMiddleOfThem) {
  BoardGame game(Level(
      "red 9",
      "r b y g b y g b y\nb y g b y g r y g\ny g b y g b y r b\ng b y g b r g b r\nb y g b y g r y g\n"));
  const board::SquareTarget target = BestMatchFacade::GetBestTiledByCompose(package);
  // Five reds lie in columns 5 to 8 and a single one in column 0. The bomb must land in column 5
  // or further right, near the five.
  EXPECT_GE(target.tiled->Col(), game.At(0, 6).Col() - 1);
}

// A look ahead marks nothing and draws nothing: the game goes on as if nobody had looked.
TEST(BestMatchTest, LooksAheadWithoutATrace) {
  BoardGame game(Level("red 9", "g b y g b y\nr y r r y b\ny g b y g b\ng b r g r y\n"));
  // A copy taken before the search. If the search drew even one number, the two generators would
  // differ at their next one.
  core::LevelRandom before = game.Level().Random;
  EXPECT_FALSE(BestMatchFacade::GetBestTiledsByComposeReadOnly(horizontal, 2).empty());
  EXPECT_EQ(before.Next(), game.Level().Random.Next());
  EXPECT_TRUE(game.Level().SelectTiledList.empty());
  EXPECT_TRUE(game.Level().SuperSquareForbidLineSelectTiledList.empty());
}

TEST(ConnectivityTest, CountsShapesThroughACell) {
  BoardGame game(PlainLevel("r g b y r\ng b y r g\nb r g r b\ny r g b y\nr g b y r\n"));
  // Lines of three through the middle: three across and three down, and one more shape towards
  // each of four diagonals, so 3 + 3 + 4 = 10. Colours play no part.
  EXPECT_EQ(game.At(2, 2).CountConnectivity(), 10);
  EXPECT_EQ(game.At(0, 0).CountConnectivity(), 3);  // a line each way, and the corner
  BoardGame small(PlainLevel("r g b\ng b y\nb r g\n"));
  // Four corners give 3 each, four sides 4 each and the middle 6: 12 + 16 + 6 = 34. The average
  // 3.777... is expected rounded to two places.
  EXPECT_FLOAT_EQ(small.Map().TiledMapAverageConnectivity(), 3.78f);  // 34 over nine cells
}

}  // namespace
}  // namespace tests

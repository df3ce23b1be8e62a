// Grape juice that flows on, the press and the candy machine that pour it, and the nest that leaves at the
// end of its way.
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "config/level/TargetData.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// The cast gives null both for a cell without a bottom blocker and for a floor of another class,
// so such cells add nothing. A juice floor counts only while HasJuice() is true.
int Full(BoardGame& game) {
  int count = 0;
  for (const auto& tiled : game.Map().TiledArray()) {
    const auto* juice = dynamic_cast<const GrapeJuiceBlocker*>(tiled->BottomBlocker());
    count += juice && juice->HasJuice();
  }
  return count;
}

TEST(GrapeJuiceTest, FlowsUnderTheWholeMatch) {
  BoardGame game("target 199 20\n" + PlainLevel(R"(  b y b y b
  r{199} r y r b
  y b r y y
  - - - - -)"));
  EXPECT_EQ(Full(game), 1);
  game.Swipe(2, 2, Direction::Up);  // four reds, the first of them on juice
  // Four is only the least: pieces that fall in may match over a full floor and carry the juice
  // further.
  EXPECT_GE(Full(game), 4) << game.Picture();
  // The cell that was full from the start does not count towards the target. With four full cells,
  // three have been filled, so 17 of 20 are missing.
  EXPECT_EQ(game.Missing(BlockerID::grape_juice_id), 20 - (Full(game) - 1)) << "each cell that filled counts";
  EXPECT_EQ(game.Faults(), "");
}

// The swipe lines up four reds in row 1, which meets the target of three and opens the second
// board. The juice lies in the bottom row, away from the match, so the one full floor has to come
// through the change of boards.
TEST(GrapeJuiceTest, KeptFloorsAreAsFullAsTheyWere) {
  BoardGame game(
      "moves 9\ncolors red green blue yellow\ntarget red 3\nboard\n"
      "g b g b y\nr r b r y\nb g r y b\ny{199} g b y g\n\n"
      "next\ntarget 199 9\nkeep 2\nboard\n. . . . .\n. . . . .\n",
      3);
  game.Swipe(2, 2, Direction::Up);
  // Asserted, because the count below means something only once the second board is the current
  // one.
  ASSERT_EQ(game.Level().UnlockMapIndex, 1) << game.Picture();
  EXPECT_EQ(Full(game), 1) << game.Picture();
}

// The same board and swipe as in FlowsUnderTheWholeMatch, but without juice under the first red.
// It shows that a match does not fill floors by itself.
TEST(GrapeJuiceTest, StaysDryWithoutASource) {
  BoardGame game("target 199 20\n" + PlainLevel(R"(  b y b y b
  r r y r b
  y b r y y
  - - - - -)"));
  game.Swipe(2, 2, Direction::Up);
  EXPECT_EQ(Full(game), 0);
  EXPECT_EQ(game.Missing(BlockerID::grape_juice_id), 20);
}

// "#" where the floor is full.
std::string Floor(BoardGame& game) {
  std::string picture;
  const TiledMap& map = game.Map();
  // Rows go from top to bottom and each ends with a space, the last one too. The patterns in
  // FlowsWithEffects are written the same way, as in "..... ##... ..... " for three rows of five.
  for (int row = map.BoardTopRow(); row <= map.BoardBottomRow(); ++row) {
    for (int col = map.BoardLeftCol(); col <= map.BoardRightCol(); ++col)
      picture += JuiceFlow::IsOn(*map.GetTiled(row, col)) ? '#' : '.';
    picture += ' ';
  }
  return picture;
}

// With both ends given, std::equal also returns false when the lengths differ. A pattern for a
// board of another size therefore fails instead of being read past its end.
bool Fits(std::string_view floor, std::string_view expected) {
  return std::equal(floor.begin(), floor.end(), expected.begin(), expected.end(),
                    [](char is, char wanted) { return is == wanted || wanted == '?'; });
}

// Whatever goes off over juice takes it along; and what goes off by that carries on. "?": pieces that fall in may
// match there.
TEST(GrapeJuiceTest, FlowsWithEffects) {
  // The first two cases show that direction matters. Juice lies at column 1: a rocket from column
  // 0 fills columns 1 to 4 of its row and leaves 0 dry, while one from column 4 reaches the juice
  // late and fills only columns 1 and 0.
  struct {
    const char* what;
    int piece, row, col;  // set off here; 0: a hammer
    const char* board;
    const char* floor;
  } constexpr cases[] = {
      {"a rocket takes up juice that it crosses, and pours it on from there", BlockerID::horizontal, 1, 0,
       "b y g b y\ny g{199} b y b\nb y g b y\n", ".???? .#### .???? "},
      {"not on the way there", BlockerID::horizontal, 1, 4, "b y g b y\ny g{199} b y b\nb y g b y\n",
       "..... ##... ..... "},
      {"a bomb over juice", BlockerID::package, 1, 2, "b y g b y\ny g b{199} y b\nb y g b y\n",
       "##### ##### ##### "},
      {"a bomb beside it stays dry", BlockerID::package, 1, 2, "b y g b y\ny g{199} b y b\nb y g b y\n",
       "..... .#... ..... "},
      {"and what that sets off, at the right edge of its reach", BlockerID::package, 1, 2,
       "b y g b y g b y g\ny g b{199} y H b y g b\nb y g b y g b y g\n", "#####???? ######### #####???? "},
      {"a colour bomb over juice: under all blues", BlockerID::multicolor, 1, 1,
       "b y g b y\ny g{199} b r b\nb y g b y\n", "#??#? ?##?# #??#? "},
      {"a hammer brings its own", 0, 1, 2, "b y g b y\ny g b y b\nb y g b{199} y\n", "..... ..#.. ...#. "},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    BoardGame game("target 199 40\n" + PlainLevel(c.board));
    if (c.piece > 0) {
      game.At(c.row, c.col).UpdateToSpecial(c.piece, {.needTarget = false});
      game.Tap(c.row, c.col);
    } else {
      FSM::Instance().BoostStart(
          {.crushType = FSBoostData::BoostCrushType::enHammerMallet, .CurTiled = &game.At(c.row, c.col)});
      // The hammer is started directly through the FSM, so the board has to come to rest here
      // before the floor is read.
      game.Rest();
    }
    EXPECT_TRUE(Fits(Floor(game), c.floor)) << Floor(game);
    // Each board starts with one full cell, which is not counted. If the bomb fills all 15 cells,
    // 14 are new and 40 - 15 + 1 = 26 are missing.
    EXPECT_EQ(game.Missing(BlockerID::grape_juice_id), 40 - Full(game) + 1);
    EXPECT_EQ(game.Faults(), "");
  }
}

// The obstacle can fill five cells. With 3 wanted it must stop at 3, and with 20 wanted it fills
// all 5, which is what min(wanted, 5) says. It has to be gone in both cases.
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

// The guids in the data are row * 9 + column, whatever the width of the board: 12 is row 1, column
// 3, and 29 is row 3, column 2. Parts 11 and 19 both name 10 as the one before them, so two arms
// start at the machine: 11, 12 to the right and 19, 28, 29 downwards. Moving the board in the text
// means changing these numbers too.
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
  // The machine's own cell counts as a part, so a fresh board has six: the machine, two to the
  // right and three in the arm that turns.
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
  // One part is left on the right arm and two on the other, so three hits empty both. The machine
  // then goes with them, which brings the four parts to zero.
  for (int i = 0; i < 3; ++i) Hit(game.At(1, 1));  // the machine itself: any arm
  game.Rest();
  EXPECT_EQ(PartsLeft(), 0) << game.Picture();
  // Row 1 and column 1 have five cells each and share the machine's cell: 5 + 5 - 1 = 9. None was
  // full before, so all nine count and 20 - 9 = 11 are missing.
  EXPECT_EQ(Full(game), 9);
  EXPECT_EQ(game.Missing(BlockerID::grape_juice_id), 11);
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
  // This bomb reaches both arms, so one part of each goes: 5 - 2 = 3.
  EXPECT_EQ(PartsLeft(), 3) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(BatNestTest, LetsOutItsBatsAtTheEndOfItsWay) {
  BoardGame game(PlainLevel(R"(  b _ b y
  y {301} y b
  b 1 b y
  y 1 y b)"));
  // The two obstacles under the nest block its way. Hitting both frees column 1 down to the lowest
  // row.
  for (int row : {2, 3}) Hit(game.At(row, 1));
  game.Rest();
  EXPECT_EQ(game.Count(IsBat), 2) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

// What each special piece and each pair of them clears. Nothing falls meanwhile, so the holes show it.
#include <algorithm>

#include "board/blockers/core/BlockerRef.h"
#include "board/effects/EffectController.h"
#include "board/effects/specials/SquareCrushBehaviour.h"
#include "board/effects/views/ComposeViews.h"
#include "board/falling/FallingManager.h"
#include "board/map/SpecialEvents.h"
#include "board/moves/FSM.h"
#include "board/view/BlockerMono.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using board::Direction;

// Nine columns in which nothing matches, with these pieces put in.
struct Put {
  int row, col;
  char piece;
};
// Builds the text of a board from four repeating colours. If two entries name the same cell, the
// later one wins, as the loop over them does not stop at a hit.
std::string Board(std::initializer_list<Put> pieces) {
  std::string board;
  for (int row = 0; row < 9; ++row) {
    for (int col = 0; col < 9; ++col) {
      // Neighbours in a row differ, as the colour moves on with each column. The rows are shifted
      // by 0, 2, 1 and 3, so the first column reads r, b, g, y and then starts over. Without the
      // extra 1 the third row would repeat the first.
      char letter = "rgby"[(col + row * 2 + (row % 4 > 1 ? 1 : 0)) % 4];
      for (const Put& put : pieces) {
        if (put.row == row && put.col == col) letter = put.piece;
      }
      board += std::string(1, letter) + " ";
    }
    board += "\n";
  }
  return board;
}

// "." where something was cleared and "x" where not.
std::string Holes(BoardGame& game) {
  game.Step(400);
  std::string picture = game.Picture();
  for (char& letter : picture) letter = letter == '.' || letter == ' ' || letter == '\n' ? letter : 'x';
  // The expected pictures are raw strings that begin with a line break after the bracket, so one
  // is put in front here too.
  return "\n" + picture;
}

// Falling has to stop before the move starts, or pieces would drop into the holes and hide what
// was cleared. Direction::None stands for a double click on the cell; any other value drags the
// piece that way.
std::string Cleared(BoardGame& game, int row, int col, Direction way) {
  board::FallingManager::Instance().PauseFalling();
  way == Direction::None ? game.Level().OnDoubleClick(row, col) : game.Level().OnBeginDrag(row, col, way);
  return Holes(game);
}

// The list of pieces is only a view, and copying a Case does not copy what it points to. That
// works because kCases lives at namespace scope and keeps the arrays alive for the whole run.
struct Case {
  const char* name;
  std::initializer_list<Put> pieces;
  int row, col;
  Direction way;
  const char* cleared;
};

// After a swap the blast is centred on the cell dragged to. Two rows swapped from (4, 4) to the
// right clear row 4 and column 5, though both pieces were horizontal. A bomb clears 5 by 5 without
// the corners, 21 cells; two clear 7 by 7 without the corners, 45 cells. At (0, 0) the same bomb
// shape is cut off by the edges and 8 cells remain. A bomb with a line widens the cross to three
// rows and three columns.
const Case kCases[] = {
    {"Row", {{4, 4, 'H'}}, 4, 4, Direction::None, R"(
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
. . . . . . . . .
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
)"},
    {"TwoLines", {{4, 4, 'H'}, {4, 5, 'H'}}, 4, 4, Direction::Right, R"(
x x x x x . x x x
x x x x x . x x x
x x x x x . x x x
x x x x x . x x x
. . . . . . . . .
x x x x x . x x x
x x x x x . x x x
x x x x x . x x x
x x x x x . x x x
)"},
    {"Bomb", {{4, 4, 'B'}}, 4, 4, Direction::None, R"(
x x x x x x x x x
x x x x x x x x x
x x x . . . x x x
x x . . . . . x x
x x . . . . . x x
x x . . . . . x x
x x x . . . x x x
x x x x x x x x x
x x x x x x x x x
)"},
    {"TwoBombs", {{4, 4, 'B'}, {4, 5, 'B'}}, 4, 5, Direction::Left, R"(
x x x x x x x x x
x x . . . . . x x
x . . . . . . . x
x . . . . . . . x
x . . . . . . . x
x . . . . . . . x
x . . . . . . . x
x x . . . . . x x
x x x x x x x x x
)"},
    {"BombAndLine", {{4, 4, 'B'}, {4, 5, 'V'}}, 4, 5, Direction::Left, R"(
x x x . . . x x x
x x x . . . x x x
x x x . . . x x x
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
x x x . . . x x x
x x x . . . x x x
x x x . . . x x x
)"},
    // The column goes off where the row meets it.
    {"RowThenColumn", {{4, 1, 'H'}, {4, 6, 'V'}}, 4, 1, Direction::None, R"(
x x x x x x . x x
x x x x x x . x x
x x x x x x . x x
x x x x x x . x x
. . . . . . . . .
x x x x x x . x x
x x x x x x . x x
x x x x x x . x x
x x x x x x . x x
)"},
    {"BombInTheCorner", {{0, 0, 'B'}}, 0, 0, Direction::None, R"(
. . . x x x x x x
. . . x x x x x x
. . x x x x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
)"},
    {"TwoColorBombs", {{4, 4, 'C'}, {4, 5, 'C'}}, 4, 5, Direction::Left, R"(
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
. . . . . . . . .
)"},
};

struct SpecialsTest : testing::TestWithParam<Case> {};

TEST_P(SpecialsTest, Clears) {
  const Case& c = GetParam();
  BoardGame game(PlainLevel(Board(c.pieces)));
  EXPECT_EQ(Cleared(game, c.row, c.col, c.way), c.cleared);
}

// The case's name becomes the end of the test's name, as in All/SpecialsTest.Clears/TwoBombs.
// GoogleTest wants these unique and made of letters and digits only.
INSTANTIATE_TEST_SUITE_P(All, SpecialsTest, testing::ValuesIn(kCases),
                         [](const auto& info) { return info.param.name; });

TEST(CardBuffTest, TwoLinesAlsoClearTheDiagonals) {
  // The piece at (4, 5) is dragged left, so the row, the column and both diagonals cross at (4,
  // 4). The row above the centre therefore loses columns 3, 4 and 5.
  BoardGame game(PlainLevel(Board({{4, 4, 'H'}, {4, 5, 'V'}})));
  game.Level().SuperCardBuff.SuperRocket = true;
  EXPECT_EQ(Cleared(game, 4, 5, Direction::Left), R"(
. x x x . x x x .
x . x x . x x . x
x x . x . x . x x
x x x . . . x x x
. . . . . . . . .
x x x . . . x x x
x x . x . x . x x
x . x x . x x . x
. x x x . x x x .
)");
  game.Level().SuperCardBuff = {};
}

// The first blast may set off what takes long: a lollipop here.
TEST(CardBuffTest, TheSecondBlastOfASuperBombComesOnTime) {
  // Holds one count per round: the steps until the bomb is gone, first with a plain piece two
  // cells above it, then with a colour bomb there. Equal counts mean that the slow effect does not
  // hold up the second blast.
  std::vector<int> steps;
  for (char beside : {'r', 'C'}) {
    BoardGame game(PlainLevel(Board({{4, 4, 'B'}, {4, 5, 'B'}, {2, 4, beside}})));
    game.Level().SuperCardBuff.SuperBomb = true;
    // The reference turns false once the blocker is gone, which a plain pointer would not show.
    // The loop below uses it as its clock and gives up at 1000 steps.
    const board::BlockerRef bomb = game.At(4, 4).CanMoveBlocker;
    game.Level().OnBeginDrag(game.Map().BoardTopRow() + 4, game.Map().BoardLeftCol() + 5, Direction::Left);
    for (steps.push_back(0); bomb && steps.back() < 1000; ++steps.back()) game.Step();
    EXPECT_TRUE(game.Rest());
    EXPECT_EQ(game.Faults(), "");
    game.Level().SuperCardBuff = {};
  }
  EXPECT_EQ(steps[0], steps[1]);
}

TEST(BoosterTest, CrossLineAndTNT) {
  using Boost = board::FSBoostData::BoostCrushType;
  // A booster needs no swap: it is started on the state machine and aimed at row 3, column 2. Each
  // call gets a game of its own, so the holes of one do not show in the other.
  auto use = [](Boost boost) {
    BoardGame game(PlainLevel(Board({})));
    board::FallingManager::Instance().PauseFalling();
    board::FSM::Instance().BoostStart({.crushType = boost, .CurTiled = &game.At(3, 2)});
    return Holes(game);
  };
  EXPECT_EQ(use(Boost::enCrossLine), R"(
x x . x x x x x x
x x . x x x x x x
x x . x x x x x x
. . . . . . . . .
x x . x x x x x x
x x . x x x x x x
x x . x x x x x x
x x . x x x x x x
x x . x x x x x x
)");
  // The square is full, corners included: rows 1 to 5 and columns 0 to 4, 25 cells. The bomb piece
  // leaves its corners standing.
  EXPECT_EQ(use(Boost::enTNT), R"(
x x x x x x x x x
. . . . . x x x x
. . . . . x x x x
. . . . . x x x x
. . . . . x x x x
. . . . . x x x x
x x x x x x x x x
x x x x x x x x x
x x x x x x x x x
)");
}

// The bomb takes the colour of the piece it was swapped with; with a special one the most frequent.
TEST(ColorBombTest, ClearsOneColor) {
  BoardGame game(PlainLevel(Board({{4, 4, 'C'}, {4, 5, 'r'}})));
  // With falling paused no new pieces come in, so the counts before and after can be compared
  // colour by colour.
  board::FallingManager::Instance().PauseFalling();
  const std::string before = game.Picture();
  game.Level().OnBeginDrag(4, 4, Direction::Right);
  game.Step(600);
  const std::string after = game.Picture();
  EXPECT_EQ(std::count(after.begin(), after.end(), 'r'), 0);
  EXPECT_EQ(std::count(after.begin(), after.end(), 'C'), 0);
  for (char other : {'g', 'b', 'y'}) {
    EXPECT_EQ(std::count(after.begin(), after.end(), other), std::count(before.begin(), before.end(), other));
  }
}

// A super colour bomb goes on with a second colour.
TEST(ColorBombTest, SuperOneClearsTwoColors) {
  BoardGame game(PlainLevel(Board({})));
  // The piece is put in once the board is built, and without a fall, so the pattern around it
  // stays as laid out.
  game.At(4, 4).UpdateToSpecial(board::BlockerID::super_samecolor_id,
                                {.needTarget = false, .needFalling = false});
  board::FallingManager::Instance().PauseFalling();
  game.Level().OnDoubleClick(4, 4);
  game.Step(1200);
  const std::string after = game.Picture();
  int colors = 0;
  // Adds one for each colour still on the board, however many pieces it has. Two of the four must
  // be left.
  for (char color : {'r', 'g', 'b', 'y'}) colors += std::count(after.begin(), after.end(), color) > 0;
  EXPECT_EQ(colors, 2) << after;
}

// Events give a point for each cell, whatever lies there.
TEST(ColorBombTest, TwoReachEachCellOnce) {
  struct Listener {
    // Sums up the cells over all reports, since one effect may announce what it reached in several
    // parts.
    void OnReached(int /*effectType*/, int reached, int /*hits*/) { cells += reached; }
    int cells = 0;
  };
  for (const int id : {board::BlockerID::multicolor, board::BlockerID::super_samecolor_id}) {
    Listener listener;
    const auto heard = engine::On<&Listener::OnReached>(&listener);
    core::EventDispatcher::AddListener(board::event::LollipopReaches, heard);
    // Covers and crates lie on some cells. Of the 4 by 4 places two are marked with a dash, which
    // leaves 14 to be reached.
    BoardGame game(PlainLevel("r; g, b; y,\n1; 1 1 1\nb - - y\nr g b y"), 1, {.isShown = true});
    for (int col : {0, 1}) game.At(3, col).UpdateToSpecial(id, {.needFalling = false});
    game.Swipe(3, 0, Direction::Right);
    // The handler points at a local listener, so it must be removed before this round ends.
    // Removing takes the same handler that was added.
    core::EventDispatcher::RemoveListener(board::event::LollipopReaches, heard);
    // Two ordinary colour bombs report each of the 14 cells once, two super ones twice: 28.
    EXPECT_EQ(listener.cells, id == board::BlockerID::multicolor ? 14 : 28);
    EXPECT_EQ(game.Faults(), "") << game.Picture();
    game.Step(60);
    // Pieces that survive must not stay shifted: after 60 more steps each one's node has to lie
    // exactly where its cell is.
    for (const auto& tiled : game.Map().TiledArray()) {
      const board::Blocker* left = tiled->MatchBlocker();
      if (!left) continue;
      EXPECT_EQ(left->Mono()->GetNode().LocalPosition(), tiled->LocalPosition()) << left->Id();
    }
  }
}

// Nothing is there to be hit or flown at: the move ends all the same.
TEST(SpecialsEndTest, WithoutAnyTarget) {
  // The two pieces are the entire board, so once they are used up no other cell is left to aim at.
  for (const char* pair : {"S H", "S B", "S S", "C H", "C S", "C C", "B H"}) {
    BoardGame game(PlainLevel(std::string(pair) + "\n"));
    game.Swipe(0, 0, Direction::Right);
    EXPECT_TRUE(game.Rest()) << pair;
    EXPECT_EQ(game.Faults(), "") << pair;
  }
}

// A beam hits the bubble over a piece, and something else pops it before the last beam has landed.
TEST(SpecialsEndTest, LollipopLetsGoOfAPieceWhoseCoverIsGone) {
  BoardGame game(PlainLevel(Board({{4, 4, 'C'}, {4, 5, 'H'}})));
  board::Tiled* covered = nullptr;
  // Swapped with a special piece, the colour bomb goes for the most frequent colour. This finds a
  // piece of that colour, the last one in the array, so that a beam is sure to be aimed at it.
  for (const auto& tiled : game.Map().TiledArray()) {
    if (tiled->CanMoveBlocker && tiled->CanMoveBlocker->Id() == game.Map().GetMostBaseID({}))
      covered = tiled.get();
  }
  ASSERT_TRUE(covered);
  covered->UpdateToSpecial(board::BlockerID::bubble_id, {});
  game.Level().OnBeginDrag(4, 4, Direction::Right);
  // Stops in the short time when the bubble has been hit, and has no health left, but still lies
  // on the cell. The assertion after it makes sure that this moment was caught and not missed.
  for (int step = 0; covered->TopBlocker() && covered->TopBlocker()->CurHP > 0 && step < 600; ++step)
    game.Step();
  ASSERT_TRUE(covered->TopBlocker());
  // Takes the place of the other effect that pops the bubble. The beam still on its way then finds
  // its cover gone and has to release the piece, or the rest would report a fault.
  covered->DestroyBlocker(board::BlockerID::bubble_id, false, false);
  game.Rest();
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// Flies one kite directly, without a swap, from the top left cell. The game has to be declared
// first, because the reference to the cell is taken from it as the members are built.
struct KiteHomeTest : testing::Test {
  BoardGame game{PlainLevel("b y b y b\ny b y b y\n")};
  board::Tiled& from = game.At(0, 0);
  board::SquareCrushBehaviour kite;
  // Begins far off the board, so a kite that never arrives fails the distance check.
  engine::Vec3 landed{99, 99};

  static board::SquareTarget Reserve(board::Tiled& tiled) {
    return board::SquareTarget::Reserve(tiled, tiled.MatchBlocker());
  }
  // The landing place is noted on arrival and the reserved target is released there. Whenever the
  // kite needs a new target, it is offered the cell it started from.
  void Start(board::Tiled& to, int count = 1) {
    kite.Start({.origin = &from,
                .target = Reserve(to),
                .count = count,
                .arrived =
                    [this](board::SquareCrushBehaviour& self) {
                      landed = self.Position();
                      self.Target().Release();
                    },
                .chooseTarget = [this] { return Reserve(from); }});
  }
  // Steps until the flight is over, at most 300 times, then compares the landing with the start
  // within 0.01 to allow for rounding.
  void ExpectBackHome() {
    for (int step = 0; kite.IsFlying() && step < 300; ++step) game.Step();
    EXPECT_LT((landed - from.LocalPosition()).Length(), 0.01f) << landed.x << ", " << landed.y;
  }
};

// Its target goes on the way, and the best that is left lies where it took off.
TEST_F(KiteHomeTest, LandsWhereItCameFrom) {
  board::Tiled& to = game.At(1, 4);
  Start(to);
  // After 20 steps the kite is under way, so losing the target has to be dealt with in flight and
  // not at the start.
  game.Step(20);
  to.CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  ExpectBackHome();
}

TEST_F(KiteHomeTest, ReturnsFromItsFormation) {
  game.Level().SuperCardBuff.SuperPropeller = true;
  // Origin and target are the same cell, so there is no distance to cover. The kite still has to
  // leave for its place among five and come back.
  Start(from, 5);
  ExpectBackHome();
}

// Something else breaks the safe that it flies at. With a bomb in tow it would go off where nothing is left.
TEST(KiteTest, TurnsAsALargeObstacleGoes) {
  for (bool isCarrying : {false, true}) {
    SCOPED_TRACE(isCarrying);
    // The obstacle covers two by two cells, and the kite aims at (1, 4), its lower right corner,
    // not the cell where it is written in the text.
    BoardGame game(PlainLevel("b y b {210} _\ny b y _ _\n"));
    board::Tiled &from = game.At(0, 0), &safe = game.At(1, 4), &other = game.At(1, 0);
    board::SquareCrushBehaviour kite;
    kite.Start({.origin = &from,
                .target = board::SquareTarget::Reserve(safe, safe.MatchBlocker()),
                .isCarrying = isCarrying,
                .arrived = [](board::SquareCrushBehaviour& self) { self.Target().Release(); },
                .chooseTarget = [&] { return board::SquareTarget::Reserve(other, other.MatchBlocker()); }});
    game.Step(10);
    // The hit comes in mid flight. Two steps later the kite must already hold the new target,
    // whether or not it carries something.
    Hit(safe);
    game.Step(2);
    EXPECT_EQ(kite.Target().tiled, &other);
  }
}

TEST(KiteTest, EachSuperKiteFansOutUprightAndRisesAndComesDownOnce) {
  // An empty template is enough to give the kite a node whose scale and rotation can be read. The
  // game is shown for the same reason.
  engine::Content::AddBuiltIn("templates/SquareArtRoot", "{}");
  BoardGame game(PlainLevel("b y b y b\ny b y b y\n"), 7, {.isShown = true});
  game.Level().SuperCardBuff.SuperPropeller = true;
  board::Tiled &from = game.At(0, 0), &to = game.At(1, 4);
  for (int flight = 0; flight < 2; ++flight) {  // the second one is seen by what the first has left
    board::SquareCrushBehaviour kite;
    kite.Start({.origin = &from,
                .target = board::SquareTarget::Reserve(to, to.MatchBlocker()),
                .arrived = [](board::SquareCrushBehaviour& self) { self.Target().Release(); },
                .chooseTarget = [] { return board::SquareTarget(); }});
    board::ShowPlane(kite.View(), from, 0, false);
    const engine::Node* plane = kite.View().Get();
    ASSERT_TRUE(plane);
    EXPECT_EQ(plane->LocalRotation().z, 0);
    float size = 1, largest = 1;
    // The scale is read before each step and may differ by at most 0.2 from the last reading, the
    // first one being compared with 1. The checks after the loop want a peak above 1.8 and a
    // landing below 1.2, so staying flat or staying large both fail.
    for (; kite.IsFlying(); game.Step()) {
      const float now = plane->LocalScale().x;
      EXPECT_NEAR(now, size, 0.2f) << "it jumps";
      size = now, largest = std::max(largest, now);
    }
    EXPECT_GT(largest, 1.8f);
    EXPECT_LT(size, 1.2f);
  }
  game.Level().SuperCardBuff = {};
}

// The line starts in the top row and goes up, where no cell follows. The controller must still
// call its end callback, or whatever waits for the effect would wait for ever.
TEST(SpecialsEndTest, LineThatHitsNothing) {
  BoardGame game(PlainLevel(Board({})));
  board::EffectData data;
  bool isOver = false;
  board::EffectController& controller = board::EffectControllerFactory::PopController([&] { isOver = true; });
  // The effect has to be added before Execute, which sets off what the controller holds.
  controller.CreateEffect(board::EffectType::DirLine, &game.At(0, 3), data, {.direction = Direction::Up});
  controller.Execute();
  game.Step(60);
  EXPECT_TRUE(isOver);
}

}  // namespace
}  // namespace tests

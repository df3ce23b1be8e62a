// Obstacles that are matched like the pieces of their colour: chameleons, greedy monsters, wizards.
#include <set>

#include "board/blockers/core/Blocker.h"
#include "board/view/BlockerMono.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

TEST(ChameleonTest, TakesTheColourBesideItAndSurvivesItsFirstMatch) {
  BoardGame game(PlainLevel("  b y b y\n  y {22} y b\n  b y b y\n  y b y b"));
  Tiled& cell = game.At(1, 1);
  Blocker* chameleon = cell.CanMoveBlocker;
  EXPECT_EQ(chameleon->Color(), 0);
  // This isn't a mere question: the first call gives the chameleon one of the plain colours and
  // says that it stays, the second says that it goes. Calling it once more, even in a check, would
  // change the outcome.
  EXPECT_TRUE(chameleon->SurvivesMatch());
  EXPECT_TRUE(IsBaseColor(chameleon->Color()));
  EXPECT_FALSE(chameleon->SurvivesMatch());
  game.Rest();
  CrushBeside(cell, BlockerID::baseredid);
  EXPECT_EQ(chameleon->Color(), BlockerID::baseredid);
}

TEST(ChameleonTest, TakesAColourFromARocket) {
  BoardGame game(PlainLevel("b y b y\ny {22} H b\nb y b y"));
  const Blocker* chameleon = game.At(1, 1).CanMoveBlocker;
  // The level counts rows and columns on the whole map, the test from the first cell it has drawn,
  // so the board's top row and left column are added.
  game.Level().OnDoubleClick(game.Map().BoardTopRow() + 1, game.Map().BoardLeftCol() + 2);
  game.Step(60);
  EXPECT_TRUE(IsBaseColor(chameleon->Color())) << game.Picture();
}

TEST(GreedyMonsterTest, BurstsWhenItIsFullAndWakesUpElsewhere) {
  BoardGame game(PlainLevel(R"(  1 1 1 1 1
  1 1 {37} 1 1
  1 1 1 1 1
  b y b y b
  y b y b y)"));
  // It takes three hits to fill it, and until the third it must not leave its cell.
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(game.At(1, 2).CanMoveBlocker->Id(), BlockerID::greedyMonster_id);
    Hit(game.At(1, 2));
    game.Rest();
  }
  EXPECT_EQ(game.Count(BlockerID::greedyMonster_id), 1) << game.Picture();
  // The burst clears its whole row and the cells right above and below it. The corners (0, 0) and
  // (2, 0) lie outside this cross and keep what they have.
  for (auto [row, col] : {std::pair(0, 2), {1, 0}, {1, 1}, {1, 3}, {1, 4}, {2, 2}})
    EXPECT_EQ(game.At(row, col).MiddleBlocker(), nullptr) << game.Picture();
  for (int row : {0, 2}) EXPECT_NE(game.At(row, 0).MiddleBlocker(), nullptr) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// It is one of those that make the piece, and stays where it is.
TEST(GreedyMonsterTest, IsStillSeenWhenItsMatchMakesASpecialPiece) {
  BoardGame game(PlainLevel("  {37} r y r\n  b g r b\n  g y b g\n  y b g y"), 1, {.isShown = true});
  Blocker* monster = game.At(0, 0).CanMoveBlocker;
  monster->ChangeColor(BlockerID::baseredid);
  // The red piece goes up between the others, which makes four in the top row with the monster as
  // one of them. The match costs it one of its three hits, so 2 are left.
  game.Swipe(1, 2, Direction::Up);
  ASSERT_EQ(game.Count(BlockerID::greedyMonster_id), 1) << game.Picture();
  EXPECT_EQ(monster->CurHP, 2);
  EXPECT_TRUE(monster->Mono()->GetNode().IsActive());
}

TEST(GreedyMonsterTest, LeavesTheBoardAtRestWhenThreeMatchInAWonLevel) {
  BoardGame game(PlainLevel("  {37} {37} y r\n  b g {37} b\n  g y b g\n  y b g y"), 1);
  for (Tiled* cell : {&game.At(0, 0), &game.At(0, 1), &game.At(1, 2)}) {
    cell->CanMoveBlocker->ChangeColor(BlockerID::baseredid);
    cell->CanMoveBlocker->CurHP = 1;  // full after this match
  }
  // The move is begun and stepped by hand, because the level has to be won between the swipe and
  // the match. All three monsters are full then, and in a won level none may wake up elsewhere:
  // the count is 0 and not 1 as after a burst in a running level.
  game.Level().OnBeginDrag(1 + game.Map().BoardTopRow(), 2 + game.Map().BoardLeftCol(), Direction::Up);
  game.Step();  // the move is under way
  game.Level().State = CurLevelState::Win;
  EXPECT_TRUE(game.Rest()) << game.Picture();
  EXPECT_EQ(game.Count(BlockerID::greedyMonster_id), 0) << game.Picture();
}

TEST(MagicianTest, HatchesAndThenTurnsWithEachSpell) {
  BoardGame game(PlainLevel(R"(  b y b y b
  y b y b y
  b y {132:purple} y b
  y b y b y
  b y b y b)"));
  Blocker* wizard = game.At(2, 2).CanMoveBlocker;
  EXPECT_TRUE(wizard->ForbidSwitch());
  // The first two hits leave his id as it is. From then on each one turns him a stage further,
  // 133, 134, 135, and the next leads back to 132. Destroy never removes him, so the same pointer
  // holds for all six.
  for (int id : {132, 132, 133, 134, 135, 132}) {
    wizard->DecrHP();
    wizard->Destroy(wizard->SelfTiled);
    game.Rest();
    EXPECT_EQ(wizard->Id(), id);
  }
  EXPECT_FALSE(wizard->ForbidSwitch());
  EXPECT_EQ(wizard->Color(), BlockerID::basepurpleid);  // so nothing else has matched him
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// Spares a test the hits that hatching takes: with one hit left he counts as hatched, and without
// a match mark the coming swipe finds him free.
void Hatch(Tiled& tiled) {
  tiled.CanMoveBlocker->CurHP = 1;
  tiled.CanMoveBlocker->SetMarkMatch(false);
}

TEST(MagicianTest, StaysBesideTheSpecialPieceOfHisMatch) {
  BoardGame game(PlainLevel("  r r y r\n  b g {132:red} b\n  g y b g\n  y b g y"));
  Hatch(game.At(1, 2));
  // He comes to (0, 2) and completes four reds in a row, which earns a line piece. Both he and the
  // piece must then be on the board, so neither may take the other's cell.
  game.Swipe(1, 2, Direction::Up);
  EXPECT_EQ(game.Count(IsMagician), 1) << game.Picture();
  EXPECT_EQ(game.Count(IsLineBlocker), 1) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// None of them leaves, so they stand in a row ever after.
TEST(MagicianTest, ThreeSideBySideCastOneSpellForASwipe) {
  BoardGame game(PlainLevel("  {132:red} {132:red} y b\n  b g {132:red} b\n  g y b g\n  y b g y"));
  for (auto [row, col] : {std::pair(0, 0), {0, 1}, {1, 2}}) Hatch(game.At(row, col));
  // The swipe brings the third one to (0, 2). If the row they form counted as a new match again
  // and again, the board would never rest, or they would have turned on to another stage.
  game.Swipe(1, 2, Direction::Up);
  EXPECT_TRUE(game.Rest());
  for (int col : {0, 1, 2}) EXPECT_EQ(game.At(0, col).CanMoveBlocker->Id(), BlockerID::magician_c_id);
  EXPECT_EQ(game.Faults(), "");
}

TEST(MagicianTest, IsOfAnyColourWhereTheLevelNamesNone) {
  std::set<int> colors;
  // One board shows one colour, so forty seeds are tried. The set must be equal, not just contain
  // these: each of the four has to turn up, and a fifth such as purple would fail.
  for (int seed = 1; seed <= 40; ++seed) {
    BoardGame game(PlainLevel("b y b\ny {132} y\nb y b"), seed);
    Blocker* wizard = game.At(1, 1).CanMoveBlocker;
    wizard->CurHP = 1;  // hatched
    colors.insert(wizard->Color());
  }
  EXPECT_EQ(colors, (std::set<int>{BlockerID::baseredid, BlockerID::basegreenid, BlockerID::baseblueid,
                                   BlockerID::baseyellowid}));
}

}  // namespace
}  // namespace tests

// Which special piece a match makes, and how many pieces it takes; the live board and the finder on a copy
// agree.
#include "board/blockers/core/BlockerID.h"
#include "board/moves/MatchFinder.h"
#include "board/moves/MatchHelper.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::ComposeMode;
using namespace board::BlockerID;

// One row of the table. The same board is judged twice, so it holds two answers: special and
// pieces are what CheckMatch has to give on the live board, mode is what the finder has to give on
// the copy.
struct Shape {
  const char* name;
  const char* board;  // r takes part, at the middle of five by five; others differ from their neighbours
  int special;        // -1: none
  size_t pieces;
  ComposeMode mode;
};

class MatchTest : public testing::TestWithParam<Shape> {};

TEST_P(MatchTest, MakesTheRightPiece) {
  const Shape& shape = GetParam();
  BoardGame game(PlainLevel(shape.board));
  game.Refill(shape.board);
  std::vector<board::Blocker*> matched;
  // Asked at the middle, so a shape has to run through row 2, column 2 to be found. Both results
  // are needed: a pair and a row of three yield -1 alike, and only the 0 or 3 pieces in matched
  // tell them apart.
  EXPECT_EQ(board::MatchHelper::CheckMatch(game.At(2, 2), matched, false), shape.special);
  EXPECT_EQ(matched.size(), shape.pieces);

  // The finder knows bare colour numbers, no blockers. Each of the 25 cells must hold a movable
  // piece here, as its colour is read without a null check.
  board::MatchFinder::Board copy(5, std::vector<int>(5));
  for (int row = 0; row < 5; ++row) {
    for (int col = 0; col < 5; ++col)
      copy[size_t(row)][size_t(col)] = game.At(row, col).CanMoveBlocker->Color();
  }
  // No match is an empty result; it is counted as none, so that the pair fits into the same table.
  const auto found = board::MatchFinder::FindMatchAt(copy, {2, 2});
  EXPECT_EQ(found ? found->Mode : ComposeMode::none, shape.mode);
}

// A row of four yields vertical and a column of four horizontal: the special piece is named for
// the way across the run. Corner goes up from the middle to row 0 and right to column 4, three and
// three with one shared, which makes 5 pieces.
INSTANTIATE_TEST_SUITE_P(
    Shapes, MatchTest,
    testing::Values(Shape{"Pair", "g b g b g\n b g b g b\n g r r b g\n b g b g b\n g b g b g\n", -1, 0,
                          ComposeMode::none},
                    Shape{"Three", "g b g b g\n b g b g b\n g r r r g\n b g b g b\n g b g b g\n", -1, 3,
                          ComposeMode::NormalThreeMatch},
                    Shape{"RowOfFour", "g b g b g\n b g b g b\n r r r r g\n b g b g b\n g b g b g\n",
                          vertical, 4, ComposeMode::Comp_Line},
                    Shape{"ColumnOfFour", "g b r b g\n b g r g b\n g b r b g\n b g r g b\n g b g b g\n",
                          horizontal, 4, ComposeMode::Comp_Line},
                    Shape{"Square", "g b g b g\n b g r r b\n g b r r g\n b g b g b\n g b g b g\n", squareid,
                          4, ComposeMode::Comp_Square},
                    Shape{"Corner", "g b r b g\n b g r g b\n g b r r r\n b g b g b\n g b g b g\n", package, 5,
                          ComposeMode::Comp_Area},
                    Shape{"Cross", "g b g b g\n b g r g b\n g r r r g\n b g r g b\n g b g b g\n", package, 5,
                          ComposeMode::Comp_Area},
                    Shape{"RowOfFive", "g b g b g\n b g b g b\n r r r r r\n b g b g b\n g b g b g\n",
                          multicolor, 5, ComposeMode::Comp_SameColor}),
    [](const auto& info) { return info.param.name; });

TEST(MatchFinderTest, KnowsWhatCannotBeSwapped) {
  // OFFSET added to a colour marks a cell that stays where it is but still counts as that colour,
  // here 8.
  constexpr int kLocked = board::MatchFinder::OFFSET + 8;
  board::MatchFinder::Board copy{{8, 9, kLocked}, {9, 8, 10}};
  // The target is one number, nine to a row: 2 is row 0, column 2, and 10 is 1 * 9 + 1. A refused
  // swap must leave the copy as it was, since the next lines go on with it.
  EXPECT_FALSE(board::MatchFinder::SwitchBoard(copy, {0, 1}, 2));   // locked
  EXPECT_FALSE(board::MatchFinder::SwitchBoard(copy, {0, 1}, 9));   // the same colour
  EXPECT_FALSE(board::MatchFinder::SwitchBoard(copy, {0, 1}, -1));  // nowhere
  EXPECT_FALSE(board::MatchFinder::SwitchBoard(copy, {0, 1}, 99));
  ASSERT_TRUE(board::MatchFinder::SwitchBoard(copy, {0, 1}, 10));                // row 1, column 1
  EXPECT_EQ(board::MatchFinder::FindMatchAt(copy, {0, 1})->Matches.size(), 3u);  // the locked one matches
  // After the swap row 0 reads 8, 8, locked 8. Asked from the locked cell, the same three yield
  // nothing.
  EXPECT_FALSE(board::MatchFinder::FindMatchAt(copy, {0, 2}));
}

}  // namespace
}  // namespace tests

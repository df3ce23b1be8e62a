// Penguins leave the board at an exit, and bubbles pop in a row.
#include "board/map/TiledMap.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// The obstacle at (2, 1) keeps the penguin from the exit. Hitting it lets the penguin fall one
// cell and leave, with the same result whether the game is shown or not.
TEST(PenguinTest, FallsWithThePiecesAndLeavesAtAnExit) {
  for (bool isShown : {false, true}) {
    BoardGame game("target penguin 1\n" + PlainLevel(R"(  b y b
  y i y
  b 1 b)"),
                   1, {.isShown = isShown});
    EXPECT_TRUE(game.Map().IsTargetNeeded(BlockerID::penguin));
    Hit(game.At(2, 1));
    game.Rest();
    EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::penguin)) << game.Picture();
    EXPECT_EQ(game.Faults(), "");
  }
}

TEST(PenguinTest, BreaksOutOfItsJellyAtAnExit) {
  for (const char* jelly : {"o", "O"}) {  // of one layer, of two
    BoardGame game("target penguin 1\n" + PlainLevel("  b y b\n  y " + std::string(jelly) + "i y\n  b 1 b"));
    Hit(game.At(2, 1));
    game.Rest();
    EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::penguin)) << game.Picture();
    EXPECT_EQ(game.Faults(), "");
  }
}

TEST(PenguinTest, WhatClearsAWholeCellSetsItFree) {
  for (const char* home : {"oi", "Oi", "i{10031}"}) {
    BoardGame game("target penguin 1\n" + PlainLevel("  b y b\n  y " + std::string(home) + " y\n  b 1 b"));
    game.At(1, 1).DestroyAllBlockers(EffectType::BoxingGlove, false);
    // Asserted, since the next line reads the id through this pointer. The penguin has to outlast
    // the clearing of its cell, and only what held it may go.
    ASSERT_TRUE(game.At(1, 1).CanMoveBlocker) << home;
    EXPECT_EQ(game.At(1, 1).CanMoveBlocker->Id(), BlockerID::penguin) << home;
    Hit(game.At(2, 1));
    game.Rest();
    EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::penguin)) << game.Picture();
  }
}

// Columns 0 to 3 form a chain and column 5 stands alone, as the piece at column 4 has no bubble.
// Of the five, the hit pops one at once, nine steps later a second is gone, and at rest only the
// one apart is left.
TEST(BubbleTest, TakesThoseBesideItAlongOneAfterTheOther) {
  BoardGame game(PlainLevel(R"(  b{40} y{40} g{40} y{40} b y{40}
  y b y b y b
  b y b y b y)"));
  auto count = [&] {
    int bubbles = 0;
    for (int col = 0; col < 6; ++col) bubbles += game.At(0, col).TopBlocker() != nullptr;
    return bubbles;
  };
  Hit(game.At(0, 0));
  EXPECT_EQ(count(), 4) << "the others follow";
  game.Step(9);
  EXPECT_EQ(count(), 3);
  game.Rest();
  EXPECT_EQ(count(), 1) << "one stands apart\n" << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(SpecialBubbleTest, PopsWithAllThatTouchItAndLetsPenguinsGo) {
  BoardGame game("target penguin 2\n" + PlainLevel(R"(  g b g y b i{10031}
  b{10031} i{10031} y{10031} b y 1
  y b y b y b
  b y b y b y)"));
  Hit(game.At(1, 0));
  game.Rest();
  // The first and the last place of the text are the same only if it does not occur twice.
  EXPECT_EQ(game.Picture().find("{10031}"), game.Picture().rfind("{10031}")) << "one stands apart";
  // The penguins are out of the group's bubbles but not yet off the board, so both still count as
  // missing.
  EXPECT_EQ(game.Missing(BlockerID::penguin), 2);
  for (int col : {1, 5}) {  // they come down to the exits: one free, one still in its bubble
    // Here row only counts the rounds, three at most; the hits all go to the lowest cell. Each
    // round clears the piece there and lets the column move down by one.
    for (int row = 3; row > 0; --row) {
      // The cell may be empty because the penguin has already left, so the pointer is tested
      // first. A penguin that stands there is not hit.
      if (Blocker* first = game.At(3, col).MatchBlocker(); first && !IsPenguin(first->Id()))
        Hit(game.At(3, col));
      game.Rest();
    }
  }
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::penguin)) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

// What is counted of a level while it is played.
#include "level/statistics/CollectBlockHandler.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;

// Values come back as text from the one handler that all tests share, so they are compared as
// strings, and go through std::stoi where a lower bound is enough.
std::string Count(const char* name) { return level::CollectBlockHandler::Instance().Value(name); }

TEST(LevelCountsTest, TellsWhatThePlayerHasMade) {
  // Four reds in a row by a swap; the rest stands still.
  BoardGame game(PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n"));
  EXPECT_EQ(Count("initiative_firecracker_num"), "0");
  // The r of row 0 trades places with the g below it, so row 1 reads r r r r b; four in a row
  // leave one firecracker.
  game.Swipe(0, 2, Direction::Down);
  EXPECT_EQ(Count("initiative_firecracker_num"), "1");
  EXPECT_GE(std::stoi(Count("red_count")), 3);
  EXPECT_EQ(Count("invalid_movement_count"), "0");
  game.Refill("r g b y r\ng b y r g\nb y r g b\ny r g b y\n");
  // Swaps y and r in the bottom row, which then reads r y g b y and makes no three anywhere, so
  // the move counts as invalid.
  game.Swipe(3, 0, Direction::Right);
  EXPECT_EQ(Count("invalid_movement_count"), "1") << game.Picture();
  EXPECT_EQ(Count("level_color"), "") << "somebody else knows this one";
}

TEST(LevelCountsTest, TellsWhichPiecesWerePaired) {
  BoardGame game(PlainLevel("r g b y r\ng B V r g\nb y r g b\ny r g b y\n"));
  const std::string before = game.Picture();
  game.Swipe(1, 1, Direction::Right);
  EXPECT_EQ(Count("bomb_firecracker_combination_count"), "1") << before << game.Picture();
  EXPECT_EQ(Count("rocketothers_combination_count"), "0");
  // The first game is still in scope, but beginning another level sets the shared counts back to
  // zero.
  BoardGame next(PlainLevel("r g b y r\ng B V r g\nb y r g b\ny r g b y\n"));
  EXPECT_EQ(Count("bomb_firecracker_combination_count"), "0") << "each level begins anew";
}

// A lollipop swapped with a kite makes many, parcels and boosters bring some: all of them count, once.
TEST(LevelCountsTest, CountsEachKiteHoweverItCame) {
  const auto kites = [] { return level::CollectBlockHandler::Instance().KiteCount(); };
  BoardGame game(PlainLevel("r g b y r\ng C S r g\nb y r g b\ny r g b y\n"));
  EXPECT_EQ(kites(), 1);
  // The record carries the count with it, so the kite that is put back on the board isn't counted
  // a second time.
  const std::string record = game.Leave();
  game.GoOn(record);
  EXPECT_EQ(kites(), 1) << "it is the same one";
  game.At(0, 0).UpdateToSpecial(board::BlockerID::squareid, {.needTarget = false});
  EXPECT_EQ(kites(), 2);
  // Two kites are counted by now. The exact number that follows depends on how many pieces have
  // the colour, so only a bound is checked.
  game.Swipe(1, 1, Direction::Right);
  EXPECT_GT(kites(), 4) << "a colour has become kites";
  const int before = kites();
  // From here on the targets count as reached, and a kite made in the same way as the second one
  // above no longer raises the count.
  game.Level().IsTargetCompleted = true;
  game.At(0, 0).UpdateToSpecial(board::BlockerID::squareid, {.needTarget = false});
  EXPECT_EQ(kites(), before) << "the rest is the bonus";
}

TEST(LevelCountsTest, AMoveThatCracksSomethingIsNotInVain) {
  for (const auto& [beside, inVain] : {std::pair("5", "0"), {"{70}", "0"}, {"y", "1"}}) {
    const std::string board = std::string("g b r y g\nr r g b y\n") + beside + " b y b g\nb g b y b\n";
    BoardGame game("moves 9\ntarget 35 9\ncolors red green blue yellow\nboard\n" + board);
    // The red goes down and row 1 begins with r r r. The cell below the first of them is the one
    // that differs between the cases, so it alone decides whether the move was in vain.
    game.Swipe(0, 2, Direction::Down);
    game.Refill("g b r y g\nr r g b y\n. b y b g\nb g b y b\n");
    game.Swipe(0, 2, Direction::Down);
    EXPECT_EQ(Count("invalid_elimination_num"), inVain) << game.Picture();
  }
}

TEST(LevelCountsTest, WhatTheBonusSetsOffIsNotThePlayersWork) {
  BoardGame game(
      "moves 9\ntarget cookie 1\ncolors red green blue yellow\nboard\n"
      "1 g b y g\nr r g r y\nb y b g b\ny g r b g\n");
  // Row 1 becomes r r r g y beside the single cookie in the corner, so this one match wins and
  // eight moves are left for the bonus.
  game.Swipe(1, 2, Direction::Right);
  ASSERT_EQ(game.Level().State, board::CurLevelState::Win) << game.Picture();
  EXPECT_EQ(Count("firecracker_count"), "0");
  // The winning match took only three reds, so a sum above nine can't come from the player's move
  // alone.
  EXPECT_GT(std::stoi(Count("red_count")) + std::stoi(Count("blue_count")), 9)
      << "colours are counted to the end";
}

}  // namespace
}  // namespace tests

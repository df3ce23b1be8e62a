// What is counted of a level while it is played.
#include "level/statistics/CollectBlockHandler.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;

std::string Count(const char* name) { return level::CollectBlockHandler::Instance().Value(name); }

TEST(LevelCountsTest, TellsWhatThePlayerHasMade) {
  // Four reds in a row by a swap; the rest stands still.
  BoardGame game(PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n"));
  EXPECT_EQ(Count("initiative_firecracker_num"), "0");
  game.Swipe(0, 2, Direction::Down);
  EXPECT_EQ(Count("initiative_firecracker_num"), "1");
  EXPECT_GE(std::stoi(Count("red_count")), 3);
  EXPECT_EQ(Count("invalid_movement_count"), "0");
  game.Refill("r g b y r\ng b y r g\nb y r g b\ny r g b y\n");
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
  BoardGame next(PlainLevel("r g b y r\ng B V r g\nb y r g b\ny r g b y\n"));
  EXPECT_EQ(Count("bomb_firecracker_combination_count"), "0") << "each level begins anew";
}

TEST(LevelCountsTest, WhatTheBonusSetsOffIsNotThePlayersWork) {
  BoardGame game(
      "moves 9\ntarget cookie 1\ncolors red green blue yellow\nboard\n"
      "1 g b y g\nr r g r y\nb y b g b\ny g r b g\n");
  game.Swipe(1, 2, Direction::Right);
  ASSERT_EQ(game.Level().State, board::CurLevelState::Win) << game.Picture();
  EXPECT_EQ(Count("firecracker_count"), "0");
  EXPECT_GT(std::stoi(Count("red_count")) + std::stoi(Count("blue_count")), 9)
      << "colours are counted to the end";
}

}  // namespace
}  // namespace tests

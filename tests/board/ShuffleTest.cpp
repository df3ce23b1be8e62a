/*
 * Checks what a shuffle leaves behind and what a fresh board offers. The shuffle tests lay out a
 * known board, start the shuffle through the map or the state machine, let the game rest, and then
 * look for possible swaps, leftover runs and reported faults. The starting board tests prepare the
 * same level under many seeds and examine each result before any move is made. Shuffles take steps
 * to play out, so their outcome may only be read after the game has been stepped or has come to
 * rest.
 */
#include "board/map/LevelStage.h"
#include "board/map/StartingBoard.h"
#include "board/moves/FSM.h"
#include "board/moves/PossibleMoves.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::CurLevelState;
using board::Direction;

// No two of a colour ever meet on it.
constexpr const char* kStuck = "g b r y\nr y g b\nb g y r\ny r b g\n";

// Counts into an int of the test, since the level owns the stage. That int has to outlive the
// game, which is why the test declares it first.
struct Stage : board::LevelStage {
  explicit Stage(int& ends) : m_ends(ends) {}
  void OnLevelEnd(bool) override { ++m_ends; }
  int& m_ends;
};

// The search returns true as soon as the shuffle has begun; the swaps exist only after the rest.
// The board must also come out without a finished run, or it would play by itself.
TEST(ShuffleTest, GivesAMoveWhereNoneIsLeft) {
  BoardGame game(PlainLevel(". . . .\n. . . .\n. . . .\n. . . .\n"));
  game.Refill(kStuck);
  ASSERT_FALSE(game.Map().IfHasPossibleSwitches());
  EXPECT_TRUE(game.Map().FindPossibleSwitchesOtherwiseRegen());
  EXPECT_FALSE(board::FSM::Instance().IsContinueMatch());  // no swipe meanwhile
  EXPECT_TRUE(game.Rest());
  EXPECT_TRUE(game.Map().IfHasPossibleSwitches());
  EXPECT_FALSE(game.Map().IfHasThreeMatches());
  EXPECT_EQ(game.Faults(), "");
}

// The second start is refused while the first shuffle is still running, even though its data is
// empty.
TEST(ShuffleTest, TheBoosterAlsoMovesSpecialPiecesAndMatchesWhatComesTogether) {
  BoardGame game(PlainLevel("H . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n"), 4);
  ASSERT_TRUE(board::FSM::Instance().BoostStart({board::FSBoostData::BoostCrushType::enWinnower, nullptr}));
  EXPECT_FALSE(board::FSM::Instance().BoostStart({}));  // one at a time
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Faults(), "");
  EXPECT_FALSE(game.Map().IfHasThreeMatches()) << game.Picture();
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 9);
}

// The last way of arranging may leave a run; no move waits for this shuffle.
TEST(ShuffleTest, WhatItLeavesReadyPlays) {
  // The second row already holds three reds. Calling the end of the shuffle directly stands in for
  // one that arranged the pieces this way, and the run has to be gone after the rest.
  BoardGame game(PlainLevel(". . . .\n. . . .\n. . . .\n. . . .\n"));
  game.Refill("g b r y\nr r r b\nb g y r\ny r b g\n");
  board::FSM::Instance().OnShuffleEnd(true);
  EXPECT_TRUE(game.Rest());
  EXPECT_FALSE(game.Map().IfHasThreeMatches()) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// All pieces are locked in: there is nothing to move, yet the special piece can go off.
TEST(ShuffleTest, WithNothingToMoveItEndsAtOnce) {
  // Four special pieces fill the whole board. Regen still reports success, and the level must
  // remain neither won nor lost.
  BoardGame game(PlainLevel("H V\nV H\n"));
  EXPECT_TRUE(game.Map().Regen(false));
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Level().State, CurLevelState::None);
}

TEST(ShuffleTest, ABoardThatCannotBeHelpedIsLostAndTheNextOneShufflesAgain) {
  int ends = 0;
  BoardGame game(PlainLevel(". . . .\n. . . .\n. . . .\n. . . .\n"));
  game.Level().SetStage(std::make_unique<Stage>(ends));
  game.Refill("g b - -\n- - - -\n- - - -\n- - - -\n");
  // Empties cells 2 to 15, so (0, 2) to (3, 3), and leaves just the g and the b in the top row.
  // Two pieces can never make three, however they are arranged.
  for (int i = 2; i < 16; ++i) {
    game.At(i / 4, i % 4).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, false);
  }
  EXPECT_TRUE(game.Map().FindPossibleSwitchesOtherwiseRegen());
  game.Step(200);
  EXPECT_EQ(game.Level().State, CurLevelState::Lose);
  EXPECT_EQ(ends, 1);

  // The restart has to drop all that the failed shuffle left in the state machine; otherwise the
  // stuck board below would not be shuffled into a playable one.
  ASSERT_TRUE(game.Level().AgainGame());
  game.Rest();
  game.Refill(kStuck);
  game.Map().FindPossibleSwitchesOtherwiseRegen();
  EXPECT_TRUE(game.Rest());
  EXPECT_TRUE(game.Map().IfHasPossibleSwitches());
  EXPECT_EQ(game.Faults(), "");
}

// The crates lie in a corner; left to chance, few boards let the first swap reach them.
TEST(StartingBoardTest, TheFirstSwapReachesAnObstacleWhereThatIsAskedFor) {
  struct Steering : board::DropSteering {
    bool IsCheckRegenCompPos() override { return true; }
  };
  BoardGame game(PlainLevel("1 1 . . .\n1 . . . .\n. . . . .\n. . . . .\n. . . . .\n"));
  // Returns for how many of the seeds 1 to 20 the first swap can reach a crate. Both calls use the
  // same seeds, so the steering is the only difference between the two counts.
  auto reached = [&] {
    int count = 0;
    for (int seed = 1; seed <= 20; ++seed) {
      EXPECT_TRUE(game.Level().PrepareGame(seed));
      EXPECT_FALSE(game.Map().IfHasThreeMatches());
      count += board::StartingBoard(game.Map()).HasSwapToObstacle();
    }
    return count;
  };
  const int byChance = reached();
  game.Level().SetSteering(std::make_unique<Steering>());
  const int steered = reached();
  game.Level().SetSteering(nullptr);
  // The bounds lie far apart so that the steering has to show clearly: under 5 of 20 boards by
  // chance, at least 12 of 20 with it.
  EXPECT_LT(byChance, 5);
  EXPECT_GE(steered, 12);  // it gives up after 15 shuffles
}

// A lesson about a line of four stays one, whatever chance lays beside it.
TEST(StartingBoardTest, NoPlannedMatchGrowsByAccident) {
  // Each case names one swap by its origin and direction, then the match it must make and the
  // number of pieces in it. Rows and columns count from the corner of the board proper.
  struct {
    int level, row, col;
    Direction way;
    board::ComposeMode makes;
    size_t pieces;
  } constexpr cases[] = {{1, 1, 3, Direction::Down, board::ComposeMode::NormalThreeMatchTarget, 3},
                         {4, 2, 3, Direction::Down, board::ComposeMode::Comp_Line, 4}};
  for (const auto& c : cases) {
    BoardGame game(ReadLevel(c.level), 1);
    // The map may have a margin around the board, while moves report map coordinates, so the
    // offset is added before comparing.
    const int row = c.row + game.Map().BoardTopRow(), col = c.col + game.Map().BoardLeftCol();
    for (int seed = 1; seed <= 60; ++seed) {
      SCOPED_TRACE(testing::Message() << "level " << c.level << ", seed " << seed);
      ASSERT_TRUE(game.Level().PrepareGame(seed));
      EXPECT_FALSE(game.Map().IfHasThreeMatches());
      const auto moves = board::FindPossibleMoves(game.Map());
      // Looks the swap up by place and direction, because the list also holds the other moves that
      // chance has laid out.
      auto planned = std::find_if(moves.begin(), moves.end(), [&](const board::MatchTipsData& move) {
        return move.Orign->Row() == row && move.Orign->Col() == col && move.TargetDirection == c.way;
      });
      ASSERT_NE(planned, moves.end()) << game.Picture();
      EXPECT_EQ(planned->Mode, c.makes) << game.Picture();
      // The mode alone could hide an extra piece. One more of the colour beside the planned three
      // would show here as 4 instead of 3.
      EXPECT_EQ(planned->TipsBlockers.size(), c.pieces) << game.Picture();
    }
  }
}

}  // namespace
}  // namespace tests

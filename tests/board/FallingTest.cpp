// Gravity on boards that aren't plain.
#include "board/effects/views/ExplAroundEffect.h"
#include "board/falling/FallingManager.h"
#include "board/moves/FSM.h"
#include "board/view/BlockerMono.h"
#include "board/view/BoardViews.h"
#include "config/level/BoardLetters.h"
#include "config/level/LevelSource.h"
#include "engine/loop/Loop.h"
#include "engine/motion/Motion.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;
using config::LevelScriptableData;
using config::LevelTiledData;

LevelTiledData& Cell(LevelScriptableData& level, int row, int col) { return level.GetTiled(row, col); }

// Where the drawing of a board, full at its upper left corner, lies in the grid.
std::pair<int, int> Corner(const LevelScriptableData& level) {
  // Cells are numbered row by row, so the first valid one is the top left of a drawing that is
  // full there. With nine columns, cell 21 gives row 2, column 3. The level must have at least one
  // valid cell, or the search has no end.
  int guid = 0;
  while (!level.GetTiled(guid).IsValidTiled()) ++guid;
  return {guid / level.maxCols, guid % level.maxCols};
}

// A group of cells in which pieces fall another way.
void Turn(LevelScriptableData& level, std::initializer_list<std::pair<int, int>> cells, Direction way) {
  // The order of the list becomes the sortNumber, from 0 in each call. emplace() starts the
  // direction data afresh, so links to neighbouring cells have to be set after this call. The grid
  // is nine wide: row 2, column 3 is cell 21.
  int number = 0;
  for (auto [row, col] : cells) {
    LevelTiledData& cell = Cell(level, row, col);
    cell.direction = int(way);
    cell.moveDirectionData.emplace().sortNumber = uint8_t(number++);
    level.moveDirectionList.push_back(row * 9 + col);
  }
}

TEST(FallingTest, FillsABoardFromItsEntries) {
  BoardGame game(PlainLevel("_ _ _ - _\n_ _ _ _ _\n_ _ - _ _\n_ _ _ _ _\n"));
  EXPECT_EQ(game.Faults(), "");
  EXPECT_EQ(game.Picture().find('.'), std::string::npos) << game.Picture();
}

// It is enlarged for longer than the swap takes.
TEST(FallingTest, APieceThatHasJustBeenSwappedFallsInItsOwnSize) {
  BoardGame game(PlainLevel("b y b y b\ny b y b y\nb y b y b\ny b y b y\n"), 1, {.isShown = true});
  const board::Blocker* piece = game.At(1, 2).CanMoveBlocker;
  const float size = piece->Mono()->GetNode().LocalScale().x;
  // Shown pieces move only while this hook is set. It is shared by the whole program, so it is
  // taken out again at the end.
  engine::Loop::Parts().motion = &engine::AdvanceMotion;
  // Only the drawing swaps. The piece still belongs to cell (1, 2), which is why emptying (2, 2)
  // below makes it fall.
  board::ShowSwap(game.At(1, 1), game.At(1, 2), false);
  game.Step(5);
  EXPECT_GT(piece->Mono()->GetNode().LocalScale().x, size);
  game.At(2, 2).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Step(3);
  EXPECT_TRUE(piece->Falling);
  // Compared exactly: falling has to put the size back, not merely let the enlargement run on
  // towards its end.
  EXPECT_EQ(piece->Mono()->GetNode().LocalScale().x, size);
  engine::Loop::Parts().motion = nullptr;
}

TEST(FallingTest, APieceThatABlastPushesFallsAllTheSame) {
  BoardGame game(PlainLevel("b y r y b\ny b y b y\nr g r g r\nb y b y b\n"), 1, {.isShown = true});
  board::Blocker* piece = game.At(1, 2).CanMoveBlocker;  // it finds no others of its colour
  engine::Loop::Parts().motion = &engine::AdvanceMotion;
  // The blast starts in the cell to the left, so it pushes the drawn piece sideways just before
  // the cell below is emptied.
  board::ExplAroundEffect::StartExpl(game.At(1, 1).LocalPosition(), {piece}, {});
  game.Step(4);
  game.At(2, 2).CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  game.Step(3);
  // The loop below compares the drawn height with the height the piece has in the game, which
  // tells something only while it falls.
  ASSERT_TRUE(piece->Falling);
  for (int step = 0; step < 12; ++step) {
    game.Step(1);
    EXPECT_NEAR(piece->Mono()->GetNode().LocalPosition().y, piece->LocalPosition().y, 0.01f) << step;
  }
  engine::Loop::Parts().motion = nullptr;
}

TEST(FallingTest, CellsThatFeedEachOtherInACircleComeToRest) {
  LevelScriptableData level = config::ParseLevel(PlainLevel(". . . .\n. . . .\n. . . .\n"));
  const auto [row, col] = Corner(level);
  // Round and round: each hands its piece to the next.
  const std::pair<int, int> circle[] = {
      {row + 1, col}, {row + 1, col + 1}, {row + 2, col + 1}, {row + 2, col}};
  const Direction ways[] = {Direction::Right, Direction::Down, Direction::Left, Direction::Up};
  // Each cell is turned by a call of its own, which would number all four 0, so sortNumber is set
  // again afterwards. (i + 3) % 4 is the one before without going below zero: for i = 0 it is 3.
  for (int i = 0; i < 4; ++i) {
    Turn(level, {circle[i]}, ways[i]);
    auto& data = *Cell(level, circle[i].first, circle[i].second).moveDirectionData;
    const auto next = circle[(i + 1) % 4], previous = circle[(i + 3) % 4];
    data.nextTiledGUID = next.first * 9 + next.second;
    data.preTiledGUID = previous.first * 9 + previous.second;
    data.sortNumber = uint8_t(i);
  }
  BoardGame game(level, 3);
  for (int i = 0; i < 4; ++i) {
    game.Map()
        .GetTiled(circle[i].first, circle[i].second)
        ->CanMoveBlocker->ImediateDestroyWithoutTriggerFalling(false, false, true);
  }
  // If the pieces were handed round without end, the board would never rest and this would be
  // false.
  EXPECT_TRUE(game.Rest()) << game.Picture();
}

TEST(FallingTest, APieceComesOutOfItsPortal) {
  BoardGame game(
      PlainLevel("r g . . . .\n- - . . . .\n- - . . . .\n_ _ . . . .\n\n"
                 "portals\na b . . . .\n. . . . . .\n. . . . . .\nB A . . . .\n"));
  EXPECT_EQ(game.Faults(), "");
  // The portals cross: r enters at a and leaves at A on the right, g enters at b and leaves at B
  // on the left. A straight fall would give "rg".
  EXPECT_EQ(config::DrawBlock(game.At(3, 0).CanMoveBlocker->Id()) +
                config::DrawBlock(game.At(3, 1).CanMoveBlocker->Id()),
            "gr");
}

// Round two corners, upwards, and through a portal at the end.
TEST(FallingTest, ArrowsAndPortalsFillWhatNothingElseReaches) {
  BoardGame game(
      PlainLevel(". . - _ _ - _\n"
                 ". . - _ _ - _\n"
                 ". . _ _ _ - _\n\n"
                 "falls\n. . . > . . .\n. . . ^ . . .\n. > > ^ . . .\n\n"
                 "portals\n. . . . . . A\n. . . . . . .\n. . . . a . .\n"));
  // The way leads from column 1 along the bottom row to column 3, up it, over to column 4, down to
  // the portal a and out at A in column 6. None of these columns may have an entry of its own, or
  // they would fill without the arrows.
  for (int col : {2, 3, 4, 6}) {
    for (int row = 0; row < 3; ++row) {
      const board::Tiled& cell = game.At(row, col);
      EXPECT_FALSE(cell.IsEnterPoint()) << row << ", " << col;
      EXPECT_TRUE(!cell.IsValidTiled() || cell.CanMoveBlocker) << game.Picture();
    }
  }
  EXPECT_EQ(game.Faults(), "");
}

// The entry in the middle is shut once it lies under an ordinary cell. Below it pieces come from the side.
TEST(FallingTest, AnEntryStaysShutInAGameThatGoesOn) {
  const std::string level = PlainLevel(
      "5 5 5  5 5\n"
      "_ _ _  _ _\n"
      "y b g+ b y\n"
      "b y g  y b\n"
      "y g y  r y\n"
      "b r r  b b\n");
  // The same game is played twice with the same seed. In one of them it is put away and taken up
  // again between the two swipes, which must not change where later pieces come from.
  const auto play = [&](bool isLeft) {
    BoardGame game(level);
    game.Swipe(4, 3, Direction::Down);
    if (isLeft) game.GoOn(game.Leave());
    game.Swipe(5, 1, Direction::Right);
    return game.Picture();
  };
  EXPECT_EQ(play(true), play(false));
}

TEST(FallingTest, AHoldKeepsTheBoardFromRestingWhileItIsThere) {
  BoardGame game(PlainLevel("g b r y\nr r g r\ny b y b\n"));
  auto hold = board::FallingHold::Take();
  // The red piece goes down between the others and makes four in the second row, so there is
  // something to fall. The drag is started directly because the move can't finish while the hold
  // is there.
  game.Level().OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 2, Direction::Down);
  game.Step(600);
  EXPECT_FALSE(board::FSM::Instance().IsFinished());
  hold.Release();
  EXPECT_TRUE(game.Rest());
}

// A hold that outlives its level gives nothing back to the next one.
TEST(FallingTest, AHoldBelongsToItsLevel) {
  BoardGame game(PlainLevel(". . . .\n. . . .\n. . . .\n"));
  auto old = board::FallingHold::Take();
  game.Level().AgainGame();
  auto hold = board::FallingHold::Take();
  // The old hold is released after the new one is taken. If it counted here, it would use up the
  // new level's hold and leave none.
  old.Release();
  EXPECT_EQ(board::FallingManager::Instance().DelayCount(), 1);
}

}  // namespace
}  // namespace tests

// Jam spreads by one cell after each move in which none of it was destroyed.
#include "board/blockers/core/BlockerManager.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// A cell counts as one when its match blocker has a jam id. The null test comes first in the
// condition, so Id() is not called on a cell without a match blocker.
int Jams(BoardGame& game) {
  int count = 0;
  for (const auto& tiled : game.Map().TiledArray())
    count += tiled->MatchBlocker() && IsJam(tiled->MatchBlocker()->Id());
  return count;
}

struct JamTest : testing::Test {
  BoardGame game{PlainLevel(R"(  b y b y b
  y g r g y
  b r y r b
  g y g b y
  b b r b g)"),
                 1};

  // The table row is added before the corner piece turns into a jam. The count of one is asserted
  // because the tests start from it.
  void SetUp() override {
    AddBlockRow(BlockerID::jam,
                R"({"ID": 69, "BlockerType": 23, "Layer": 2, "Type": 1, "HP": 1, "PassiveMatch": 1,
                                    "Occupy": 1, "ForbidSwitch": 1, "ForbidGravity": 1})");
    game.At(0, 0).UpdateToSpecial(BlockerID::jam, {});
    ASSERT_EQ(Jams(game), 1);
  }
};

TEST_F(JamTest, SpreadsWithAMoveThatSparesIt) {
  game.Swipe(4, 2, Direction::Up);
  game.Swipe(1, 2, Direction::Down);
  // The expected number follows the moves that were spent, not the swipes: with a limit of 8 left
  // of 9, it is 1 + 9 - 8 = 2 jams. The second swipe lines up three reds in row 2.
  EXPECT_EQ(Jams(game), 1 + 9 - game.Level().CurrentLevelLimit()) << game.Picture();
  // With no move spent, the sum above would hold for the single jam of the start, so at least one
  // move must have counted.
  EXPECT_LT(game.Level().CurrentLevelLimit(), 9);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST_F(JamTest, SpreadsWithAMoveThatJoinsABooster) {
  FSM::Instance().BoostStart(
      {.crushType = FSBoostData::BoostCrushType::enHammerMallet, .CurTiled = &game.At(4, 4)});
  while (!game.At(0, 4).CanMoveBlocker || !game.At(0, 4).CanMoveBlocker->Falling) game.Step();
  EXPECT_EQ(Jams(game), 1);
  game.Swipe(1, 2, Direction::Down);
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8) << game.Picture();
  EXPECT_EQ(Jams(game), 2) << game.Picture();
}

}  // namespace
}  // namespace tests

// Which moves there are, and which of them are shown as hints.
#include <set>

#include "board/moves/PossibleMoves.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::ComposeMode;
using board::Direction;

// A set, so neither the order of the moves nor how many share a mode matters.
std::set<ComposeMode> Modes(BoardGame& game) {
  std::set<ComposeMode> modes;
  for (const board::MatchTipsData& move : board::FindPossibleMoves(game.Map())) modes.insert(move.Mode);
  return modes;
}

TEST(PossibleMovesTest, SaysWhatEachWouldYield) {
  BoardGame game(PlainLevel(". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n"));
  game.Refill("g b r g b\nb r g r r\ng b y g b\nb g b y g\ng b g b y\n");
  // The whole set is compared, so one mode too many fails as well. The line comes from the red at
  // row 0, column 2: moved down, it closes row 1 to four reds in columns 1 to 4.
  EXPECT_EQ(Modes(game), (std::set{ComposeMode::Comp_Line, ComposeMode::NormalThreeMatchTarget,
                                   ComposeMode::NormalThreeMatch}))
      << game.Picture();

  game.Refill("g b B H b\nb g S y g\ng b y g b\nb g b y g\ng b g b C\n");
  const auto modes = Modes(game);
  for (ComposeMode mode : {ComposeMode::LineAndArea, ComposeMode::SquareAndOther, ComposeMode::SingleSpecial,
                           ComposeMode::SpecialAndNormal}) {
    EXPECT_TRUE(modes.count(mode)) << int(mode);
  }
  // C stands in the corner with only plain pieces beside it, so it has no special partner. B,
  // however, has H to its right and S below it.
  EXPECT_FALSE(modes.count(ComposeMode::SameColorAndOther));
}

// A colour bomb isn't swapped with a magician.
TEST(PossibleMovesTest, OffersNothingThatIsRefused) {
  BoardGame game(PlainLevel("{131} . .\n. . .\n. . .\n"));
  // C lands just right of the {131} cell, so swapping these two would be a move to the Left.
  game.Refill(". C .\n. . .\n. . .\n");
  for (const board::MatchTipsData& move : board::FindPossibleMoves(game.Map()))
    EXPECT_FALSE(move.Mode == ComposeMode::SpecialAndNormal && move.TargetDirection == Direction::Left);
}

// Without the wall, the red at row 0, column 1 goes down and makes three in row 1. The ^ shuts
// just that way, and no other swap is left; the swipe is refused and costs none of the 9 moves.
TEST(PossibleMovesTest, AWallIsInTheWay) {
  BoardGame open(PlainLevel("g r b y\nr y r g\nb g y b\ny b g y\n"));
  EXPECT_TRUE(open.Map().IfHasPossibleSwitches());
  BoardGame walled(PlainLevel("g r b y\nr y^ r g\nb g y b\ny b g y\n"));
  walled.Refill("g r b y\nr y r g\nb g y b\ny b g y\n");
  EXPECT_FALSE(walled.Map().IfHasPossibleSwitches()) << walled.Picture();
  walled.Swipe(0, 1, Direction::Down);
  EXPECT_EQ(walled.Level().CurrentLevelLimit(), 9);
}

}  // namespace
}  // namespace tests

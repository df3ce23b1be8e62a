// A jar spills over what lies around it, as far as there is room.
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/map/TiledMap.h"
#include "board/progress/TargetsLeft.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

TEST(ChocolateJarTest, SpillsOverTheCellsAroundIt) {
  BoardGame game("target 185 9\n" + PlainLevel(R"(  {186} y b y
  y b; y b
  b y b y)"));
  Hit(game.At(0, 0));
  game.Rest();
  EXPECT_EQ(game.At(0, 0).BottomBlocker(), nullptr) << "cracked, no more";
  Hit(game.At(0, 0));
  game.Rest();
  int spilt = 0;
  for (const auto& tiled : game.Map().TiledArray())
    spilt += tiled->BottomBlocker() && IsChocolate(tiled->BottomBlocker()->Id());
  EXPECT_EQ(spilt, 3) << "not where grass lies\n" << game.Picture();
  LowerTargetsToWhatIsLeft();
  EXPECT_EQ(game.Missing(BlockerID::chocolate_id), 3);
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

// Spawners, by the example of the machines that pour cream.
#include "board/blockers/core/SpoutTargets.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/progress/TargetsLeft.h"
#include "config/level/LevelSource.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// A cell without a top blocker adds 0, and IsCream isn't asked about it. A cell adds 1 at the
// most.
int Creams(BoardGame& game) {
  int count = 0;
  for (const auto& tiled : game.Map().TiledArray())
    count += tiled->TopBlocker() && IsCream(tiled->TopBlocker()->Id());
  return count;
}
TEST(CreamMachineTest, CoversTheSquareAroundIt) {
  BoardGame game(PlainLevel(R"(  b y b y b
  y b y b y
  b y {306} y b
  y b y b{142} y
  b y b y b)"));
  // The one cream after this hit is that which the level laid at (3, 3). It lies inside the square
  // from (1, 1) to (3, 3), so the second hit brings the count to 9, not 10.
  Hit(game.At(2, 2));
  EXPECT_EQ(Creams(game), 1);
  Hit(game.At(2, 2));
  game.Rest();
  EXPECT_EQ(Creams(game), 9) << game.Picture();
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(CreamMachineTest, InACornerThereIsLessToCollect) {
  BoardGame game("target 142 9\n" + PlainLevel(R"(  {306} y b
  y b y
  b y r)"));
  for (int i = 0; i < 2; ++i) Hit(game.At(0, 0));
  game.Rest();
  EXPECT_EQ(Creams(game), 4) << game.Picture();
  // The level asks for 9, but only the 2 by 2 cells at the corner got cream, so the target has to
  // come down to 4.
  LowerTargetsToWhatIsLeft();
  EXPECT_EQ(game.Missing(BlockerID::cream_id), 4);
}

// Those with stages wait until the board has settled, and then cover the cells that the level gives them.
TEST(CreamMachineTest, StagedOnesPourOnceTheBoardHasSettled) {
  config::LevelScriptableData level = config::ParseLevel("target 142 2\n" + PlainLevel(R"(  b y b y b
  y b {140} b y
  b r y r b
  r b r b y)"));
  // A guid is row * 9 + column, so 9 + 2 is the machine at (1, 2). The CreamIdx of cells 0 and 4
  // is the place of that machine in this list.
  level.CreamMachineTileds = {9 + 2};
  for (int guid : {0, 4}) level.GetTiled(guid).CreamIdx = 0;
  BoardGame game(level, 1);
  Hit(game.At(1, 2));
  EXPECT_EQ(game.At(1, 2).MiddleBlocker()->Id(), 139);
  // The red goes up between two others in row 2, right below the machine, and that match is its
  // second hit.
  game.Swipe(3, 2, Direction::Up);
  EXPECT_EQ(Creams(game), 2) << game.Picture();
  for (int col : {0, 4}) EXPECT_TRUE(game.At(0, col).TopBlocker()) << game.Picture();
  EXPECT_EQ(game.At(1, 2).MiddleBlocker(), nullptr);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(SpoutTargetsTest, TakesWhatTheLevelKeepsForLastWhenNothingElseIsLeft) {
  config::LevelScriptableData level = config::ParseLevel(PlainLevel("  r g b"));
  level.CantAsBlockerTargetDic[int(CantAsBlockerTargetType::EasterBasket)] = {1};
  BoardGame game(level, 1);
  // Three cells can't give four targets, and then it chooses none instead of a part.
  EXPECT_EQ(SpoutTargets(CantAsBlockerTargetType::EasterBasket).Choose(4).size(), 0u);
  const std::vector<Tiled*> all = SpoutTargets(CantAsBlockerTargetType::EasterBasket).Choose(3);
  ASSERT_EQ(all.size(), 3u);
  EXPECT_EQ(all.back()->Guid(), 1);
  for (int guid : {0, 1, 2})
    EXPECT_EQ(std::count(all.begin(), all.end(), game.Map().GetTiledByGUID(guid)), 1);
}

}  // namespace
}  // namespace tests

// Obstacles of one cell: their stages, what hits them, and what is left.
#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/single/JellyBlocker.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelTiledData.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

constexpr const char* kWideBoard = R"(  b y b y b y
  y b y b y b
  b y ? y b y
  y b y b y b
  b y b y b y)";

// The rules are level text, such as a target line, and have to come before the board picture.
std::string OnWideBoard(const std::string& obstacle, const std::string& rules = "") {
  std::string picture = kWideBoard;
  picture.replace(picture.find('?'), 1, obstacle);
  return rules + PlainLevel(picture);
}
struct Kind {
  std::string cell;
  int hits;    // until it is gone
  int target;  // which it counts for, once
};
struct StagesTest : testing::TestWithParam<Kind> {};

TEST_P(StagesTest, LosesOneWithEachHitAndCountsOnce) {
  const Kind& kind = GetParam();
  // Three are wanted and the obstacle supplies one, so the count must stay at 3 until the last hit
  // and then drop to 2, while the target remains open.
  BoardGame game(OnWideBoard(kind.cell, "target " + std::to_string(kind.target) + " 3\n"));
  for (int i = 1; i <= kind.hits; ++i) {
    EXPECT_EQ(game.Missing(kind.target), 3) << "before hit " << i << "\n" << game.Picture();
    Hit(game.At(2, 2));
    game.Rest();
    EXPECT_EQ(game.Faults(), "") << "after hit " << i << "\n" << game.Picture();
  }
  EXPECT_EQ(game.Missing(kind.target), 2) << game.Picture();
  const Tiled& tiled = game.At(2, 2);
  EXPECT_TRUE(tiled.BlockerList.empty() && tiled.CanMoveBlocker && tiled.CanMoveBlocker->IsBaseBlocker())
      << game.Picture();
}
// A kind with stages counts under the one id named here, whatever stage it starts from: the cell 5
// takes five hits and counts once for cookies_a_id. The names use the index because cells such as
// {277} contain characters that gtest doesn't allow in test names.
INSTANTIATE_TEST_SUITE_P(
    Kinds, StagesTest,
    testing::Values(Kind{"5", 5, BlockerID::cookies_a_id}, Kind{"1", 1, BlockerID::cookies_a_id},
                    Kind{"{277}", 3, BlockerID::color_box_red_a_id}, Kind{"{142}", 1, BlockerID::cream_id},
                    Kind{"{181}", 3, BlockerID::walnut_a_id}, Kind{"Or", 2, BlockerID::jelly_02}),
    [](const auto& info) { return "Kind" + std::to_string(info.index); });

// A floor is hit through the piece that lies on it.
TEST(FloorTest, IsHitWithThePieceAboveIt) {
  for (const auto& [floor, hits] : std::map<std::string, int>{{":", 3}, {"{222}", 2}, {"{317}", 1}}) {
    BoardGame game(OnWideBoard("r" + floor));
    for (int i = 0; i < hits; ++i) {
      // Fetched anew each round, since a hit turns the floor into its next stage and the id that
      // DestroyBlocker asks for changes with it.
      Blocker* bottom = game.At(2, 2).BottomBlocker();
      ASSERT_NE(bottom, nullptr) << floor;
      bottom->DecrHP();
      game.At(2, 2).DestroyBlocker(bottom->Id(), false, false);
      game.Rest();
    }
    EXPECT_EQ(game.At(2, 2).BottomBlocker(), nullptr) << floor;
    EXPECT_EQ(game.Faults(), "");
  }
}

TEST(ObstacleTest, IsHitByAnyMatchBesideIt) {
  BoardGame game(OnWideBoard("3"));
  CrushBeside(game.At(2, 2), BlockerID::basegreenid);
  EXPECT_EQ(game.At(2, 2).MiddleBlocker()->Id(), BlockerID::cookies_b_id);
}

TEST(ObstacleTest, OnlyTheLastLayerOfGrassGrows) {
  BoardGame game(OnWideBoard(";"));
  auto* grass = dynamic_cast<MultiLayerBlocker*>(game.At(2, 2).BottomBlocker());
  ASSERT_NE(grass, nullptr);
  // Thicker grass refuses: asked to become bottom_c_id, it keeps bottom_b_id.
  grass->UpgradeBlock(BlockerID::bottom_c_id);
  EXPECT_EQ(grass->Id(), BlockerID::bottom_b_id);
}

TEST(ColorBoxTest, OnlyMatchesOfItsColourCountBesideIt) {
  BoardGame game(OnWideBoard("{277}"));
  Tiled& box = game.At(2, 2);
  CrushBeside(box, BlockerID::baseblueid);
  // Blue leaves the box at stage c; the three reds take it to b, to a and away.
  EXPECT_EQ(box.MiddleBlocker()->Id(), BlockerID::color_box_red_c_id);
  CrushBeside(box, BlockerID::baseredid);
  EXPECT_EQ(box.MiddleBlocker()->Id(), BlockerID::color_box_red_b_id);
  CrushBeside(box, BlockerID::baseredid);
  CrushBeside(box, BlockerID::baseredid);
  EXPECT_EQ(box.MiddleBlocker(), nullptr);
}

TEST(JellyTest, MatchesByItsPieceAndSetsItFree) {
  BoardGame game(OnWideBoard("Or"));
  Tiled& tiled = game.At(2, 2);
  EXPECT_EQ(tiled.CanMoveBlocker->Color(), BlockerID::baseredid);
  EXPECT_FALSE(tiled.CanSwitch());
  EXPECT_FALSE(tiled.IsLocked()) << "it falls";
  // Taken before the hits, so the record describes the fresh jelly with its red piece. Build below
  // must give back jelly_02 although the cell has been reduced to a plain piece by then.
  const config::LevelBlockData record = tiled.CanMoveBlocker->GetRecordBlockerData();
  Hit(tiled);
  EXPECT_EQ(tiled.CanMoveBlocker->Id(), BlockerID::jelly_01);
  Hit(tiled);
  EXPECT_EQ(tiled.CanMoveBlocker->Id(), BlockerID::baseredid);

  // As it comes back when the game is started again.
  Blocker* restored = BlockerManager::Instance().Build(record.id, &tiled, -1, BornEffect::none, &record);
  EXPECT_EQ(restored->Color(), BlockerID::baseredid);
  EXPECT_EQ(restored->Id(), BlockerID::jelly_02);
  // Build hasn't laid it into the cell, so nothing on the board will remove it; the test has to.
  restored->OnDestroyObj(true);
}

TEST(BorderTest, FallsWhenBothItsSidesAreHit) {
  BoardGame game(OnWideBoard("r{203}"));
  Tiled &tiled = game.At(2, 2), &left = game.At(2, 1);
  Blocker* border = tiled.GetEliminableBorder(BlockerID::left_candy);
  ASSERT_NE(border, nullptr);
  EXPECT_FALSE(left.SwitchDirectionHaveBorderBlocker(Direction::Right));
  BlockerManager& blockers = BlockerManager::Instance();
  // Begins with an empty list of hit cells. A border falls only when the cells on both its sides
  // are in that list: with (2,2) alone it survives, and once (2,1) has been added too, the same
  // DestroyBlocker call removes it. AddDestroyBorders runs after each addition and before
  // DestroyBlocker.
  blockers.ClearValidDestroyTileds();
  blockers.AddValidDestroyBlockers(&tiled);
  blockers.AddDestroyBorders();
  tiled.DestroyBlocker(border->Id(), false, false);
  EXPECT_NE(tiled.GetEliminableBorder(BlockerID::left_candy), nullptr) << "only one side was hit";
  blockers.AddValidDestroyBlockers(&left);
  blockers.AddDestroyBorders();
  tiled.DestroyBlocker(border->Id(), false, false);
  EXPECT_EQ(tiled.GetEliminableBorder(BlockerID::left_candy), nullptr);
  game.Rest();
  EXPECT_EQ(game.Faults(), "");
}

TEST(BorderTest, ASquarePieceBreaksAllThatAreAroundIt) {
  BoardGame game(OnWideBoard("S{203}{204}"));
  // The left border of (2,3) is also the right side of the square piece's cell, so one that
  // belongs to a neighbour has to break as well. The search for "{20" covers both ids, 203 and
  // 204.
  game.At(2, 3).AddBlocker(BlockerManager::Instance().Build(BlockerID::left_candy, &game.At(2, 3)));
  game.Tap(2, 2);
  EXPECT_EQ(game.Picture().find("{20"), std::string::npos) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// Those of the pieces that become bombs, too.
TEST(BorderTest, ALollipopWithABombBreaksThoseBetweenItsBlasts) {
  // Four colours in turn, so that whichever of them is turned into bombs, one round has the
  // bordered piece among them.
  for (const char* cell : {"r{203}", "g{203}", "b{203}", "y{203}"}) {
    BoardGame game(OnWideBoard(cell));
    game.At(0, 0).UpdateToSpecial(BlockerID::multicolor, {.needFalling = false});
    game.At(0, 1).UpdateToSpecial(BlockerID::package, {.needFalling = false});
    game.Rest();
    game.Swipe(0, 0, Direction::Right);
    EXPECT_EQ(game.Picture().find("{203}"), std::string::npos) << cell << "\n" << game.Picture();
    EXPECT_EQ(game.Faults(), "") << cell;
  }
}

// Something heavy passes: what stands there goes with all its stages and its floor, and special pieces go
// off.
TEST(WholeCellTest, IsCleared) {
  for (const char* cell : {"r", "3", "r;"}) {
    SCOPED_TRACE(cell);
    BoardGame game(OnWideBoard(cell));
    // A new piece may look just like the old one, so the guid has to tell that something else lies
    // there.
    const int guid = game.At(2, 2).MatchBlocker()->Guid();
    game.At(2, 2).DestroyAllBlockers(EffectType::RollingCrush, false);
    game.Rest();
    const Blocker* first = game.At(2, 2).MatchBlocker();
    EXPECT_TRUE(first && first->Guid() != guid) << game.Picture();
    EXPECT_EQ(game.At(2, 2).BottomBlocker(), nullptr);
    EXPECT_EQ(game.Faults(), "");
  }
  // Clearing the cell of H has to set it off: the piece at (2,0) is replaced although only (2,2)
  // was cleared directly.
  BoardGame game(OnWideBoard("H"));
  const int guid = game.At(2, 0).CanMoveBlocker->Guid();
  game.At(2, 2).DestroyAllBlockers(EffectType::RollingCrush, false);
  game.Rest();
  EXPECT_NE(game.At(2, 0).CanMoveBlocker->Guid(), guid) << "its row is cleared";
}

}  // namespace
}  // namespace tests

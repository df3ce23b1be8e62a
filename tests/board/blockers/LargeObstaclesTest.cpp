// Obstacles over several cells: one is hit through any of its parts, and its cells are free once it is gone.
#include "board/blockers/multi/RomanColumnBlocker.h"
#include "board/blockers/multi/TntMonsterBlocker.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelSource.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

constexpr const char* kSafe = R"(  b y b y b y
  y b y b y b
  b y {214} _ b y
  y b _ _ y b
  b y b y b y
  y b y b y b)";

TEST(SafeTest, IsOneObstacleInFourCells) {
  BoardGame game("target 210 1\n" + PlainLevel(kSafe));
  for (auto [row, col] : {std::pair(2, 2), {2, 3}, {3, 2}, {3, 3}}) {
    EXPECT_TRUE(game.At(row, col).Occupy()) << row << ", " << col;
    EXPECT_EQ(&game.At(row, col).MatchBlocker()->Entity(), &game.At(2, 2).MatchBlocker()->Entity());
  }
  // One match beside two of its parts is one hit, the next one another.
  Blocker& safe = game.At(2, 2).MatchBlocker()->Entity();
  Blocker& piece = *game.At(1, 2).CanMoveBlocker;
  piece.MatchGuid = 1000001;
  game.At(2, 2).TriggerAroundDestroyBlocker(&piece, EffectType::BaseCrush);
  game.At(2, 3).TriggerAroundDestroyBlocker(&piece, EffectType::BaseCrush);
  EXPECT_EQ(safe.Id(), BlockerID::safe_d_id);
  piece.MatchGuid = 1000002;
  game.At(2, 3).TriggerAroundDestroyBlocker(&piece, EffectType::BaseCrush);
  EXPECT_EQ(safe.Id(), BlockerID::safe_c_id);
  for (int i = 0; i < 3; ++i) Hit(game.At(3, 3));
  EXPECT_TRUE(game.Map().IsAllCollected() || game.Missing(BlockerID::safe_a_id) == 0);
  game.Rest();
  EXPECT_EQ(game.Picture().find("{"), std::string::npos) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(SafeTest, CanBeLeftAtAnyMoment) {
  for (int hits = 0; hits <= 5; ++hits) {
    BoardGame game(PlainLevel(kSafe));
    for (int i = 0; i < hits; ++i) Hit(game.At(2, 2));
    game.Step(hits);
    game.Level().AgainGame();
    game.Rest();
    EXPECT_EQ(game.At(2, 2).MatchBlocker()->Id(), BlockerID::safe_e_id);
    EXPECT_EQ(game.Faults(), "");
  }
}

// It stands in two cells, falls as one, and stands in two again.
TEST(SuitBoxTest, FallsAsOne) {
  BoardGame game(PlainLevel(R"(  b y b y b
  y b _ b y
  b y {386} y b
  y b 1 b y
  b y b y b
  y b y b y)"));
  ASSERT_TRUE(game.At(2, 2).CanMoveBlocker && game.At(1, 2).CanMoveBlocker == game.At(2, 2).CanMoveBlocker)
      << game.Picture();
  Blocker* box = game.At(2, 2).CanMoveBlocker;
  Hit(game.At(3, 2));
  game.Rest();
  EXPECT_EQ(game.At(3, 2).CanMoveBlocker, box) << game.Picture();
  EXPECT_EQ(game.At(2, 2).CanMoveBlocker, box);
  EXPECT_TRUE(game.At(1, 2).CanMoveBlocker && game.At(1, 2).CanMoveBlocker->IsBaseBlocker())
      << game.Picture();
  EXPECT_EQ(game.Faults(), "");

  for (int i = 0; i < 3; ++i) Hit(game.At(i % 2 + 2, 2));
  game.Rest();
  EXPECT_EQ(game.Picture().find("{"), std::string::npos) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(SuitBoxTest, CanBeLeftWhileItFalls) {
  BoardGame game(PlainLevel(R"(  b y b
  y _ b
  b {386} y
  y 1 b
  b y b
  y b y)"));
  Hit(game.At(3, 1));
  game.Step(14);
  EXPECT_TRUE(game.At(3, 1).CanMoveBlocker && game.At(3, 1).CanMoveBlocker->Falling) << game.Picture();
  game.Level().AgainGame();
  game.Rest();
  EXPECT_EQ(game.At(2, 1).CanMoveBlocker->Id(), BlockerID::movable_suitbox_id);
  EXPECT_EQ(game.Faults(), "");
}

TEST(RomanColumnTest, FreesOneCellAfterTheOther) {
  // Nothing lies beside it that could match.
  config::LevelScriptableData level = config::ParseLevel(PlainLevel(R"(  {216} _ _ _ - -
  - - - - - -
  b y b y b y
  y b g b r b
  g y b y b y)"));
  level.RomanColumnList.push_back({.TotalCount = 4, .Direction = int(Direction::Right), .Index = 0});
  BoardGame game(level, 1);
  auto length = [&] {
    int cells = 0;
    for (int col = 0; col < 4; ++col) cells += game.At(0, col).MiddleBlocker() != nullptr;
    return cells;
  };
  EXPECT_EQ(length(), 4);
  Hit(game.At(0, 1));
  game.Rest();
  EXPECT_EQ(length(), 3) << game.Picture();
  // Two hits in one move: one cell after the other, and with the last useful one all of it.
  Hit(game.At(0, 0));
  Hit(game.At(0, 0));
  game.Step(30);
  EXPECT_EQ(length(), 2);
  game.Rest();
  EXPECT_EQ(length(), 0) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

// What obstacles set off: which cells it reaches, and that the board comes to rest.
#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/effects/EffectController.h"
#include "board/effects/obstacles/IRollingBall.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelSource.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;
using T = EffectType;

// Runs one effect from its start to the end of all that follows. The controller's callback tells
// when the effect is over, for which it has 1000 steps. Only then is the board brought to rest and
// searched for faults, since pieces may still fall after the effect has ended.
void Fire(BoardGame& game, T type, Tiled& orign, EffectArgs args = {}) {
  EffectData data;
  bool isOver = false;
  EffectController& controller = EffectControllerFactory::PopController([&] { isOver = true; });
  controller.CreateEffect(type, &orign, data, std::move(args));
  controller.Execute();
  for (int i = 0; i < 1000 && !isOver; ++i) game.Step();
  EXPECT_TRUE(isOver);
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// The row and column are where the effect starts, which needn't be a cell that it hits.
struct Case {
  const char* name;
  T type;
  int row, col;
  EffectArgs args;
  const char* expected;  // of the first five rows
};
struct FiredEffectsTest : testing::TestWithParam<Case> {};

// Cookies of two layers: those that were hit have one.
TEST_P(FiredEffectsTest, HitsItsCells) {
  const Case& c = GetParam();
  BoardGame game(PlainLevel(R"(  2 2 2 2 2 2 2
  2 2 2 2 2 2 2
  2 2 2 2 2 2 2
  2 2 2 2 2 2 2
  2 2 2 2 2 2 2
  r g r g r g r
  g g b r b g g)"));
  Fire(game, c.type, game.At(c.row, c.col), c.args);
  // A row of seven one-digit cells takes 14 characters with its spaces and line break, so 70 are
  // the five rows of cookies. The two rows of pieces below may change and aren't compared.
  EXPECT_EQ(game.Picture().substr(0, 70), c.expected);
}

// Each cookie has lost exactly one layer, so a cell that was hit twice fails as well as one that
// was missed.
constexpr const char* kAll = "1 1 1 1 1 1 1\n1 1 1 1 1 1 1\n1 1 1 1 1 1 1\n1 1 1 1 1 1 1\n1 1 1 1 1 1 1\n";
// The shapes show how the start counts. The energy ball hits the 3 by 3 around it, the jack a 2 by
// 2 that has it as the upper left cell and is cut off at the edge. The magician spares his own
// cell and hits three cells in the next line and five in the one after, while the vacuum takes its
// own cell and all up to the edge.
const Case kCases[] = {
    {"EnergyBall",
     T::EnergyBallDestroyBomb,
     1,
     1,
     {},
     "1 1 1 2 2 2 2\n1 1 1 2 2 2 2\n1 1 1 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n"},
    {"Hammer",
     T::HammerMallet,
     0,
     3,
     {},
     "2 2 2 1 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n"},
    {"Jack",
     T::JackCrush,
     0,
     0,
     {},
     "1 1 2 2 2 2 2\n1 1 2 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n"},
    {"JackAtTheEdge",
     T::JackCrush,
     3,
     6,
     {},
     "2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 1\n2 2 2 2 2 2 1\n"},
    {"MagicianUp",
     T::Magician,
     3,
     3,
     {.id = BlockerID::magician_b_id},
     "2 2 2 2 2 2 2\n2 1 1 1 1 1 2\n2 2 1 1 1 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n"},
    {"MagicianRight",
     T::Magician,
     2,
     4,
     {.id = BlockerID::magician_c_id},
     "2 2 2 2 2 2 1\n2 2 2 2 2 1 1\n2 2 2 2 2 1 1\n2 2 2 2 2 1 1\n2 2 2 2 2 2 1\n"},
    {"MagicianLeft",
     T::Magician,
     2,
     2,
     {.id = BlockerID::magician_e_id},
     "1 2 2 2 2 2 2\n1 1 2 2 2 2 2\n1 1 2 2 2 2 2\n1 1 2 2 2 2 2\n1 2 2 2 2 2 2\n"},
    {"VacuumLeft",
     T::VacuumCrush,
     2,
     3,
     {.direction = Direction::Left},
     "2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n1 1 1 1 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n"},
    {"VacuumUp",
     T::VacuumCrush,
     2,
     3,
     {.direction = Direction::Up},
     "2 2 2 1 2 2 2\n2 2 2 1 2 2 2\n2 2 2 1 2 2 2\n2 2 2 2 2 2 2\n2 2 2 2 2 2 2\n"},
    {"GummyBear", T::GummyBear, 2, 3, {}, kAll},
    {"Flamethrower", T::FlamethrowerExplore, 2, 3, {}, kAll},
};
// The names become part of the test names, so they must differ from each other and have only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, FiredEffectsTest, testing::ValuesIn(kCases),
                         [](const auto& info) { return info.param.name; });

// What the bee or the shell lands on goes off, as any other piece that they hit.
TEST(SmallBlastTest, SetsOffTheRocketWhereItLands) {
  // The rocket clears its row, so the cookies there lose a layer each. Characters 4 to 7 are cut
  // out of the row: column 2, where the rocket was, and column 3, which both the blast and the
  // rocket hit.
  for (T type : {T::JackCrush, T::MortarCrush}) {
    SCOPED_TRACE(int(type));
    BoardGame game(PlainLevel(R"(  2 2 2 2 2 2 2
  2 2 H 2 2 2 2
  2 2 2 2 2 2 2
  g g b r b g g)"));
    Fire(game, type, game.At(1, 2), {.tileds = {&game.At(1, 2)}});
    const std::string row = game.Picture().substr(14, 14);
    EXPECT_EQ(row.substr(0, 4) + row.substr(8), "1 1 1 1 1\n") << "what the bee hits beside it is hit twice";
  }
}

// The start is the lower left cell of a board of 10 by 9, so the farthest corner is (0, 8). One
// cookie left with two layers anywhere fails the test.
TEST(WholeBoardBlastTest, ReachesTheFarCorner) {
  std::string board;
  for (int row = 0; row < 10; ++row) board += "  2 2 2 2 2 2 2 2 2\n";
  for (T type : {T::GummyBear, T::TntMonster, T::FlamethrowerExplore}) {
    SCOPED_TRACE(int(type));
    BoardGame game(PlainLevel(board));
    Fire(game, type, game.At(9, 0));
    EXPECT_EQ(game.Picture().find('2'), std::string::npos) << game.Picture();
    EXPECT_EQ(game.Faults(), "");
  }
}

// Nothing falls there that would keep the move going.
TEST(SodaTest, TheBoardWaitsForItsShot) {
  // The shot goes along row 1 and leaves its six cookies with one layer. If Rest returned before
  // the shot had landed, fewer would be counted.
  BoardGame game(PlainLevel("  2 2 2 2 2 2 2\n  {45} 2 2 2 2 2 2\n  y b y b y b y"));
  Hit(game.At(1, 0));
  game.Rest();
  EXPECT_EQ(game.Count(BlockerID::cookies_a_id), 6) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// The start at (2, 1) isn't among the chosen cells. In the top row only the two ends may lose a
// layer, not the cookies between them.
TEST(JellyfishTest, HitsWhatItHasChosen) {
  BoardGame game(PlainLevel("  2 2 2 2\n  b y r g\n  2 2 2 2\n  y b b y"));
  Fire(game, T::JellyfishCrush, game.At(2, 1), {.tileds = {&game.At(0, 0), &game.At(0, 3), &game.At(2, 2)}});
  EXPECT_EQ(game.Picture().substr(0, 8), "1 2 2 1\n");
  EXPECT_EQ(game.At(2, 2).MiddleBlocker()->Id(), BlockerID::cookies_a_id);
}

TEST(JellyfishTest, BreaksTheFloorOfAPieceThatIsGoing) {
  BoardGame game(PlainLevel("  b y{16} b g\n  g r y r\n  y 2 r g"));
  Blocker& piece = *game.At(0, 1).CanMoveBlocker;
  piece.DecrHP();  // another effect has hit it, and takes it away in the midst of this one
  // The timer is set before the effect is fired and runs out while Fire steps the board, so the
  // piece vanishes between the choice of the cell and the end of the effect. The floor must lose
  // its layer all the same.
  After(0.2f, [&] { piece.Destroy(&game.At(0, 1)); });
  Fire(game, T::JellyfishCrush, game.At(2, 1), {.tileds = {&game.At(0, 1)}});
  EXPECT_EQ(game.At(0, 1).BottomBlocker()->Id(), BlockerID::bottom_a_id);
}

// It eats what it needs, and then blows up the board.
TEST(TntMonsterTest, EatsPiecesOfItsColour) {
  config::LevelScriptableData level = config::ParseLevel("target 152 1\n" + PlainLevel(R"(  {152} _ 3 b
  _ _ 3 y
  y b b y
  b y y b)"));
  // Sets how many pieces the monster needs, here three.
  level.SplitList.push_back({.BlockId = 152, .SplitNum = 3});
  BoardGame game(level, 1);
  // Turns the piece at (3, 3) into the wanted colour and reports it as collected. This feeds the
  // monster without a match, so no other cell is touched.
  auto crush = [&](int id) {
    Blocker* piece =
        game.At(3, 3).UpdateToSpecial(id, {.playRebound = false, .needTarget = false, .needFalling = false});
    game.Map().CheckCollect(*piece, {});
  };
  // Blue must not count. With the two reds after it three pieces have been collected, but only two
  // that the monster eats, so it and the cookie beside it have to be unchanged.
  crush(BlockerID::baseblueid);
  for (int i = 0; i < 2; ++i) crush(BlockerID::baseredid);
  game.Rest();
  EXPECT_TRUE(game.At(0, 0).MiddleBlocker()) << "it needs three";
  EXPECT_EQ(game.At(0, 2).MiddleBlocker()->Id(), BlockerID::cookies_c_id);
  crush(BlockerID::baseredid);
  game.Rest();
  EXPECT_EQ(game.Picture().find("{152}"), std::string::npos) << game.Picture();
  // The cookie may have lost a layer or made way for something else, and the cell may be empty,
  // which is why null is read as 0.
  EXPECT_NE(game.At(0, 2).MiddleBlocker() ? game.At(0, 2).MiddleBlocker()->Id() : 0, BlockerID::cookies_c_id);
  // The count has to be back at 0, or the level would still take a trigger to be under way.
  EXPECT_EQ(game.Level().SameColorTriggeringCount, 0);
  EXPECT_EQ(game.Faults(), "");
}

// A ball as the rolling effect sees it.
class Ball final : public MultiLayerBlocker, public IRollingBall {
 public:
  // The block manager builds the ball from its id alone, so the test can't hand over anything
  // else. That is why the number of rolls and the cell where it ended are static.
  explicit Ball(int id) : MultiLayerBlocker(id) {}
  bool IsRolling() const override { return rolls > 0; }
  void DecrRollingTimes() override { --rolls; }
  void SetDir(Direction) override {}
  void OnRollEnd(Tiled& tiled) override { end = &tiled; }
  static inline int rolls = 0;
  static inline Tiled* end = nullptr;
};

// With 2 rolls the ball gets from column 0 to column 2. With 9 it has more than the path is long,
// and stops at column 4, where the path ends.
TEST(RollingBallTest, RestsWhereItsRollsOrItsPathEnd) {
  for (auto [rolls, expected] : {std::pair(2, 2), {9, 4}}) {
    config::LevelScriptableData level =
        config::ParseLevel(PlainLevel("  b y b y b y\n  y b y b y b\n  b y b y b y"));
    // Each cell of the path names the guid of the next: from column 0, 9 + 0 + 1 = 10 is the cell
    // at (1, 1). The last has -1, as nothing follows it.
    for (int col = 0; col < 5; ++col)
      level.GetTiled(1, col).iceCreamPathData = {1, col < 4 ? 9 + col + 1 : -1};
    BoardGame game(level, 1);
    // The row has to be in the table before Build is asked for a path blocker below.
    AddBlockRow(BlockerID::ice_cream_path,
                R"({"ID": 84, "BlockerType": 12, "Layer": 1, "Type": 1, "HP": 1})");
    BlockerManager& blockers = BlockerManager::Instance();
    for (int col = 0; col < 5; ++col)
      game.At(1, col).AddBlocker(blockers.Build(BlockerID::ice_cream_path, &game.At(1, col)));
    // The piece has to leave the cell first, because the ball takes its place.
    game.At(1, 0).CanMoveBlocker->ImediateDestroyWithoutOther(false);
    Ball::rolls = rolls;
    Ball& ball = blockers.CreatePart<Ball>(BlockerID::cookies_a_id);
    game.At(1, 0).AddBlocker(&ball);
    Fire(game, T::RollingCrush, game.At(1, 0));
    ASSERT_NE(Ball::end, nullptr);
    EXPECT_EQ(Ball::end->Col(), expected);
    EXPECT_EQ(game.At(1, 0).BottomBlocker(), nullptr) << "it eats its path";
    // It must be the very ball that was put in at column 0, moved along and not built anew.
    EXPECT_EQ(game.At(1, expected).MiddleBlocker(), &ball);
  }
}

}  // namespace
}  // namespace tests

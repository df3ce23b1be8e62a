// Water that spreads, what keeps it out, and the ducks that wait for it.
#include "board/blockers/core/water/DuckWaterSpreadManager.h"
#include "config/GameTable.h"
#include "level/RecordLevelData.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// A pond behind a bank of sand, and the land that lies before it. Nothing falls or matches by itself.
constexpr char kPond[] = R"(  y~ g= b  r  b  y  g
  -  b  y  b  y  b  y
  y  b  r  b  y  b  y)";

// The cell must have a bottom blocker, as nothing here checks for null. The defaults are the cell
// beside the water at (0, 0), where most of the levels below have their bank.
void DigSand(BoardGame& game, int row = 0, int col = 1) {
  Tiled& tiled = game.At(row, col);
  tiled.BottomBlocker()->DecrHP();
  tiled.DestroyBlocker(tiled.BottomBlocker()->Id(), false, false);
}

// Looks at the bottom layer only. A cell with no floor counts as dry.
bool IsFlooded(BoardGame& game, int row, int col) {
  const Blocker* floor = game.At(row, col).BottomBlocker();
  return floor && IsDuckWater(floor->Id());
}

// Asks before each step, so water that is at rest already costs no step. False means that it was
// still busy when the 600 steps were used up.
bool WaterRests(BoardGame& game) {
  for (int steps = 0; steps < 600; ++steps, game.Step()) {
    if (!DuckWaterSpreadManager::Instance().IsBusy()) return true;
  }
  return false;
}

int CountWater(BoardGame& game) {
  int count = 0;
  for (const auto& tiled : game.Map().TiledArray())
    count += tiled->BottomBlocker() && IsDuckWater(tiled->BottomBlocker()->Id());
  return count;
}

// Water goes over the four sides of a cell. From the bank at (0, 1) the rings have 2, 3, 4, 3, 3,
// 2 and 1 cells, which leads from 2 to all 20 cells of the pond, the last being (2, 6).
TEST(WaterTest, FloodsOneRingAfterTheOther) {
  BoardGame game(PlainLevel(kPond));
  DigSand(game);
  std::vector<int> rings;
  bool isIdle = false;
  DuckWaterSpreadManager::Instance().WaitForIdle([&] { isIdle = true; });
  for (int steps = 0; steps < 600 && !isIdle; ++steps, game.Step()) {
    // Many steps pass between two rings, so a count is noted only when it differs from the last
    // one.
    if (const int count = CountWater(game); rings.empty() || rings.back() != count) rings.push_back(count);
  }
  EXPECT_EQ(rings, (std::vector{1, 2, 4, 7, 11, 14, 17, 19, 20}));
  EXPECT_TRUE(isIdle);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

// The row below the water has no cells, so there is no way round the cell under test. If that
// stays dry, the one behind it at (0, 3) must stay dry too.
TEST(WaterTest, IsKeptOutByWhatStandsInTheWay) {
  const struct {
    const char* cell;
    bool isFlooded;
  } cases[] = {{"r", true},   {"H", true},   {"ro", true}, {"1", false},    {"r,", false},
               {"r%", false}, {"r#", false}, {"d", true},  {"{225}", false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.cell);
    BoardGame game("target red 99\nmoves 9\ncolors red green blue yellow\nboard\n  y~ g= " +
                   std::string(c.cell) + " b\n  -  -  -  -\n  y  g  r  b\n");
    DigSand(game);
    EXPECT_TRUE(WaterRests(game));
    EXPECT_TRUE(IsFlooded(game, 0, 1));
    EXPECT_EQ(IsFlooded(game, 0, 2), c.isFlooded) << game.Picture();
    EXPECT_EQ(IsFlooded(game, 0, 3), c.isFlooded) << game.Picture();
  }
}

// On whatever layer its row puts it, water doesn't flood a cell twice.
TEST(WaterTest, ComesToRestWithAWrongRow) {
  LoadBoardTables();
  std::string rows = ReadContent("tables/BlockTable.json");
  const std::string row = "\"BlockerType\":136,\"Layer\":";
  const size_t at = rows.find(row);
  ASSERT_NE(at, std::string::npos);
  // Writes over the one digit that follows "Layer": in the row, so the new layer must have one
  // digit as well.
  rows[at + row.size()] = char('0' + int(BlockLayer::BelowBottom));
  BoardGame game(PlainLevel(kPond));
  const config::TableConfig& table = *config::GameTable::FindTable("BlockTable");
  table.load(table.table, config::EncodeContent("tables/BlockTable.json", rows).bytes);
  DigSand(game);
  EXPECT_TRUE(WaterRests(game));
  // This is the cell farthest from the bank. A second flood would leave one more entry in its
  // list.
  EXPECT_EQ(game.At(2, 6).BlockerList.size(), 1u);
}

TEST(WaterTest, StaysWhereBeltsMoveAndTakesWhatTheyFree) {
  BoardGame game(PlainLevel(R"(  y~ g= b  r  b
  g  g  r  g  y

belts
  >  >  >  .  .
  .  .  .  .  .)"));
  // Swaps the red with the green to its right, which makes three greens in the lower row. That is
  // a valid move, and it matches nothing on the belt itself.
  game.Swipe(1, 2, Direction::Right);
  EXPECT_TRUE(IsFlooded(game, 0, 0));
  EXPECT_TRUE(IsFlooded(game, 0, 1)) << game.Picture();
  EXPECT_FALSE(IsFlooded(game, 0, 2)) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// The game ends while a move waits for the water: the next start has the board from before it, and the same
// move comes out the same.
TEST(WaterTest, SpreadsAnewWhenTheGameWasCutOff) {
  BoardGame game("target duck 2\n" + PlainLevel(R"(  d  b  d  b  y
  y  g  r= g  y
  b  r= g  r= b
  y~ b~ y~ b~ y~)"));
  const std::string before = game.Picture();
  const level::RecordLevelData record = game.Level().Record();
  // An ASSERT in here leaves only the lambda, not the test. The picture is compared after the
  // board has come to rest, so a start that sets off anything by itself fails too.
  auto start = [&] {
    ASSERT_TRUE(game.Level().PrepareGame(record));
    game.Level().PlayGame();
    game.Rest();
    EXPECT_EQ(game.Picture(), before);
  };
  // One swap makes two matches, greens in row 1 and reds in row 2. Between them they lie on all
  // three cells with sand, so the water gets through in this one move.
  game.Swipe(1, 2, Direction::Down);
  const std::string after = game.Picture();

  start();
  // Begins the same move but steps the board by hand, so that it can be left halfway. Five cells
  // are water from the start, and 8 means that at least three more are flooded.
  game.Level().OnBeginDrag(game.At(1, 2).Row(), game.At(1, 2).Col(), Direction::Down);
  for (int steps = 0; steps < 600 && CountWater(game) < 8; ++steps) game.Step();
  // If the water were done by now, the restart below wouldn't cut anything off and the test would
  // prove nothing.
  ASSERT_TRUE(DuckWaterSpreadManager::Instance().IsBusy());
  start();
  game.Swipe(1, 2, Direction::Down);
  EXPECT_EQ(game.Picture(), after);
}

// ---------------------------------------------------------------- ducks

struct CountedDucks final : DuckProgress {
  // Keeps a reference, so the string has to outlive this object, which the level owns.
  explicit CountedDucks(std::string& told) : told(told) {}
  void OnDuckCollectionStarted() override { told += "started "; }
  void OnDuckCollected() override { told += "counted "; }
  void OnDuckCollectionCompleted() override { told += "gone "; }
  std::string& told;
};

struct DuckTest : testing::Test {
  // The level manager outlives the test, while the ducks it holds write to a string of this
  // fixture. They have to go before that string does.
  void TearDown() override { level::LevelManager::Instance().SetDucks(nullptr); }
  std::string told;
};

TEST_F(DuckTest, SwimsAwayWhenTheWaterIsThereAndNotBefore) {
  for (const bool isTarget : {true, false}) {
    for (const bool isShown : {true, false}) {
      SCOPED_TRACE(testing::Message() << "target " << isTarget << ", shown " << isShown);
      told.clear();
      BoardGame game((isTarget ? "target duck 2\n" : "") + PlainLevel("  y~ g= d b y\n  b  y  b y b\n"), 1,
                     {.isShown = isShown});
      game.Level().SetDucks(std::make_unique<CountedDucks>(told));
      if (isShown) game.Map().OnGetTargetPos(*game.Level().TargetDataList, {});  // the duck flies there
      // Neither a hit nor the destruction of all blockers in the cell may take the duck while the
      // sand keeps the water out.
      Hit(game.At(0, 2));
      game.At(0, 2).DestroyAllBlockers(EffectType::AreaCrush, false);
      game.Step(100);
      ASSERT_TRUE(game.At(0, 2).MiddleBlocker());
      EXPECT_EQ(told, "");
      DigSand(game);
      EXPECT_TRUE(WaterRests(game));
      // Only a duck that is a target and has a place to fly to is still on its way when the water
      // rests. In the other three cases it is gone by then.
      EXPECT_EQ(told.ends_with("gone "), !(isShown && isTarget)) << told;
      game.Step(200);
      // A duck that isn't a target goes away as well, but is never counted.
      EXPECT_EQ(told, isTarget ? "started counted gone " : "started gone ");
      EXPECT_FALSE(game.At(0, 2).MiddleBlocker());
      EXPECT_TRUE(game.At(0, 2).CanMoveBlocker) << "nothing fell into its place";
      EXPECT_EQ(game.Map().GetTargetDataStr(), isTarget ? "393:1/2 8:99/99 " : "8:99/99 ");
    }
  }
}

// Before the next board comes all obstacles go, round by round, but nothing that belongs to the ducks.
TEST(FullBoardDamageTest, ClearsTheBoardAndLeavesTheDucks) {
  // The basket's data belongs to guid 30, which is 3 * 9 + 3, the cell of {159}.
  BoardGame game(R"(data PicnicBasketBlockDataList {"TiledGuid": 30, "Row": 2, "Col": 2, "Num": 2}
)" + PlainLevel(R"(  d  -  r  3  {179} y
  -  y# g  r, g     b
  y  b  y= b  y     g
  b  y  b  {159} y  b
  y  b  y  b  y     r)"));
  ASSERT_TRUE(game.Map().HasPreScrollCleanupTargets());
  // Each round has to come to rest before the next. The loop ends when a round finds nothing to
  // do, and the limit of 20 keeps a board that never gets empty from hanging the test.
  for (int rounds = 0; rounds < 20 && game.Map().TryApplyFullBoardDamage(); ++rounds) game.Rest();
  EXPECT_FALSE(game.Map().HasPreScrollCleanupTargets()) << game.Picture();
  EXPECT_TRUE(game.At(0, 0).MiddleBlocker());
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

}  // namespace
}  // namespace tests

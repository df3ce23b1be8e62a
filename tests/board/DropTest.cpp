// What comes in from above.
#include "board/falling/DropColors.h"
#include "config/level/LevelSource.h"
#include "config/level/TargetData.h"
#include "level/LevelLoader.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using config::LevelDropData;
using config::LevelScriptableData;

constexpr int kDrop = 19;  // any piece that isn't a colour

struct Rule {
  const char* name;
  LevelDropData drop;
  int movesMade, onBoard;
  int comesIn;  // of five tries
};

class DropSpawnerTest : public testing::TestWithParam<Rule> {};

LevelDropData Drop(int spawn, int once) {
  LevelDropData drop;
  drop.id = kDrop;
  drop.spawn = spawn;
  drop.onceCount = once;
  return drop;
}
// The drop comes by value, so only the copy is changed. The pointer to member lets each row of the
// table below name the one limit it adds to a plain drop.
LevelDropData With(LevelDropData drop, int LevelDropData::*limit, int value) {
  drop.*limit = value;
  return drop;
}

// Five tries are made through one entry, and those that give a piece are counted. The loop itself
// puts nothing on the board, so what onBoard laid there at the start is all that lies there
// throughout.
TEST_P(DropSpawnerTest, KeepsItsLimits) {
  const Rule& rule = GetParam();
  BoardGame game(PlainLevel(". . . . .\n. . . . .\n. . . . .\n. . . . .\n"));
  for (int i = 0; i < rule.onBoard; ++i) game.At(3, i).UpdateToSpecial(kDrop, {.needFalling = false});
  // A plain level begins with nine moves, so movesMade 4 leaves 5. That is how the same number 5
  // serves as start and as end in the table.
  game.Level().SetCurrentLevelLimit(9 - rule.movesMade);
  LevelDropData drop = rule.drop;
  const int entry = game.At(0, 0).Guid();
  drop.enterlst = {entry};
  board::DropSpawner& spawner = game.Map().Spawner();
  spawner.Init({drop}, {});
  int count = 0;
  for (int i = 0; i < 5; ++i) {
    if (!spawner.Spawner(entry)) continue;
    ++count;
    // Reported only after a try that gave something, so that the spawner can count what has come
    // in against its limits.
    spawner.UpdateData(kDrop, entry);
  }
  EXPECT_EQ(count, rule.comesIn);
  EXPECT_EQ(spawner.Spawner(entry + 1), std::nullopt);  // not through another entry
}

// OneWave: two moves are made and spawn is 2, so a wave is due, and its onceCount lets two of five
// in. TooEarly needs a third move. TooFewOnTheBoard has one piece where allowMin asks for two, so
// all five come although spawn 9 is far off and onceCount is 1. In the last two rows onceCount
// would allow four, but genMax stops at three and limit at one.
INSTANTIATE_TEST_SUITE_P(
    Rules, DropSpawnerTest,
    testing::Values(Rule{"OneWave", Drop(2, 2), 2, 0, 2}, Rule{"TooEarly", Drop(3, 2), 2, 0, 0},
                    Rule{"NotYetStarted", With(Drop(1, 2), &LevelDropData::start, 5), 4, 0, 0},
                    Rule{"EndedByMovesLeft", With(Drop(1, 2), &LevelDropData::end, 5), 4, 0, 0},
                    Rule{"EnoughOnTheBoard", With(Drop(1, 2), &LevelDropData::allowMax, 3), 2, 3, 0},
                    Rule{"TooFewOnTheBoard", With(Drop(9, 1), &LevelDropData::allowMin, 2), 2, 1, 5},
                    Rule{"AllHaveCome", With(Drop(1, 4), &LevelDropData::genMax, 3), 2, 0, 3},
                    Rule{"LimitOfTheEntry", With(Drop(1, 4), &LevelDropData::limit, 1), 2, 0, 1}),
    [](const auto& info) { return info.param.name; });

TEST(DropTest, AnEntryDropsWhatTheLevelSays) {
  BoardGame game(
      "moves 9\ntarget red 99\ncolors red green blue yellow\ndrop blue at 1\nboard\n_ r g y\n_ g r r\nr y g "
      "y\n");
  EXPECT_EQ(game.Picture(), "b r g y\nb g r r\nr y g y\n");
}

// --- colours ---

TEST(DropColorsTest, TheSameSeedMakesTheSameBoard) {
  const LevelScriptableData data = ReadLevel(15);
  const std::string first = BoardGame(data, 566).Picture();
  EXPECT_EQ(BoardGame(data, 566).Picture(), first);
  EXPECT_NE(BoardGame(data, 567).Picture(), first);
}

// With one colour every piece makes a match, and with two squares can't always be kept out.
TEST(DropColorsTest, AFewColoursStillMakeABoard) {
  for (const char* colors : {"red", "red green"}) {
    const std::string head = std::string("moves 9\ntarget blue 1\ncolors ") + colors;
    LevelScriptableData data = config::ParseLevel(head + "\nboard\n. . . .\n. . . .\n. . . .\n. . . .\n");
    level::LevelManager& level = level::LevelManager::Instance();
    LoadBoardTables();
    level.SetLevel(level::MakeLevel(std::move(data)));
    ASSERT_TRUE(level.PrepareGame(5));
    EXPECT_NE(level.Map().GetTiled(level.Map().BoardTopRow(), level.Map().BoardLeftCol())->CanMoveBlocker,
              nullptr);
    level.OnQuit(false);
  }
}

TEST(DropColorsTest, LeavesForbiddenColoursOut) {
  BoardGame game(PlainLevel(". . . .\n. . . .\n. . . .\n"));
  board::DropColors& colors = game.Level().Colors;
  // The picks are random, so one good answer would prove little. With 8, 9 and 10 shut out, 11 is
  // the one colour left of the level's four.
  for (int i = 0; i < 200; ++i) {
    EXPECT_NE(colors.RandomID(8), 8);
    const int color = colors.RandomID(std::vector<int>{8, 9, 10});
    EXPECT_EQ(color, 11);
  }
  // One has to come.
  EXPECT_TRUE(colors.IsContainCurrentColor(colors.RandomID(std::vector<int>{8, 9, 10, 11})));
}

TEST(DropColorsTest, RepeatsAColourWithTheGivenProbability) {
  BoardGame game("moves 9\ntarget red 9\ncolors red green blue\nboard\n. . . .\n. . . .\n. . . .\n");
  board::DropColors& colors = game.Level().Colors;
  colors.SetSameColorProbability({0.3f, 0.6f, 0.9f});
  // The listed value is shared among the three colours: 0.3 / 3 = 0.1. Index 5 lies past the end
  // of the list and takes its last value, 0.9 / 3 = 0.3.
  EXPECT_NEAR(colors.GetDropSameColorProbability(0), 0.1f, 1e-5f);
  EXPECT_NEAR(colors.GetDropSameColorProbability(5), 0.3f, 1e-5f);
  colors.SetSameColorProbability({6});
  // Six shared by three would be 2, so the result is capped at one half.
  EXPECT_EQ(colors.GetDropSameColorProbability(0), 0.5f);
}

}  // namespace
}  // namespace tests

// Levels that are made of drawn ones are still levels: what belongs together is moved together. tools/vary runs this to
// make them.
#include <cstdio>

#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/vary/MakeLevels.h"
#include "support/vary/Varier.h"

namespace tests {
namespace {

// Walls, belts, groups, a log, a glove and the columns where something drops.
constexpr const char* kLevel = R"(// Both ways
moves 20
colors red green blue yellow
target cookie
drop red at 1
data SawmillList {"Index": 18, "Direction": 4, "TotalCount": 3}
data BoxingGloveBlockerDataList {"Num": 8, "Direction": 4, "ColorId": 9, "TiledGuid": 27}

board
  .     .  . .     .
  .     |1 . {192} {192}
  {215} _  _ .     {44}
  {206} _  . .     ,

belts
  > > v . .
  . ^ < . .

groups lamps
  . . . . .
  . . . 1 1
)";

constexpr const char* kMirrored = R"(// Both ways
moves 20
colors red green blue yellow
target cookie
drop red at 5
data SawmillList {"Index": 22, "Direction": 3, "TotalCount": 3}
data BoxingGloveBlockerDataList {"Num": 8, "Direction": 3, "ColorId": 9, "TiledGuid": 30}

board
  .     .     . .     .
  {192} {192} . 1     |
  {45}  .     _ _     {215}
  ,     .     . {206} _

belts
  . . v < <
  . . > ^ .

groups lamps
  . . . . .
  1 1 . . .
)";

TEST(VaryTest, MirrorTakesAlongWhatLiesOnTheCells) {
  LevelDrawing level(kLevel);
  Mirror(level);
  EXPECT_EQ(level.Write(), kMirrored);
}

std::string CellsOf(const LevelDrawing& level) {
  std::string cells;
  for (const BoardDrawing& board : level.boards) {
    for (const LargeObstacle& large : board.obstacles)
      cells += engine::Format("{} from {}, {}: {} x {}\n", large.block, large.row, large.col, large.rows,
                              large.cols);
  }
  return cells;
}

// As the game finds it once the level begins, and not only in its text.
TEST(VaryTest, EveryDrawnLevelIsTheSameInAMirror) {
  for (const DrawnLevel& level : ReadPath(1000)) {
    if (!IsDrawnByHand(level.number)) continue;
    SCOPED_TRACE(level.number);
    LevelDrawing mirrored = level.drawing;
    Mirror(mirrored);
    EXPECT_EQ(CellsOf(LevelDrawing(mirrored.Write())), CellsOf(mirrored)) << mirrored.Write();
    Mirror(mirrored);
    EXPECT_EQ(mirrored.Write(), level.drawing.Write());
  }
}

// What is made of a drawn level can be read, and begins with something to collect.
TEST(VaryTest, MakesLevelsOfDrawnOnes) {
  if (const char* asked = std::getenv("VARY")) {  // "first last boards luck"
    VaryPlan plan;
    std::sscanf(asked, "%d %d %d %d", &plan.first, &plan.last, &plan.boards, &plan.luck);
    return MakeLevels(plan);
  }
  const std::vector<DrawnLevel> levels = ReadPath(100);
  const Varier varier(levels);
  int made = 0;
  for (const DrawnLevel& level : levels) {
    const std::optional<LevelDrawing> varied = varier.Vary(level, 1);
    if (!varied) continue;
    ++made;
    const std::string text = varied->Write();
    EXPECT_NO_THROW(EXPECT_FALSE(config::ParseLevel(text).targetList.empty())) << text;
  }
  EXPECT_GT(made, 30);
}

}  // namespace
}  // namespace tests

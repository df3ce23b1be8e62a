// Levels that are made of drawn ones are still levels: what belongs together is moved together. tools/vary runs this to
// make them.
#include <cstdio>

#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/vary/Joining.h"
#include "support/vary/MakeLevels.h"
#include "support/vary/Path.h"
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

// The board is five wide, so column c, counted from 0, goes to 4 - c, and "at 1" becomes "at 5".
// Indices in the data run nine to a row: 18 is row 2, column 0, and turns into 22, column 4. The
// glove covers columns 0 and 1 and is named by its left cell, so 27 becomes 30, column 3, and not
// 31. A wall is written before the cell to its right, so the bar of "|1" moves on to the next
// cell.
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

// The board has to come last, since its rows run to the end of the text. What follows "target" is
// taken as it stands, so a goal may bring its number along, as "182 8" does.
LevelDrawing Draw(const std::string& goal, const std::string& board) {
  return LevelDrawing("moves 9\ncolors red green blue yellow\ntarget " + goal + "\nboard\n" + board);
}

TEST(VaryTest, TwoLevelsShareABoardWhereNothingCollides) {
  const LevelDrawing boxes = Draw("cookie", ". . . . .\n. 1 1 1 .\n. . . . .\n. . . . .\n");
  const LevelDrawing lawn = Draw("grass", ". , .\n. , .\n");
  const std::optional<LevelDrawing> joined = Join(boxes, lawn, 1);
  ASSERT_TRUE(joined);
  // The 1 given to Join is a row: the lawn's two rows land on rows 1 and 2. Being three wide on a
  // board of five, it lies in the middle, so its column 1 meets column 2. There the comma joins
  // the box as "1,", and one row below it replaces the empty cell.
  EXPECT_EQ(joined->boards[0].cells, (Cells{{".", ".", ".", ".", "."},
                                            {".", "1", "1,", "1", "."},
                                            {".", ".", ",", ".", "."},
                                            {".", ".", ".", ".", "."}}));
  EXPECT_NE(joined->Write().find("target cookie\ntarget grass\n"), std::string::npos);

  // Two rows from row 3 on would need a row 4, and the boxes have rows 0 to 3.
  EXPECT_FALSE(Join(boxes, lawn, 3)) << "it sticks out";
  EXPECT_FALSE(Join(boxes, Draw("jelly", "o o o\n"), 1)) << "a cover on a box";
  // Row 3 is free and inside the board, so the goal is the one reason left to refuse.
  EXPECT_FALSE(Join(boxes, Draw("cookie", "1 1 1\n"), 3)) << "the same goal twice";
  const LevelDrawing tins = Draw("182 8", "{183} _ _ {183} _\n_ _ _ _ _\n");
  // The tins fill two whole rows. Rows 2 and 3 are empty, while from row 1 on they would meet the
  // three boxes.
  EXPECT_TRUE(Join(boxes, tins, 2));
  EXPECT_FALSE(Join(boxes, tins, 1)) << "a tin on a box";
}

TEST(VaryTest, SeesAWallAcrossTheBoard) {
  // In row 1 the {172} takes columns 0 and 1, and two boxes take the rest. With a comma in place
  // of the last box, column 3 is open, and that is enough.
  EXPECT_TRUE(HasWall(Draw("173 3", ". . . .\n{172} _ 1 1\n_ _ . .\n. . . .\n").boards[0]));
  EXPECT_FALSE(HasWall(Draw("173 3", ". . . .\n{172} _ 1 ,\n_ _ . .\n. . . .\n").boards[0]))
      << "pieces fall through on the right";
}

// Large pieces as text, with place and size, so that a failed comparison shows which one differs.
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
    // The left side is read back from the mirrored text, the right side is what Mirror left in
    // memory. They differ if a piece was written where reading finds another cell or size for it.
    EXPECT_EQ(CellsOf(LevelDrawing(mirrored.Write())), CellsOf(mirrored)) << mirrored.Write();
    Mirror(mirrored);
    // Mirroring twice has to give back the same text, character by character.
    EXPECT_EQ(mirrored.Write(), level.drawing.Write());
  }
}

// Nobody shall feel that he has been here before, nor wait for weeks until something new comes.
TEST(VaryTest, ThePathStaysNew) {
  constexpr int kBetweenLessons = 40;
  std::map<int, int> lastOf;  // made level, by the drawn one
  int lesson = 1, end = 1;
  for (const DrawnLevel& level : ReadPath()) {
    end = level.number;
    if (IsLesson(level)) {
      EXPECT_LE(end - lesson, kBetweenLessons) << "nothing is new from " << lesson << " to " << end;
      lesson = end;
    }
    for (int source : Stop(level.drawing).sources) {
      // An entry that is there already is left alone, so last still holds the earlier level. For a
      // new one it holds end itself, a distance of 0, which is why isFirst is asked before.
      const auto [last, isFirst] = lastOf.try_emplace(source, end);
      EXPECT_TRUE(isFirst || end - last->second >= Path::kBetweenKin)
          << last->second << " and " << end << " are both made of " << source;
      last->second = end;
    }
  }
  // The loop measures a stretch when a lesson ends it, so the one after the last lesson is
  // measured here.
  EXPECT_LE(end - lesson, kBetweenLessons);
}

// What is made of a drawn level can be read, and begins with something to collect.
TEST(VaryTest, MakesLevelsOfDrawnOnes) {
  // With VARY set, this is a tool and checks nothing. Numbers missing at the end of VARY leave
  // their fields in the plan as they were. SPREAD counts only together with VARY.
  if (const char* asked = std::getenv("VARY")) {  // "first last boards luck"
    VaryPlan plan;
    std::sscanf(asked, "%d %d %d %d", &plan.first, &plan.last, &plan.boards, &plan.luck);
    const char* list = std::getenv("SPREAD");
    return list ? SpreadLevels(plan, list) : MakeLevels(plan);
  }
  const std::vector<DrawnLevel> levels = ReadPath(100);
  const Varier varier(levels);
  int made = 0;
  for (const DrawnLevel& level : levels) {
    const std::optional<LevelDrawing> varied = varier.Vary(level, 1);
    if (!varied) continue;
    ++made;
    const std::string text = varied->Write();
    // A text that can't be read is reported with its words, and the loop goes on to the next
    // level.
    EXPECT_NO_THROW(EXPECT_FALSE(config::ParseLevel(text).targetList.empty())) << text;
  }
  // Levels that can't be varied are skipped above, so without this the test would pass if nothing
  // were made.
  EXPECT_GT(made, 30);
}

}  // namespace
}  // namespace tests

/*
 * Checks how a level drawn as text becomes LevelScriptableData. ParseLevel takes the head lines,
 * the boards and the drawings below them, and the tests compare cells, drops, targets and paths
 * with what was drawn. Cells are named by row and column from 0, or by one number, nine times the
 * row plus the column, however narrow the drawing is. Mistakes come as JsonError with the file's
 * name and the line. EncodeLevel turns the same text into the bytes that LevelScriptableData
 * reads.
 */
#include "config/level/LevelSource.h"

#include <gtest/gtest.h>

#include "config/ContentSource.h"
#include "config/level/BoardLetters.h"
#include "engine/base/Json.h"

namespace {

using namespace config;

// Keeps the order of the blocks, so a comparison also checks which of them comes first in the
// cell.
std::vector<int> Ids(const std::vector<LevelBlockData>& blocks) {
  std::vector<int> ids;
  for (const LevelBlockData& block : blocks) ids.push_back(block.id);
  return ids;
}

TEST(LevelSourceTest, ADrawingBecomesALevel) {
  LevelScriptableData level = ParseLevel(R"(
// Comments are for people.
moves 24
colors red green blue yellow
target red 20     // and here too
target cookie
difficulty hard
drop penguin every 3 most 2 total 6 at 1 3
drop red blue at 2

board
  -   .   r
  |.  2,  _
  1   -   {275}+
)");
  EXPECT_EQ(level.limit, 24);
  EXPECT_EQ(level.difficulty, LevelDifficulty::Hard);
  EXPECT_EQ(level.ColorLimitList, (std::vector<int>{8, 9, 10, 11}));
  // Red was given its number. The cookie has none, so the two on the board are counted, which
  // makes 22 in all.
  EXPECT_EQ(level.TargetListToString(), "(8,20)|(2,2)");
  EXPECT_EQ(level.TotalTargetCount, 22);
  EXPECT_EQ(level.realCols, 3);
  EXPECT_EQ(level.realRows, 3);

  EXPECT_EQ(level.GetTiled(0, 0).type, TiledType::None);
  // The level keeps its full nine columns, and those beyond the drawn three hold no cells.
  EXPECT_EQ(level.GetTiled(0, 3).type, TiledType::None) << "beside the drawing";
  EXPECT_EQ(level.GetTiled(1, 2).type, TiledType::Empty);
  EXPECT_EQ(Ids(level.GetTiled(0, 2).blockDataList), std::vector<int>{8});
  // One cell of the drawing can give several blocks: the 2 becomes 17 and the comma 15.
  EXPECT_EQ(Ids(level.GetTiled(1, 1).blockDataList), (std::vector<int>{17, 15}));
  EXPECT_EQ(Ids(level.GetTiled(1, 0).borderDataList), std::vector<int>{201});
  EXPECT_EQ(Ids(level.GetTiled(2, 2).blockDataList), std::vector<int>{275});

  ASSERT_EQ(level.dropDataList.size(), 1u);
  const LevelDropData& drop = level.dropDataList[0];
  // Column 1 begins with a hole, so its top cell is in row 1: 1 * 9 + 0 = 9. Column 3 begins in
  // row 0, which gives 2. The plus marks row 2 of the same column: 2 * 9 + 2 = 20.
  EXPECT_EQ(drop.enterlst, (std::vector<int>{2, 9, 20}))
      << "the top cells of columns 1 and 3, and the marked one";
  EXPECT_EQ(drop.spawn, 3);
  EXPECT_EQ(drop.genMax, 6);
  ASSERT_EQ(level.DropColorDataList.size(), 1u);
  EXPECT_EQ(level.DropColorDataList[0].colorlst, (std::vector<int>{8, 10}));
  EXPECT_EQ(level.DropColorDataList[0].enterlst, std::vector<int>{1});
}

TEST(LevelSourceTest, WhatWantsOffTheBoardHasAWayOutBelow) {
  constexpr int kPenguin = 6, kDragon = 385;
  for (int id : {kPenguin, kDragon}) {
    const LevelScriptableData level =
        ParseLevel("moves 5\ntarget " + std::to_string(id) + " 1\nboard\n. .\n. -\n");
    // The way out is the lowest cell of each column. In the second column a hole lies below row 0,
    // so it is there already.
    EXPECT_EQ(level.GetTiled(1, 0).recylceList, std::vector{id});
    EXPECT_EQ(level.GetTiled(0, 1).recylceList, std::vector{id});
    EXPECT_TRUE(level.GetTiled(0, 0).recylceList.empty());
  }
  const LevelScriptableData hall =
      ParseLevel("moves 5\ntarget penguin 1\nboard\n. .\n. .\n\nportals\n. A\na .\n");
  // The small a is the way in and the capital A the way out at the top of the second column.
  // Pieces leave through the bottom of that one.
  EXPECT_TRUE(hall.GetTiled(1, 0).recylceList.empty()) << "the portal takes it on";
  EXPECT_EQ(hall.GetTiled(1, 1).recylceList, std::vector{kPenguin});
  // The target is 400, but what needs a way out is 399. Without a 399 there is none, even with a
  // 400 on the board.
  const std::string snow = "moves 5\ntarget 400 1\nboard\n.{400} ";
  EXPECT_TRUE(ParseLevel(snow + ".\n").GetTiled(0, 0).recylceList.empty()) << "nobody brings more of it";
  EXPECT_EQ(ParseLevel(snow + "{399}\n").GetTiled(0, 0).recylceList, std::vector{399});
  for (const char* piece : {".", "{399}"}) {
    // The 399 is drawn in the top row, not in the one that is kept, and still the second board has
    // to let it out.
    const LevelScriptableData level =
        ParseLevel(snow + piece + "\n. .\n\nnext\nkeep 1\ntarget 400 2\nboard\n. .\n");
    // The comparison gives true or false, which counts as one way out or none.
    EXPECT_EQ(level.NextLevelData->GetTiled(1, 0).recylceList.size(), piece[0] == '{') << "it comes along";
    EXPECT_TRUE(level.NextLevelData->GetTiled(0, 0).recylceList.empty()) << "no longer the lowest";
  }
}

TEST(LevelSourceTest, ATargetWithoutANumberWantsAllStages) {
  const char* board = "\nmoves 5\nboard\n{86} {87} {88} 1 3\n";
  // Blocks 86, 87 and 88 are stages of one thing, and each block counts once, whatever its stage.
  // So the 1 and the 3 make two cookies, not four.
  EXPECT_EQ(ParseLevel(std::string("target 86") + board).TargetListToString(), "(86,3)");
  EXPECT_EQ(ParseLevel(std::string("target parcel\ntarget cookie") + board).TargetListToString(),
            "(86,3)|(2,2)");
}

TEST(LevelSourceTest, BoardsFollowEachOther) {
  // The second board begins with the last row of the first one, and its own drawing is put below.
  // Cell 12, which is row 1 and column 3, becomes cell 3 there.
  LevelScriptableData level = ParseLevel(R"(
moves 5
colors red green
target cookie
data 3 ivyPathData {"groupId": 1, "nextGuid": 12}
data 12 ivyPathData {"groupId": 1, "preGuid": 3}

board
  1   1   r   .
  1,  .   g   .

next
keep 1

board
  .   .   1   1

next
target red 3

board
  .   .
)");
  ASSERT_TRUE(level.AllowSerializeNextLevel);
  const LevelScriptableData& second = *level.NextLevelData;
  EXPECT_EQ(second.limit, 5);
  EXPECT_EQ(second.ColorLimitList, level.ColorLimitList);
  // The kept row has a cookie too, but it belongs to the first board's count; the two in the new
  // row are what is wanted here.
  EXPECT_EQ(second.TargetListToString(), "(2,2)") << "the same kind, as many as are new";
  EXPECT_EQ(second.realRows, 2);
  EXPECT_EQ(second.TopRetainedRows, 1);
  EXPECT_EQ(Ids(second.GetTiled(0, 2).blockDataList), std::vector<int>{9});
  // The cell pointed back to cell 3 of the first board, which wasn't kept. The link is cut to -1,
  // or it would point to the cell itself.
  EXPECT_EQ(second.GetTiled(0, 3).ivyPathData, (LevelIvyPathData{1, -1, -1}))
      << "its first half stayed behind";
  // New pieces come in at the top of the joined board, so the first drawn row, now row 1, has no
  // entry.
  EXPECT_TRUE(second.GetTiled(0, 0).IsEnterPoint);
  EXPECT_FALSE(second.GetTiled(1, 0).IsEnterPoint);
  ASSERT_TRUE(second.AllowSerializeNextLevel);
  EXPECT_EQ(second.NextLevelData->TargetListToString(), "(8,3)");
  EXPECT_FALSE(second.NextLevelData->AllowSerializeNextLevel);
}

TEST(LevelSourceTest, AMistakeIsNamedWithItsLine) {
  struct Case {
    const char *source, *error;
  };
  const Case cases[] = {
      {"moves 5\nboard\n. .\n. . .\n", "7.txt:4: this row has 3 cells, the first one 2"},
      {"moves 5\nboard\n. ?\n", "7.txt:3: the letter \"?\" is not known"},
      {"moves 5\nboard\n. {2\n", "7.txt:3: a block's id is written like {275}"},
      {"moves 5\nboard\n. {2:red}\n", "7.txt:3: only wizards have a colour here"},
      {"moves 5\nboard\n. {77}\n",
       "7.txt:3: nothing comes out of the hats: say what may, as data MagicBatWeight"},
      {"moves\nboard\n.\n", "7.txt:1: a number is missing after \"moves\""},
      {"moves many\n", "7.txt:1: \"many\" is no number"},
      {"moves 5\ntarget sheep 3\nboard\n.\n", "7.txt:2: there is no block \"sheep\""},
      {"moves 5\ntarget cookie\nboard\n.\n", "7.txt:2: there is no \"cookie\" on the board; say how many"},
      {"moves 5\ndrop penguin at 7\nboard\n.\n", "7.txt:2: no new pieces come in there"},
      {"moves 5\ndrop penguin at 1\ndrop penguin at 2\nboard\n. .\n",
       "7.txt:3: \"penguin\" drops already: one line says all of it"},
      {"moves 5\ntarget rocket 3\nboard\n.\n", "7.txt:2: there is no block \"rocket\""},
      {"moves 5\ndrop penguin often 7\nboard\n.\n", "7.txt:2: \"often\" is not known here"},
      {"moves 5\nboard\n. . . . . . . . . .\n", "7.txt:3: a board has at most 9 columns and 11 rows"},
      {"moves 5\ntarget red 3\nboard\n.\n\nnext\nhop\n", "7.txt:7: \"hop\" is not known here"},
      {"moves 5\nboard\n.\n\nnext\nmoves 6\n",
       "7.txt:6: \"moves\" holds for the whole level: it stands above the first board"},
      {"moves 5\nboard\n.\n\nnext\nkeep 2\nboard\n.\n", "7.txt:7: the board before hasn't so many rows"},
      {"moves 5\nboard\n. . .\n\npath ivy\n> > >\n",
       "7.txt:6: an arrow points away from its path; the last cell is an o"},
      {"moves 5\nboard\n. .\n\nportals\na B\n",
       "7.txt:6: the portal a needs one way in, small, and one out, a capital"},
      {"moves 5\nboard\n.\n.\n\nportals\nA\na\n",
       "7.txt:6: pieces would fall in a circle here, and never rest"},
      {"moves 5\nboard\n. .\n\nfalls\n> <\n", "7.txt:5: pieces would fall in a circle here, and never rest"},
      {"moves 5\nboard\n. .\n\nfalls\nv .\n", "7.txt:6: pieces fall down, or by an arrow: > < ^, not \"v\""},
      {"moves 5\nboard\n. .\n. .\n\nportals\n. A\na .\n\nnext\nkeep 1\nboard\n. .\n",
       "7.txt:13: boards of which rows are kept have no portals, and pieces fall down there"},
      {"moves 5\nboard\n. -\n\ngroups lamps\n1 1\n", "7.txt:6: there is no cell for this"},
      {"jump 5\n", "7.txt:1: \"jump\" is not known here"},
      {"moves 5\n", "7.txt:1: the level has no board"},
  };
  for (const Case& c : cases) {
    try {
      ParseLevel(c.source, "7.txt");
      // Reached when ParseLevel has thrown nothing. A source that is taken without complaint is a
      // failure as well.
      ADD_FAILURE() << c.source;
    } catch (const engine::JsonError& e) {
      EXPECT_STREQ(e.what(), c.error);
    }
  }
}

// A level that was cut off goes on only in the edition that it was begun in.
TEST(LevelSourceTest, ARemarkMakesNoOtherEdition) {
  // The edition is kept in WriteTimes. It is read back from the encoded bytes, since that is where
  // the game gets it.
  const auto edition = [](std::string_view source) {
    LevelScriptableData level;
    level.Read(EncodeLevel(source, "levels/000001.txt"));
    return level.WriteTimes;
  };
  const int64_t first = edition("// A garden.\nmoves 5\ntarget red 3\nboard\n. .\n");
  // The remarks differ, both the line of its own and the one behind the moves. One move more in
  // the level does make another edition.
  EXPECT_EQ(edition("// A small garden.\nmoves 5  // or so\ntarget red 3\nboard\n. .\n"), first);
  EXPECT_NE(edition("// A garden.\nmoves 6\ntarget red 3\nboard\n. .\n"), first);
}

TEST(LevelSourceTest, NoTwoBlocksShareALetter) {
  // Goes through the printable characters after the space. A letter that finds a block has to come
  // out again when that block is drawn.
  for (char letter = 33; letter < 127; ++letter) {
    const BoardLetter* row = FindBlockByLetter(letter);
    if (row) {
      EXPECT_EQ(DrawBlock(row->id), std::string(1, letter));
    }
  }
  // A block without a letter is drawn as its id in braces, which is also how a drawing names it.
  EXPECT_EQ(DrawBlock(275), "{275}");
}

TEST(LevelSourceTest, ObstaclesMayHaveDataOfTheirOwn) {
  const char* board = "moves 1\nboard\n  . .\n";
  // After "data" comes a field of the level, or the number of a cell and then a field of that
  // cell. One value is enough for a list and becomes its single entry.
  const LevelScriptableData level = ParseLevel(std::string(R"(
data RomanColumnList {"Index": 1, "Direction": 4, "TotalCount": 3}  // a column
data CreamMachineTileds 1
data 0 ivyPathData {"groupId": 2, "nextGuid": 1}
)") + board);
  EXPECT_EQ(level.RomanColumnList, (std::vector<SawmillAndRomanBlockData>{{3, 4, 1}}));
  EXPECT_EQ(level.CreamMachineTileds, std::vector<int>{1});
  EXPECT_EQ(level.GetTiled(0).ivyPathData, (LevelIvyPathData{2, -1, 1}));
  // An unknown field, a cell beyond the board, a misspelt member and a line without content must
  // all throw, so that a slip isn't dropped in silence.
  for (const char* mistake :
       {"data Nothing {}", "data 999 CreamIdx 1", "data RomanColumnList {\"Indes\": 1}", "data"})
    EXPECT_THROW(ParseLevel(std::string(mistake) + "\n" + board), engine::JsonError) << mistake;
}

TEST(LevelSourceTest, PathsAndGroupsAreDrawn) {
  const LevelScriptableData level = ParseLevel(R"(
moves 1
board
  . . .
  . . {141}

path ivy
  > v .
  . o .

path candies
  o + v
  . . o

groups ribbons
  . . 2
  . . 2

groups cream
  1 . .
  . . .
)");
  // The three numbers are the path's group, the cell before and the cell after, with -1 at an end.
  // The arrows lead from 0 to 1 and down to 10.
  EXPECT_EQ(level.GetTiled(0).ivyPathData, (LevelIvyPathData{1, -1, 1}));
  EXPECT_EQ(level.GetTiled(1).ivyPathData, (LevelIvyPathData{1, 0, 10}));
  EXPECT_EQ(level.GetTiled(10).ivyPathData, (LevelIvyPathData{1, 1, -1}));
  // The plus is where two arms begin, to the left and to the right, so it names no next cell. The
  // first cell of either arm names it as the one before.
  EXPECT_EQ(level.GetTiled(1).candiesPathData, (LevelCandiesPathData{1, -1, -1})) << "the machine";
  EXPECT_EQ(level.GetTiled(0).candiesPathData, (LevelCandiesPathData{1, 1, -1}));
  EXPECT_EQ(level.GetTiled(2).candiesPathData, (LevelCandiesPathData{1, 1, 11}));
  EXPECT_EQ(level.GetTiled(11).ribbonsData->id, 2);
  EXPECT_FALSE(level.GetTiled(2).ivyPathData);
  // Groups are drawn from 1, but the index counts from 0. It points into CreamMachineTileds, where
  // the drawn {141} in cell 1 * 9 + 2 = 11 was entered without a data line.
  EXPECT_EQ(level.GetTiled(0).CreamIdx, 0);
  EXPECT_EQ(level.CreamMachineTileds, std::vector{11});
}

}  // namespace

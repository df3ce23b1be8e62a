/*
 * Checks how a level of several boards is measured: how far the chain of next boards is followed,
 * how many rows of a board are new when it scrolls in, and what becomes of cell numbers when rows
 * move. Each test builds its level data by hand and asks the helpers directly, without a running
 * game, so the tests share no state and need no order.
 */
#include "board/multiboard/MultiBoardLevelDataUtility.h"

#include <gtest/gtest.h>

#include "config/level/TiledGuids.h"

namespace {

using Utility = board::MultiBoardLevelDataUtility;
using config::LevelScriptableData;
using config::TiledType;

// Cells in these rows only.
LevelScriptableData Board(std::initializer_list<int> rows) {
  LevelScriptableData board;
  for (auto& cell : board.tiledData) cell.type = TiledType::None;
  for (int row : rows) board.GetTiled(row, 2).type = TiledType::Normal;
  return board;
}

TEST(MultiBoardLevelDataTest, FollowsTheChainAsFarAsItGoes) {
  LevelScriptableData root;
  root.AllowSerializeNextLevel = true;
  EXPECT_EQ(Utility::GetBoardCount(root), 1) << "nothing hangs on it";
  LevelScriptableData* last = &root;
  // Six boards are hung below the root, seven in all. Each limit is its place in the chain, so a
  // board that is fetched can be told by it.
  for (int i = 1; i < 7; ++i) {
    last->AllowSerializeNextLevel = true;
    last = &last->NextLevelData.Make();
    last->limit = i;
  }
  // Counting stops at 5, places 0 to 4. The board at place 5 exists, yet it is not handed out, and
  // place 4 has no next one.
  EXPECT_EQ(Utility::GetBoardCount(root), 5);
  EXPECT_EQ(Utility::GetBoardData(root, 4)->limit, 4);
  EXPECT_EQ(Utility::GetBoardData(root, 5), nullptr);
  EXPECT_EQ(Utility::GetBoardData(root, -1), nullptr);
  EXPECT_FALSE(Utility::HasNextBoard(root, 4));
}

TEST(MultiBoardLevelDataTest, CountsTheRowsThatAreNew) {
  struct Case {
    LevelScriptableData board;
    int retained, rows, top, distance;
  };
  // The rows reach down to the last one in use: 0, 1 and 3 make 4, the gap included. What is
  // retained is held between 0 and one less than that, so 6 becomes 3 and leaves 4 - 3 = 1 row to
  // scroll.
  const Case cases[] = {
      {Board({0, 1, 3}), 2, 4, 2, 2},
      {Board({0, 1, 3}), 6, 4, 3, 1},
      {Board({0, 1, 3}), -1, 4, 0, 4},
      {Board({}), 1, 0, 0, 0},
  };
  for (const Case& c : cases) {
    LevelScriptableData board = c.board;
    board.TopRetainedRows = c.retained;
    EXPECT_EQ(Utility::GetEffectiveRowCount(board), c.rows);
    EXPECT_EQ(Utility::GetTopRetainedRows(board), c.top);
    EXPECT_EQ(Utility::GetScrollDistanceRows(board), c.distance);
  }
}

TEST(MultiBoardLevelDataTest, CellsAreFoundAgainWhereRowsHaveMoved) {
  const config::GuidMap moved = config::MoveRows(4, 2, 0, 9);
  config::LevelBlockData block{.id = 8,
                               .more = {{"EndTiledGuid", 46}, {"StartTiledGuid", 35}, {"Count", 46}}};
  // Nine cells to a row: 46 is row 5, column 1, and becomes 10, row 1, column 1. 35 is in row 3,
  // which has no place afterwards, hence -1. Count is no cell, so its 46 stays.
  RemapTiledGuids(block, moved);
  EXPECT_EQ(block.more,
            (std::map<std::string, int>{{"EndTiledGuid", 10}, {"StartTiledGuid", -1}, {"Count", 46}}));
}

}  // namespace

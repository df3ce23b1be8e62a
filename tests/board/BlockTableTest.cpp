/*
 * Checks how block rows are looked up, with a handful of rows in place of the real table. Load
 * takes them from JSON through the encoded form into the one global table. As other tests share
 * that table, the fixture loads the board's own again after each test.
 */
#include "board/blockers/core/BlockTable.h"

#include "config/TableFormat.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

void Load(std::string_view json) {
  auto& table = config::GameTable::BlockTableAsset;
  config::LoadTable(table, config::EncodeTable<std::remove_reference_t<decltype(table)>>(
                               engine::Json::Parse(json, "rows")));
}

struct BlockTableTest : testing::Test {
  void TearDown() override { LoadBoardTables(); }
};

// Stages lead to the last one, and a circle of them ends somewhere.
TEST_F(BlockTableTest, FollowsStagesToTheLastOne) {
  // 30 leads over 18 to 2, and an unknown id is its own root. 41 and 42 name each other, so the
  // walk from 40 need only stop at an id with a row.
  Load(R"([{"ID": 30, "ParentId": 18}, {"ID": 18, "ParentId": 2}, {"ID": 2},
           {"ID": 40, "ParentId": 41}, {"ID": 41, "ParentId": 42}, {"ID": 42, "ParentId": 41}])");
  EXPECT_EQ(board::RootBlockId(30), 2);
  EXPECT_EQ(board::RootBlockId(2), 2);
  EXPECT_EQ(board::RootBlockId(999), 999);
  EXPECT_NE(board::GetBlockData(board::RootBlockId(40)), nullptr);
}

TEST_F(BlockTableTest, AFaultyRowIsLeftOut) {
  // A number too large for 32 bits costs the whole row 5. In row 6 only the 99 is dropped, which
  // leaves bits 0 and 10.
  Load(
      R"([{"ID": 5, "Attributes": "10|99999999999"}, {"ID": 6, "Attributes": "0|10|99", "Match": 1, "Occupy": 1}])");
  EXPECT_EQ(board::GetBlockData(5), nullptr);
  const board::BlockScriptableData* row = board::GetBlockData(6);
  ASSERT_NE(row, nullptr);
  EXPECT_EQ(row->AttributeBits(), 1u | 1u << 10);
  EXPECT_TRUE(row->HasAction(board::FirstActionType::Match) &&
              row->HasAction(board::FirstActionType::Occupy));
  EXPECT_FALSE(row->HasAction(board::FirstActionType::Move));
}

}  // namespace
}  // namespace tests

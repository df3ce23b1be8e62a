/*
 * Checks that the block activity's shared data can be written to its protobuf record and read
 * back. A record without a board leaves the present board alone, whereas one without shapes
 * empties their list.
 */
#include "events/block/BlockActivityData.h"

#include "records/BlockActivity.pb.h"
#include "support/Player.h"

namespace {

using BlockActivityTest = tests::Player;

TEST_F(BlockActivityTest, FitsItsRecord) {
  auto& data = events::BlockActivityData::Instance();
  // The highest bit is set, so the number is negative as int64_t, and the record has to keep it
  // bit for bit.
  data.boardData->data = int64_t(0xF000'0000'0000'0001);  // all cells up to the last
  data.placeShapeIds.Add(7);
  data.difficultLevel = 3;
  data.analysisData->totalScoreMultiplerArr.Add(2);
  Game::Proto::ConfBlockActivityData record;
  data.Apply2Server(record);
  EXPECT_EQ(record.boarddata().data(), 0xF000'0000'0000'0001);
  EXPECT_EQ(record.placeshapeids(0), 7);
  EXPECT_EQ(record.difficultlevel(), 3);
  EXPECT_EQ(record.analysisdata().totalscoremultiplerarr(0), 2);

  record.clear_boarddata();
  record.clear_placeshapeids();
  data.Apply2Client(record);
  EXPECT_EQ(data.boardData->data, int64_t(0xF000'0000'0000'0001)) << "a board that it lacks stays";
  EXPECT_EQ(data.placeShapeIds.Count(), 0);
}

}  // namespace

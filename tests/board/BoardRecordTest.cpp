// A board that is left and comes back is the same board, with all that its obstacles know.
#include "board/map/BoardRecord.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/CollectorBlocker.h"
#include "board/map/TiledMap.h"
#include "engine/base/JsonFields.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

struct BoardRecordTest : testing::Test {
  // The data line makes the column {216} in row 4 four cells long, as the board text draws it.
  BoardGame game{R"(data RomanColumnList {"Index": 41, "Direction": 4, "TotalCount": 4}
)" + PlainLevel(R"(  {153} _  r{203} b   y   b
  _     _  3      Or  r,  y
  b     y  {386}  y   r;  b
  y     b  y      b   y   |r
  b     y  {216}  _   _   _
  y     b  y      b   y   b)"),
                 3};

  // Goes through JSON text and into a fresh record, so a field that is lost in writing or reading
  // shows up. The map is then created anew from it in the same game.
  std::string Again() {
    const BoardRecord record = RecordBoard(game.Map());
    const std::string text = engine::ToJson(record).Dump();
    BoardRecord read;
    engine::FromJson(engine::Json::Parse(text), read);
    game.Map().Create(&read);
    game.Rest();
    return text;
  }
};

TEST_F(BoardRecordTest, BringsBackEveryStage) {
  // Takes some obstacles out of their first stage, among them the column, so that the record has
  // more to keep than a new board would.
  for (auto [row, col] : {std::pair(1, 2), {1, 3}, {4, 3}}) Hit(game.At(row, col));
  game.Rest();
  auto* monster = dynamic_cast<CollectorBlocker*>(&game.At(0, 0).MatchBlocker()->Entity());
  ASSERT_NE(monster, nullptr) << game.Picture();
  // One piece is fed to the monster below, so its count must be one less than now, before and
  // after the return.
  const int needed = monster->NeedCollectCount() - 1;
  Blocker& piece = *game.At(5, 0).UpdateToSpecial(monster->Color(), {.needTarget = false});
  ASSERT_TRUE(monster->TryCollect(piece));
  game.Rest();

  const std::string before = game.Picture(), text = Again();
  EXPECT_EQ(game.Picture(), before) << text;
  EXPECT_EQ(game.Faults(), "");
  // Looked up again, as the board has been created anew and the earlier pointer can't be relied
  // on.
  monster = dynamic_cast<CollectorBlocker*>(&game.At(0, 0).MatchBlocker()->Entity());
  EXPECT_EQ(monster->NeedCollectCount(), needed);
  EXPECT_TRUE(game.At(3, 5).IsLeftWalled() && game.At(0, 2).IsLeftWalled());
  // The column took one hit before the record. Two more must finish it, so it has to come back
  // with that hit already counted.
  Hit(game.At(4, 2));
  Hit(game.At(4, 2));
  game.Rest();
  EXPECT_EQ(game.Picture().find("{216}"), std::string::npos) << "it was as long as before\n"
                                                             << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

// An entry stays open, or shut, from when a piece last came by: the board alone doesn't tell.
TEST_F(BoardRecordTest, EntriesStayAsTheyWere) {
  Tiled &open = game.At(0, 0), &shut = game.At(0, 1);
  // Both ways round, so that no fixed starting value could pass.
  for (const bool isShut : {false, true}) {
    open.ForbidFindEnterPoint = !isShut;
    shut.ForbidFindEnterPoint = isShut;
    Again();
    EXPECT_EQ(open.ForbidFindEnterPoint, !isShut);
    EXPECT_EQ(shut.ForbidFindEnterPoint, isShut);
  }
}

TEST_F(BoardRecordTest, HearsOfALargeObstacleOnce) {
  int safes = 0, columns = 0;
  // The safe covers two cells and the column four, yet each must be listed once, as the whole
  // obstacle and never as a part.
  for (const Blocker* blocker : game.Map().AllBlockers()) {
    EXPECT_FALSE(blocker->IsMultiTiledCom());
    safes += blocker->Id() == BlockerID::movable_suitbox_id;
    columns += blocker->Id() == BlockerID::roman_column_id;
  }
  EXPECT_EQ(safes, 1);
  EXPECT_EQ(columns, 1);
}

// An obstacle that goes while one of its timers runs must not hear of it in its next life.
TEST_F(BoardRecordTest, TimersEndWithTheLifeThatStartedThem) {
  Tiled& tiled = game.At(5, 5);
  Blocker* piece = tiled.CanMoveBlocker;
  piece->DelayCheck(0.1f);
  const int guid = piece->Guid();
  piece->ImediateDestroyWithoutOther(false);
  // The guid changes when a life ends, which sets the old piece apart from the next one.
  EXPECT_NE(piece->Guid(), guid);
  tiled.CanMoveBlocker = BlockerManager::Instance().Build(BlockerID::basegreenid, &tiled);
  // Long enough for the 0.1 seconds of the old timer to run out while the new piece stands in the
  // cell.
  game.Step(20);
  EXPECT_EQ(game.Faults(), "");
}

}  // namespace
}  // namespace tests

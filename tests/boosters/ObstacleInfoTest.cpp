// The cards that explain obstacles.
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "config/GameTable.h"
#include "support/LevelWindows.h"

namespace {

using namespace boosters;

struct ObstacleInfoTest : tests::LevelWindows {
  ObstacleInfoTest() { LoadTable("ObstacleInfoTable", config::GameTable::ObstacleInfoTableAsset); }
  void Begin(const std::string& board) {
    level.SetLevel(level::MakeLevel(
        config::ParseLevel("moves 9\ntarget red 99\ncolors red green blue yellow\nboard\n" + board), 12));
    BeginLevel();
  }
};

TEST_F(ObstacleInfoTest, TheLevelsObstaclesAreExplainedOnceEach) {
  Begin("1 2 , , .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");  // two stages of one kind, and grass
  ASSERT_EQ(ObstacleInfosOfLevel().size(), 2u);
  UICtrlObstacleInfo::OpenUI();
  Wait(0.5f);
  EXPECT_EQ(Find("ItemRoot") ? 0 : Find("Content")->ChildCount(), 2);
  Click("CloseBtn_btn");
  level.OnQuit(false);

  level::UICtrlGame::CloseUI();
  Begin(". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");
  EXPECT_TRUE(ObstacleInfosOfLevel().empty());
}

TEST_F(ObstacleInfoTest, BeltsWallsAndChainsHaveCardsOfTheirOwn) {
  Begin(
      "{277} {278} .{203} . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n\nbelts\n. . . . .\n> > > > >\n");
  EXPECT_EQ(ObstacleInfosOfLevel().size(), 4u);
}

TEST_F(ObstacleInfoTest, EveryRowIsOfAnObstacleAndHasItsTexts) {
  for (const ObstacleInfoTableData& row : config::GameTable::ObstacleInfoTableAsset.Rows()) {
    const bool isNoBlock = row.ID == board::BlockerID::wall_tnt_id || row.ID >= kBeltInfo;
    EXPECT_TRUE(board::GetBlockData(row.ID) || isNoBlock) << row.ID;
    for (int text : {row.TitleID, row.DescID})
      EXPECT_GT(config::GameTable::GetStr(text).size(), 2u) << row.ID;
  }
}

}  // namespace

// The cards that explain obstacles.
#include <algorithm>

#include "board/map/BoardEvents.h"
#include "boosters/obstacles/ObstacleInfoGuideManager.h"
#include "boosters/obstacles/UICtrlBlockUpgradeGuide.h"
#include "boosters/obstacles/UICtrlObstacleInfo.h"
#include "config/GameTable.h"
#include "level/guides/NewbieGuideTable.h"
#include "support/LevelWindows.h"
#include "support/Player.h"

namespace {

using namespace boosters;

// Checks which obstacle cards a level offers and when the player is led to them.
// ObstacleInfosOfLevel goes by the board in play and by the player's highest level, so the tests
// lay a board with Begin and compare the number of cards, to which these two are added. Others
// cover the pointer shown after a loss, the texts of the table, and the guide to an obstacle's new
// look, which is remembered as handled once it has had its turn.
constexpr size_t kSpecials = 2;  // cards of every level

struct ObstacleInfoTest : tests::LevelWindows {
  ObstacleInfoTest() { LoadTable("ObstacleInfoTable", config::GameTable::ObstacleInfoTableAsset); }
  // Sets MaxLevel to 12 each time; a test that needs another value has to set it after this call.
  void Begin(const std::string& board) {
    user.MaxLevel = 12;
    level.SetLevel(level::MakeLevel(
        config::ParseLevel("moves 9\ntarget red 99\ncolors red green blue yellow\nboard\n" + board), 12));
    BeginLevel();
  }
};

TEST_F(ObstacleInfoTest, TheLevelsObstaclesAreExplainedOnceEach) {
  Begin("1 2 , , .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");  // two stages of one kind, and grass
  // The stages 1 and 2 share a card and the grass has one, which with the two of every level makes
  // four.
  ASSERT_EQ(ObstacleInfosOfLevel().size(), 2u + kSpecials);
  Click("ShowObstacleInfo_btn");
  Wait(0.5f);
  // If an ItemRoot can still be found the count is taken as 0, which fails; otherwise Content must
  // hold the four cards and nothing else.
  EXPECT_EQ(Find("ItemRoot") ? 0 : Find("Content")->ChildCount(), 2 + int(kSpecials));
  Click("CloseBtn_btn");
  core::EventDispatcher::Notify(board::event::OnBonusTimeState, 0);
  EXPECT_FALSE(IsShown("ShowObstacleInfo_btn"));
  level.OnQuit(false);

  level::UICtrlGame::CloseUI();
  Begin(". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");
  EXPECT_EQ(ObstacleInfosOfLevel().size(), kSpecials);
  EXPECT_TRUE(IsShown("ShowObstacleInfo_btn"));
  // At 5 there is one card more than on the same board at 12, and it comes first.
  user.MaxLevel = 5;
  ASSERT_EQ(ObstacleInfosOfLevel().size(), 1 + kSpecials);
  EXPECT_EQ(ObstacleInfosOfLevel().front()->ID, 1) << "a newcomer reads first how to match";
}

TEST_F(ObstacleInfoTest, WhoHasLostToANewOneSeesForAWhileWhereItIsExplained) {
  auto& lessons = config::GameTable::NewbieGuideTableAsset;
  // The table is shared with other tests, so it gets this one lesson only for now and is emptied
  // again at the end.
  lessons.Load(level::NewbieGuideTable::Encode(engine::Json::Parse(R"([{"level": 10, "step": 1}])")));
  // The loss comes before the level is begun, as the pointer is expected from its start.
  ObstacleInfoGuideManager::OnGameFailed();
  Begin(". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");
  EXPECT_TRUE(IsShown("ObstacleGuide_obj"));
  Wait(4);
  EXPECT_FALSE(IsShown("ObstacleGuide_obj"));
  lessons.Load(level::NewbieGuideTable::Encode(engine::Json::Array{}));
}

TEST_F(ObstacleInfoTest, WhatIsNoBlockHasACardOfItsOwn) {
  Begin(
      "{277} {278} .{203} . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n\nbelts\n. . . . .\n> > > > >\n"
      "\nportals\n. . . . A\n. . . . .\n. . . . .\n. . . . .\na . . . .\n\nfalls\n. . . . .\n. . . . .\n. > "
      ". . .\n");
  // Three numbered cells and the belts, portals and falls are six things to explain, and 6 + 2 = 8
  // cards are expected.
  EXPECT_EQ(ObstacleInfosOfLevel().size(), 6u + kSpecials);
}

TEST_F(ObstacleInfoTest, TheBoardThatIsPlayedIsExplained) {
  Begin(". . . . .\n. . . . .\n. . . . .\n\nnext\n\nboard\n. . . . .\n. . . . .\n\nbelts\n> > > > >\n");
  const auto hasBelt = [] {
    return std::ranges::any_of(ObstacleInfosOfLevel(),
                               [](const auto* info) { return info->ID == kBeltInfo; });
  };
  EXPECT_FALSE(hasBelt());
  // Stands for the passage to the next board: only the data in play is exchanged, and the cards
  // must follow it rather than the board the level began with.
  level.CurrentLevelScriptableData = &*level.CurrentLevelScriptableData->NextLevelData;
  EXPECT_TRUE(hasBelt());
}

TEST_F(ObstacleInfoTest, EveryRowIsOfAnObstacleAndHasItsTexts) {
  for (const ObstacleInfoTableData& row : config::GameTable::ObstacleInfoTableAsset.Rows()) {
    // Rows without block data are allowed for the TNT wall and for the IDs from kSpecialsInfo on;
    // any other would explain an obstacle that doesn't exist.
    const bool isNoBlock = row.ID == board::BlockerID::wall_tnt_id || row.ID >= kSpecialsInfo;
    EXPECT_TRUE(board::GetBlockData(row.ID) || isNoBlock) << row.ID;
    for (int text : {row.TitleID, row.DescID})
      EXPECT_GT(config::GameTable::GetStr(text).size(), 2u) << row.ID;
  }
}

// Who knows an obstacle from before sees its old look beside the new one, once.
TEST_F(ObstacleInfoTest, ANewLookIsExplainedOnceToThoseWhoKnewTheOldOne) {
  tests::LoadTables({"ObstacleEffectTable"});
  // Whether the guide opens depends on the player's highest level, on the level to be opened, and
  // on what has been handled already.
  const auto isShown = [this](int highest, int number) {
    user.MaxLevel = highest;
    level.OpenLevel = number;
    return BlockUpgradeGuideManager::TryOpenGuide([] {});
  };
  auto& handled = ObstacleInfoGuideData::Instance().handledBlockUpgradeGuideIds;
  Begin("{179} . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n");
  handled.Clear();  // by then level 12 had begun
  EXPECT_FALSE(isShown(300, 200)) << "not in an early level";
  ASSERT_TRUE(isShown(300, 302));
  Wait(0.5f);
  EXPECT_TRUE(IsShown("OldImage"));
  Click("SkipBtnResponse");
  Wait(0.5f);
  EXPECT_FALSE(UICtrlBlockUpgradeGuide::UICtrl());
  // The same numbers that opened it a moment ago no longer do, because it is now handled.
  EXPECT_FALSE(isShown(300, 302));
  handled.Clear();
  // Nothing is shown to a player at 261, yet the call must mark the guide as handled: that is why
  // 300 and 302, which opened it before, give false right after. The order of these two checks
  // matters.
  EXPECT_FALSE(isShown(261, 302));
  EXPECT_FALSE(isShown(300, 302)) << "such a player has never seen the old one";
}

}  // namespace
